// What the house asks of its owner: achievements in steps, and missions of the day.
#include "Base/EnvMgr.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Progress/HouseDailyMissionMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "host/RoomView.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"

namespace {

class HouseGoalsTest : public EngineTest
{
protected:
    HouseGoalsTest()
    {
        achievements.setAchieveInfo(sampleFile("house/house_achieve_list.json"));
        missions.setMissionInfo(sampleFile("house/house_daily_mission_list.json"));
    }
    void told(int id, int value, int claimed)
    {
        Json::Value list;
        list[0]["achieve_id"] = id;
        list[0]["achieve_value"] = value;
        list[0]["reward_step"] = claimed;
        achievements.updateAchieveInfo(list);
    }
    int value(int id) { return achievements.getAchieveInfo(id)->value; }

    HouseAchieveMgr& achievements = *HouseAchieveMgr::instance();
    HouseDailyMissionMgr& missions = *HouseDailyMissionMgr::instance();
};

TEST_F(HouseGoalsTest, TheBestScoreCountsAndWholeSetsWaitForTheClaim)
{
    constexpr int kScore = 6, kSets = 8;
    achievements.onInteriorPoint(700);
    achievements.onInteriorPoint(300);
    EXPECT_EQ(value(kScore), 700);

    for (int i = 0; i < 3; ++i)
        achievements.onInteriorSetComplete();
    EXPECT_EQ(value(kSets), 1) << "the first step is not claimed yet";
    told(kSets, 1, 1);
    achievements.onInteriorSetComplete();
    EXPECT_EQ(value(kSets), 2);
}

TEST_F(HouseGoalsTest, LeavesCountForAchievementsAndMissions)
{
    missions.setMissionList(
        parsed(R"([{"slot": 2, "mission_id": 1, "goal": 30}, {"slot": 1, "mission_id": 2, "goal": 1}])"));
    achievements.onGetLeaf(40);
    EXPECT_EQ(value(1), 40);
    EXPECT_TRUE(missions.isRewardExist());
    EXPECT_EQ(missions.getMissionByIndex(1)->value, 40);
}

class HouseProgressTest : public FarmTest
{
};

/// The judge compares purse, achievements and missions with those of the server.
TEST_F(HouseProgressTest, WhatIsReachedInTheRoomIsPaidByGameAndServerAlike)
{
    phone.setFirstFarm("grown");
    phone.setEvents("INTERIOR_SCORE_BONUS@-60..900");
    enterFarm();
    ASSERT_TRUE(host::enterHouse(0));
    untilShown("achieve_btn");
    wait(6);
    play("offer house_sea_bed 330 90\n wait 0.5\n tap ok_btn\n wait 5\n"
         "clock +1000\n wait 5\n" // the bed has lost its bonus
         "offer house_oak_chair 306 238\n wait 0.5\n tap ok_btn\n wait 5");
    tap("achieve_btn");
    tap("claim_btn");
    tap("check_btn");
    tap("ok_btn");
    wait(3);
    judge();
}

} // namespace
