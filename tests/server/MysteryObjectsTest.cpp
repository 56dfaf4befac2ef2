// The server's side of what events leave on the beach: it draws, takes the price, and gives once.
#include "server/Calendar.h"
#include "server/Events.h"
#include "server/Pages.h"
#include "server/Refusal.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

// Opens the chests of one event through the server's actions and checks their prices, their
// contents and how they return. The constructor chooses the event, looks up its id for the later
// requests and calls look() once, so that chests already lie there when a test begins. look()
// reads the state that open() changes, and moving the clock between two looks shows what has come
// back.
constexpr int kDynamite = 100183;

class MysteryObjectsTest : public ActionTest
{
protected:
    MysteryObjectsTest()
    {
        server->setEvents("MYSTERY_PAY_OBJECT");
        change([](Player player) { player.become("grown"); });
        eventId = server->use(
            [](World& world) { return Calendar(world).running("MYSTERY_PAY_OBJECT").front().id; });
        look();
    }
    Json::Value look()
    {
        return act("user_event_get", R"({"event_id_list": [)" + std::to_string(eventId) +
                                         "]}")["result_list"][0]["event_value"];
    }
    Codes open(const std::string& action, int key)
    {
        return codes(act(action, R"({"event_id_list": [{"event_id": )" + std::to_string(eventId) +
                                     R"(, "key": )" + std::to_string(key) + "}]}"));
    }

    int eventId = 0;
};

TEST_F(MysteryObjectsTest, AChestOpensOnceAndOnlyForItsPrice)
{
    const auto gems = [&] {
        return change([](Player player) { return player.wallet().count(Currency::Gem); });
    };
    // The order matters: the first four tries are refused and must leave chest 1 in place, because
    // the fifth opens it. After that its key is unknown. The last try still finds a key 1, so the
    // others' chests have keys of their own.
    const struct
    {
        const char* action;
        int key;
        int code;
    } tries[] = {{"mystery_pay_object_reward_get", 3, kForbidden},      // locked
                 {"mystery_pay_object_reward_get_cost", 1, kForbidden}, // open
                 {"mystery_object_reward_get", 1, kNotNow},             // of another event
                 {"mystery_pay_object_reward_get", 99, kUnknown},
                 {"mystery_pay_object_reward_get", 1, 0},
                 {"mystery_pay_object_reward_get", 1, kUnknown},
                 {"mystery_pay_object_others_reward_get", 1, 0}};
    for (const auto& [action, key, code] : tries)
        EXPECT_EQ(open(action, key), Codes{code}) << action << key;

    change([](Player player) { player.wallet().set(Currency::Gem, 3); });
    // A chest that can't be paid for takes no part of the 3 gems and stays on the beach.
    EXPECT_EQ(open("mystery_pay_object_reward_get_cost", 3), Codes{kTooPoor});
    EXPECT_EQ(gems(), 3);
    EXPECT_TRUE(look()["reward"].isMember("3"));
}

TEST_F(MysteryObjectsTest, AChestHoldsNothingThatHeCannotUseYet)
{
    change([](Player player) { player["status"]["level"] = 9; });
    for (int beach = 0; beach < 12; ++beach) {
        // Emptying the state makes the next look draw a fresh beach. Contents are random, so
        // twelve of them are tried.
        change([this](Player player) {
            eventState(player, Calendar(player.world()).event(eventId)) = Json::Value();
        });
        const Json::Value chests = look()["reward"];
        // Stops the test here if the number is wrong, since the loop below would pass on an empty
        // beach without checking anything.
        ASSERT_EQ(chests.size(), 5u);
        for (const Json::Value& prize : chests) {
            EXPECT_NE(prize["type"], "EVENT_SHARE_DATA") << "without a laboratory";
            EXPECT_NE(prize["id"], kDynamite) << "without a mine";
        }
    }
    const std::string odds = change([](Player player) { return oddsPage(player.world(), "en"); });
    EXPECT_LT(odds.find("A washed-up chest (Lv. 16+)"), odds.find("Cogs"));
}

TEST_F(MysteryObjectsTest, TheyComeBackOneByOne)
{
    for (const int key : {1, 2})
        open("mystery_pay_object_reward_get", key);
    EXPECT_EQ(look()["reward"].size(), 3u);
    EXPECT_EQ(look()["free_count"], 0);
    // One chest returns per 1800 seconds, so 1801 bring back exactly one of the two. The ten
    // further periods add only the one still absent, because the beach is full at 5.
    server->advanceClock(1801);
    EXPECT_EQ(look()["reward"].size(), 4u);
    server->advanceClock(10 * 1800);
    const Json::Value full = look();
    EXPECT_EQ(full["reward"].size(), 5u);
    EXPECT_EQ(full["free_count"], 2);
    EXPECT_EQ(full["next_regen_time"], 0);
    // A returned chest gets a new key. Key 1 stays used up, so a repeated request for it can't
    // open the new chest.
    EXPECT_FALSE(full["reward"].isMember("1")) << "a late answer would bring it back";
}

} // namespace
