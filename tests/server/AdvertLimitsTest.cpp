/*
 * Checks how often a rewarded ad can be claimed and what the game is told when the day's share is
 * used up. Claims are made directly on the player's record and yield the code of the refusal, so a
 * test reads as a row of numbers. Time moves only when a test advances the server's clock.
 */
#include "engine/Durations.h"
#include "server/Adverts.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

// The train's slot has an ad an hour, and five a day.
class AdvertLimitsTest : public ActionTest
{
protected:
    // Goes to one hour after the next midnight: from 15:00 that is 24 - 15 + 1 = 10 hours. Five
    // ads an hour apart then fall on a single day.
    AdvertLimitsTest() { server->advanceClock(kDay - now() % kDay + kHour); }

    Time now()
    {
        return change([](Player player) { return player.world().now(); });
    }
    /// The code of the refusal, or 0. Its start and end count from now.
    int watch(Time start = 0, Time end = 0, const char* slot = "ORDER_MASS")
    {
        return change([&](Player player) {
            const Time time = player.world().now();
            const Json::Value view = record({{"ad_start_time", time + start}, {"ad_end_time", time + end}});
            try {
                takeAdReward(player, slot, record({{"after_ad_info", view}}), time);
                return 0;
            } catch (const Refusal& refusal) {
                return refusal.errorCode;
            }
        });
    }
};

TEST_F(AdvertLimitsTest, NoDatingBringsTheNextAdSooner)
{
    EXPECT_EQ(watch(0, 0, "PARADE"), kUnknown);
    EXPECT_EQ(watch(0, -30), kMalformed);
    EXPECT_EQ(watch(-kDay, -kDay), 0);
    // The ad before was dated a day back and accepted, yet the wait counts from when it was
    // claimed.
    EXPECT_EQ(watch(), kNotNow);
    EXPECT_EQ(watch(kHour, kHour), kMalformed);
}

TEST_F(AdvertLimitsTest, AfterTheLastOfADayTheGameIsToldToWaitForMidnight)
{
    // The clock also moves on after the fifth ad, so the refusal that follows comes from the day's
    // limit and not from the hour.
    for (int i = 0; i < 5; ++i, server->advanceClock(kHour))
        EXPECT_EQ(watch(), 0);
    EXPECT_EQ(watch(), kNotNow);

    const Json::Value results = send(game, batch({game.action("order_mass_regenerate_after_ad")}))["result"];
    // The reply carries the home data as an extra last entry, which the batch did not ask for.
    const Json::Value& told = results[results.size() - 1];
    ASSERT_EQ(told["name"], "user_home_data_get");
    const Time next =
        told["data"]["user_home_data_list"][0]["rewarded_ad_list"][0]["next_visible_time"].asInt64();
    // Whole days until now, plus one: the start of the next day. At exactly that time an ad is
    // accepted again.
    EXPECT_EQ(next, (now() / kDay + 1) * kDay);
    server->advanceClock(next - now());
    EXPECT_EQ(watch(), 0);
}

} // namespace
