// What fishing counts: achievements in steps, the quests of the spots, and the missions of the day.
#include "Platform/PlumvexCaller.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriDailyMissionMgr.h"
#include "Tsuri/Progress/TsuriSpotQuestMgr.h"
#include "tests/Platform/PlatformTest.h"
#include "tests/SampleData.h"

#include <sstream>

namespace {

// Feeds catches, purchases and level changes into three progress managers and compares the
// counters that result. A test first hands over its rules as JSON, then fires the events, then
// reads the values back by position or id. The three managers are members of the fixture, so each
// test starts with fresh ones, while the tables and the tackle come from the singletons TsuriMgr
// and TsuriInventoryMgr. What is announced to the analytics is checked by way of the journal on
// disk.
constexpr int kTrout = 1102; // of the brook
constexpr int kBrook = 11;
constexpr int kLake = 12;

class FishingGoalsTest : public PlatformTest
{
protected:
    FishingGoalsTest()
    {
        loadSampleData();
        startAtLevel(30);
        PlumvexCaller::getInstance()->setPlayer("somebody");
        Json::Value data;
        // All five tables go into one object, because initInfo() takes them in a single call. The
        // trout can only be looked up after that.
        for (const char* section : {"fish_list", "spot_list", "rod_list", "rod_rank_list", "mission_list"})
            data[section] = sampleFile("tsuri/" + std::string(section) + ".json");
        TsuriMgr::instance()->initInfo(data);
        trout = TsuriMgr::instance()->getFishInfo(kTrout);
    }

    /// Their ids count from 1; the steps are 3, 5 and 9.
    void haveAchievements(const std::vector<std::pair<std::string, int>>& rules)
    {
        Json::Value list;
        for (const auto& [type, about] : rules) {
            Json::Value& row = list.append(parsed(
                R"({"max_step": 3, "achieve_detail": {"condition": {"step": [3, 5, 9]}, "reward": {"2": [{"type": "CURRENCY", "id": 1, "value": 7}]}}})"));
            // The size is read after the append, so the first row gets 1. Id and order are the
            // same number, which lets values() be compared by position.
            row["achieve_id"] = row["order_seq"] = list.size();
            row["achieve_type"] = type;
            // Zero stands for a rule about nothing in particular and becomes an empty text; 1102
            // becomes "1102".
            row["achieve_detail"]["condition"]["value"] = about == 0 ? "" : std::to_string(about);
        }
        achievements.setAchieveInfo(list);
    }
    std::vector<int> values() const
    {
        std::vector<int> values;
        for (const TsuriAchieveInfo& info : achievements.goals())
            values.push_back(info.value);
        return values;
    }
    /// What the analytics have heard: names and steps.
    std::vector<std::string> announced() const
    {
        // The journal is read from its beginning at each call, so the result holds all steps
        // announced so far and not just the new ones.
        std::vector<std::string> steps;
        std::istringstream journal(Files::read(folder.path + "events.jsonl"));
        for (std::string text; std::getline(journal, text);)
            if (const Json::Value line = parsed(text); line["event"] == "ACHIEVEMENT")
                steps.push_back(line["details"]["L_ANM"].asString() + ": " +
                                line["details"]["L_ARLT"].asString());
        return steps;
    }

    const FishInfo* trout = nullptr;
    TsuriAchieveMgr achievements;
    TsuriSpotQuestMgr quests;
    TsuriDailyMissionMgr missions;
};

} // namespace

TEST_F(FishingGoalsTest, ACatchCountsForAllThatItMatches)
{
    // Two rows must stay at 0. One asks for fish 1101, and the other has the trout's number under
    // a rule for spots, so a matching number isn't enough when the type is about something else.
    haveAchievements({{"FISH_CATCH_COUNT", kTrout},
                      {"FISH_CATCH_COUNT", 1101},
                      {"FISH_CATCH_COUNT_BY_SPOT_ID", kBrook},
                      {"FISH_CATCH_COUNT_BY_SPOT_ID", kTrout},
                      {"FISH_CATCH_COUNT_BY_COLOR_ID", trout->color_id},
                      {"FISH_CATCH_COUNT_BY_RARITY_ID", trout->rare_id},
                      {"FISH_TOTAL_LENGTH", 0},
                      {"FISHING_COUNT", 0}});
    // Catch, length and try are reported separately. The last two rows come to exactly 34 and 1,
    // so the catch itself adds nothing to them.
    achievements.onFishCatch(kTrout, 1);
    achievements.onFishTotalLength(34);
    achievements.onFishTry();
    EXPECT_EQ(values(), (std::vector{1, 0, 1, 0, 1, 1, 34, 1}));
}

TEST_F(FishingGoalsTest, GearAndMoneyCount)
{
    haveAchievements({{"ROD_GAIN", 0},
                      {"ROD_GAIN_BY_RARITY_ID", TsuriMgr::instance()->getRodRarity(11201)},
                      {"ROD_REPAIR_COUNT_BY_RARITY_ID", 99},
                      {"FISH_COIN_GAIN", 0},
                      {"USE_BAIT", 2},
                      {"LEVEL_UP", 0}});
    // The rod must be in the inventory before the calls below, which pass only its instance id 5.
    // Its rarity hangs on rod_id 11201.
    TsuriInventoryMgr::instance()->setRodInventory(
        parsed(R"([{"instance_id": 5, "rod_id": 11201, "level": 1}])"));
    achievements.onRodGet(5);
    achievements.onRodRepairCount(5);
    achievements.onFishCoinGet(20);
    achievements.onFishCoinGet(-50); // spent
    achievements.onUseBait(2);
    achievements.onUseBait(3);
    // The level is set first, since onLevelup() takes no argument. The goal then holds the level
    // reached, 4, and not the number of rises, 1.
    TsuriInventoryMgr::instance()->setLevel(4);
    achievements.onLevelup();
    EXPECT_EQ(values(), (std::vector{1, 1, 0, 20, 1, 4}));
}

TEST_F(FishingGoalsTest, OnlyAStepThatIsMetIsAnnounced)
{
    haveAchievements({{"FISHING_COUNT", 0}, {"FISH_TOTAL_LENGTH", 0}});
    // Six tries meet the steps 3 and 5 but not 9, hence two announcements.
    for (int i = 0; i < 6; ++i)
        achievements.onFishTry();
    // The length jumps from 0 to 4 without ever being 3. The step can be claimed all the same, but
    // it isn't announced.
    achievements.onFishTotalLength(4); // past the first one
    EXPECT_EQ(announced(), (std::vector<std::string>{"1: 1", "1: 2"})) << "the farm has a name for its own 1";
    EXPECT_TRUE(achievements.goals()[1].isClaimable());

    // Goal 2 has had all 3 rewards. Goal 1 reports 7 of 3 and still counts as completed. Id 77
    // belongs to no goal and adds none, as the two values below show.
    achievements.updateAchieveInfo(parsed(R"([{"achieve_id": 2, "achieve_value": 9, "reward_step": 3},
        {"achieve_id": 1, "achieve_value": 8, "reward_step": 7}, {"achieve_id": 77, "achieve_value": 1}])"));
    EXPECT_FALSE(achievements.existRewardable());
    EXPECT_EQ(achievements.getCompletedCount(), achievements.getAchieveCount());
    // This takes goal 1 from 8 to 9, which is its third step, yet the journal stays at two
    // entries.
    achievements.onFishTry(); // it counts on, but nobody hears of it
    EXPECT_EQ(values(), (std::vector{9, 9}));
    EXPECT_EQ(announced().size(), 2u);
}

TEST_F(FishingGoalsTest, AQuestTakesTheFishThatItAsksFor)
{
    struct Case
    {
        const char* type;
        const char* wanted;
        int counted; ///< of a trout of 30 cm, one of 50, a minnow of 6, and a trout that was caught elsewhere
    };
    // Lengths are inclusive: "big" from 50 takes the trout of 50, "small" up to 30 takes the trout
    // of 30 and the minnow of 6. Without a fish_id any fish will do for a size, but a quest by id
    // that names no fish, or one by size without a length, counts nothing. The first row reaches 3
    // although its goal is 2, so values run on past the goal.
    const Case kCases[] = {{"GATHER_FISH_COUNT", "{}", 3},
                           {"GATHER_FISH_COUNT_BY_ID", R"({"fish_id": 1102})", 2},
                           {"GATHER_FISH_COUNT_BY_ID", "{}", 0},
                           {"GATHER_FISH_COUNT_BY_ID_AND_SIZE_BIG", R"({"fish_id": 1102, "length": 50})", 1},
                           {"GATHER_FISH_COUNT_BY_ID_AND_SIZE_SMALL", R"({"length": 30})", 2},
                           {"GATHER_FISH_COUNT_BY_ID_AND_SIZE_SMALL", R"({"moon": 1})", 0},
                           {"SPOT_FISH_BOOK_COMPLETE", "{}", 0}};
    Json::Value list;
    for (const auto& [type, wanted, counted] : kCases) {
        Json::Value& row =
            list.append(parsed(R"({"spot_id": 11, "quest_detail": {"condition": {"count": 2}}})"));
        row["quest_id"] = row["order_seq"] = list.size();
        row["quest_type"] = type;
        row["quest_detail"]["condition"]["value"] = parsed(wanted);
    }
    quests.setQuestInfo(list);
    quests.onGatherFish(kBrook, kTrout, 30);
    quests.onGatherFish(kBrook, kTrout, 50);
    quests.onGatherFish(kBrook, 1101, 6);
    quests.onGatherFish(kLake, kTrout, 50);
    // The index counts from 0 within the spot, so index 0 is quest 1. One past the last gives
    // null.
    for (std::size_t i = 0; i < std::size(kCases); ++i)
        EXPECT_EQ(quests.getQuestInfoByIndex(i, kBrook)->value, kCases[i].counted)
            << kCases[i].type << kCases[i].wanted;
    EXPECT_FALSE(quests.getQuestInfoByIndex(std::size(kCases), kBrook));
    EXPECT_TRUE(quests.existRewardable(kBrook));
    EXPECT_FALSE(quests.existRewardable(kLake));

    // Of two for the same book, only the first.
    quests.onFishBookComplete(kBrook);
    // Quest 7 is the last row, the one about the book, which none of the catches moved.
    EXPECT_EQ(quests.getQuestInfo(7)->value, 1);
    // Once its reward is taken, quest 1 counts as completed and the first quest still open moves
    // from index 0 to 1.
    quests.updateQuestInfo(parsed(R"([{"quest_id": 1, "quest_value": 3, "is_reward": true}])"));
    EXPECT_EQ(quests.getCompletedCount(kBrook), 1);
    EXPECT_EQ(quests.getFirstQuestIndex(kBrook), 1);
}

TEST_F(FishingGoalsTest, MissionsOfTheDayCountWhatTheyName)
{
    missions.setMissionInfo(parsed(R"([{"mission_id": 1, "mission_type": "FISH_GATHER_COUNT"},
        {"mission_id": 2, "mission_type": "FISH_GATHER_COUNT_BY_RARITY"},
        {"mission_id": 3, "mission_type": "SHOP_BAIT_BUY_COUNT"}])"));
    const std::string rarity = std::to_string(trout->rare_id);
    // Slots 2 and 3 share mission 2 and differ only in their condition. Were the rarity 2, they
    // would ask for "2" and "02", and only the first matches: equal numbers aren't enough, the
    // text must be the same.
    missions.setMissionList(parsed(
        R"([{"slot": 1, "mission_id": 1, "goal": 1}, {"slot": 2, "mission_id": 2, "goal": 9, "condition": ")" +
        rarity + R"("}, {"slot": 3, "mission_id": 2, "goal": 9, "condition": "0)" + rarity +
        R"("}, {"slot": 4, "mission_id": 3, "goal": 9}])"));
    missions.onFishGather(*trout, 1);
    // One call adds 1 to slot 4, whatever the 10 says.
    missions.onShopBait(10);
    std::vector<int> values;
    for (const DailyMission& mission : missions.missions())
        values.push_back(mission.value);
    EXPECT_EQ(values, (std::vector{1, 1, 0, 1}));
    EXPECT_TRUE(missions.isRewardExist());
}
