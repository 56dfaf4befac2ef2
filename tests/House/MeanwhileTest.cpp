// In the house while something else is under way: answers come late, the room changes, the day ends, an event
// is over.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "House/Progress/HouseDailyMissionMgr.h"
#include "House/Progress/HouseDailyMissionUI.h"
#include "House/Residents/HouseProductProgress.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseBuildingTileDeco.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "Inventory/InventoryMgr.h"
#include "engine/Json.h"
#include "koravel/StandIn.h"
#include "server/House.h"
#include "server/Lodgers.h"
#include "tests/House/HouseTest.h"

#include <algorithm>

namespace {

// Drives the house through its screens and managers while something else cuts in: late or refused
// answers, a larger room, a new day, an event that ends, a lost session. A test enters the farm,
// mostly goes on into a room, then changes the clock, the server's world or a coming answer, and
// checks what the managers hold afterwards. They are singletons, so a value read before the
// disturbance is the measure for the one after it. The waits and settle() decide whether a check
// sees the game before or after an answer.
constexpr int kCat = 750001, kTeaCorner = 700005;

class MeanwhileTest : public HouseTest
{
protected:
    static HouseResidentMgr& lodgers() { return *HouseResidentMgr::instance(); }
    // Looked up by id at each call, so no pointer is held across a change of room. The manager
    // must know the cat, as the result is dereferenced at once.
    static HouseResident& cat() { return *lodgers().getHouseResidentFromId(kCat); }
    static int leaves() { return HouseInventoryMgr::instance()->getCurrency(CURRENCY_LEAF); }
};

TEST_F(MeanwhileTest, ALodgerGivesLeavesGoesAndComesBeforeTheServerHasAnswered)
{
    enterFarm();
    goInto(0);
    play("clock +86400\n wait 2\n troubles 1 100 late");
    // Read before the tap: 0.3 s after it the reward must already be counted, though the answer is
    // still late.
    const int before = leaves();
    tap("lodger:house_cat");
    wait(0.3);
    EXPECT_EQ(leaves(), before + cat().reward.value);
    EXPECT_TRUE(lodgers().keepHouseResident(&cat()));
    wait(0.3);
    // Set before pollHouseResident, which is given no slot of its own.
    lodgers().m_targetSlot = 2;
    EXPECT_TRUE(lodgers().pollHouseResident(&cat(), true));
    settle();
    EXPECT_GT(cat().rewardEndTime(), EnvMgr::instance()->serverNow());
    judge();
}

TEST_F(MeanwhileTest, TheRoomGrowsWhileAPopupTellsOfALodger)
{
    enterFarm();
    goInto(0);
    // The size is added on the server's side, and going in again lets the game learn of it, so no
    // purchase is needed.
    server().use([](server::World& world) {
        houseOf(world.player(EnvMgr::instance()->userId)).sizes.push_back({1, 2});
    });
    goInto(0);
    wait(2);
    house().openHouseResidentProgressUI(&cat());
    wait(0.4);
    ASSERT_TRUE(shown<HouseProductProgress>());
    // The room is exchanged under the open popup. Once that is closed, the cat must be visible and
    // have a path in the new room.
    Comm::instance()->houseExpandChange(1, 2);
    EXPECT_TRUE(house().mapExpand(2));
    tap("ok");
    wait(5);
    picture("meanwhile-room-grows");
    EXPECT_TRUE(cat().isShown());
    EXPECT_TRUE(cat().hasPath());
    judge();
}

TEST_F(MeanwhileTest, TheDayEndsOverItsMissions)
{
    enterFarm();
    goInto(0);
    house().openDailyMissionUI();
    wait(1);
    HouseDailyMissionMgr& missions = *HouseDailyMissionMgr::instance();
    const auto day = missions.next_reset_time;
    // One second past the reset: with 3600 s left, the clock goes on by 3601.
    play("clock +" + std::to_string(missions.secondsLeft() + 1) + "\n wait 3");
    settle();
    wait(1);
    EXPECT_GT(missions.next_reset_time, day);
    EXPECT_TRUE(shown<HouseDailyMissionUI>());
    picture("meanwhile-next-day");
    judge();
}

TEST_F(MeanwhileTest, MissionsThatComeWhenThePlayerHasLeftAreNotTold)
{
    enterFarm();
    // Asked for from the farm, so the answers arrive with no house on the stage.
    Comm::instance()->houseDailyMissionGet(true);
    Comm::instance()->tsuriDailyMissionGet(true);
    settle();
    wait(1);
    EXPECT_FALSE(shows("ok")) << "no box tells of them";
}

TEST_F(MeanwhileTest, AnEventEndsOverALodgersBalloon)
{
    // The event ends 7400 s from now. At +7300 about 100 s are left, more than the waits use up;
    // another 200 bring the clock to 7500, when it is over.
    phone.setEvents("USER_CURRENCY_RESIDENT@-60..7400");
    enterFarm();
    goInto(0);
    const int before = HouseInventoryMgr::instance()->getCurrency(CURRENCY_EVENT);
    play("clock +7300\n wait 2");
    EXPECT_TRUE(cat().hasRewardBalloon());
    picture("meanwhile-event-runs");
    play("clock +200\n wait 3");
    picture("meanwhile-event-over");
    tap("lodger:house_cat");
    wait(1);
    EXPECT_EQ(HouseInventoryMgr::instance()->getCurrency(CURRENCY_EVENT), before);
    judge();
}

TEST_F(MeanwhileTest, WhatATeapotYieldedBeforeIsNoNews)
{
    enterFarm();
    goInto(0);
    wait(2);
    play("offer house_teapot 330 160\n wait 0.5\n tap ok_btn\n wait 3");
    HouseMapObject* found = nullptr;
    room().getObjectNode(kTeaCorner, found);
    const auto* teapot = dynamic_cast<HouseBuildingTileDeco*>(found);
    ASSERT_TRUE(teapot);
    const std::int64_t end = teapot->yield().end;
    // Replaces the text of the next house_visitor_get, so that the teapot's yield ends at the told
    // time. The last settle() lets the answer be read before the caller checks.
    const auto tell = [&](std::int64_t told) {
        settle();
        Json::Value reply;
        reply["error_code"] = 0;
        reply["result"][0]["name"] = "house_map_static_object_get";
        Json::Value& times = reply["result"][0]["data"]["result_list"][0];
        times["result"] = true;
        times["client_action_id"] = Json::Int64{teapot->clientActionId()};
        times["autogen_end_time"] = Json::Int64{told};
        times["autogen_get_count"] = 1;
        server().spoilNext({.text = json::compact(reply), .action = "house_visitor_get"});
        Comm::instance()->houseVisitorListGet(1);
        settle();
    };
    // An end before the present yield began belongs to an earlier one and is ignored. One past the
    // known end is taken, with the count of 1 as the current index.
    tell(teapot->yield().start - 1);
    EXPECT_EQ(teapot->yield().end, end);
    tell(end + 1);
    EXPECT_EQ(teapot->yield().end, end + 1);
    EXPECT_EQ(teapot->yield().currentIndex, 1);
}

TEST_F(MeanwhileTest, ASessionThatBeginsAnewInTheHouseBringsTheMoney)
{
    enterFarm();
    goInto(0);
    server().use([](server::World& world) { // he plays on another phone
        const server::Player player = world.player(EnvMgr::instance()->userId);
        player.wallet().set(server::Currency::Leaf, 55);
        player["session"]["ticket"] = "of another phone";
    });
    play("away 60");
    untilShown(STR::get("LOGIN_FAILED"));
    const StageHouse* former = StageHouse::g_stageHouse;
    tap("OK");
    // This also holds while there is no house stage at all, so arrive() then waits for one.
    until("he is back", [=] { return StageHouse::g_stageHouse != former; });
    arrive([] { return StageHouse::g_stageHouse; });
    EXPECT_EQ(leaves(), 55);

    changePlayer([](Json::Value& player) { player["currency"]["leaf"] = 7777; });
    play("refuse house_resident_keep");
    lodgers().keepHouseResident(&cat());
    tap("yes");
    // The old house would satisfy arrive() at once, so time has to pass first.
    wait(1);
    arrive([] { return StageHouse::g_stageHouse; });
    EXPECT_EQ(leaves(), 7777);
}

TEST_F(MeanwhileTest, AHarvestThatIsRefusedBehindTheDoorLeadsBackToTheFarm)
{
    enterFarm();
    const int wheat = DataMgr::instance()->getItem("wheat")->id;
    const int before = InventoryMgr::instance()->getCount(wheat);
    play("refuse item_gather");
    // Held for a second, the refusal comes when the player is already on his way into the house.
    server().spoilNext({.heldSeconds = 1});
    // Counted before the server has agreed. The refusal must take these two back, which the last
    // check sees.
    InventoryMgr::instance()->increaseCount(wheat, 2);
    Comm::instance()->itemGather({{1, 1}});
    HouseMgr::instance()->moveStage(0);
    tap("yes");
    wait(1);
    arrive([] { return Stage::g_stage; });
    EXPECT_EQ(InventoryMgr::instance()->getCount(wheat), before);
}

TEST_F(MeanwhileTest, WhoSignsInAfterAnotherPlayerStartsOnHisFarm)
{
    enterFarm();
    goInto(0);
    // Set after the first player is in his house, so it holds for the one who signs in next.
    phone.setFirstFarm("new"); // without a house
    velmorax::koravel::StandIn::instance().expireToken();
    play(R"(away 60
        until No 10
        tap No
        wait 1
        tap Google
        until "Sign in" 10
        tap "Sign in"
        until more 60)");
    EXPECT_TRUE(Stage::g_stage);
    EXPECT_TRUE(server().takeRefusals().empty());
}

} // namespace
