/*
 * Checks the events of the server from the calendar that announces them to the rewards that arrive
 * by mail. A test chooses events by name with an optional range in seconds from now, lets the
 * player do deeds or be away, moves the clock and then compares state and mail. Rewards are paid
 * on a claim; for several kinds of event, what was earned but not claimed is sent once the event
 * is over and a time for late claims has passed. Since much of this is worked out when the player
 * next asks for something, the order of clock, deed and request matters in each test.
 */
#include "engine/Durations.h"
#include "server/Deeds.h"
#include "server/Events.h"
#include "server/Mail.h"
#include "server/Session.h"
#include "tests/server/ActionTest.h"

#include <filesystem>
#include <fstream>
#include <set>

namespace {

using namespace server;

class EventActionsTest : public ActionTest
{
protected:
    EventActionsTest()
    {
        // At noon, so that no day ends by itself during a test.
        std::tm noon{};
        // tm_year counts from 1900, so 131 is 2031, and the month left at zero is January. mktime
        // reads this as local time.
        noon.tm_year = 131, noon.tm_mday = 10, noon.tm_hour = 12;
        setNow(std::mktime(&noon));
    }

    void setNow(Time time)
    {
        server->use([=](World& world) { world.setNow(time); });
    }
    void setLevel(int level)
    {
        change([=](Player player) { player["status"]["level"] = level; });
    }
    void count(const char* type, int times)
    {
        change([=](Player player) {
            for (int i = 0; i < times; ++i)
                countForEvents(player, type);
        });
    }
    Json::Value claim(const std::string& type)
    {
        return act("user_event_reward_check_by_type", R"({"event_type_list": [")" + type + "\"]}");
    }
    Codes claimWelcome(int mission)
    {
        // front needs a running event, so the welcome event must be chosen with a range that
        // outlasts the claims made in the test.
        const Id event =
            server->use([](World& world) { return Calendar(world).running("WELCOME_MISSION").front().id; });
        const Json::Value entry = record({{"event_id", event}, {"mission_id", mission}});
        return codes(act("welcome_mission_reward",
                         json::compact(record({{"event_id_list", toJson(std::vector{entry})}}))));
    }
    /// Of the first event, as at a login.
    Json::Value state()
    {
        return act("user_event_all_get")["result_list"][0]["user_event_list"][0]["event_value"];
    }
    Rewards mailed()
    {
        Rewards all;
        for (const Mail& mail : fromJson<std::vector<Mail>>(act("mail_get")["result_list"][0]["mail_list"]))
            all.insert(all.begin(), mail.attached);
        return all;
    }
    Json::Value file()
    {
        return server->use([](World& world) { return infoFile(world, "event", "en"); });
    }
};

TEST_F(EventActionsTest, OnAnyDayOfAnyYearTheCalendarHasABoardAndSomethingAboutOrders)
{
    EXPECT_TRUE(file()["eventinfo"].empty()) << "until the server is told";
    server->setEvents("calendar");
    // The second start lies just below 2^31 = 2,147,483,648 and its sixty days run across it, the
    // third is far beyond what 32 bits hold. Each step is 1000 seconds short of a day, so the time
    // of day shifts as well and the changes between events are met at different hours.
    for (const Time from : {1'000'000'000LL, 2'147'000'000LL, 9'000'000'000LL})
        for (Time now = from; now < from + 60 * kDay; now += kDay - 1'000) {
            setNow(now);
            const Json::Value events = file()["eventinfo"];
            const auto running = [&](const char* type) {
                return std::count_if(events[type].begin(), events[type].end(), [&](const Json::Value& event) {
                    return event["start_time"].asInt64() <= now && now < event["end_time"].asInt64();
                });
            };
            ASSERT_EQ(running("LOGIN"), 1) << now;
            ASSERT_GE(running("ORDER_COUNT") + running("RANKING_ORDER_MASS") + running("PRODUCT_BONUS_UP"), 1)
                << now;
            std::set<int> ids;
            for (const Json::Value& ofType : events)
                for (const Json::Value& entry : ofType) {
                    const int id = entry["event_id"].asInt();
                    // No id may occur twice in the file, whatever the type, and each must lead
                    // back to an event with the same start, since claims name an event by its id
                    // alone.
                    ASSERT_TRUE(ids.insert(id).second);
                    const Event event = server->use([=](World& world) { return Calendar(world).event(id); });
                    ASSERT_EQ(event.start, entry["start_time"].asInt64());
                }
        }
}

TEST_F(EventActionsTest, AGameKeepsItsFileForAsLongAsThatTellsWhatRuns)
{
    server->setEvents("calendar");
    const Json::Value old = file();
    const Json::Value request = record({{"eventinfo_version", old["eventinfo_version"]}});
    const auto isOutdated = [&] {
        return server->use([&](World& world) { return isStale(world, request); });
    };
    int days = 0;
    // Goes on day by day for as long as the old file is held to be good, and on each of these days
    // the running events must be found in it. The limit of 365 ends the loop if the file never
    // goes stale, and the test then fails below.
    for (; !isOutdated() && days < 365; ++days, server->advanceClock(kDay))
        for (const char* type : {"LOGIN", "ORDER_COUNT"})
            for (const Event& event :
                 server->use([=](World& world) { return Calendar(world).running(type); })) {
                const Json::Value& known = old["eventinfo"][type];
                ASSERT_TRUE(std::any_of(known.begin(), known.end(), [&](auto& one) {
                    return one["event_id"] == event.id;
                })) << days;
            }
    EXPECT_GE(days, 56);
    EXPECT_LT(days, 365);
    EXPECT_NE(file()["eventinfo_version"], old["eventinfo_version"]);
}

TEST_F(EventActionsTest, AChoiceThatMakesNoSenseChangesNothing)
{
    server->setEvents("LOGIN,ORDER_COUNT@60..600");
    const Json::Value before = file();
    const Json::Value& orders = before["eventinfo"]["ORDER_COUNT"][0];
    EXPECT_EQ(orders["end_time"].asInt64() - orders["start_time"].asInt64(), 540);
    // An unknown name, a range without an end, one that runs backwards, one with a letter behind
    // it, and a path. In the first case LOGIN alone would be valid, but the choice is refused as a
    // whole.
    for (const char* choice : {"LOGIN,FAIR", "LOGIN@5", "LOGIN@9..5", "LOGIN@1..5s", "../calendar"})
        EXPECT_THROW(server->setEvents(choice), std::runtime_error) << choice;
    start();
    EXPECT_EQ(file(), before);
}

TEST_F(EventActionsTest, TheLoginBoardPaysOnceADayAndStartsAnewAfterTheSeventh)
{
    EXPECT_EQ(codes(claim("LOGIN")), Codes{kNotNow});
    server->setEvents("LOGIN");
    const Json::Value wallet = player()["currency"];
    std::size_t claims = 0;
    // The board goes by days claimed, not by days passed. After day 2 three days go by and day 3
    // is still next; after day 7 it begins again with 1.
    for (const int day : {1, 2, 3, 4, 5, 6, 7, 1}) {
        EXPECT_EQ(state(), record({{"day", day}, {"get_already_today", false}}));
        const Json::Value told = claim("LOGIN")["result_list"][0]["rewards"]["reward_list"][0];
        EXPECT_EQ(told["is_random"], day == 3 || day == 6);
        EXPECT_EQ(codes(claim("LOGIN")), Codes{kNotNow});
        EXPECT_EQ(state(), record({{"day", day}, {"get_already_today", true}}));
        ASSERT_EQ(mailed().size(), ++claims);
        // What the claim announces must be what the letter holds, also on days 3 and 6, when the
        // reward is drawn at random.
        EXPECT_EQ(mailed().back(), Goods::read(told));
        server->advanceClock(day == 2 ? 3 * kDay : kDay); // days without a login do not count
    }
    EXPECT_EQ(mailed()[6], Goods::of(Currency::Gem, 5));
    EXPECT_EQ(player()["currency"], wallet) << "not by mail and at once";
}

TEST_F(EventActionsTest, TheComebackBoardIsForOneWhoWasAwayAndEndsAfterSevenDays)
{
    const std::string type = "COMEBACK_LOGIN_BONUS";
    server->setEvents(type + "@-60..9000000");
    // 13 days are too few and 14 are enough. The request for the state counts as a visit, so the
    // 13 days are not added to the 14 that follow.
    for (const int daysAway : {0, 13}) {
        server->advanceClock(daysAway * kDay);
        EXPECT_EQ(state()["get_target_user"], false);
        EXPECT_EQ(codes(claim(type)), Codes{kForbidden});
    }
    server->advanceClock(14 * kDay);
    // Once begun, the board stays his for seven days although he now comes daily. The event itself
    // runs for about 104 days, so it is the board that ends here and not the event.
    for (int day = 1; day <= 7; ++day, server->advanceClock(kDay)) {
        EXPECT_EQ(state(), record({{"day", day}, {"get_already_today", false}, {"get_target_user", true}}));
        EXPECT_EQ(codes(claim(type)), Codes{0});
    }
    EXPECT_EQ(state()["get_target_user"], false);
    EXPECT_EQ(mailed().size(), 7u);
}

TEST_F(EventActionsTest, OneWhoGoesOnPlayingHasNotBeenAway)
{
    const std::string type = "COMEBACK_LOGIN_BONUS";
    server->setEvents(type + "@-60..600," + type + "@3000000..9000000");
    state();
    // Neither between two such events, nor while he takes care not to ask about them.
    for (int week = 0; week < 9; ++week) {
        server->advanceClock(7 * kDay);
        act("mail_get");
    }
    EXPECT_EQ(state()["get_target_user"], false);
    EXPECT_EQ(codes(claim(type)), Codes{kForbidden});
}

TEST_F(EventActionsTest, ADayEarnsOneStampAndEachStampPaysOnce)
{
    setLevel(20);
    server->use([](World& world) { Calendar(world).choose("LOGIN,USER_CURRENCY_LOGIN"); });
    const auto take = [this] {
        const std::int64_t id = server->use(
            [](World& world) { return Calendar(world).running("USER_CURRENCY_LOGIN").front().id; });
        return codes(act("user_currency_login_reward",
                         R"({"reward_info": {"reward_list": [1], "event_id": )" + std::to_string(id) + "}}"));
    };
    EXPECT_EQ(take(), Codes{kNotNow}) << "the board of the day has not been claimed";
    claim("LOGIN");
    // A second claim on the same day is refused and must not earn a second stamp.
    claim("LOGIN");
    EXPECT_EQ(take(), Codes{0});
    EXPECT_EQ(take(), Codes{kNotNow});
}

TEST_F(EventActionsTest, EventMoneyBelongsToThePuzzleInWhichItWasEarned)
{
    server->setEvents("USER_CURRENCY_PUZZLE@-60..600,USER_CURRENCY_PUZZLE@600..9000");
    const auto earn = [this](int boats) {
        return change([=](Player player) {
            player.credit({Goods::of(Currency::EventOne, boats)});
            return puzzlePoints(player);
        });
    };
    EXPECT_EQ(earn(50), 50);
    EXPECT_EQ(mailed(), Rewards{Goods::of(Currency::Coin, 500)});
    server->advanceClock(610); // the game stays open
    // Adding nothing just reads the points. The 50 of the first puzzle are not carried over into
    // the second, which began at 600.
    EXPECT_EQ(earn(0), 0);
    EXPECT_EQ(earn(10), 10);
    EXPECT_EQ(state()["puzzle"].size(), 1u) << "he has only the first piece of the new picture";
}

TEST_F(EventActionsTest, EventMoneyOfAnOlderWorldIsKept)
{
    server->setEvents("USER_CURRENCY_PUZZLE");
    change([](Player player) {
        player.credit({Goods::of(Currency::EventOne, 300)});
        // Sets the money past the crediting, so that wallet and credited sum differ by 90. The
        // points must follow the wallet, and asking twice must not add the difference again.
        player["currency"]["event_one"] = 390;
    });
    for (int again = 0; again < 2; ++again)
        EXPECT_EQ(change(puzzlePoints), 390);
}

TEST_F(EventActionsTest, ThePieceOfAStampCompletesThePictureAlsoWhenHeComesBackWeeksLater)
{
    // Two ways to the same reward: the stamp is claimed while its event runs, or left until the
    // player returns after 9,100,000 seconds, when another puzzle is already open. Each round has
    // its own player, so that the letters of the first do not count in the second.
    for (const bool isFetched : {true, false}) {
        game = logIn(isFetched ? "mina.secret.1" : "kofi.secret.2");
        setLevel(20);
        server->setEvents("USER_CURRENCY_LOGIN@-5..600,USER_CURRENCY_PUZZLE@-5..600,"
                          "USER_CURRENCY_PUZZLE@9000000..9900000");
        const int card = change([](Player player) {
            // Eight pieces, 201 to 208, are credited and bring no letter yet. What is still
            // lacking comes with stamp 4, which is marked as earned but not fetched.
            for (int piece = 201; piece < 209; ++piece)
                player.credit({{"EVENT_CURRENCY", piece, 1}});
            const Event event = Calendar(player.world()).running("USER_CURRENCY_LOGIN").at(0);
            eventState(player, event)["currency_login"]["4"]["is_reward"] = true;
            return event.id;
        });
        EXPECT_EQ(mailed(), Rewards{});
        if (isFetched)
            act("user_currency_login_reward",
                R"({"reward_info": {"reward_list": [4], "event_id": )" + std::to_string(card) + "}}");
        else
            server->advanceClock(9'100'000);
        EXPECT_EQ(mailed(), (Rewards{Goods::object(510131, 1), Goods::of(Currency::Gem, 20)}));
    }
}

TEST_F(EventActionsTest, WhoComesBackHasMissionsOfHisOwnAndABonusForAll)
{
    setLevel(20);
    server->use([](World& world) { Calendar(world).choose("WELCOME_MISSION"); });
    EXPECT_EQ(json::text(state(), "target_type"), "") << "neither new nor back";
    change([](Player player) { welcomePlayer(player, true); });
    EXPECT_EQ(json::text(state(), "target_type"), "COME_BACK");
    EXPECT_EQ(claimWelcome(2001), Codes{kNotNow});
    change([](Player player) {
        countDeed(player, {"ORDER_DELIVER_COUNT", 5});
        countDeed(player, {"LOGIN_COUNT", 3});
        // Thirty single deeds instead of one of thirty, so the mission has to add them up.
        for (int i = 0; i < 30; ++i)
            countDeed(player, {"ITEM_GATHER_COUNT_OBJECT_TYPE", 1, {"FIELD"}});
    });
    for (const int mission : {2001, 2002, 2003})
        EXPECT_EQ(claimWelcome(mission), Codes{0});
    EXPECT_EQ(claimWelcome(2001), Codes{kNotNow});
    EXPECT_EQ(mailed().back().type, "RESIDENT");
    // Three letters for the missions and a last one, the resident, for having claimed them all.
    EXPECT_EQ(mailed().size(), 4u);
}

TEST_F(EventActionsTest, WelcomeMissionsEndWithTheLastOfTheirDaysAndWhatIsDoneIsSentThen)
{
    setLevel(20);
    server->setEvents("WELCOME_MISSION@-5..2000000");
    change([](Player player) {
        welcomePlayer(player, true);
        countDeed(player, {"ORDER_DELIVER_COUNT", 5});
        countDeed(player, {"LOGIN_COUNT", 3});
    });
    server->advanceClock(7 * kDay);
    // The seven days are just over, and a claim is still taken. The other finished mission is
    // never claimed here, and its reward is sent once the time in transit has passed as well.
    EXPECT_EQ(claimWelcome(2001), Codes{0}) << "it was on its way";
    server->advanceClock(kTimeInTransit);
    EXPECT_EQ(claimWelcome(2003), Codes{kNotNow});
    const Rewards earned{Goods::of(Currency::Gem, 10), Goods::item(100030, 3)};
    EXPECT_EQ(mailed(), earned);
    // The event goes on, for its range is 2,000,000 seconds or about 23 days, but his own seven
    // days are over and the harvest earns nothing.
    change([](Player player) { countDeed(player, {"ITEM_GATHER_COUNT_OBJECT_TYPE", 30, {"FIELD"}}); });
    server->advanceClock(kDay);
    EXPECT_EQ(mailed(), earned) << "too late";
}

TEST_F(EventActionsTest, EachStepIsPaidOnceAlsoWhenNobodyClaimsItBeforeTheEnd)
{
    server->setEvents("ORDER_COUNT@100..1000");
    setLevel(4);
    count("ORDER_COUNT", 5);
    server->advanceClock(200);
    setLevel(3);
    count("ORDER_COUNT", 5);
    // Neither five counts before the start at 100 nor five at level 3 have been added.
    EXPECT_EQ(state()["count"].asInt(), 0) << "before the start, and below the level";

    setLevel(4);
    count("ORDER_COUNT", 2);
    claim("ORDER_COUNT");
    EXPECT_EQ(mailed(), Rewards{});
    count("ORDER_COUNT", 1);
    claim("ORDER_COUNT");
    // The first step lies at 3: two counts bring no letter, the third does. reward_count tells up
    // to which count he has been paid, so that the step is not paid again.
    EXPECT_EQ(state(), record({{"count", 3}, {"reward_count", 3}}));

    count("ORDER_COUNT", 12);
    // 3 + 12 = 15 counts were reached in time and the 50 after the end are ignored. The two steps
    // still open come by mail without a claim, and a late claim is answered with 0 but adds
    // nothing.
    server->advanceClock(kDay);
    count("ORDER_COUNT", 50);
    const Rewards steps{Goods::of(Currency::Coin, 300), Goods::item(100119, 3), {"PICKUP_TICKET", 1, 1}};
    EXPECT_EQ(mailed(), steps);
    EXPECT_EQ(codes(claim("ORDER_COUNT")), Codes{0}) << "it was on its way";
    EXPECT_EQ(mailed(), steps);
    EXPECT_EQ(codes(claim("FAIR")), Codes{kUnknown});
}

TEST_F(EventActionsTest, StickersAreClaimedOnceAndMayBeOnTheirWayAtTheEnd)
{
    server->setEvents("MISSION_STICKER@-5..600");
    const auto isGiven = [this] { return claim("MISSION_STICKER")["result_list"][0]["result"].asBool(); };
    count("MISSION_STICKER", 9);
    EXPECT_FALSE(isGiven());
    server->advanceClock(610);
    // The tenth deed comes ten seconds after the end and still completes the sheet, which is then
    // given once.
    count("MISSION_STICKER", 1);
    EXPECT_TRUE(isGiven());
    EXPECT_FALSE(isGiven());
}

TEST_F(EventActionsTest, TheCampaignOfLoavesIsForWhoHasAnAccount)
{
    server->setEvents("MISSION_STICKER");
    for (const auto& [login, isTold] :
         {std::pair{R"({"serial": 1, "guest_mid": "mina"})", false}, std::pair{R"({"serial": 1})", true}}) {
        game = {{{"user_token", "mina.secret.1"}}, game.player};
        EXPECT_EQ(ask(game, "login_guest_new", login)["wpq_event_is_active"], isTold);
    }
}

TEST_F(EventActionsTest, WhatHeHasNotFetchedComesByMailOnceTheEventIsOverWithoutItsMoney)
{
    server->setEvents("BINGO_MISSION@0..600,USER_CURRENCY_LOGIN@0..600,ORDER_MASS_BONUS@0..600");
    change([](Player player) {
        const Calendar calendar(player.world());
        Json::Value& bingo = eventState(player, calendar.running("BINGO_MISSION").at(0));
        for (const char* mission : {"1", "2", "3", "4", "5"}) // the first line
            bingo["bingo"][mission]["is_complete"] = true;
        // Of five finished missions one has been paid, which leaves four and the line. Of four
        // stamps the first has been fetched and the last two would bring money of the event, which
        // is worth nothing now, so one is sent. With the gift that makes 4 + 1 + 1 + 1 = 7.
        bingo["bingo"]["1"]["is_reward"] = true;
        Json::Value& stamps = eventState(player, calendar.running("USER_CURRENCY_LOGIN").at(0));
        for (const char* day : {"1", "2", "3", "4"}) // the last two bring money of the event
            stamps["currency_login"][day]["is_reward"] = true;
        stamps["currency_login"]["1"]["is_get"] = true;
        eventState(player, calendar.running("ORDER_MASS_BONUS").at(0))["rewardable"] = 1;
        // Empties the list of events that are open for him while their states remain. Looking each
        // state up again must be enough to have its rewards sent at the end.
        player.restore(parsed(R"({"open_places": {"events": []}})")); // as an older world has it
        for (const char* type : {"BINGO_MISSION", "USER_CURRENCY_LOGIN", "ORDER_MASS_BONUS"})
            eventState(player, calendar.running(type).at(0));
    });
    const std::size_t before = mailed().size();
    server->advanceClock(610);
    // Ten seconds after the end nothing is sent yet, since a claim could still arrive and would be
    // paid as well. After another 600 seconds the letters come.
    EXPECT_EQ(mailed().size(), before) << "a claim may be on its way";
    server->advanceClock(600);
    mailed();
    constexpr std::size_t kMissions = 4, kLines = 1, kStamps = 1, kGifts = 1;
    EXPECT_EQ(mailed().size(), before + kMissions + kLines + kStamps + kGifts);
    server->advanceClock(600);
    // Asked once more before counting, so that a second sending would show in the number.
    mailed();
    EXPECT_EQ(mailed().size(), before + kMissions + kLines + kStamps + kGifts);
}

TEST_F(EventActionsTest, AFaultyDayOrStepHoldsUpNoOther)
{
    const std::string samples = folder.path + "samples";
    // The details are overwritten in a copy, so that the samples shared with other tests stay as
    // they are.
    std::filesystem::copy(sampleDataFolder(), samples, std::filesystem::copy_options::recursive);
    // The first entry promises a random reward but names none, the second has no condition, and
    // just the third is complete: 7 coins for day 2 or for a count of 2.
    const char* details = R"({"event": {"event_detail": [
        {"condition": {"day": 1, "count": 1}, "is_random_reward": true},
        {"condition": {}, "reward": {"type": "CURRENCY", "id": 1, "value": 99}},
        {"condition": {"day": 2, "count": 2}, "reward": {"type": "CURRENCY", "id": 2, "value": 7}}]}})";
    for (const char* file : {"/event/LOGIN.json", "/event/ORDER_COUNT.json"})
        std::ofstream(samples + file) << details;
    // emplace ends the old server before it builds the new one on the same home, now with the
    // changed samples. The events are chosen again afterwards.
    server.emplace(home, 0, Samples{.data = samples, .packs = folder.path + "packs"});
    server->setEvents("LOGIN,ORDER_COUNT");

    count("ORDER_COUNT", 2);
    for (const char* type : {"ORDER_COUNT", "LOGIN", "LOGIN"}) {
        EXPECT_EQ(codes(claim(type)), Codes{0}) << type;
        server->advanceClock(kDay);
    }
    // One letter comes from the two orders and one from the second login day. The first login day
    // is answered with 0 but has nothing to give, and it does not keep the board from going on.
    EXPECT_EQ(mailed(), Rewards(2, Goods::of(Currency::Coin, 7)));
}

TEST_F(EventActionsTest, AStepAboveThePlayersLevelWaitsForHim)
{
    server->setEvents("ORDER_MASS_COUNT");
    setLevel(16);
    count("ORDER_MASS_COUNT", 1);
    claim("ORDER_MASS_COUNT");
    EXPECT_EQ(mailed().size(), 0u);
    // The count was made at level 16 and is kept. Reaching 17 is enough for the claim, with no
    // further deed.
    setLevel(17);
    claim("ORDER_MASS_COUNT");
    EXPECT_EQ(mailed().size(), 1u);
}

TEST_F(EventActionsTest, TutorialsAreKeptForEventsThatHaveBegun)
{
    server->setEvents("ORDER_COUNT,ORDER_MASS_COUNT,FRIEND_INVITE@600..900");
    // Ids follow the order of the choice: 1 has begun, 3 begins at 600 and is refused for now, 4
    // does not exist, and the entry for 2 lacks its state. Each entry is judged by itself, so one
    // bad entry does not spoil the others.
    EXPECT_EQ(
        codes(act("event_tutorial_update", R"({"event_id_list": [{"event_id": 1, "tutorial_state": "101"},
        {"event_id": 3, "tutorial_state": "1"}, {"event_id": 4, "tutorial_state": "1"}, {"event_id": 2}]})")),
        (Codes{0, kNotNow, kUnknown, kMalformed}));
    EXPECT_EQ(codes(act("event_tutorial_done", R"({"event_id_list": [2]})")), Codes{0});
    const Json::Value got = act("user_event_get", R"({"event_id_list": [1, 2, 3]})")["result_list"];
    EXPECT_EQ(got[0]["event_value"]["tutorial"], "101");
    // Marking a tutorial as done stores true in place of a step such as "101". Event 3 has nothing
    // stored, so the refused update has left no trace.
    EXPECT_EQ(got[1]["event_value"]["tutorial"], true);
    EXPECT_TRUE(got[2]["event_value"].empty());
}

} // namespace
