// What the server pays for the bingo card.
#include "server/Deeds.h"
#include "server/Events.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

class BingoActionsTest : public ActionTest
{
protected:
    BingoActionsTest()
    {
        // The range is in seconds from the moment of the choice, so the tests leave the card
        // behind by advancing the clock by 610.
        change([](Player player) { Calendar(player.world()).choose("BINGO_MISSION@0..600"); });
    }
    void count(const char* type, int amount)
    {
        change([&](Player player) { countDeed(player, {type, amount}); });
    }
    /// Marks these missions as done.
    void finish(int first, int last)
    {
        // Writes straight into the saved state of the first running card, past the counting of
        // deeds. The missions are then done but not yet claimed.
        change([&](Player player) {
            Json::Value& state = eventState(player, Calendar(player.world()).running("BINGO_MISSION").at(0));
            for (int id = first; id <= last; ++id)
                state["bingo"][std::to_string(id)]["is_complete"] = true;
        });
    }
    Codes claim(const std::string& ids)
    {
        return codes(act("bingo_mission_reward", R"({"mission_list": [)" + ids + "]}"));
    }
    Codes claimLines(const std::string& ids)
    {
        return codes(act("bingo_line_reward", R"({"line_list": [)" + ids + "]}"));
    }
    Codes claimCard() { return codes(act("bingo_total_reward")); }
    std::size_t mails() { return player()["mail"].size(); }
};

// Mission 1 needs three deliveries. Line h1 consists of missions 1 to 5 and is refused while these
// are done but unclaimed, and the card in turn waits for the last line. Each reward is one letter:
// 5 missions and a line make 6, and 24 missions, 12 lines and the card make 37.
TEST_F(BingoActionsTest, PaysMissionsLinesAndTheCardOnceAndInTheirOrder)
{
    const std::size_t before = mails();
    count("ORDER_DELIVER_COUNT", 2);
    EXPECT_EQ(claim("1, 99"), (Codes{kNotNow, kUnknown}));
    count("ORDER_DELIVER_COUNT", 1);
    EXPECT_EQ(claim("1, 1"), (Codes{0, kNotNow}));
    EXPECT_EQ(mails(), before + 1);

    finish(2, 5);
    EXPECT_EQ(claimLines(R"("h1", "x9")"), (Codes{kNotNow, kUnknown}));
    EXPECT_EQ(claim("2, 3, 4, 5"), (Codes{0, 0, 0, 0}));
    EXPECT_EQ(claimLines(R"("h1", "h1")"), (Codes{0, kNotNow}));
    EXPECT_EQ(claimCard(), Codes{kNotNow});
    EXPECT_EQ(mails(), before + 6);

    finish(6, 24);
    // Round brackets give a list of 19 zeros, one success for each id, where braces would give a
    // single code of 19.
    EXPECT_EQ(claim("6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24"), Codes(19));
    EXPECT_EQ(claimLines(R"("h2", "h3", "h4", "h5", "v1", "v2", "v3", "v4", "v5", "d1")"), Codes(10));
    EXPECT_EQ(claimCard(), Codes{kNotNow}) << "one line is left";
    EXPECT_EQ(claimLines(R"("d2")"), Codes{0});
    EXPECT_EQ(claimCard(), Codes{0});
    EXPECT_EQ(claimCard(), Codes{kNotNow});
    EXPECT_EQ(mails(), before + 24 + 12 + 1);
}

TEST_F(BingoActionsTest, TakesClaimsThatWereOnTheirWayWhenTheEventEnded)
{
    finish(2, 3);
    server->advanceClock(610);
    // At 610 the card is ten seconds past its end, and both deeds and claims still count for it.
    // An hour later mission 3 is refused although it was done in time.
    count("ORDER_DELIVER_COUNT", 3);
    EXPECT_EQ(claim("1, 2"), (Codes{0, 0})) << "deeds, too";
    server->advanceClock(3600);
    EXPECT_EQ(claim("3"), Codes{kNotNow});
}

TEST_F(BingoActionsTest, ACardThatFollowsAtOncePaysItsOwnRewards)
{
    change([](Player player) {
        Calendar(player.world()).choose("BINGO_MISSION@0..600,BINGO_MISSION@600..9000");
    });
    finish(1, 1);
    server->advanceClock(610);
    // The first "1" is paid from the card that has ended, the second already meets the new card,
    // where nothing is done yet. Three deliveries later mission 1 pays once more.
    EXPECT_EQ(claim("1, 1"), (Codes{0, kNotNow})) << "that of the last card was on its way";
    count("ORDER_DELIVER_COUNT", 3);
    EXPECT_EQ(claim("1, 1"), (Codes{0, kNotNow}));
}

TEST_F(BingoActionsTest, ABrokenSeriesTakesNothingFromAMissionThatIsDone)
{
    count("ORDER_DELIVER_ALL_ORDER_SHEET_COUNT", 5);
    const auto progress = [this] {
        return change([](Player player) {
            return eventState(player, Calendar(player.world()).running("BINGO_MISSION").at(0))["bingo"]["19"];
        });
    };
    EXPECT_EQ(progress()["progress_value"], 5);
    change([](Player player) { breakSeries(player, "ORDER_DELIVER_ALL_ORDER_SHEET_COUNT"); });
    count("ORDER_DELIVER_ALL_ORDER_SHEET_COUNT", 1);
    // Breaking the series sets the progress back to 0 but leaves is_complete standing. The deed
    // counted afterwards does not raise it to 1, since a finished mission counts no further.
    EXPECT_EQ(progress(), parsed(R"({"progress_value": 0, "is_complete": true})"));
    EXPECT_EQ(claim("19"), Codes{0});
}

} // namespace
