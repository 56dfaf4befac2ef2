/*
 * Checks the item table and the tables around it: makers, unlock levels, ingredients, orders,
 * experience, stores and currencies. The fixture loads one building and four items into the shared
 * DataMgr, and each test adds the sections it needs before it asks. Objects have to be loaded
 * before items, since an item is tied to its maker while it is read. Bad rows and bad questions
 * are judged by their fallback value and, in many places, by the number of log lines they leave.
 */
#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "engine/Texture.h"
#include "tests/EngineTest.h"
#include "tests/SampleData.h"
#include "tests/TestFolder.h"

#include <chrono>
#include <thread>

class ItemTableTest : public EngineTest
{
protected:
    ItemTableTest()
    {
        data->setObjects(parsed(
            R"([{"object_id": 50, "object_code": "mill", "object_type": "BUILDING", "is_visible": true}])"));
        data->setItems(parsed(R"([
            {"item_id": 1, "item_code": "wheat", "item_name": "Wheat", "inventory_type": "SILO", "type": "CROP", "make_time": 2},
            {"item_id": 2, "item_code": "flour", "inventory_type": "BARN", "type": "FOOD", "make_object_id": 50, "make_time": 125},
            {"item_id": 3, "item_code": "bran", "inventory_type": "BARN", "type": "FOOD", "make_object_id": 50, "make_time": 100},
            {"item_id": 4, "item_code": "dream", "make_object_id": 99}])"));
    }

    DataMgr* const data = DataMgr::instance();
};

TEST_F(ItemTableTest, ItemsKnowTheirMakerAndTheirSteps)
{
    // Item 4 names the unknown maker 99 and leaves the one line. Item 1 has no maker, which is no
    // error.
    EXPECT_EQ(linesWith("make_object_id mapping failure"), 1);
    EXPECT_EQ(data->getItem("flour"), data->getItem(2));
    EXPECT_EQ(data->getItem(2)->inventoryType, Item::BARN);
    // After the reset the name is the item_name of the row.
    STR::reset();
    EXPECT_EQ(data->getItem(1)->getName(), "Wheat");
    using Steps = std::vector<std::pair<std::string, int>>;
    // The making time is split into three equal whole steps after a first step of 0. For 100 that
    // gives 33 each, and the remainder of 1 is dropped; the 2 of item 1 gives steps of 0.
    EXPECT_EQ(
        data->getItem(3)->stepTimes,
        (Steps{{"step_time_0_1", 0}, {"step_time_1_2", 33}, {"step_time_2_3", 33}, {"step_time_3_4", 33}}));
    EXPECT_EQ(data->getItem(1)->stepTimes.back().second, 0);
    EXPECT_EQ(data->getItemList(Item::BARN).size(), 2U);
    EXPECT_EQ(data->getItem(77), nullptr);
    EXPECT_EQ(linesWith("Item '77' not found."), 1);
}

TEST_F(ItemTableTest, UnlockLevels)
{
    data->setUnlockInfo(parsed(R"([{"type": "ITEM", "target_id": 2, "user_level": 9},
        {"type": "ITEM", "target_id": 3, "user_level": 6}, {"type": "ITEM", "target_id": 77, "user_level": 6}])"));
    // What the mill makes is sorted by unlock level, so item 3 with level 6 stands before item 2
    // with level 9, against the order of the rows. The entry for the unknown item 77 is passed
    // over.
    EXPECT_EQ(data->getObject("mill")->madeItems, (std::vector<Item*>{data->getItem(3), data->getItem(2)}));
    EXPECT_FALSE(data->isUnlockedItem(2, 8));
    EXPECT_TRUE(data->isUnlockedItem(2, 9));
    EXPECT_EQ(data->getUnlockedItems(6), (std::vector<Item*>{data->getItem(3)}));
    // An item counts from three levels before its unlock: item 3 with level 6 from level 3, and
    // item 2 with level 9 from level 6.
    const std::pair<int, int> producible[] = {{2, 0}, {3, 1}, {5, 1}, {6, 2}};
    for (const auto& [level, count] : producible)
        EXPECT_EQ(data->getProducibleItemCount(50, level), count) << "level " << level;
}

TEST_F(ItemTableTest, IconsOfTheNextLevelWaitInMemory)
{
    const TestFolder folder;
    const std::string icon = "flour_icon.png";
    for (const std::string& file : {icon, std::string("behind it.png")})
        Image(4, 4).savePng(folder.path + file);
    data->setUnlockInfo(parsed(R"([{"type": "ITEM", "target_id": 2, "user_level": 9}])"));
    data->preloadUnlockedIcons(9);
    bool isRead = false;
    // This picture is asked for after the icon, so its arrival is the sign that the icon has been
    // read too. The wait is bounded, so a picture that does not come cannot hang the test.
    Textures::loadLater("behind it.png", [&isRead](const Ref<Texture>&) { isRead = true; });
    for (int i = 0; i < 5000 && !isRead; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        frames(1);
    }
    // With the file gone, the load below can get the icon from memory alone.
    std::filesystem::remove(folder.path + icon);

    // A weak reference does not keep the picture alive, so after dropAll() it lasts only if the
    // preloaded icons still hold it.
    const Weak<Texture> picture = Textures::load(icon);
    const auto isHeld = [&] {
        Textures::dropAll();
        frames(1);
        return static_cast<bool>(picture);
    };
    EXPECT_TRUE(isHeld());
    // Nothing unlocks at level 10, so the new call lets go of the icons held for level 9.
    data->preloadUnlockedIcons(10);
    EXPECT_FALSE(isHeld());
}

TEST_F(ItemTableTest, MasteryShortensTheWork)
{
    // The change is in percent and lands on a whole number: 125 less 10 percent is 112.5 and
    // becomes 113. Item 1 is not made in building 50 and keeps its 2.
    data->resetMakeTimeOnMastery(50, -10);
    EXPECT_EQ(data->getItem(2)->makeTime, 113);
    EXPECT_EQ(data->getItem(3)->makeTime, 90);
    EXPECT_EQ(data->getItem(1)->makeTime, 2);
    // The reset goes back to the 125 of the row, not to the shortened time.
    data->resetMakeTime(50);
    EXPECT_EQ(data->getItem(2)->makeTime, 125);
}

TEST_F(ItemTableTest, BrokenIngredientsAreLeftOut)
{
    data->setItemIngredients(parsed(R"([{"item_id": 2, "ing_item_id": 1, "ing_item_count": 3},
        {"item_id": 8, "ing_item_id": 1, "ing_item_count": 1}, {"item_id": 2, "ing_item_id": 3, "ing_item_count": 1}])"));
    // The row for the unknown item 8 is dropped with a log line, and the rows on either side of it
    // still count.
    EXPECT_EQ(data->getItem(2)->ingredients, (std::vector<ItemCount>{{1, 3}, {3, 1}}));
    EXPECT_EQ(linesWith("Invalid ingredients data."), 1);
}

TEST_F(ItemTableTest, KindsOfItems)
{
    for (const char* text : {"CROP", "FRUIT", "FOOD", "ORE", "METAL", "JEWEL", "TOOL", "EXPAND"})
        EXPECT_EQ(Item::toString(Item::toType(text)), text);
    EXPECT_EQ(Item::toType("EXPAND"), 8);
    // Names are compared with their case, and a number outside the known kinds gives an empty text
    // instead of reading past the names.
    EXPECT_EQ(Item::toType("crop"), Item::NO_TYPE);
    EXPECT_EQ(Item::toString(static_cast<Item::ITEM_TYPE>(9)), "");
    EXPECT_EQ(Item::toString(static_cast<Item::ITEM_TYPE>(-1)), "");
}

// --- The player's level ------------------------------------------------------------------------------------

TEST_F(ItemTableTest, OrdersOnTheBoard)
{
    data->setUnlockInfo(parsed(R"([{"type": "ORDER_COUNT", "user_level": 1, "count": 2},
        {"type": "ORDER_COUNT", "user_level": 5, "count": 3}, {"type": "ORDER_COUNT", "user_level": 9, "count": 4},
        {"type": "ORDER_COUNT", "user_level": 12, "count": 1}, {"type": "ORDER_COUNT", "count": 1}])"));
    // The counts of the rows reached so far add up: 2 + 3 = 5 at level 5, and 2 + 3 + 4 = 9 at
    // level 9. Below level 3 the answer is 0 although the first row starts at 1. The row without a
    // level adds nothing.
    const std::pair<int, int> orders[] = {{1, 0}, {2, 0}, {3, 2}, {4, 2}, {5, 5}, {9, 9}, {11, 9}};
    for (const auto& [level, count] : orders)
        EXPECT_EQ(data->getLevelOrderCount(level), count) << "level " << level;
    EXPECT_EQ(linesWith("orderCount error."), 0);
    // The row of level 12 would make 10, so the sum is cut to 9 and logged.
    EXPECT_EQ(data->getLevelOrderCount(12), 9);
    EXPECT_EQ(linesWith("orderCount error."), 1);
}

TEST_F(ItemTableTest, LevelsByExperience)
{
    data->setFactors(parsed(R"({"USER_MAX_LEVEL": 4})"));
    data->setLevels(parsed(R"([{"exp": 10}, {"exp": 20}, {"exp": 30}, {"exp": 40}])"));
    // The exp of a row is the total at which its level ends: 10 leads to level 2 and 30 to level
    // 4. Passing 40 would lead to level 5, but USER_MAX_LEVEL holds the player at 4.
    const std::pair<int, int> levels[] = {{0, 1}, {9, 1}, {10, 2}, {29, 3}, {30, 4}, {999, 4}};
    for (const auto& [exp, level] : levels)
        EXPECT_EQ(data->getLevel(exp), level) << exp;
    EXPECT_EQ(data->getNeedExp(4), 40);
    // Levels outside the table need 0, at both ends.
    for (const int level : {-1, 0, 5})
        EXPECT_EQ(data->getNeedExp(level), 0) << level;

    data->setLevelRewards(parsed(R"([{"user_level": 2, "type": "CURRENCY", "id": 1, "value": 3},
        {"user_level": 3, "type": "ITEM", "id": 1, "value": 5}, {"user_level": 2, "type": "ITEM", "id": 2, "value": 1}])"));
    ASSERT_EQ(data->getLevelRewards(2).size(), 2U);
    EXPECT_EQ(data->getLevelRewards(2)[1]->type, "ITEM");
    EXPECT_TRUE(data->getLevelRewards(4).empty());
}

TEST_F(ItemTableTest, GradesOfTheStores)
{
    data->setInventoryExpandInfo(
        parsed(R"([{"type": "SILO", "grade": 1, "count": 50, "item_id1": 1, "item_count1": 2,
        "item_id2": 2, "item_count2": 3, "item_id4": 3, "item_count4": 4}, {"type": "SHED", "grade": 1, "count": 9},
        {"type": "BARN", "grade": 0, "count": 60}])"));
    EXPECT_EQ(data->getInventoryMaxCount(Item::SILO, 1), 50);
    EXPECT_EQ(data->getInventoryMaxCount(Item::SILO, 2), 0);
    EXPECT_EQ(linesWith("Unknown inventory type."), 1);
    const InventoryExpand* next = data->getInventoryUnlockItems(Item::SILO);
    ASSERT_NE(next, nullptr);
    // The numbered pairs are read up to the first gap. Since item_id3 is missing, item_id4 is not
    // reached.
    EXPECT_EQ(next->unlockItems, (std::vector<ItemCount>{{1, 2}, {2, 3}}));
    // The barn has a row for grade 0 only, so there is no next grade to pay for.
    EXPECT_EQ(data->getInventoryUnlockItems(Item::BARN), nullptr);

    EXPECT_EQ(linesWith("Invalid inventory type"), 0);
    EXPECT_EQ(data->getInventoryUnlockItems(Item::NO_INVENTORY), nullptr);
    data->getItemList(Item::NO_INVENTORY);
    // One line comes from each of the two calls with NO_INVENTORY.
    EXPECT_EQ(linesWith("Invalid inventory type"), 2);
}

TEST_F(ItemTableTest, LevelsOfCurrencies)
{
    data->setFactors(parsed(
        R"({"CURRENCY_GEM_PROB_UNLOCK_LEVEL": 3, "GACHA_HOUSE_RESIDENT_TICKET_PROB_UNLOCK_LEVEL": 20})"));
    EXPECT_EQ(data->getCurrencyUnlockLevel(CURRENCY_GEM), 3);
    // A currency whose factor is absent from the section is open from level 0 and leaves no log
    // line, unlike CURRENCY_FISH_COIN below, which is reported as invalid.
    EXPECT_EQ(data->getCurrencyUnlockLevel(CURRENCY_LEAF), 0);
    EXPECT_EQ(data->getHouseShareDataUnlockLevel(HOUSE_SHARE_DATA_GACHA_RESIDENT_TICKET), 20);
    EXPECT_EQ(linesWith("Invalid"), 0);
    EXPECT_EQ(data->getCurrencyUnlockLevel(CURRENCY_FISH_COIN), 0);
    EXPECT_EQ(linesWith("Invalid currencyType"), 1);
}
