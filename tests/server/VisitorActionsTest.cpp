/*
 * Plays one visitor's order through the server's actions, from questions asked too early or about
 * an unknown slot to a paid delivery that is accepted only once.
 */
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

struct VisitorActionsTest : ActionTest
{
    Json::Value get(int slot)
    {
        return act("order_npc_get", R"({"slot_list": [{"user_id": )" + std::to_string(game.player) +
                                        R"(, "slot": )" + std::to_string(slot) + "}]}")["order_list"][0];
    }
};

TEST_F(VisitorActionsTest, AVisitorIsAnsweredOnceAndOnlyWhenHeHasCome)
{
    const std::string first = R"({"slot_list": [101]})";
    EXPECT_EQ(get(104)["error_code"], kUnknown);
    const Json::Value second = get(102);
    EXPECT_EQ(codes(act("order_npc_delete", R"({"slot_list": [103]})")), Codes{kNotNow});

    // The order becomes old and the items are emptied, so the plain delivery fails and only the
    // one paid from the added gems can succeed.
    change([](Player player) {
        player["visitors"]["order_list"][0]["reg_time"] = 1;
        player["items"] = Json::objectValue;
        player.wallet().add(Currency::Gem, 1000);
    });
    EXPECT_NE(codes(act("order_npc_deliver", first)), Codes{0});
    EXPECT_EQ(codes(act("order_npc_deliver_cost", first)), Codes{0});
    EXPECT_EQ(codes(act("order_npc_deliver_cost", first)), Codes{kNotNow});
    EXPECT_FALSE(get(101).isMember("server_action_id"));
    // Serving slot 101 must leave the order in 102 as it was.
    EXPECT_EQ(get(102), second);
}

} // namespace
