// A player at level 3 of a small farm: wheat and corn in the silo, bread and nails in the barn.
#pragma once

#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Inventory/InventoryMgr.h"
#include "tests/EngineTest.h"
#include "tests/SampleData.h"

#include <string>

// The numbers must match the item_id values given to setItems below.
enum ITEM_ID
{
    WHEAT = 1,
    CORN,
    BREAD,
    NAIL
};

// These match the object_id values given to setObjects.
enum OBJECT_ID
{
    FIELD = 50,
    STATUE
};

// Fills the data and wallet singletons with a small world that tests can work out by hand. Derived
// fixtures add their own stock after this constructor has run.
class WalletTest : public EngineTest
{
protected:
    WalletTest()
    {
        // Both ids are the same, so the player is at home; 7 is also the user_id in his status
        // below.
        EnvMgr::instance()->userId = EnvMgr::instance()->homeUserId = 7;
        data->setFactors(
            parsed(R"({"USER_MAX_LEVEL": 50, "USER_MAX_CURRENCY": 1000, "USER_MAX_SHARE_DATA": 100,
            "MYSTERY_BOX_OPEN_GEM": 6})"));
        data->setLevels(parsed(R"([{"exp": 10}, {"exp": 50}, {"exp": 100}, {"exp": 120}, {"exp": 150}])"));
        data->setObjects(
            parsed(R"([{"object_id": 50, "object_code": "field", "object_type": "FIELD", "is_visible": true},
            {"object_id": 51, "object_code": "statue", "object_type": "DECORATION"}])"));
        data->setItems(parsed(R"([
            {"item_id": 1, "item_code": "wheat", "inventory_type": "SILO", "type": "CROP", "make_count": 2, "make_exp": 5},
            {"item_id": 2, "item_code": "corn", "inventory_type": "SILO", "type": "CROP"},
            {"item_id": 3, "item_code": "bread", "inventory_type": "BARN", "type": "FOOD", "make_count": 1, "make_exp": 20},
            {"item_id": 4, "item_code": "nail", "inventory_type": "BARN", "type": "EXPAND"}])"));
        // One bread takes 3 wheat and 10 corn, the amounts that RecipeTest counts with.
        data->setItemIngredients(parsed(R"([{"item_id": 3, "ing_item_id": 1, "ing_item_count": 3},
            {"item_id": 3, "ing_item_id": 2, "ing_item_count": 10}])"));
        data->setUnlockInfo(parsed(R"([{"type": "OBJECT", "target_id": 50, "user_level": 1, "count": 6},
            {"type": "OBJECT", "target_id": 50, "user_level": 4, "count": 2}])"));
        // Rewards begin at level 4, one above the player's.
        data->setLevelRewards(parsed(R"([{"user_level": 4, "type": "CURRENCY", "id": 1, "value": 3},
            {"user_level": 4, "type": "ITEM", "id": 4, "value": 2}, {"user_level": 4, "type": "ITEM", "id": 2, "value": 9},
            {"user_level": 5, "type": "OBJECT", "id": 51, "value": 1}])"));
        data->setInventoryExpandInfo(parsed(R"([{"type": "SILO", "grade": 1, "count": 20},
            {"type": "BARN", "grade": 1, "count": 10}])"));
        // Empties the wallet before status and stores are set, as it is shared and clearing later
        // would undo them.
        wallet->clear();
        wallet->setUserStatus(parsed(R"({"user_id": 7, "level": 3, "exp": 0})"));
        // Grade 1 with nothing stored.
        wallet->setInventory("SILO", 1, 0);
        wallet->setInventory("BARN", 1, 0);
        // Drops what the setup logged, so that a test counting log lines sees its own.
        Log::clear();
    }

    // Both pointers are initialized before the constructor's body, which already uses them.
    DataMgr* const data = DataMgr::instance();
    InventoryMgr* const wallet = InventoryMgr::instance();
};
