/*
 * Fills the server's calendar with point-collecting events, adds points straight into the world
 * and reads back through game actions what players would see. The helpers each wrap one request:
 * one fetches a page of a ranking, one an event's own counters, one the letters of a given text.
 * Time drives it: an event collects points until second 4000, and the tests step the clock over
 * that mark to see the results frozen and paid out. Events are addressed by number, which follows
 * their order in the list given to the server.
 */
#include "server/Events.h"
#include "server/Mail.h"
#include "server/Rankings.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

constexpr Id kMina = 201;

class RankingActionsTest : public ActionTest
{
protected:
    RankingActionsTest()
    {
        // The order matters, because the tests use the resulting ids: 1 is the ranking, 2 its view
        // after the end, 3 the order count and 4 the battle ranking. The view begins at 4000,
        // exactly where the ranking stops.
        server->setEvents("RANKING_ORDER_MASS@0..4000,RANKING_ORDER_MASS_VIEW@4000..8000,"
                          "ORDER_EVERY_COUNT@0..4000,BATTLE_RANKING@0..4000");
    }

    void score(const Game& who, std::int64_t points, const char* type = "RANKING_ORDER_MASS")
    {
        // Goes to the world directly, so no order has to be filled or battle fought to earn
        // points.
        server->use([&](World& world) { addPoints(world.player(who.player), type, points); });
    }
    Json::Value ranking(int eventId = 1, int start = 1, int count = 100)
    {
        const Json::Value page = record({{"event_id", eventId}, {"start", start}, {"count", count}});
        return act("ranking_get", json::compact(record({{"data", page}})))["result_list"][0];
    }
    Json::Value state(int eventId)
    {
        return act("user_event_get", R"({"event_id_list": [)" + std::to_string(eventId) +
                                         "]}")["result_list"][0]["event_value"];
    }
    /// Of the text, with what it is filled with.
    std::vector<std::string> mailed(MailText text)
    {
        std::vector<std::string> found;
        // A letter becomes its type, amount and first parameter, as in "CURRENCY 100 1". Sorting
        // afterwards makes comparisons independent of the order in the mailbox.
        for (const Mail& mail : fromJson<std::vector<Mail>>(act("mail_get")["result_list"][0]["mail_list"]))
            if (mail.text == static_cast<int>(text))
                found.push_back(mail.attached.type + " " + std::to_string(mail.attached.amount) +
                                (mail.params.empty() ? "" : " " + mail.params.front()));
        std::ranges::sort(found);
        return found;
    }
    std::vector<Id> order(const Json::Value& people)
    {
        std::vector<Id> ids;
        // Counting starts at the first person's own place, so a page from the middle can be
        // checked as well: one that starts at place 2 has to go on with 3, without gaps or shared
        // places.
        for (int place = people.empty() ? 0 : people[0]["ranking"].asInt();
             const Json::Value& person : people) {
            EXPECT_EQ(person["ranking"], place++);
            ids.push_back(person["user_id"].asInt64());
        }
        return ids;
    }
};

TEST_F(RankingActionsTest, AllPlayersAreRankedByTheirPointsAndThenByWhoHadThemFirst)
{
    const Game second = logIn("second.secret.1"), third = logIn("third.secret.1");
    // Places count from 1, so 0 says that a player without points has none yet.
    EXPECT_EQ(ranking()["ranking"]["my_ranking"], 0);
    EXPECT_TRUE(ranking()["ranking"]["my_near"].empty());

    score(second, 9000);
    // Separates the two who will both have 9000, so that the earlier one is known.
    server->advanceClock(5);
    score(game, 4000);
    // Points add up: 4000 and 5000 make 9000, a tie with the second player, who had them five
    // seconds sooner and therefore stays ahead.
    score(game, 5000);
    score(third, 9001);
    const Json::Value shown = ranking()["ranking"];
    std::vector<Id> all = order(shown["users"]);
    ASSERT_GE(all.size(), 6U) << "the neighbours are there, too";
    EXPECT_EQ(std::vector(all.begin(), all.begin() + 3),
              (std::vector{third.player, second.player, game.player}));
    EXPECT_EQ(shown["my_ranking"], 3);
    EXPECT_EQ(shown["my_score"], 9000);
    EXPECT_EQ(order(shown["my_near"]), all);
    EXPECT_EQ(order(ranking(1, 2, 2)["ranking"]["users"]), (std::vector{second.player, game.player}));

    // The scores run from 10000 down to 8550. Twenty of the thirty are above 9001, so the player
    // sinks far enough to have more than ten people in front.
    for (int i = 0; i < 30; ++i)
        score(logIn("crowd" + std::to_string(i) + ".secret.1"), 10'000 - i * 50);
    const std::vector<Id> near = order(ranking()["ranking"]["my_near"]);
    // Ten places on either side and the player in the middle make 21, with the player at index 10.
    ASSERT_EQ(near.size(), 21U);
    EXPECT_EQ(near[10], game.player);
}

TEST_F(RankingActionsTest, TheUncleHasANameInEachLanguage)
{
    for (const auto& [language, name] :
         {std::pair<std::string, const char*>{"ko", "삼촌"}, {"en", "Uncle"}}) {
        game = {{{"user_token", "mina.secret.1"}}, game.player};
        ask(game, "login_guest_new", R"({"serial": 1, "language_code": ")" + language + "\"}");
        std::set<std::string> names;
        // Held in a variable because the loop would otherwise walk through a part of a temporary
        // that is already destroyed.
        const Json::Value people = ranking()["ranking"]["users"];
        for (const Json::Value& person : people)
            names.insert(person["nickname"].asString());
        EXPECT_TRUE(names.contains(name)) << language;
    }
}

TEST_F(RankingActionsTest, SampleNeighboursScoreAtTheirOwnPaceUntilTheEnd)
{
    const auto minas = [&](int eventId) {
        const Json::Value people = ranking(eventId)["ranking"]["users"];
        for (const Json::Value& person : people)
            if (person["user_id"] == kMina)
                return person["score"].asInt64();
        // Both returns need the same type, or the lambda's return type could not be deduced.
        return std::int64_t{0};
    };
    const std::int64_t atFirst = minas(1);
    EXPECT_GT(atFirst, 0);
    server->advanceClock(2000);
    const std::int64_t later = minas(1);
    EXPECT_GT(later, atFirst);
    // 2000 and 2100 make 4100, past the end at 4000, so from here on the score is read through
    // event 2.
    server->advanceClock(2100);
    const std::int64_t atTheEnd = minas(2);
    EXPECT_GT(atTheEnd, later);
    server->advanceClock(1000);
    EXPECT_EQ(minas(2), atTheEnd);
}

TEST_F(RankingActionsTest, AnEndedRankingStaysReadableAndPaysEachPlaceOnce)
{
    score(game, 5000);
    EXPECT_TRUE(mailed(MailText::TrainPlace).empty());
    // One second past the end, so the million points that follow come too late.
    server->advanceClock(4001);
    score(game, 1'000'000);
    EXPECT_EQ(ranking(1)["ranking"]["my_score"], 5000) << "nothing counts after the end";
    const Json::Value result = ranking(2);
    EXPECT_EQ(result["event_id"], 2) << "the game looks the answer up by what it has asked for";
    EXPECT_EQ(result["ranking"]["my_ranking"], 1);
    EXPECT_EQ(result["ranking"]["my_score"], 5000);

    // Type, amount and the letter's first parameter. Two letters are expected for the first place.
    const std::vector<std::string> prizes{"CURRENCY 100 1", "OBJECT 1 1"};
    EXPECT_EQ(mailed(MailText::TrainPlace), prizes);
    const std::size_t earned = mailed(MailText::TrainPoints).size();
    EXPECT_GT(earned, 0U) << "what the game has not claimed";
    // A restarted server must remember what it has paid, so both counts of letters have to stay as
    // they were.
    start();
    EXPECT_EQ(mailed(MailText::TrainPlace), prizes);
    EXPECT_EQ(mailed(MailText::TrainPoints).size(), earned);
    const std::string id = std::to_string(game.player);
    EXPECT_EQ(act("user_profile_history_get",
                  R"({"user_id": )" + id + "}")["result_list"][0]["cumulation_order_mass_top_ranking"],
              1);
}

TEST_F(RankingActionsTest, AScoreEarnsEachOfItsRewardsOnce)
{
    // Gives the number of rewards handed out by this call, 0 if nothing is due.
    const auto claim = [&](const std::string& type) {
        return act("user_event_reward_check_by_type",
                   R"({"event_type_list": [")" + type + "\"]}")["result_list"][0]["rewards"]["reward_list"]
            .size();
    };
    struct
    {
        const char* type;
        int eventId;
        const char *points, *paid;
        // The points given overshoot the goal on purpose. With 1200 points and a goal at 1000, the
        // paid mark has to become 1000 and not 1200.
        int enough, goal;
        MailText text;
    } cases[] = {{"RANKING_ORDER_MASS", 1, "score", "last_reward_score", 1200, 1000, MailText::TrainPoints},
                 {"ORDER_EVERY_COUNT", 3, "count", "reward_count", 120, 100, MailText::GoalPart},
                 {"BATTLE_RANKING", 4, "score", "last_reward_score", 120'000, 100'000, MailText::RaidPoints}};
    for (const auto& event : cases) {
        SCOPED_TRACE(event.type);
        EXPECT_EQ(claim(event.type), 0U);
        score(game, event.enough, event.type);
        EXPECT_EQ(state(event.eventId)[event.points], event.enough);
        EXPECT_EQ(state(event.eventId)[event.paid], 0);
        const auto paid = claim(event.type);
        EXPECT_GE(paid, 2U);
        EXPECT_EQ(state(event.eventId)[event.paid], event.goal);
        EXPECT_EQ(claim(event.type), 0U);
        // Each claimed reward arrives as a letter of its own.
        EXPECT_EQ(mailed(event.text).size(), paid);
    }
}

TEST_F(RankingActionsTest, WhatHasNoRankingIsRefused)
{
    // Ids go on from the four events of the constructor, so these are 5 to 7. The first has not
    // begun, the second is a view with no ended ranking before it, the third is of another kind,
    // and 99 does not exist.
    server->setEvents("RANKING_ORDER_MASS@600..900,RANKING_ORDER_MASS_VIEW,ORDER_COUNT");
    const auto code = [&](int eventId) { return ranking(eventId)["error_code"].asInt(); };
    for (const int eventId : {5, 6, 7, 99})
        EXPECT_NE(code(eventId), 0) << eventId;
}

} // namespace
