// What the server deals, counts and pays of achievements, daily missions and the roulette.
#include "server/Deeds.h"
#include "server/Orders.h"
#include "tests/server/ActionTest.h"

#include <filesystem>
#include <fstream>

namespace {

using namespace server;

class MissionActionsTest : public ActionTest
{
protected:
    MissionActionsTest()
    {
        change([](Player player) { player.become("keen"); });
    }

    Json::Value today() { return act("daily_mission_get")["result_list"][0]; }
    void count(const char* type, int amount, const char* subject = "")
    {
        change([&](Player player) { countDeed(player, type, amount, subject); });
    }
    std::int64_t held(Currency currency)
    {
        return change([&](Player player) { return player.wallet().count(currency); });
    }
    int claimStep(int id, int step, bool isShared = false)
    {
        const Json::Value claim = record({{"achieve_id", id}, {"step", step}, {"is_timeline", isShared}});
        return codes(act("achieve_reward", R"({"achieve_list": [)" + json::compact(claim) + "]}")).at(0);
    }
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
    count("ITEM_GATHER_COUNT_OBJECT_TYPE", 5000, "ANIMAL");
    EXPECT_EQ(claimStep(1, 1), kNotNow);
    count("ITEM_GATHER_COUNT_OBJECT_TYPE", 1000, "FIELD");
    for (const int step : {-1, 0, 2, 3, 4})
        EXPECT_EQ(claimStep(1, step), kNotNow) << step;
    EXPECT_EQ(claimStep(999, 1), kUnknown);
    EXPECT_EQ(held(Currency::Gem), 20);

    EXPECT_EQ(claimStep(1, 1), 0);
    EXPECT_EQ(claimStep(1, 1), kNotNow);
    EXPECT_EQ(claimStep(1, 2, true), 0);
    EXPECT_EQ(claimStep(1, 3), kNotNow);
    EXPECT_EQ(held(Currency::Gem), 20 + 1 + 3 + 1);
}

TEST_F(MissionActionsTest, AMissionIsPaidOnceAlsoJustAfterMidnightAndTheNextDayBeginsAtNothing)
{
    const Json::Value first = today();
    const Id day = first["server_action_id"].asInt64();
    const auto claim = [&](Id id, int slot) {
        return send("daily_mission_reward", "mission_list", id, slot);
    };
    EXPECT_EQ(today(), first);
    count("ITEM_GATHER_COUNT_OBJECT_TYPE", 3, "FIELD");
    EXPECT_EQ(claim(day, 1), kNotNow);
    count("ITEM_GATHER_COUNT_OBJECT_TYPE", 1, "FIELD");
    EXPECT_EQ(claim(day + 1, 1), kUnknown);
    EXPECT_EQ(claim(day, 9), kUnknown);

    server->use([&](World& world) { world.setNow(first["next_reset_time"].asInt64() + 1); });
    EXPECT_EQ(claim(day, 1), 0);
    EXPECT_EQ(claim(day, 1), kNotNow);
    EXPECT_EQ(held(Currency::DailyMissionPoint), 1 + 2);

    const Json::Value second = today();
    EXPECT_EQ(second["next_reset_time"].asInt64(), first["next_reset_time"].asInt64() + 86400);
    EXPECT_EQ(second["next_roulette_reward_id"], first["next_roulette_reward_id"]);
    EXPECT_EQ(second["mission_list"][0]["value"], 0);
    EXPECT_EQ(second["mission_list"][0]["is_reward"], false);
}

TEST_F(MissionActionsTest, MissionsAskOnlyForWhatThePlayerCanDo)
{
    for (int day = 0; day < 20; ++day) {
        const auto makeable = change([](Player player) { return orderableItems(player); });
        const Json::Value missions = today()["mission_list"];
        EXPECT_EQ(missions.size(), 5u);
        for (const Json::Value& mission : missions) {
            const int kind = mission["mission_id"].asInt();
            EXPECT_TRUE(kind != 5 && kind != 6) << "he has neither mine nor train";
            if (kind == 2 || kind == 3) {
                EXPECT_EQ(std::ranges::count(makeable, std::stoi(mission["condition"].asString())), 1);
            }
        }
        server->advanceClock(86400);
    }
    change([](Player player) { player["status"]["level"] = 9; });
    EXPECT_EQ(codes(act("daily_mission_get")), Codes{kNotNow});
}

TEST_F(MissionActionsTest, ASpinTakesPointsThenGemsAndGivesThePrizeThatWasAnnounced)
{
    const Id day = today()["server_action_id"].asInt64();
    const auto spin = [&](const char* action) { return send(action, "roulette_list", day); };
    Json::Value kept = player();
    kept["daily_missions"]["next_roulette_reward_id"] = 5;
    change([&](Player player) { player.restore(kept); });
    EXPECT_EQ(spin("daily_mission_roulette_play"), kTooPoor);
    EXPECT_EQ(held(Currency::Coin), 3000);

    EXPECT_EQ(spin("daily_mission_roulette_play_cost"), 0);
    EXPECT_EQ(held(Currency::DailyMissionPoint), 0);
    EXPECT_EQ(held(Currency::Gem), 16);
    EXPECT_EQ(held(Currency::Coin), 4000);
}

TEST_F(MissionActionsTest, APrizeForTheHouseComesByMail)
{
    const std::string data = folder.path + "data/";
    std::filesystem::copy(sampleDataFolder(), data, std::filesystem::copy_options::recursive);
    std::ofstream(data + "roulette.json") << R"([{"roulette_reward_id": 1, "weight": 1,
        "reward": {"type": "HOUSE_OBJECT", "id": 700003, "value": 1}}])";
    server.emplace(home, 0, Samples{.data = data, .packs = folder.path + "packs"});

    const Id day = today()["server_action_id"].asInt64();
    EXPECT_EQ(send("daily_mission_roulette_play_cost", "roulette_list", day), 0);
    const std::string mails = json::compact(player()["mail"]);
    EXPECT_NE(mails.find(R"("id":700003,"type":"HOUSE_OBJECT")"), std::string::npos) << mails;
}

} // namespace
