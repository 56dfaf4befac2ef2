// One kind of item: what makes it and from what, how long that takes, and what it is worth.
#pragma once

#include <string>
#include <utility>
#include <vector>

struct ItemCount
{
    int itemId = 0;
    int count = 0;

    bool operator==(const ItemCount&) const = default;
};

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

    /// From the words of the master data; any other is no type.
    static INVENTORY_TYPE toInventoryType(const std::string& text);
    static ITEM_TYPE toType(const std::string& text);
    static std::string toString(ITEM_TYPE type);

    const std::string& getName() const;
    const std::string& getDescription() const;
    std::string iconFile() const { return code + "_icon.png"; }

    // --- What the player has of it (Inventory/Recipe.cpp) --------------------------------------------------
    // Some events ask for a percentage more of each ingredient.

    int getInventoryCount() const;
    bool isEnoughIngredients(int morePercent) const;
    /// What is missing.
    std::vector<ItemCount> getInsufficientIngredients(int morePercent) const;
    /// Ask isEnoughIngredients() first.
    void decreaseIngredients(int morePercent) const;
    /// Whether using so many takes the last of a crop that grows nowhere on the farm: there would be no
    /// seeds.
    bool isExtinct(int count) const;
    /// The crops for which making this item would be the end.
    std::vector<const Item*> getExtinctIngredient(int morePercent) const;

    int id = 0;
    std::string code;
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
    std::vector<ItemCount> ingredients;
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
    std::vector<ItemCount> unlockItems; ///< what the player hands in for this grade
    int count = 0;                      ///< capacity
    int grade = 0;
};
