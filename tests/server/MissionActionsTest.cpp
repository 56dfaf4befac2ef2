// What the server deals, counts and pays of achievements, daily missions and the roulette.
#include "server/Deeds.h"
#include "server/Events.h"
#include "server/Orders.h"
#include "tests/server/ActionTest.h"

#include <filesystem>
#include <fstream>

namespace {

using namespace server;

// Raises a player's counters with countDeed, sends claims and spins as JSON actions, and compares
// the returned codes, the wallet and the stored state with figures worked out by hand. Claims and
// spins of a day name the server_action_id that today() hands out, so today() has to run before
// them. Time passes by moving the server's clock, which is how a late claim, a new day and a
// missed deadline are reached. The tests that need their own events or prizes copy the sample
// data, overwrite files in the copy and start a new server on it.
class MissionActionsTest : public ActionTest
{
protected:
    MissionActionsTest()
    {
        change([](Player player) { player.become("keen"); });
    }

    // The first entry holds the whole day: its id, the reset time, the missions and the next prize
    // of the roulette. Asking for it on a new day is also what brings up that day's missions.
    Json::Value today() { return act("daily_mission_get")["result_list"][0]; }
    void count(const char* type, int amount, const char* subject = "")
    {
        change([&](Player player) { countDeed(player, {type, amount, {subject}}); });
    }
    std::int64_t held(Currency currency)
    {
        return change([&](Player player) { return player.wallet().count(currency); });
    }
    // Sends a single entry and so expects a single code. at(0) throws when the answer holds none,
    // so a missing code can't pass for a 0.
    int claimStep(int id, int step, bool isShared = false)
    {
        const Json::Value claim = record({{"achieve_id", id}, {"step", step}, {"is_timeline", isShared}});
        return codes(act("achieve_reward", R"({"achieve_list": [)" + json::compact(claim) + "]}")).at(0);
    }
    // Missions and the roulette take the same kind of entry and differ in the name of the list.
    // The slot picks one of the day's missions and stays 0 for a spin.
    int send(const char* action, const char* list, Id day, int slot = 0)
    {
        Json::Value data;
        data[list].append(record({{"server_action_id", day}, {"slot", slot}}));
        return codes(act(action, json::compact(data))).at(0);
    }
};

TEST_F(MissionActionsTest, StepsArePaidOnceInTheirOrderWhenTheyAreReached)
{
    EXPECT_EQ(claimStep(1, 1), kNotNow);
    // 5000 of ANIMAL don't reach step 1. After 1000 of FIELD as well, steps 1 and 2 are both
    // reached, as the payments further down show.
    count("ITEM_GATHER_COUNT_OBJECT_TYPE", 5000, "ANIMAL");
    EXPECT_EQ(claimStep(1, 1), kNotNow);
    count("ITEM_GATHER_COUNT_OBJECT_TYPE", 1000, "FIELD");
    // Step 2 is reached by now but refused, because step 1 is still unpaid. Once that is claimed,
    // the same step 2 is paid with no further gathering. Steps -1 and 0 get the same refusal, not
    // an error of their own.
    for (const int step : {-1, 0, 2, 3, 4})
        EXPECT_EQ(claimStep(1, step), kNotNow) << step;
    EXPECT_EQ(claimStep(999, 1), kUnknown);
    EXPECT_EQ(held(Currency::Gem), 20);

    EXPECT_EQ(claimStep(1, 1), 0);
    EXPECT_EQ(claimStep(1, 1), kNotNow);
    EXPECT_EQ(claimStep(1, 2, true), 0);
    EXPECT_EQ(claimStep(1, 3), kNotNow);
    // The two claims that were granted bring 5 gems, from 20 to 25. The repeated step 1 and the
    // unreached step 3 add nothing.
    EXPECT_EQ(held(Currency::Gem), 20 + 1 + 3 + 1);
}

TEST_F(MissionActionsTest, AMissionIsPaidOnceAlsoJustAfterMidnightAndTheNextDayBeginsAtNothing)
{
    const Json::Value first = today();
    const Id day = first["server_action_id"].asInt64();
    const auto claim = [&](Id id, int slot) {
        return send("daily_mission_reward", "mission_list", id, slot);
    };
    // Asking again on the same day must neither draw new missions nor change the announced prize.
    EXPECT_EQ(today(), first);
    // The mission in slot 1 wants 5: with 4 it is refused, and the single gather below completes
    // it.
    count("ITEM_GATHER_COUNT_OBJECT_TYPE", 4, "FIELD");
    EXPECT_EQ(claim(day, 1), kNotNow);
    count("ITEM_GATHER_COUNT_OBJECT_TYPE", 1, "FIELD");
    EXPECT_EQ(claim(day + 1, 1), kUnknown);
    EXPECT_EQ(claim(day, 9), kUnknown);

    // One second past the reset, and before today() is asked again, the claim still names the old
    // day's id. A mission finished before midnight is therefore paid when its claim arrives late,
    // but again only once.
    server->use([&](World& world) { world.setNow(first["next_reset_time"].asInt64() + 1); });
    EXPECT_EQ(claim(day, 1), 0);
    EXPECT_EQ(claim(day, 1), kNotNow);
    EXPECT_EQ(held(Currency::DailyMissionPoint), 1 + 2);

    const Json::Value second = today();
    EXPECT_EQ(second["next_reset_time"].asInt64(), first["next_reset_time"].asInt64() + 86400);
    // The announced prize outlives the day as long as nobody spins, so waiting for midnight
    // doesn't draw another one.
    EXPECT_EQ(second["next_roulette_reward_id"], first["next_roulette_reward_id"]);
    EXPECT_EQ(second["mission_list"][0]["value"], 0);
    EXPECT_EQ(second["mission_list"][0]["is_reward"], false);
}

TEST_F(MissionActionsTest, MissionsAskOnlyForWhatThePlayerCanDo)
{
    // The missions are drawn, so a single day would prove little; twenty days give an unsuitable
    // one many chances to appear.
    for (int day = 0; day < 20; ++day) {
        // Taken before today() deals the missions, so that they are compared with what he could
        // make at that moment.
        const auto makeable = change([](Player player) { return orderableItems(player); });
        const Json::Value missions = today()["mission_list"];
        EXPECT_EQ(missions.size(), 5u);
        for (const Json::Value& mission : missions) {
            const int kind = mission["mission_id"].asInt();
            EXPECT_TRUE(kind != 5 && kind != 6) << "he has neither mine nor train";
            // For these two kinds the condition is an item id written as a string, and it has to
            // be among the items he can be asked for.
            if (kind == 2 || kind == 3) {
                EXPECT_EQ(std::ranges::count(makeable, std::stoi(mission["condition"].asString())), 1);
            }
        }
        server->advanceClock(86400);
    }
    // At level 5 the whole request is refused, so one code comes back in place of a list of
    // missions.
    change([](Player player) { player["status"]["level"] = 5; });
    EXPECT_EQ(codes(act("daily_mission_get")), Codes{kNotNow});
}

TEST_F(MissionActionsTest, ASpinTakesPointsThenGemsAndGivesThePrizeThatWasAnnounced)
{
    const Id day = today()["server_action_id"].asInt64();
    const auto spin = [&](const char* action) { return send(action, "roulette_list", day); };
    Json::Value kept = player();
    // The next prize is fixed by editing a copy of the saved player and restoring it. today() had
    // to run first, since it supplies the day that the spins name.
    kept["daily_missions"]["next_roulette_reward_id"] = 5;
    change([&](Player player) { player.restore(kept); });
    EXPECT_EQ(spin("daily_mission_roulette_play"), kTooPoor);
    EXPECT_EQ(held(Currency::Coin), 3000);

    // The points he has go first and gems make up the rest: the points fall to 0 and 4 of his 20
    // gems are taken. The announced prize then raises the coins from 3000 to 4000.
    EXPECT_EQ(spin("daily_mission_roulette_play_cost"), 0);
    EXPECT_EQ(held(Currency::DailyMissionPoint), 0);
    EXPECT_EQ(held(Currency::Gem), 16);
    EXPECT_EQ(held(Currency::Coin), 4000);
}

TEST_F(MissionActionsTest, EachEventCountsADeedByItsOwnRules)
{
    const std::string data = folder.path + "data/";
    std::filesystem::copy(sampleDataFolder(), data, std::filesystem::copy_options::recursive);
    // Wraps the condition, given as bare members without braces, into an event with a single
    // detail. The stream is a temporary, so the file is closed and complete when write returns.
    const auto write = [&](const std::string& type, const std::string& condition) {
        std::ofstream(data + "event/" + type + ".json")
            << R"({"event": {"event_detail": [{"condition": {)" << condition << "}}]}}";
    };
    // Mission 1 stops at its mission_count: 4 and 4 trees leave it at 2. Mission 6 has neither
    // count nor condition and takes the full 5. Mission 3 gets one from the deed marked ALL and
    // one from the deed marked CROP and FOOD, while mission 4 gets only the latter, through FOOD.
    write("LIMITED_SHOP", R"("mission_list": [
        {"mission_id": 1, "mission_type": "ITEM_GATHER_COUNT_OBJECT_TYPE_TREE", "mission_count": 2},
        {"mission_id": 2, "mission_type": "ITEM_GATHER_COUNT_ITEM_ID", "mission_condition": ["12", "15"]},
        {"mission_id": 3, "mission_type": "ORDER_DELIVER_COUNT_ITEM_TYPE", "mission_condition": ["ALL", "CROP"]},
        {"mission_id": 4, "mission_type": "ORDER_DELIVER_COUNT_ITEM_TYPE", "mission_condition": ["ORE", "FOOD"]},
        {"mission_id": 5, "mission_type": "ORDER_MASS_DELIVER_REMAIN_TIME_COUNT",
         "mission_condition": ["3600", "1800"]},
        {"mission_id": 6, "mission_type": "VISIT_RESIDENT_REWARD_POINT", "mission_condition": []}])");
    // Both missions count the same three deliveries, each up to its own mission_count: the first
    // stops at 2, the second stands at 3 of 9.
    write("SECRET_SHOP", R"("activate_mission_info": [
        {"mission_id": 1, "mission_type": "ORDER_DELIVER_COUNT", "mission_condition": "NONE", "mission_count": 2},
        {"mission_id": 2, "mission_type": "ORDER_DELIVER_COUNT", "mission_condition": "NONE", "mission_count": 9}])");
    // Here condition_value is the target: 8 trees are held at 5 and mark the field complete.
    // Missions 2 and 3 get no entry at all until a deed of their type comes.
    write("BINGO_MISSION", R"("condition_list": [
        {"mission_id": 1, "mission_type": "ITEM_GATHER_COUNT_OBJECT_TYPE_TREE", "condition_value": 5},
        {"mission_id": 2, "mission_type": "ORDER_MASS_DELIVER_IN_DEADLINE_COUNT", "condition_value": 3},
        {"mission_id": 3, "mission_type": "ORDER_MASS_DELIVER_SEQUENT_COUNT", "condition_value": 3}])");
    // Missions are taken by order_seq, not by id, and only those of the player's target type
    // count. The deed with CROP and FOOD fits missions 1 and 2 but goes to mission 2, whose
    // order_seq is lower; mission 3 is for COME_BACK.
    write("WELCOME_MISSION", R"("mission_list": [
        {"mission_id": 1, "order_seq": 2, "mission_type": "ORDER_DELIVER_COUNT_ITEM_TYPE",
         "mission_target_type": "NEW", "mission_condition": ["CROP"]},
        {"mission_id": 2, "order_seq": 1, "mission_type": "ORDER_DELIVER_COUNT_ITEM_TYPE", "max_repeat": 1,
         "mission_target_type": "NEW", "mission_condition": ["CROP", "FOOD"]},
        {"mission_id": 3, "order_seq": 0, "mission_type": "ORDER_DELIVER_COUNT_ITEM_TYPE",
         "mission_target_type": "COME_BACK", "mission_condition": ["CROP"]}])");
    server.emplace(home, 0, Samples{.data = data, .packs = folder.path + "packs"});

    const auto stateAfter = [&](const std::string& event, const std::vector<Deed>& deeds) {
        return change([&](Player player) {
            Calendar(player.world()).choose(event);
            Json::Value& state = eventState(player, Calendar(player.world()).running(event).at(0));
            // The missions to count are picked by the target type in the state, so it has to be
            // there before the first deed.
            if (event == "WELCOME_MISSION")
                state = record({{"target_type", "NEW"}});
            for (const Deed& deed : deeds)
                countDeed(player, deed);
            return state;
        });
    };
    const std::vector<Deed> deeds{{"ITEM_GATHER_COUNT_OBJECT_TYPE_TREE", 4},
                                  {"ITEM_GATHER_COUNT_OBJECT_TYPE_TREE", 4},
                                  {"ITEM_GATHER_COUNT_ITEM_ID", 2, {"15"}},
                                  {"ITEM_GATHER_COUNT_ITEM_ID", 2, {"16"}},
                                  {"ORDER_DELIVER_COUNT"},
                                  {"ORDER_DELIVER_COUNT"},
                                  {"ORDER_DELIVER_COUNT"},
                                  {"ORDER_DELIVER_COUNT_ITEM_TYPE", 1, {"ALL"}},
                                  {"ORDER_DELIVER_COUNT_ITEM_TYPE", 1, {"CROP", "FOOD"}},
                                  {"ORDER_MASS_DELIVER_REMAIN_TIME_COUNT", 1795},
                                  {"ORDER_MASS_DELIVER_REMAIN_TIME_COUNT", 1000},
                                  {"VISIT_RESIDENT_REWARD_POINT", 5}};
    EXPECT_EQ(stateAfter("LIMITED_SHOP", deeds)["mission"],
              parsed(R"({"1": 2, "2": 1, "3": 2, "4": 1, "5": 1, "6": 5})"));
    EXPECT_EQ(stateAfter("SECRET_SHOP", deeds)["mission_info"], parsed(R"({"1": 2, "2": 3})"));
    EXPECT_EQ(stateAfter("BINGO_MISSION", deeds)["bingo"],
              parsed(R"({"1": {"progress_value": 5, "is_complete": true}})"));
    EXPECT_EQ(stateAfter("WELCOME_MISSION", deeds)["mission"], parsed(R"({"2": 1})"));

    const std::vector<Deed> trains{{"ORDER_MASS_DELIVER_IN_DEADLINE_COUNT"},
                                   {"ORDER_MASS_DELIVER_SEQUENT_COUNT"}};
    const auto trainsSent = [&](const char* mission) {
        return change([&](Player player) {
            return eventState(player,
                              Calendar(player.world()).running("BINGO_MISSION").at(0))["bingo"][mission]
                                                                                      ["progress_value"]
                                                                                          .asInt();
        });
    };
    // Counts the first of each train deed and leaves the bingo event chosen; sendTrains below then
    // adds to the same state, which gives 2.
    stateAfter("BINGO_MISSION", trains);
    const auto sendTrains = [&] {
        change([&](Player player) {
            for (const Deed& deed : trains)
                countDeed(player, deed);
        });
    };
    sendTrains();
    EXPECT_EQ(trainsSent("2"), 2);
    // Two ways to start over are tried together: the week runs out the deadline of mission 2, and
    // breakSeries ends the series of mission 3. The next train makes each of them 1, not 3.
    server->advanceClock(7 * 86400);
    change([](Player player) { breakSeries(player, "ORDER_MASS_DELIVER_SEQUENT_COUNT"); });
    sendTrains();
    EXPECT_EQ(trainsSent("2"), 1) << "the deadline has passed";
    EXPECT_EQ(trainsSent("3"), 1) << "the series is broken";
}

TEST_F(MissionActionsTest, APrizeForTheHouseComesByMail)
{
    const std::string data = folder.path + "data/";
    std::filesystem::copy(sampleDataFolder(), data, std::filesystem::copy_options::recursive);
    // With a single prize in the table the draw has no choice, so the spin must give the house
    // object.
    std::ofstream(data + "roulette.json") << R"([{"roulette_reward_id": 1, "weight": 1,
        "reward": {"type": "HOUSE_OBJECT", "id": 700003, "value": 1}}])";
    server.emplace(home, 0, Samples{.data = data, .packs = folder.path + "packs"});

    const Id day = today()["server_action_id"].asInt64();
    EXPECT_EQ(send("daily_mission_roulette_play_cost", "roulette_list", day), 0);
    // The search relies on the JSON writer putting members in alphabetical order, which sets id
    // right before type.
    const std::string mails = json::compact(player()["mail"]);
    EXPECT_NE(mails.find(R"("id":700003,"type":"HOUSE_OBJECT")"), std::string::npos) << mails;
}

} // namespace
