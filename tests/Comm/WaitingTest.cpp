// What the game does while it waits for the server, and when the server drops it.
#include "Comm/Comm.h"
#include "Farm/Stage.h"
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
    enterFarm();
    Stage::g_stage->showPacketLoading();
    until("it goes without a request", [] { return !isWaiting(); }, 1);

    Stage::g_stage->showPacketLoading();
    for (int i = 0; i < 20; ++i) // the pump takes two seconds for these, and their handler does not hide it
        Comm::instance()->getUserCurrency();
    wait(1.5);
    EXPECT_TRUE(isWaiting());
    until("it goes after the reply", [] { return !isWaiting(); }, 3);

    Stage::g_stage->holdPacketLoading();
    Stage::g_stage->showPacketLoading();
    wait(2);
    EXPECT_TRUE(isWaiting()) << "the wait for the platform goes on";
}

TEST_F(WaitingTest, NewMasterDataEndsTheEventsOfTheOld)
{
    enterFarm();
    SampleEvents events;
    events.add("LOGIN", 1);
    server().spoilNext({.errorCode = 1602});
    Comm::instance()->getUserCurrency();
    until("the farm is gone", [] { return !Stage::g_stage; });
    EXPECT_FALSE(EventMgr::instance()->getEventById(1));
}

} // namespace
