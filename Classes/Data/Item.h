// One kind of item: what makes it, how long that takes, and what it is worth.
#pragma once

#include <string>
#include <utility>
#include <vector>

class Item
{
public:
    enum INVENTORY_TYPE : int
    {
        NO_INVENTORY = 0,
        SILO = 1,
        BARN = 2
    };

    enum ITEM_TYPE : int
    {
        NO_TYPE = 0,
        CROP,
        FRUIT,
        FOOD,
        ORE,
        METAL,
        JEWEL,
        TOOL,
        EXPAND
    };

    int id = 0;
    std::string code; ///< its icon is the code and "_icon.png"
    std::string name; ///< shown where the localised texts have none
    INVENTORY_TYPE inventoryType = NO_INVENTORY;
    ITEM_TYPE type = NO_TYPE;

    int makeObjectId = 0; ///< the object that produces it; 0: none
    int baseMakeTime = 0; ///< seconds, as the master data says
    int makeTime = 0;     ///< seconds, with the object's mastery
    int makeExp = 0;
    int makeCoin = 0;
    int makeCount = 0;
    int useTime = 0;
    std::vector<std::pair<int, int>> ingredients; ///< item id, count
    int stepCount = 0;
    std::vector<std::pair<std::string, int>> stepTimes; ///< growth step, seconds

    int flashGem = 0;
    int marketPriceDefault = 0;
    int marketPriceMax = 0;
    int priceGem = 0;
    int unlockLevel = 1;
};

/// One grade of silo or barn.
struct InventoryExpand
{
    Item::INVENTORY_TYPE type = Item::NO_INVENTORY;
    std::vector<std::pair<int, int>> unlockItems; ///< item id, count: what the player hands in for this grade
    int count = 0;                                ///< capacity
    int grade = 0;
};
