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
#include "host/Monkey.h"
#include "tests/FarmTest.h"
#include "tests/heapBytes.h"

namespace {

constexpr int kBoat = 500067;
constexpr int kFisherHouse = 500064;

class FishingGroundsTest : public FarmTest
{
protected:
    static StageTsuri& grounds() { return *StageTsuri::g_stageTsuri; }
    static TsuriInventoryMgr& gear() { return *TsuriInventoryMgr::instance(); }

    static void sail()
    {
        GameApp::instance()->gotoTsuri();
        Comm::instance()->getUserTsuri();
        until("the areas are shown", [] { return StageTsuri::g_stageTsuri && !grounds().isLoading(); }, 60);
        settle();
    }
    static void sailHome()
    {
        GameApp::instance()->gotoFarm();
        until("the farm is shown", [] { return Stage::g_stage && !Stage::g_stage->isLoading(); }, 60);
        settle();
    }
    static void visit(std::int64_t user)
    {
        Comm::instance()->getUserHome(user, false);
        until("the farm is shown", [] { return !Stage::g_stage->isLoading(); }, 60);
        settle();
    }
    static double secondsOf(const std::function<void()>& way)
    {
        const std::int64_t start = Clock::monotonicNanoseconds();
        way();
        return static_cast<double>(Clock::monotonicNanoseconds() - start) / 1e9;
    }
    /// As the player would have it after its repair.
    void openBoat()
    {
        server().use([](server::World& world) {
            const server::Farm farm = world.player(EnvMgr::instance()->userId).farm();
            server::PlacedObject& boat = farm.object(farm.objects().idsWith("object_id", kBoat).front());
            boat.isOpen = true;
            boat.openableAt = boat.openedAt = 1;
        });
        restart();
    }
};

TEST_F(FishingGroundsTest, TheSailorsBoatLeadsThereAndHomeAgain)
{
    phone.setFirstFarm("grown");
    enterFarm();
    openBoat();
    play("look object:fishing_boat_normal\n wait 1\n tap guest:sailor\n until sail_ok 3\n wait 0.5\n tap "
         "sail_help\n wait 0.5");
    picture("sail-help");
    play("tap close_help\n wait 0.5");
    picture("sail-question");
    tap("sail_ok");
    untilShown("Area 1");
    picture("fishing-grounds");
    EXPECT_FALSE(Stage::g_stage);
    tap("to_home");
    until("the farm is shown", [] { return Stage::g_stage && !Stage::g_stage->isLoading(); }, 60);
    EXPECT_FALSE(StageTsuri::g_stageTsuri);
    judge();
}

TEST_F(FishingGroundsTest, TheWayTakesNoLongerThanAVisit)
{
    phone.setFirstFarm("grown");
    enterFarm();
    const std::int64_t me = EnvMgr::instance()->userId;
    const double visiting = secondsOf([me] { visit(EnvMgr::kUncleId), visit(me); });
    const double sailing = secondsOf([] { sail(), sailHome(); });
    RecordProperty("visiting", std::to_string(visiting));
    RecordProperty("sailing", std::to_string(sailing));
    EXPECT_LE(sailing, visiting);
}

TEST_F(FishingGroundsTest, TheTwentiethJourneyNeedsNoMoreMemoryThanTheSecond)
{
    if (!heapBytesAreExact())
        GTEST_SKIP() << "Run it by ctest, or see tests/heapBytes.h.";
    constexpr int kSlack = 200'000; // the server's journal, and pictures that are shown for the first time
    enterFarm();
    const auto travel = [](int journeys) {
        for (; journeys > 0; --journeys) {
            sail();
            sailHome();
        }
        Log::clear();
    };
    travel(2);
    const std::int64_t heap = heapBytes();
    travel(18);
    EXPECT_LT(heapBytes() - heap, kSlack);
}

} // namespace
