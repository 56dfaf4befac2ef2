/*
 * Sends one resident action at a time to the server for a player who is already far along, and
 * compares the code that comes back. Waits are never sat out: the tests move the server's clock
 * and then ask again. The requests carry their own times, taken from that same clock, so a test
 * can also date an action into the past.
 */
#include "server/Residents.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

class ResidentActionsTest : public ActionTest
{
protected:
    ResidentActionsTest()
    {
        change([](Player player) { player.become("grown"); });
    }

    int ask(const char* action, int resident, int slot, Time gatheredIn = 9999)
    {
        // The time comes from the server's world, as the tests move that clock far from the real
        // one. A negative gatheredIn dates the gathering before now.
        const Time now = change([](Player player) { return player.world().now(); });
        const Json::Value entry = record({{"resident_id", resident},
                                          {"slot", slot},
                                          {"reg_time", now},
                                          {"gather_time", now + gatheredIn}});
        return codes(act(action, json::compact(record({{"resident_list", toJson(std::vector{entry})}}))))
            .at(0);
    }
    void pass(int seconds)
    {
        change([=](Player player) { player.world().advanceClock(seconds); });
    }
    int visit(Id host)
    {
        return codes(act("social_visit_resident_reward", json::compact(record({{"user_id", host}})))).at(0);
    }
};

TEST_F(ResidentActionsTest, WhatCannotBeIsRefused)
{
    // The rows share one player, so a row that went through by mistake would also change the
    // ground for those after it.
    const std::tuple<const char*, int, int, int> cases[] = {
        {"resident_poll", 550003, 1, kNoRoom},
        {"resident_poll", 550003, 9, kNoRoom},
        {"resident_poll", 550003, -1, kNoRoom},
        {"resident_poll", 550001, 8, kNotNow},
        {"resident_poll", 550018, 8, kUnknown},
        {"resident_keep", 550001, 2, kNotNow},
        {"resident_keep", 550003, -1, kNotNow},
        {"resident_autogen_gather", 550001, 1, kNotNow},
        {"resident_autogen_gather", 550003, -1, kNotNow},
        {"resident_event_autogen_gather", 550001, 1, kNotNow}};
    for (const auto& [action, resident, slot, code] : cases)
        EXPECT_EQ(ask(action, resident, slot), code) << action << ' ' << resident << ' ' << slot;
}

TEST_F(ResidentActionsTest, ARewardIsGivenOnceAndMovingOutStartsItAnew)
{
    pass(600);
    EXPECT_EQ(ask("resident_autogen_gather", 550001, 1), 0);
    EXPECT_EQ(ask("resident_autogen_gather", 550001, 1), kNotNow);
    // 550002 has waited the same 600 seconds without being gathered from. Moving out and in again
    // discards that wait, hence the refusal below.
    EXPECT_EQ(ask("resident_keep", 550002, 2), 0);
    EXPECT_EQ(ask("resident_poll", 550002, 2), 0);
    EXPECT_EQ(ask("resident_autogen_gather", 550002, 2), kNotNow);
}

TEST_F(ResidentActionsTest, AGatheringIsNotDatedToBeforeTheLastAction)
{
    constexpr int kLong = 40'000; // more than any wait
    pass(2 * kLong);
    ASSERT_EQ(ask("resident_autogen_gather", 550002, 2), 0);
    // Dated 40000 seconds back. If that were believed, the next wait would have started then and
    // would be over by now, and the following request would succeed.
    EXPECT_EQ(ask("resident_autogen_gather", 550001, 1, -kLong), 0);
    EXPECT_EQ(ask("resident_autogen_gather", 550001, 1), kNotNow) << "her next wait has only just begun";
}

TEST_F(ResidentActionsTest, TheHouseGrowsAsFarAsTheLevelAllows)
{
    EXPECT_EQ(codes(act("house_upgrade")), Codes{0});
    EXPECT_EQ(codes(act("house_upgrade_cost")), Codes{kNotNow});
    // The room comes from the upgrade.
    EXPECT_EQ(ask("resident_poll", 550003, 10), 0);
}

TEST_F(ResidentActionsTest, VisitsGiveSoMuchADay)
{
    // Moves to the start of a day, so that thirty visits cannot straddle midnight. At 3600 seconds
    // into a day it skips 82800.
    change([](Player player) { player.world().advanceClock(86'400 - player.world().now() % 86'400); });
    EXPECT_EQ(visit(game.player), kForbidden);
    EXPECT_EQ(visit(200), kForbidden);
    for (int taken = 0; taken < 30; ++taken)
        ASSERT_EQ(visit(201), 0);
    // The limit belongs to the visitor: this host has not been visited at all, yet the thirty
    // visits to the other one have used up the day.
    EXPECT_EQ(visit(202), kNotNow);
    pass(86'400);
    EXPECT_EQ(visit(202), 0);
}

} // namespace
