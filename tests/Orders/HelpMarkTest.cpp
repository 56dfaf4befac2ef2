/*
 * Sets up a train by hand and checks that the level panel marks a call for help while the train
 * waits and nobody has helped.
 */
#include "Base/EnvMgr.h"
#include "Farm/Stage.h"
#include "Orders/OrderMgr.h"
#include "Progress/Level.h"
#include "tests/FarmTest.h"

#include <algorithm>

namespace {

using HelpMarkTest = FarmTest;

TEST_F(HelpMarkTest, ItStandsWhileABoxOfAWaitingTrainAsksForHelp)
{
    enterFarm();
    settle();
    const auto fetches = [this] { return std::ranges::count(server().actions(), "helper_get"); };
    const auto isMarked = [] {
        Stage::g_stage->refreshHelp();
        return Stage::g_stage->levelPanel()->isHelpRequestShown();
    };
    const auto before = fetches();
    OrderMass& train = OrderMgr::instance()->m_orderMass;
    // The train comes in 50 seconds, so there is no mark yet.
    train.m_regTime = EnvMgr::instance()->serverNow() + 50;
    train.m_limitTime = train.m_regTime + 500;
    train.box(1)->m_itemId = 100001;
    train.box(1)->m_isHelp = true;
    EXPECT_FALSE(isMarked());

    train.m_regTime -= 50;
    EXPECT_TRUE(isMarked());
    EXPECT_TRUE(isMarked());
    // Two refreshes with the mark standing ask the server just once.
    settle();
    EXPECT_EQ(fetches(), before + 1);

    train.box(1)->m_helperId = 7;
    EXPECT_FALSE(isMarked());
}

} // namespace
