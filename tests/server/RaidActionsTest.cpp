// The raid on the server: its robots, the party, and which battles count.
#include "server/Calendar.h"
#include "server/Residents.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

// Sets up a running raid and a player with five entries, then speaks to the server as the game
// does. A battle takes three steps: setParty chooses who fights, begin names the robot by its idx,
// and end tells the result, which the server checks against the party and the clock before it
// counts.
class RaidActionsTest : public ActionTest
{
protected:
    RaidActionsTest()
    {
        // The event has to be set before the calendar is asked for its id below; at(0) throws if
        // none is listed.
        server->setEvents("BATTLE_COMBAT@-5..40000");
        // A fixed seed makes the random choices the same in each run.
        server->use([](World& world) { world.seed(1); });
        change([this](Player player) {
            player["status"]["level"] = 16;
            // These four can fill a party; a test that needs a resident he does not have uses
            // another id.
            for (const int id : {550001, 550002, 550009, 550008})
                grantResident(player, id);
            player.credit({{"EVENT_SHARE_DATA", 10005, 5}});
            eventId = Calendar(player.world()).listed("BATTLE_COMBAT").at(0).id;
        });
    }

    Json::Value state()
    {
        return act("user_event_get", R"({"event_id_list": [)" + std::to_string(eventId) +
                                         "]}")["result_list"][0]["event_value"];
    }
    Json::Value robot() { return state()["appear_robot_info"]; }
    Json::Value about(const char* key, Json::Value value)
    {
        return record({{"event_id", eventId}, {key, std::move(value)}});
    }
    int tell(const char* action, const char* list, const Json::Value& entry)
    {
        return codes(act(action, R"({")" + std::string(list) + "\": [" + engine::json::compact(entry) + "]}"))
            .at(0);
    }
    int setParty(int supporter, int one, int two, int three)
    {
        // Place 1 is the supporter's and 2 to 4 are the attackers'; 0 leaves a place empty.
        return tell("battle_combat_resident_poll", "resident_list",
                    about("resident_info", record({{"1", supporter}, {"2", one}, {"3", two}, {"4", three}})));
    }
    int begin(int landing, int secondsAgo = 0)
    {
        Json::Value battle = about("idx", landing);
        // secondsAgo dates the start back, as when the game tells of it late.
        battle["client_start_time"] = now() - secondsAgo;
        return tell("battle_combat_start", "data", battle);
    }
    // What the game claims about a battle. The default of 15 seconds suits a lost one, while a won
    // one may be shorter.
    struct Battle
    {
        int damage = 0;
        int taps = 0;
        int seconds = 15;
        int skills = 0;
    };
    int end(int landing, const Battle& battle)
    {
        Json::Value told = about("idx", landing);
        told["end_time"] = now();
        told["play_time"] = battle.seconds;
        told["damage"] = battle.damage;
        told["click_count"] = battle.taps;
        told["skill_action_count"] = battle.skills;
        // Told the same each time and separate from the skill actions, so a test can look for it
        // in the state.
        told["skill_activate_count"] = 7;
        return tell("battle_combat_end", "data", told);
    }
    Json::Int64 now()
    {
        return server->use([](World& world) { return world.now(); });
    }
    std::int64_t entries() { return engine::json::integer(player()["event_share_data"], "10005"); }

    int eventId = 0;
};

TEST_F(RaidActionsTest, APartyIsOfOwnResidentsInTheirPlaces)
{
    const std::tuple<int, int, int, int, int> cases[] = {
        {550008, 550001, 550002, 550009, 0}, {0, 550001, 0, 0, 0},
        {550001, 0, 0, 0, kForbidden},      // who attacks cannot support
        {0, 550008, 0, 0, kForbidden},      // nor the other way round
        {0, 550001, 550001, 0, kForbidden}, // twice
        {0, 550018, 0, 0, kUnknown}};       // not his
    for (const auto& [supporter, one, two, three, code] : cases)
        EXPECT_EQ(setParty(supporter, one, two, three), code) << supporter << ' ' << one << ' ' << two;
    // Of the cases refused, one would have emptied this place and another would have put 550008
    // there.
    EXPECT_EQ(state()["resident_slot_map"]["2"], 550001) << "what was refused changes nothing";
}

TEST_F(RaidActionsTest, ALostBattleTakesAnEntryAndLeavesTheRobotWeaker)
{
    const Json::Value before = robot();
    EXPECT_EQ(before["appearRobotId"], 1);
    EXPECT_EQ(begin(1), kForbidden) << "without a party";
    setParty(0, 550001, 550002, 550009);
    EXPECT_EQ(end(1, {}), kNotNow) << "never begun";
    EXPECT_EQ(begin(2), kNotNow) << "another robot";

    EXPECT_EQ(begin(1), 0);
    EXPECT_EQ(entries(), 5) << "a battle that is never told takes nothing";
    // The clock must have moved on by at least the 15 seconds the battle claims to have lasted.
    server->advanceClock(20);
    EXPECT_EQ(end(1, {.damage = 9000, .taps = 40}), 0);
    EXPECT_EQ(entries(), 4);
    EXPECT_EQ(robot()["appearRobotHp"], before["appearRobotHp"].asInt() - 9000);
    EXPECT_EQ(state()["total_damage"], 9000);
    EXPECT_EQ(state()["skill_activate_count"], 7);
    // The end closes the battle, so a repeated one neither hurts the robot again nor costs another
    // entry.
    EXPECT_EQ(end(1, {.damage = 9000, .taps = 40}), kNotNow) << "told twice";
    EXPECT_EQ(entries(), 4);
}

TEST_F(RaidActionsTest, StartAndEndMayArriveTogetherAndTheirOwnTimesCount)
{
    robot();
    setParty(0, 550001, 550002, 550009);
    server->advanceClock(60);
    // Start and end reach the server at the same moment, but the start is dated 18 seconds back,
    // which leaves room for 15 seconds of fighting.
    EXPECT_EQ(begin(1, 18), 0);
    EXPECT_EQ(end(1, {.damage = 9000, .taps = 40}), 0);
    // Dated back just as far, but the first battle ended only now, so those seconds are already
    // spent.
    EXPECT_EQ(begin(1, 18), 0);
    EXPECT_NE(end(1, {.damage = 9000, .taps = 40}), 0) << "the first has taken the time of both";
}

TEST_F(RaidActionsTest, WhatThePartyCannotHaveDoneEarnsNothing)
{
    robot();
    setParty(0, 550001, 550002, 550009); // 40 and three times 100, of which paper loses and rock wins
    begin(1);
    // Long enough for a battle of 15 seconds, so that other rules decide, but too short for the
    // one that claims 40.
    server->advanceClock(20);
    const std::pair<Battle, const char*> cases[] = {
        {{.damage = 24000, .taps = 20}, "too strong"},
        {{.damage = 24000, .taps = 100, .seconds = 1}, "too fast"},
        {{.damage = 5000, .taps = 40, .seconds = 9}, "lost too early"},
        {{.damage = 5000, .taps = 40, .seconds = 40}, "too long"},
        {{.damage = 24000, .taps = 24, .skills = 3}, "uncharged skills"},
        {{.damage = -5, .taps = 1}, "healing it"},
        {{.damage = 24001, .taps = 200}, "more than it has"}};
    for (const auto& [battle, why] : cases)
        EXPECT_NE(end(1, battle), 0) << why;
    EXPECT_EQ(entries(), 5);
    // Nothing was taken off, even by claims that were plausible in part.
    EXPECT_EQ(robot()["appearRobotHp"], 24000);
}

TEST_F(RaidActionsTest, AFallenRobotPaysAndAnotherComesAfterAWhile)
{
    const Json::Value first = robot();
    const Json::Value prize = first["winningPrdId"];
    EXPECT_NE(prize, 0);
    setParty(550008, 550001, 550002, 550009);
    begin(1);
    server->advanceClock(15);
    // Currency and items are compared as text, so any kind of prize shows. Entries are kept
    // elsewhere, so the one spent cannot pass for a prize.
    const Json::Value before = player();
    // Takes the robot's full 24000. Ending after 12 seconds is accepted here because it fell; a
    // lost battle has to last longer.
    EXPECT_EQ(end(1, {.damage = 24000, .taps = 70, .seconds = 12}), 0);
    EXPECT_NE(player()["currency"].toStyledString() + player()["items"].toStyledString(),
              before["currency"].toStyledString() + before["items"].toStyledString());

    const Json::Value next = robot();
    EXPECT_EQ(next["idx"], 2);
    // Counted from the fall, which was just now: the clock has not moved since the end was told.
    EXPECT_EQ(next["appearTime"].asInt64(), now() + 600);
    EXPECT_EQ(state()["destroy_count_map"]["D"], 1);
    EXPECT_EQ(begin(2), kNotNow) << "it has not come yet";
}

TEST_F(RaidActionsTest, ABattleThatOutlastsTheRobotsTimeCounts)
{
    setParty(0, 550001, 550002, 550009);
    const Json::Int64 leaves = robot()["disappearTime"].asInt64();
    // Three seconds past the robot's time, which the server still allows for a battle to begin.
    server->advanceClock(leaves - now() + 3);
    EXPECT_EQ(begin(1), 0) << "it left during the countdown";
    server->advanceClock(18);
    EXPECT_EQ(robot()["idx"], 2) << "the next one is known already";
    // Counted from when the first one left, not from this request 21 seconds later. After a robot
    // that was beaten the wait is 600 instead.
    EXPECT_EQ(robot()["appearTime"].asInt64(), leaves + 300);
    // The battle still belongs to robot 1, although 2 is already the one reported, and it costs an
    // entry like any other.
    EXPECT_EQ(end(1, {.damage = 9000, .taps = 40}), 0);
    EXPECT_EQ(entries(), 4);
    // The late result must not move the raid on a second time.
    EXPECT_EQ(robot()["idx"], 2);
}

} // namespace
