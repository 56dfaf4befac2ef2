// The people of the house: their lists, and the screen from which the player calls on them.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/make_string.h"
#include "Data/FileMgr.h"
#include "House/Visits/HouseVisitorList.h"
#include "engine/Clock.h"
#include "engine/Durations.h"
#include "host/RoomView.h"
#include "server/HouseVisits.h"
#include "server/World.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"
#include "tests/TestFolder.h"

namespace {

// Checks who is listed as visitor or friend, in what order, and how many visitors count as news.
// The first fixture feeds hand-written answers to the HouseSocialMgr singleton and reads its lists
// back, with no stage open. The second enters the player's house in the whole game and works the
// list by its buttons, while the test server supplies the visitors. What has been seen today is
// kept in a file, so the saved count and the day it belongs to decide what is new.
class HouseSocialMgrTest : public EngineTest
{
protected:
    // Members are built before this body runs, so the folder exists when the files are sent there.
    HouseSocialMgrTest() { Files::setWritablePath(folder.path); }
    // The list is put into the answer as it stands, so an empty string gives an answer without
    // visitors that still carries a count.
    void visitors(const std::string& list, int recent)
    {
        people.setVisiteInfo(parsed(R"({"house_visitor_list": [)" + list +
                                    R"(], "all_count": 3, "recent_visitor_count": )" +
                                    std::to_string(recent) + "}"));
    }
    std::vector<std::int64_t> ids(HouseSocialMgr::SOCIAL_MODE mode) const
    {
        std::vector<std::int64_t> found;
        for (int i = 0; i < people.getCount(mode); ++i)
            found.push_back(people.getPersonByIndex(mode, i)->userId);
        return found;
    }
    using Ids = std::vector<std::int64_t>;

    TestFolder folder;
    HouseSocialMgr& people = *HouseSocialMgr::instance();
};

TEST_F(HouseSocialMgrTest, PagesOfVisitorsAreOneListTheLatestFirst)
{
    EXPECT_EQ(people.getTodayVisitorCount(), 0);
    visitors(
        R"({"user_id": 4, "nickname": "a", "visit_time": 10}, {"user_id": 5, "nickname": "b", "visit_time": 30})",
        1500);
    // Visitor 5 is on both pages but must be listed once. By visit_time the order is 5 at 30, 6 at
    // 20 and 4 at 10.
    visitors(
        R"({"user_id": 5, "nickname": "b", "visit_time": 30}, {"user_id": 6, "nickname": "c", "visit_time": 20})",
        9);
    EXPECT_EQ(ids(HouseSocialMgr::SOCIAL_MODE_VISITOR), (Ids{5, 6, 4}));
    visitors(R"({"user_id": 4, "nickname": "a", "visit_time": 40})", 9);
    EXPECT_EQ(ids(HouseSocialMgr::SOCIAL_MODE_VISITOR), (Ids{4, 5, 6})) << "he has come again";
}

TEST_F(HouseSocialMgrTest, WhoHasBeenSeenTodayIsNoNews)
{
    visitors("", 1500);
    // The number shown stops at 999, though 1500 have come.
    EXPECT_EQ(people.getTodayVisitorCount(), 999);
    people.saveTodayVisitorCount();
    visitors("", 1002);
    EXPECT_EQ(people.getTodayVisitorCount(), 0);
    FileMgr::instance()->saveFile("usertodayroomvisitorcount", R"({"day": "9990101", "count": 7})");
    visitors("", 9);
    // The saved 7 belongs to another day and is not taken off: the result is 9, not 2.
    EXPECT_EQ(people.getTodayVisitorCount(), 9) << "another day, though its number is higher";
}

TEST_F(HouseSocialMgrTest, TheirDayIsThatOfTheServerNotOfThePhone)
{
    setenv("TZ", "JST-9", 1); // its midnight is 15:00 in UTC
    tzset();
    // Goes to the next midnight in UTC and 14 hours on, which is 23:00 on the phone.
    Clock::advance(kDay - Clock::seconds() % kDay + 14 * kHour);
    visitors("", 5);
    people.saveTodayVisitorCount();
    Clock::advance(2 * kHour);
    // It is 16:00 in UTC and 01:00 of the next day on the phone; the saved count still holds. Nine
    // hours later it is 01:00 in UTC, a new day there, and all 5 are news again.
    EXPECT_EQ(people.getTodayVisitorCount(), 0);
    Clock::advance(9 * kHour);
    EXPECT_EQ(people.getTodayVisitorCount(), 5);
    // The time zone belongs to the whole process and would reach into later tests.
    unsetenv("TZ");
    tzset();
}

TEST_F(HouseSocialMgrTest, FriendsStandInTheChosenOrderBehindTheUncle)
{
    people.setFollowingInfo(parsed(R"({"house_following_list": [{"user_id": 5, "nickname": "a", "level": 20},
        {"user_id": 7, "nickname": "b", "level": 30}, {"user_id": 200, "level": 1}]})"));
    people.setRoomInfo(5, 900, "", HouseSocialMgr::SOCIAL_MODE_FRIEND);
    people.setRoomInfo(7, 300, "", HouseSocialMgr::SOCIAL_MODE_FRIEND);
    people.setRoomInfo(200, 1, "", HouseSocialMgr::SOCIAL_MODE_FRIEND);
    // At first points decide, 900 before 300; by level it is 30 before 20. Person 200 has the
    // least of both and still stands first.
    EXPECT_EQ(ids(HouseSocialMgr::SOCIAL_MODE_FRIEND), (Ids{200, 5, 7}));
    people.setSocialSort(HouseSocialMgr::SOCIAL_SORT_LEVEL, true);
    EXPECT_EQ(ids(HouseSocialMgr::SOCIAL_MODE_FRIEND), (Ids{200, 7, 5}));

    EXPECT_TRUE(people.deleteFriend(7));
    EXPECT_EQ(ids(HouseSocialMgr::SOCIAL_MODE_FRIEND), (Ids{200, 5}));
    EXPECT_FALSE(people.deleteFriend(7));
}

class HouseVisitorListTest : public FarmTest
{
protected:
    // The set-up is here and not in a constructor because ASSERT macros cannot be used in one.
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
        ASSERT_TRUE(host::enterHouse(0));
        untilShown("to_visitor");
        wait(6);
    }
};

TEST_F(HouseVisitorListTest, TheScoresOfRoomsShowAsTheyCome)
{
    wait(600); // until others may be suggested
    tap("to_visitor");
    tap("btn_refresh");
    settle();
    wait(1);
    EXPECT_NE(text("point"), "0");
}

TEST_F(HouseVisitorListTest, WhoseHouseItIsCanBeLeftToChance)
{
    tap("to_visitor");
    settle();
    tap(STR::get("ROOM_VISIT_RANDOM"));
    // The like button is waited for as the sign that somebody else's house is open.
    untilShown("btn_like");
    EXPECT_NE(EnvMgr::instance()->homeUserId, EnvMgr::instance()->userId);
}

TEST_F(HouseVisitorListTest, WhoDropsInWhileTheOwnerIsAtHomeIsNews)
{
    EXPECT_FALSE(shows("visitor_count"));
    // The first request for visitors is made to fail, and the visitor noted afterwards must still
    // be found: one failure may not end the regular asking.
    server().refuseNext("house_visitor_get");
    expectFault("processHouseVisitorListGet failed");
    wait(61);
    settle();
    server().use([](server::World& world) {
        server::noteHouseVisitor(world.player(EnvMgr::instance()->userId), world.player(201));
    });
    wait(61);
    settle();
    EXPECT_EQ(text("visitors"), "1");
    tap("to_visitor");
    settle();
    EXPECT_EQ(text("unseen_visitors"), "1");
    tap("btn_visitor");
    EXPECT_FALSE(shows("visitor_badge"));
    tap("close");
    // Long enough for the visitors to be asked for once more; those already seen must not bring
    // the count back.
    wait(61);
    EXPECT_FALSE(shows("visitor_count"));
}

TEST_F(HouseVisitorListTest, FromEachTabThePlayerCallsOnSomebody)
{
    tap("to_visitor");
    settle();
    picture("house-visitors");
    tap("btn_refresh");
    tap("ok"); // they were asked for at the entrance
    tap("btn_friend");
    const HousePerson* last =
        HouseSocialMgr::instance()->getPersonByIndex(HouseSocialMgr::SOCIAL_MODE_FRIEND, 2);
    // Index 2 is the last of three friends, and the label that text() finds is expected to be his.
    EXPECT_EQ(text("point"), make_string::formatNumber(last->roomPoint));
    EXPECT_EQ(text("lbl_sort_type"), STR::get("SORT_SCORE"));
    tap("btn_sort");
    EXPECT_EQ(text("lbl_sort_type"), STR::get("TSURI_LEVEL"));
    EXPECT_EQ(HouseSocialMgr::instance()->getCount(HouseSocialMgr::SOCIAL_MODE_FRIEND), 3);
    tap("close");
    wait(1);
    tap("to_visitor");
    settle();
    EXPECT_TRUE(shows("lbl_sort_type")) << "the tab is the one of the last time";
    tap("Mina's Meadow");
    tap("btn_visit");
    untilShown("btn_like");
    EXPECT_NE(EnvMgr::instance()->homeUserId, EnvMgr::instance()->userId);
}

} // namespace
