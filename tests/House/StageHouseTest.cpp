// The way from the farm into a house and back, and the room there.
#include "House/Rooms/StageHouse.h"
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "House/Rooms/House.h"
#include "House/Rooms/HouseMapMgr.h"
#include "House/Rooms/HouseMapObject.h"
#include "Inventory/InventoryMgr.h"
#include "Shell/GameApp.h"
#include "Toolkit/MsgBox.h"
#include "engine/View.h"
#include "tests/FindNodes.h"
#include "tests/House/HouseTest.h"
#include "tests/heapBytes.h"

namespace {

constexpr std::int64_t kUncle = EnvMgr::kUncleId;

class StageHouseTest : public HouseTest
{
protected:
    // The time ends at m_arrivedAt and not when the way returns, so the way has to contain an
    // arrival. What it does after arriving does not count.
    static double secondsOf(const std::function<void()>& way)
    {
        const std::int64_t start = Clock::monotonicNanoseconds();
        way();
        return static_cast<double>(m_arrivedAt - start) / 1e9;
    }
};

TEST_F(StageHouseTest, TheHouseOnTheFarmLeadsIntoItsRoomAndBack)
{
    enterFarm();
    play("look object:house\n wait 1");
    picture("house-new");
    play("tap object:house\n wait 0.4");
    picture("house-key");
    until("the way has begun", [] { return StageHouse::g_stageHouse; });
    wait(1);
    picture("house-loading");
    arrive([] { return StageHouse::g_stageHouse; });
    picture("house-door");
    wait(1.5);
    picture("house-room");
    // The two stages replace each other: inside the house there is no farm stage, and after
    // goToFarm() no house stage and no current layer.
    EXPECT_FALSE(Stage::g_stage);
    // Stops the test here if there is no room, because the next line needs one.
    ASSERT_TRUE(house().mapLayer());
    EXPECT_EQ(HouseMapMgr::instance()->currentLayer(), &room());

    goToFarm();
    EXPECT_FALSE(StageHouse::g_stageHouse);
    EXPECT_FALSE(HouseMapMgr::instance()->currentLayer());
    EXPECT_TRUE(EnvMgr::instance()->homeHouseEnabled);
    judge();
}

TEST_F(StageHouseTest, TheHouseOnTheFarmTellsWhatWaitsInIt)
{
    enterFarm();
    goInto(0);
    goToFarm();
    play("look object:house\n wait 1");
    // Only the first entry spells out its type, and the others take it over. The alarm without an
    // icon comes last, so the icon of the one before it has to disappear.
    for (const auto& [alarm, isShown] : {std::pair{HouseAlarm{"RESIDENT_PRODUCT", "", 0}, true},
                                         {{"GACHA", "", 0}, true},
                                         {{"BUILDING_PRODUCT", "HOUSE_OBJECT", 700005}, true},
                                         {{"NONE", "", 0}, false}}) {
        // The alarm is put straight into the stage, and the house shows it only after a refresh().
        Stage::g_stage->m_houseAlarm = alarm;
        House::onFarm()->refresh();
        wait(1);
        picture("house-alarm-" + alarm.type);
        EXPECT_EQ(::isShown(House::onFarm(), "icon"), isShown) << alarm.type;
    }
}

TEST_F(StageHouseTest, ANeighboursHouseIntroducesItsOwner)
{
    enterFarm();
    goInto(kUncle);
    EXPECT_FALSE(StageHouse::isOwnHouse());
    wait(0.8);
    picture("house-visit-title");
    wait(3);
    picture("house-visit");
    goToFarm(kUncle);
    // The way out of a visited house leads to the farm of the same neighbour, not to the player's
    // own.
    EXPECT_EQ(EnvMgr::instance()->homeUserId, kUncle);
}

TEST_F(StageHouseTest, TheRoomOnTheScreenStaysWhenTooManyAreBuilt)
{
    enterFarm();
    goInto(0);
    HouseMapMgr* rooms = HouseMapMgr::instance();
    HouseMapLayer* own = &room();
    // The rooms differ only in their theme. House, extension, floor and wall are those of the
    // player's own room, so the theme is what getMapLayer() tells them apart by below.
    const auto build = [&](std::int64_t theme) {
        return rooms->addMapLayer(own->houseId(), own->expandId(), theme, own->floor()->objectId(),
                                  own->wall()->objectId());
    };
    HouseMapLayer* shown = build(1001);
    // The room has to be on the screen before the others are built, since that is what must
    // protect it.
    ASSERT_TRUE(rooms->changeMapLayer(shown));
    for (const std::int64_t theme : {1002, 1003, 1004})
        ASSERT_TRUE(build(theme));
    // With the player's own room, five have been built by now. Theme 1001 is older than 1002, yet
    // 1002 is the one that had to go, because 1001 is being shown. The own room is still there to
    // change back to.
    EXPECT_EQ(rooms->getMapLayer(own->houseId(), 1001), shown);
    EXPECT_FALSE(rooms->getMapLayer(own->houseId(), 1002));
    EXPECT_TRUE(rooms->changeMapLayer(own));
}

TEST_F(StageHouseTest, TheCameraNeverLeavesTheRoom)
{
    enterFarm();
    goInto(0);
    const HouseRoomInfo& info = *room().roomInfo();
    // Both wishes lie far outside the range: 0.01 ends at the smallest cushion zoom and 99 at the
    // largest.
    for (const auto& [asked, got] : {std::pair{0.01f, info.minCushionZoom}, {99.f, info.maxCushionZoom}}) {
        room().setZoom(asked);
        EXPECT_FLOAT_EQ(room().getMapScale(), got);
    }
    room().setInitPos();
    EXPECT_FLOAT_EQ(room().getMapScale(), info.defaultZoom);
    const Point middle{View::designSize().width / 2, View::designSize().height / 2};
    const Point first = room().positionAt(static_cast<int>(info.initPos.x), static_cast<int>(info.initPos.y));
    // The first tile has to be less than one unit away from the middle of the design area, which
    // leaves room for rounding.
    EXPECT_LT(room().getObjectPosOnLayer(first).distanceTo(middle), 1);
}

TEST_F(StageHouseTest, TheWayTakesNoLongerThanAVisit)
{
    enterFarm();
    const std::int64_t me = EnvMgr::instance()->userId;
    const auto visit = [](std::int64_t user) {
        Comm::instance()->getUserHome(user, false);
        arrive([] { return Stage::g_stage; });
    };
    // Both sides are a way there and a way back, measured in the same run. The limit is therefore
    // relative and does not depend on how fast the machine is.
    const double visiting = secondsOf([&] { visit(kUncle); }) + secondsOf([&] { visit(me); });
    const double entering = secondsOf([] { goInto(0); }) + secondsOf([] { goToFarm(); });
    EXPECT_LE(entering, visiting);
}

TEST_F(StageHouseTest, JourneysLeaveMemoryWhereItWas)
{
    if (!heapBytesAreExact())
        GTEST_SKIP() << "Run it by ctest, or see tests/heapBytes.h.";
    constexpr int kSlack = 200'000; // the server's journal, and pictures that are shown for the first time
    enterFarm();
    const auto travel = [](int journeys) {
        for (; journeys > 0; --journeys) {
            goInto(0);
            goToFarm();
        }
        // Emptied before the heap is read, so that lines logged on the way do not pass for memory
        // that was lost.
        Log::clear();
    };
    // The first twenty journeys fill whatever is loaded once and kept. Only the second twenty are
    // measured, so the slack of 200,000 bytes allows about 10,000 for each journey.
    travel(20);
    const std::int64_t heap = heapBytes();
    travel(20);
    EXPECT_LT(heapBytes() - heap, kSlack);
}

TEST_F(StageHouseTest, BackAsksBeforeTheGameEnds)
{
    enterFarm();
    goInto(0);
    // The question has to stand there after the second press, and the answer "no" must close it
    // without ending the game.
    play("key back\n key back\n wait 0.5");
    EXPECT_TRUE(shown<MsgBox>());
    tap("no");
    wait(0.5);
    EXPECT_FALSE(shown<MsgBox>());
}

TEST_F(StageHouseTest, AfterARestartTheGameComesBackIntoTheHouse)
{
    enterFarm();
    goInto(0);
    // Read before the restart, to show that the player's belongings come back unchanged along with
    // the house.
    const int coins = InventoryMgr::instance()->getCurrency(CURRENCY_COIN);
    const int level = InventoryMgr::instance()->getLevel();
    house().logAndRestart("a test wants it", "");
    ASSERT_TRUE(phone.returnToFarm()); // to what the start leads to
    arrive([] { return StageHouse::g_stageHouse; });
    EXPECT_TRUE(house().mapLayer());
    EXPECT_TRUE(StageHouse::isOwnHouse());
    EXPECT_EQ(InventoryMgr::instance()->getCurrency(CURRENCY_COIN), coins);
    EXPECT_EQ(InventoryMgr::instance()->getLevel(), level);
    goToFarm();
    judge();
}

TEST_F(StageHouseTest, WhoHasNoHouseYetComesBackToHisFarmFromAVisit)
{
    // Set before the farm is entered, because it decides which farm the player starts with.
    phone.setFirstFarm("settled");
    enterFarm();
    goInto(kUncle);
    house().logAndRestart("a test wants it", "");
    ASSERT_TRUE(phone.returnToFarm());
    // The restart happens inside the neighbour's house, but it leads to the farm stage and not
    // back into a house.
    EXPECT_TRUE(Stage::g_stage);
    judge();
}

TEST_F(StageHouseTest, AHouseThatCannotBeBuiltLeadsToTheFarm)
{
    enterFarm();
    goInto(0);
    Json::Value unknown;
    // The reply is handed over directly and names a house that cannot be built. The loading then
    // has to give up and lead to the farm instead of waiting on.
    unknown["house_own_list"][0]["house_id"] = 99;
    house().onGetUserHouse(unknown);
    ASSERT_TRUE(phone.returnToFarm());
    arrive([] { return Stage::g_stage; });
    EXPECT_FALSE(StageHouse::g_stageHouse);
}

TEST_F(StageHouseTest, ALateAnswerAboutTheLastHouseDoesNotEndTheLoadingOfTheNext)
{
    enterFarm();
    // Must be set before moveStage(), whose request is the one to be held back.
    server().spoilNext({.heldSeconds = 5, .action = "user_house_get"});
    HouseMgr::instance()->moveStage(0);
    // Plays the late answer: it arrives while the next house is still waiting for its own.
    house().onGetHouseAchieve();
    // Four seconds are less than the five for which the server holds its reply, so the house must
    // still be loading. The arrival comes after that.
    wait(4);
    EXPECT_TRUE(house().isLoading());
    arrive([] { return StageHouse::g_stageHouse; });
    EXPECT_TRUE(house().mapLayer());
}

} // namespace
