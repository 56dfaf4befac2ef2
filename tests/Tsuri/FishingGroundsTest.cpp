// From the farm's boat to the fishing grounds and back, and what the player is shown there.
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "Shell/GameApp.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriAreaTableLayer.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriBoostIcon.h"
#include "Tsuri/Progress/TsuriBoostPopup.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/TsuriEntranceNPC.h"
#include "engine/Clock.h"
#include "host/Angler.h"
#include "host/Monkey.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"
#include "tests/heapBytes.h"

namespace {

// Plays the real game against a test server: sailing out and home, entering a spot, winning
// prizes, and buying and outliving a boost. The helpers wait for a place to be loaded before a
// test goes on, since the farm's stage and that of the fishing grounds replace each other. Tests
// read the client through grounds() and gear(), and look into the server's world where the outcome
// is kept there. The player's data is mostly arranged on the server, before the part of the game
// that needs it is entered.
constexpr int kBoat = 500067;
constexpr int kFisherHouse = 500064;

class FishingGroundsTest : public FarmTest
{
protected:
    // Valid only at the fishing grounds: the pointer is null on the farm, so sail() has to come
    // first.
    static StageTsuri& grounds() { return *StageTsuri::g_stageTsuri; }
    static TsuriInventoryMgr& gear() { return *TsuriInventoryMgr::instance(); }

    // A failed ASSERT leaves only this helper. The test that called it carries on, with the
    // failure recorded.
    static void sail() { ASSERT_TRUE(host::sailTo(0)); }
    static void sailHome()
    {
        GameApp::instance()->gotoFarm();
        arrive([] { return Stage::g_stage; });
    }
    static void visit(std::int64_t user)
    {
        Comm::instance()->getUserHome(user, false);
        arrive([] { return Stage::g_stage; });
    }
    /// Ends with the loading screen.
    static void arrive(const std::function<StageInterface*()>& place)
    {
        // The pointer may be null while one stage makes way for the next, so it is tested before
        // isLoading() is asked.
        until(
            "the place is shown", [&] { return place() && !place()->isLoading(); }, 60);
        m_arrivedAt = Clock::monotonicNanoseconds();
        settle();
    }
    static inline std::int64_t m_arrivedAt = 0;
    static double secondsOf(const std::function<void()>& way)
    {
        const std::int64_t start = Clock::monotonicNanoseconds();
        way();
        return static_cast<double>(m_arrivedAt - start) / 1e9;
    }
    /// As the player would have it after its repair.
    void openBoat()
    {
        server().use([](server::World& world) {
            const server::Farm farm = world.player(EnvMgr::instance()->userId).farm();
            // front() needs at least one boat on the farm. Choose a first farm that has one before
            // calling openBoat().
            server::PlacedObject& boat = farm.object(farm.objects().idsWith("object_id", kBoat).front());
            boat.isOpen = true;
            boat.openableAt = boat.openedAt = 1;
        });
        // The change was made on the server behind the client's back, and the restart makes the
        // client load the farm anew.
        restart();
    }
};

TEST_F(FishingGroundsTest, TheSailorsBoatLeadsThereAndHomeAgain)
{
    phone.setFirstFarm("grown");
    enterFarm();
    openBoat();
    // The help is opened on top of the sailor's question. It must be closed again before sail_ok
    // can be tapped.
    play("look object:fishing_boat_normal\n wait 1\n tap guest:sailor\n until sail_ok 3\n wait 0.5\n tap "
         "sail_help\n wait 0.5");
    picture("sail-help");
    play("tap close_help\n wait 0.5");
    picture("sail-question");
    tap("sail_ok");
    untilShown("Area 1");
    picture("fishing-grounds");
    // Only one of the two stages exists at a time. The same is checked the other way round once he
    // is home.
    EXPECT_FALSE(Stage::g_stage);
    tap("to_home");
    until(
        "the farm is shown", [] { return Stage::g_stage && !Stage::g_stage->isLoading(); }, 60);
    EXPECT_FALSE(StageTsuri::g_stageTsuri);
    judge();
}

TEST_F(FishingGroundsTest, TheWayTakesNoLongerThanAVisit)
{
    phone.setFirstFarm("grown");
    enterFarm();
    const std::int64_t me = EnvMgr::instance()->userId;
    const double visiting = secondsOf([] { visit(EnvMgr::kUncleId); }) + secondsOf([me] { visit(me); });
    const double sailing = secondsOf(sail) + secondsOf(sailHome);
    EXPECT_LE(sailing, visiting);
}

TEST_F(FishingGroundsTest, JourneysLeaveMemoryWhereItWas)
{
    if (!heapBytesAreExact())
        GTEST_SKIP() << "Run it by ctest, or see tests/heapBytes.h.";
    constexpr int kSlack = 200'000; // the server's journal, and pictures that are shown for the first time
    enterFarm();
    // A journey here is out and back. The log is emptied at the end, or its lines would count as
    // growth of the heap.
    const auto travel = [](int journeys) {
        for (; journeys > 0; --journeys) {
            sail();
            sailHome();
        }
        Log::clear();
    };
    // The first twenty fill what is loaded once and kept. Only the second twenty are measured, so
    // a lasting loss of 10,000 bytes a journey would already use up the slack of 200,000.
    travel(20); // until the loading screens have shown their tips and figures
    const std::int64_t heap = heapBytes();
    travel(20);
    EXPECT_LT(heapBytes() - heap, kSlack);
}

TEST_F(FishingGroundsTest, WhoLacksRodOrBaitIsToldAndStays)
{
    enterFarm();
    sail();
    const auto isInSpot = [] { return EnvMgr::instance()->tsuriSpotId != 0; };
    // The rod stays for now, so the question that follows is about bait alone.
    gear().setBaitInventory(parsed("[]"));
    grounds().enterSpot(11);
    wait(0.5);
    ASSERT_TRUE(shown<MsgBox>());
    tap("no");
    EXPECT_FALSE(isInSpot());

    // The endless bait goes onto the hook, and the way leads on.
    gear().addBait(TsuriMgr::factors().infinityBaitId, 1, true);
    // Owning the bait isn't enough: the box comes up once more, and he is in the spot only after
    // "ok" and the passage.
    grounds().enterSpot(11);
    wait(0.5);
    ASSERT_TRUE(shown<MsgBox>());
    EXPECT_FALSE(isInSpot());
    tap("ok");
    wait(1.5);
    EXPECT_TRUE(isInSpot());
    EXPECT_TRUE(grounds().getSpot());
    EXPECT_FALSE(shows("to_home"));
    picture("fishing-spot");

    // The second call comes while the first passage is still under way. He must end up outside
    // once, with the spot gone and the way home shown again.
    grounds().showSpotMoveEffect(false, 0);
    grounds().showSpotMoveEffect(false, 0);
    wait(2);
    EXPECT_FALSE(isInSpot());
    EXPECT_FALSE(grounds().getSpot());
    EXPECT_TRUE(shows("to_home"));

    gear().setRodInventory(parsed("[]"));
    grounds().enterSpot(11);
    wait(0.5);
    EXPECT_TRUE(shown<MsgBox>());
    EXPECT_FALSE(isInSpot());
    // Announced before the call that causes it. The box has kept him out, so the spot id is still
    // 0 when the passage is started by hand.
    expectFault("must have spot id");
    grounds().showSpotMoveEffect(true, 0);
    EXPECT_FALSE(grounds().getSpot());
}

TEST_F(FishingGroundsTest, PrizesAreBookedAtOnceAndThoseByMailNotAtAll)
{
    enterFarm();
    sail();
    const auto exp = [] { return gear().getExp(); };
    const auto accessories = [] { return gear().getAccessoryItems().size(); };
    const auto coins = [] { return gear().getCurrency(CURRENCY_FISH_COIN); };
    // Copied values, not the lambdas, so that later readings can be compared with them.
    const auto before = std::tuple(exp(), accessories(), coins());
    const int accessory = 101;
    // The fifth argument marks a prize that comes by mail, and those 70 coins aren't booked. The
    // ticket below does not come by mail, but it is a currency of its own and leaves the fish
    // coins alone.
    grounds().showEffect({200, 100}, "CURRENCY", CURRENCY_FISH_COIN, 70, true, 0);
    grounds().showEffect({200, 100}, "CURRENCY", CURRENCY_RIVER_GACHA_TICKET, 1, false, 0);
    EXPECT_EQ(std::tuple(exp(), accessories(), coins()), before);

    grounds().showEffect({200, 100}, "CURRENCY", CURRENCY_FISH_COIN, 70, false, 0);
    grounds().showEffect({200, 100}, "ETC", 3, 1, false, 0);
    grounds().showEffect({200, 100}, "TSURI_ACCESSORY", accessory, 3, false, 0);
    // Checked before any waiting: the booking doesn't depend on the flying pictures. Three
    // accessories make three entries and not one stack, and the "ETC" prize with id 3 gives 1
    // experience.
    EXPECT_EQ(std::tuple(exp(), accessories(), coins()),
              std::tuple(std::get<0>(before) + 1, std::get<1>(before) + 3, std::get<2>(before) + 70));
    // The number on the screen follows later, when the effect has run.
    wait(3);
    EXPECT_EQ(text("coin"), std::to_string(coins()));
}

TEST_F(FishingGroundsTest, ABoostIsBoughtAndStartsAtOnce)
{
    phone.setFirstFarm("grown");
    enterFarm();
    // With no boost in store, the button for using one leads to the purchase. The test after this
    // one keeps its boosts and isn't asked to buy.
    changePlayer([](Json::Value& player) { player["tsuri"]["boosts"] = Json::arrayValue; });
    sail();
    const int gems = gear().getCurrency(CURRENCY_GEM);
    tap("boost_btn");
    tap("boost_use");
    untilShown("buy_btn");
    picture("boost-buy");
    tap("buy_btn");
    wait(1);
    // The purchase alone starts it, without a second tap on boost_use.
    EXPECT_TRUE(gear().isExpBoostRunning());
    EXPECT_EQ(gear().getCurrency(CURRENCY_GEM), gems - 10);
    judge();
}

TEST_F(FishingGroundsTest, ABoostCountsDownAndItsEndIsToldOnce)
{
    phone.setFirstFarm("grown");
    enterFarm();
    sail();
    tap("boost_btn");
    tap("boost_use");
    untilGone("boost_use");
    EXPECT_TRUE(gear().isExpBoostRunning());
    tap("boost_btn"); // offers no second one
    EXPECT_FALSE(shown<TsuriBoostPopup>());
    settle();
    const auto told = [this] { return std::ranges::count(server().actions(), "tsuri_boost_use"); };
    // Counted after settle(), so requests from starting the boost are already in and only what
    // follows is measured.
    const auto uses = told();
    // One second past the whole period, so the boost is over and not just at its limit.
    play("clock +" + std::to_string(TsuriMgr::instance()->getExpBoostInfo()->open_period + 1));
    wait(1);
    EXPECT_FALSE(gear().isExpBoostRunning());
    // Showing the HUD again gives it another chance to report the boost that has ended. The count
    // may still rise by one only.
    TsuriHUD::g_tsuriHUD->hide();
    TsuriHUD::g_tsuriHUD->restore();
    settle();
    EXPECT_EQ(told(), uses + 1);
    judge();
}

TEST(TsuriBoostIconTest, ABoostOfDaysShowsAllItsHours)
{
    // 3599 seconds are 59 minutes and 59 seconds, and the hours appear from 3600 on. 25 hours stay
    // 25 and don't turn into a day and an hour.
    EXPECT_EQ(TsuriBoostIcon::timeText(3599), "59:59");
    EXPECT_EQ(TsuriBoostIcon::timeText(3600), "01:00:00");
    EXPECT_EQ(TsuriBoostIcon::timeText(25 * 3600), "25:00:00");
}

TEST_F(FishingGroundsTest, TheBoatLiesAtTheAreaThatHeOpenedLast)
{
    enterFarm();
    sail();
    EXPECT_TRUE(shows("tobbin_boat"));
    // The position is taken in world coordinates and kept as a number, since the boat itself moves
    // after the tap.
    const float before = node("tobbin_boat")->toWorld({}).x;
    tap("area_02");
    wait(1);
    EXPECT_GT(node("tobbin_boat")->toWorld({}).x, before);
}

TEST_F(FishingGroundsTest, TheFishersHouseOpensByItselfAtItsLevel)
{
    phone.setFirstFarm("settled");
    enterFarm();
    // Asks the server's world and not the picture on the screen. The answer leaves the callback
    // through the captured variable.
    const auto isOpen = [this] {
        bool open = false;
        server().use([&](server::World& world) {
            const server::Farm farm = world.player(EnvMgr::instance()->userId).farm();
            open = farm.object(farm.objects().idsWith("object_id", kFisherHouse).front()).isOpen;
        });
        return open;
    };
    EXPECT_FALSE(isOpen());
    play("tap object:fisher_house\n wait 1");
    picture("fisher-house-locked");
    changePlayer([](Json::Value& player) {
        player["status"]["level"] = 22;
        player["items"]["100001"] = 20;
        player["items"]["100020"] = 20;
    });
    // Nothing is tapped between the new level and the check, so the house has opened by the
    // restart alone.
    restart();
    EXPECT_TRUE(isOpen());
    play("tap object:fisher_house\n wait 1");
    picture("fisher-house");
    EXPECT_TRUE(shows("product_popup") || shows("icon1"));
}

} // namespace
