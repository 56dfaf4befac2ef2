// What the game knows of fishing: its master data, and what the player owns for it.
#include "Base/make_string.h"
#include "Data/Reward.h"
#include "Tsuri/Core/AccessoryHelp.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "engine/Durations.h"
#include "engine/Log.h"
#include "tests/SampleData.h"

#include <filesystem>

namespace {

using Lengths = std::vector<int>;

// Checks the fishing rules and the player's fishing gear without any screen. For each test the
// fixture resets the singletons, loads the sample data and gives the master data to one manager; a
// test then hands the other manager an inventory as JSON, calls the steps of a cast or a purchase,
// and reads back what changed. The two managers depend on each other: spots open by the player's
// level and catches, and the shop and boost rate follow his state. The current spot and the clock
// are shared through EnvMgr, so a test that needs a spot must go there before it acts.
Json::Value sampleFishing()
{
    Json::Value document;
    // A file's name without its extension becomes its key in the document, so the order in which
    // the folder is read does not matter.
    for (const auto& file : std::filesystem::directory_iterator(resourcesFolder() + "/sample/tsuri"))
        document[file.path().stem().string()] = sampleFile("tsuri/" + file.path().filename().string());
    return document;
}

class TackleTest : public testing::Test
{
protected:
    TackleTest()
    {
        engine::Log::setEcho(false);
        // The reset comes before the pointers below are taken, so that they belong to this test's
        // managers and not to those of the test before.
        resetSingletons();
        loadSampleData();
        data = TsuriMgr::instance();
        player = TsuriInventoryMgr::instance();
        // This must be an EXPECT: an ASSERT returns from the function, which a constructor does
        // not allow.
        EXPECT_TRUE(data->initInfo(sampleFishing()));
        startAtLevel(30);
        // The fishing level is kept apart from the level given to startAtLevel. The experience
        // test counts its two levels from this 1.
        player->setLevel(1);
    }

    void ownRods(const std::string& list) { player->setRodInventory(parsed(list)); }
    // Only the id is changed; no stage is loaded. Finishes are counted for this spot, and the shop
    // chooses its baits by it.
    void goTo(int spot) { EnvMgr::instance()->tsuriSpotId = spot; }

    TsuriMgr* data;
    TsuriInventoryMgr* player;
};

TEST_F(TackleTest, TheCatchesOfTodayEndWithTheDay)
{
    data->setProfile(parsed(R"({"catch_count_total": 40, "catch_count_today": 3, "best_big_fish_length": 29,
                               "best_big_fish_catch_date": "2024-05-11"})"));
    // The length 30 beats the stored 29, so the fish becomes the best one and the date of the old
    // record must go. Today's count goes from 3 to 4, the total from 40 to 41.
    data->updateProfile(1102, 30);
    EXPECT_EQ(data->getProfile().catch_count_today, 4);
    EXPECT_EQ(data->getProfile().best_big_fish_catch_date, "") << "that was another fish";
    // Moving the server's clock is enough: the count for today reads 0 before any new catch is
    // entered.
    EnvMgr::instance()->serverTimeOffset += engine::kDay;
    EXPECT_EQ(data->getProfile().catch_count_today, 0);
    data->updateProfile(1102, 30);
    EXPECT_EQ(data->getProfile().catch_count_today, 1);
    // 40 at the start and one for each of the two updates. The change of day leaves the total
    // alone.
    EXPECT_EQ(data->getProfile().catch_count_total, 42);
}

TEST_F(TackleTest, SpotsAreSortedAndFishByRarity)
{
    ASSERT_EQ(data->getAreaCnt(), 2);
    // Areas are counted from 0, so with two of them index 2 is past the end and gives 0 rather
    // than a fault.
    EXPECT_EQ(data->getAreaId(2), 0);
    EXPECT_EQ(data->getSpotIds(1), (std::vector{11, 12, 13}));
    EXPECT_EQ(data->getSpotInfo(2, 1)->spot_id, 22);
    EXPECT_EQ(data->getAreaIdBySpotId(23), 2);
    std::vector<int> fish;
    for (const FishInfo& info : data->getSpotFishInfos(11))
        fish.push_back(info.fish_id);
    // The order is by rarity and not by id: 1102 comes after 1104, and the boss 1109 is last.
    EXPECT_EQ(fish, (std::vector{1101, 1103, 1104, 1102, 1109}));
    EXPECT_TRUE(data->getSpotFishInfos(99).empty());
    EXPECT_EQ(data->getFishInfo(1101)->getName(), "Minnow");
}

TEST_F(TackleTest, ABaitTellsWhereItHelps)
{
    EXPECT_EQ(data->getBaitInfo(1)->getAreaDescription(), "Beginner – Expert");
    EXPECT_EQ(data->getBaitInfo(5)->getAreaDescription(), "Beginner – Easy");
    EXPECT_EQ(data->getBaitInfo(5)->getAreaCode(), TSURI_WATER_RIVER);
    EXPECT_EQ(data->getBaitInfo(1)->getAreaCode(), TSURI_WATER_ANY);
    // Bait 5 is for rivers, and spot 21 lies at the sea.
    EXPECT_FALSE(data->getBaitInfo(5)->isEnable(21));
}

TEST_F(TackleTest, OnlyACatchMarksASpotAsNew)
{
    player->setLevel(8);
    // With true, spots open without being marked as new; with false, they are marked and the
    // result tells whether there was any.
    data->updateSpotUnlockData(true);
    EXPECT_TRUE(data->getSpotInfoBySpotId(21)->is_unlocked);
    EXPECT_FALSE(data->getSpotInfoBySpotId(12)->is_unlocked);
    player->updateTsuriBook(1103, 20);
    EXPECT_TRUE(data->updateSpotUnlockData(false));
    EXPECT_TRUE(data->getSpotInfoBySpotId(12)->is_new_unlock);
    // The same call again finds nothing more to open, so a spot is announced only once.
    EXPECT_FALSE(data->updateSpotUnlockData(false));
    for (const int fish : {1101, 1102, 1104, 1109})
        player->updateTsuriBook(fish, 20);
    // The call stands left of the || and so is always made. Spot 13 is asked only if the call
    // returns false.
    EXPECT_TRUE(data->updateSpotUnlockData(true) || data->getSpotInfoBySpotId(13)->is_unlocked);
    EXPECT_FALSE(data->getSpotInfoBySpotId(13)->is_new_unlock) << "quietly";
    // With 1103 from above, the loop has now entered all five fish that live at spot 11.
    EXPECT_TRUE(player->isSpotComplete(11));
}

TEST_F(TackleTest, ExperienceForTwoLevelsGivesBoth)
{
    const int needed = data->getNeedExp(1) + data->getNeedExp(2);
    // Adding only stores the experience: the level is still 1 until checkLevelUp is called, which
    // then goes up as many levels as the sum pays for and leaves nothing over.
    EXPECT_EQ(player->addExp(needed, false), needed);
    EXPECT_EQ(player->getLevel(), 1);
    EXPECT_TRUE(player->checkLevelUp());
    EXPECT_EQ(player->getLevel(), 3);
    EXPECT_EQ(player->getExp(), 0);
    player->setLevel(TsuriMgr::factors().tsuriMaxLevel);
    // At the highest level even a large sum must not lead past the end of the level table.
    player->addExp(1'000'000, true);
    EXPECT_EQ(player->getLevel(), TsuriMgr::factors().tsuriMaxLevel);
}

TEST_F(TackleTest, ARodWearsRisesAndIsWornOutAtItsDurability)
{
    goTo(11);
    ownRods(
        R"([{"instance_id": 1, "rod_id": 10001, "level": 1}, {"instance_id": 2, "rod_id": 11101, "level": 1,
                 "spend_durability": 19, "is_equipped": true}])");
    EXPECT_FALSE(TsuriInventoryMgr::isWornOut(*player->getSelectedRod()));
    // The rod begins at 19 of 20. The first finish brings it to 20 and the second changes nothing,
    // so wear stops at the durability. A lost fish wears the rod as well.
    player->processFinish(false);
    player->processFinish(false);
    EXPECT_EQ(player->getSelectedRod()->spend_durability, 20);
    EXPECT_TRUE(TsuriInventoryMgr::isWornOut(*player->getSelectedRod()));
    EXPECT_EQ(player->getSpotStatus(11).normal_mode_catch_count, 0) << "nothing was caught";

    const int need = player->getRodNeedExp(2);
    // One point short of the need gives no level. The million after it carries the rod to its
    // highest level, where the rest is dropped and the experience reads 0.
    EXPECT_FALSE(player->addRodExp(2, need - 1));
    EXPECT_TRUE(player->addRodExp(2, 1'000'000));
    EXPECT_EQ(player->getRodByInstanceId(2)->level, data->getRodMaxLevelWithId(11101));
    EXPECT_EQ(player->getRodByInstanceId(2)->exp, 0);
}

TEST_F(TackleTest, TheLastBaitIsGoneAndTheEndlessOneStays)
{
    player->setBaitInventory(parsed(R"([{"bait_id": 1, "total_count": 1}, {"bait_id": 3, "total_count": 0},
                                        {"bait_id": 2, "total_count": 1, "is_equipped": true}])"));
    // Bait 3 has a count of 0 and is left out when the inventory is read, so two of the three
    // remain.
    EXPECT_EQ(player->getBaitItems().size(), 2U);
    player->processCast();
    // No other bait takes the place of the one used up. Callers have to expect null until one is
    // chosen.
    EXPECT_EQ(player->getSelectedBait(), nullptr);
    player->selectInfiniteBait();
    player->processCast();
    EXPECT_EQ(player->getSelectedBait()->total_count, 1);
}

/// The server counts the wear with the cast, and may tell of it before the fish bites.
TEST_F(TackleTest, AnAccessoryWearsOnceForEachCast)
{
    ownRods(R"([{"instance_id": 2, "rod_id": 11201, "level": 1, "is_equipped": true}])");
    // Stands for the server's message: it sets the whole accessory list again with the wear as the
    // server counts it.
    const auto tell = [this](int wear) {
        player->setAccessoryInventory(parsed(R"([{"client_action_id": 1, "accessory_id": 101, "slot_no": 1,
                                                  "equip_rod_instance_id": 2, "spend_durability": )" +
                                             std::to_string(wear) + "}]"));
    };
    const auto wear = [this] { return player->getAccessoryByClientActionId(1)->spend_durability; };
    tell(0);
    player->processCast();
    EXPECT_EQ(wear(), 0) << "nothing has bitten yet";
    player->wearAccessories(2);
    EXPECT_EQ(wear(), 1);
    // The wear is 1 before this cast. The server reports 2 while the line is still out, so the
    // wearAccessories that follows must not add the same cast again and make it 3.
    player->processCast();
    tell(2);
    player->wearAccessories(2);
    EXPECT_EQ(wear(), 2);
}

TEST_F(TackleTest, TheBossComesAndLeaves)
{
    goTo(11);
    // Gives the boss mode after the last finish only; what happens in between is not looked at.
    const auto finish = [this](int times, bool success) {
        for (; times > 0; --times)
            player->processFinish(success);
        return player->getSpotStatus(11).is_boss_mode;
    };
    EXPECT_FALSE(finish(4, true));
    EXPECT_FALSE(finish(3, false));
    // The fifth catch brings the boss. The three misses before it neither count nor set the four
    // catches back. He then stays for three fights, won or lost: two wins and the miss at the end.
    EXPECT_TRUE(finish(1, true));
    EXPECT_TRUE(finish(2, true));
    EXPECT_FALSE(finish(1, false)) << "a lost fight counts, too";
}

TEST_F(TackleTest, AnAccessoryIsInOneSlotAtMost)
{
    ownRods(R"([{"instance_id": 1, "rod_id": 12401}, {"instance_id": 2, "rod_id": 12402}])");
    player->setAccessoryInventory(
        parsed(R"([{"client_action_id": 5, "accessory_id": 101, "equip_rod_instance_id": 1, "slot_no": 1},
                   {"client_action_id": 6, "accessory_id": 102, "create_time": 9}])"));
    const auto slots = [this](int rod) {
        std::vector<std::int64_t> ids;
        for (const TsuriAccessoryRef& accessory : player->getRodByInstanceId(rod)->accessories)
            ids.push_back(accessory->client_action_id);
        return ids;
    };
    EXPECT_EQ(player->getAccessoryItems().front()->client_action_id, 6) << "the newest first";
    // Accessory 6 goes from no rod, which is 0, to slot 1 of rod 1. Accessory 5 was there and is
    // taken off, as a slot holds one.
    player->setAccessoryEquip(6, 0, 1, 1);
    EXPECT_EQ(slots(1), std::vector<std::int64_t>{6});
    EXPECT_FALSE(player->getAccessoryByClientActionId(5)->is_equipped);
    // Moving to rod 2 must also clear the slot on rod 1, or the same accessory would help twice.
    player->setAccessoryEquip(6, 1, 2, 1);
    EXPECT_TRUE(slots(1).empty());
    EXPECT_EQ(slots(2), std::vector<std::int64_t>{6});
    // Removing a rod frees its accessories but does not remove them: 6 is still found, with rod 0.
    player->removeRod(2);
    EXPECT_EQ(player->getAccessoryByClientActionId(6)->equip_rod_instance_id, 0);
    player->removeAccessory(6);
    EXPECT_EQ(player->getAccessoryItems().size(), 1U);
}

TEST_F(TackleTest, AccessoriesHelpWhereOneOfTheirConditionsHolds)
{
    constexpr int kAttack = 55;
    // Sets up rod and accessory anew for each row, so that no wear is carried from one row to the
    // next.
    const auto bonusOf = [this](int accessory, int wear, int spotId, int fishId) {
        ownRods(R"([{"instance_id": 1, "rod_id": 12401}])");
        player->setAccessoryInventory(
            parsed(make_string::format(R"([{"client_action_id": 5, "accessory_id": %d, "spend_durability": %d,
                                     "equip_rod_instance_id": 1, "slot_no": 1}])",
                                       accessory, wear)));
        return AccessoryHelp::of(*player->getRodByInstanceId(1), data->getSpotInfoBySpotId(spotId),
                                 data->getFishInfo(fishId))
            .attackOn(kAttack);
    };
    // Bonuses are cut to whole numbers, not rounded: 13.75 gives 13. Spot 0 or fish 0 means that
    // it is not known, and a condition on it then counts as fulfilled.
    const struct
    {
        int accessory, wear, spot, fish, bonus;
    } cases[] = {
        {101, 0, 11, 1101, 2},  // rivers
        {101, 0, 21, 2101, 0},  // the sea
        {101, 0, 0, 0, 2},      // somewhere
        {101, 20, 11, 1101, 0}, // worn out
        {101, 21, 11, 1101, 0}, // and more than that
        {104, 0, 11, 1109, 13}, // a boss; 13.75
        {104, 0, 11, 1101, 0},  // no boss
        {104, 0, 11, 0, 13},    // any fish
        {106, 0, 23, 2301, 11}, // its spot
        {106, 0, 22, 2201, 0},  // another
        {103, 0, 11, 1101, 0},  // slows the fish
    };
    for (const auto& [accessory, wear, spot, fish, bonus] : cases)
        EXPECT_EQ(bonusOf(accessory, wear, spot, fish), bonus) << accessory << ' ' << spot << ' ' << fish;
}

TEST_F(TackleTest, ABoostRunsForItsTimeAndIsForgottenWithTheRest)
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    // Loads two boosts of one kind with the given start and returns the rate that follows. Start 0
    // is a boost not in use; one begun 3600 ago has run out, one begun 60 ago still runs.
    const auto load = [&](std::int64_t start) {
        Json::Value boost;
        boost["boost_id"] = 201;
        boost["total_count"] = 2;
        boost["start_time"] = start;
        Json::Value list;
        list.append(boost);
        player->setTsuriBoost(list);
        return data->getRewardUpExpBoostRate();
    };
    EXPECT_EQ(load(0), 1);
    EXPECT_EQ(load(now - 60), 1.5f);
    EXPECT_EQ(load(now - 3600), 1);
    // The boost loaded last has run out. Using it takes one of the two and starts the time afresh.
    player->useBoost(201);
    EXPECT_EQ(player->getTsuriBoost(201)->total_count, 1);
    EXPECT_EQ(data->getRewardUpExpBoostRate(), 1.5f);
    player->clear();
    EXPECT_EQ(data->getRewardUpExpBoostRate(), 1);
}

TEST_F(TackleTest, TheShopListsWhatSuitsThePlayer)
{
    const auto offers = [](const char* list) {
        Json::Value result;
        result["shop_list"] = sampleFile("fishing_shop.json")[list];
        return result;
    };
    const auto listed = [this](TSURI_SHOP_TYPE shop) {
        std::vector<int> goods;
        for (const TsuriShopItem* item : data->getShopItems(shop))
            goods.push_back(static_cast<int>(item->goods.id));
        return goods;
    };
    // The offers arrive twice, as on a second visit. The new lists must replace the old ones, or
    // the sizes below would double.
    for (int visit = 0; visit < 2; ++visit) {
        data->setShopItems(offers("shop"));
        data->setShopItemsFishBall(offers("exchange"));
    }
    EXPECT_EQ(listed(TSURI_SHOP_FISH_BALL).size(), offers("exchange")["shop_list"].size());

    const std::vector<int> rods = listed(TSURI_SHOP_ROD);
    EXPECT_EQ(data->getRodRarity(rods.front()), 5) << "the rarest first";
    EXPECT_EQ(data->getRodRarity(rods.back()), 1);
    // Filters stay set in the manager and work together: a rod must suit both the water and the
    // colour. The unfiltered list was therefore taken first.
    data->setRodShopItemSpotTypeFilter(TSURI_WATER_SEA);
    data->setRodShopItemColorFilter(5);
    EXPECT_EQ(listed(TSURI_SHOP_ROD), (std::vector{12501, 12301}));

    EXPECT_EQ(listed(TSURI_SHOP_BAIT).size(), 9U);
    goTo(21);
    EXPECT_EQ(listed(TSURI_SHOP_BAIT), (std::vector{2, 4, 7, 8, 9, 10})) << "what helps at the harbour";
}

TEST_F(TackleTest, ATicketFindsItsGachaByTheBeginningOfItsName)
{
    // An ASSERT, as the next line uses the result without asking.
    ASSERT_TRUE(data->getGachaInfo("ROD_SEA ticket", false));
    EXPECT_EQ(data->getGachaInfo("ROD_SEA ticket", false)->gachaType, "TSURI_SEA");
    EXPECT_FALSE(data->getGachaInfo("rod_sea", true));
    EXPECT_FALSE(data->getGachaInfo("rod", false));
}

} // namespace
