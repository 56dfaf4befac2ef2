// What the game does while it waits for the server, and when the server drops it.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Shell/GameApp.h"
#include "tests/FarmTest.h"
#include "tests/SampleEvents.h"

namespace {

using WaitingTest = FarmTest;

bool isWaiting()
{
    return Stage::g_stage->isPacketLoadingVisible();
}

TEST_F(WaitingTest, TheOverlayGoesWithEveryOutcomeButNotBefore)
{
    // Shown three times: with no request it goes within a second, with requests it stays until
    // they are answered, and when held it outlasts the time that sufficed at first.
    enterFarm();
    Stage::g_stage->showPacketLoading();
    until(
        "it goes without a request", [] { return !isWaiting(); }, 1);

    Stage::g_stage->showPacketLoading();
    for (int i = 0; i < 20; ++i) // the pump takes two seconds for these, and their handler does not hide it
        Comm::instance()->getUserCurrency();
    // Short of the two seconds the pump needs, so replies are still due.
    wait(1.5);
    EXPECT_TRUE(isWaiting());
    until(
        "it goes after the reply", [] { return !isWaiting(); }, 3);

    Stage::g_stage->holdPacketLoading();
    Stage::g_stage->showPacketLoading();
    wait(2);
    EXPECT_TRUE(isWaiting()) << "the wait for the platform goes on";
}

TEST_F(WaitingTest, NothingWaitsForEverOnAResultThatIsRefusedOrWithheld)
{
    enterFarm();
    settle();
    for (const auto& [action, request] :
         {std::pair("achieve_get", &Comm::getAchieve), std::pair("following_get", &Comm::followingGet)}) {
        // One refusal makes two requests, the refused one and the one that succeeds. Three
        // refusals make three, and then it gives up. The single refusal comes second, which also
        // shows that the count starts afresh.
        for (const int refusals : {3, 1}) {
            // Entering the farm may have asked for the same already, so only the difference
            // counts.
            const auto before = std::ranges::count(server().actions(), std::string(action));
            for (int i = 0; i < refusals; ++i)
                server().refuseNext(action);
            (Comm::instance()->*request)();
            settle();
            EXPECT_EQ(std::ranges::count(server().actions(), std::string(action)) - before,
                      refusals == 1 ? 2 : 3)
                << action << " is asked for again, but not for ever";
        }
    }

    server().spoilNext({.repeated = true, .action = "achieve_get"});
    Comm::instance()->getAchieve();
    settle();
    ASSERT_TRUE(Stage::g_stage) << "on the farm a withheld result is let pass";
    server().spoilNext({.repeated = true, .action = "user_home_get"});
    Comm::instance()->getUserHome(EnvMgr::kUncleId, false);
    untilShown(STR::get("SERVER_UNAVAILABLE_RESTART"));
}

TEST_F(WaitingTest, NobodyWaitsForARibbonOfAnEndedSession)
{
    enterFarm();
    // The reply is held for five seconds and the restart comes after half a second, so the session
    // ends with the request open.
    server().spoilNext({.heldSeconds = 5, .action = "order_make_ribon_cost"});
    Comm::instance()->makeRibbonOrderCost(1, 1);
    Comm::instance()->flush();
    wait(0.5);
    // Kept only to be compared; the restart replaces the stage, so it must not be dereferenced
    // afterwards.
    const Stage* former = Stage::g_stage;
    GameApp::instance()->asyncRestart();
    until("he is back", [=] {
        return Stage::g_stage && Stage::g_stage != former && shows("object:silo") &&
               !Stage::g_stage->isLoading();
    });
    EXPECT_FALSE(Comm::instance()->m_ribbonCostRequested);
}

TEST_F(WaitingTest, NewMasterDataEndsTheEventsOfTheOld)
{
    enterFarm();
    SampleEvents events;
    events.add("LOGIN", 1);
    // The error rides on whichever request comes next; getUserCurrency only provides one.
    server().spoilNext({.errorCode = 1602});
    Comm::instance()->getUserCurrency();
    until("the farm is gone", [] { return !Stage::g_stage; });
    EXPECT_FALSE(EventMgr::instance()->getEventById(1));
}

} // namespace
