/*
 * Checks what a player keeps and how it changes through requests: the size of a store, the finds
 * from a harvest, saved tutorials and a locked box. The tests set up stock or player data directly
 * in the world, send an action, then compare both the codes in the reply and what is left in
 * stores and wallet. The helpers `hold` and `held` bypass the actions, so a fault in an action
 * cannot hide in the check. Order matters inside the tests, since later steps use up what the
 * earlier ones have left.
 */
#include "tests/server/ActionTest.h"

#include <json/writer.h>

namespace {

using namespace server;

constexpr int kPlank = 100130, kNail = 100131, kPaint = 100132;

class StorageActionTest : public ActionTest
{
protected:
    // The grade is the one wanted, not the number of steps; it has to be the next one after the
    // present grade.
    Codes expand(const std::string& action, const std::string& store, int grade)
    {
        return codes(act(action, R"({"inventory_list": [{"type": ")" + store + R"(", "grade": )" +
                                     std::to_string(grade) + "}]}"));
    }
    void hold(int item, int count)
    {
        change([=](Player player) { player.stores().set(item, count); });
    }
    std::int64_t held(int item)
    {
        return change([=](Player player) { return player.stores().count(item); });
    }
    std::int64_t gems()
    {
        return change([](Player player) { return player.wallet().count(Currency::Gem); });
    }
};

TEST_F(StorageActionTest, AStoreGrowsByOneGradeForMaterialsOrGems)
{
    hold(kPlank, 3);
    hold(kNail, 1);
    // Paint is still missing. The planks stay at 3 because a refused expansion takes none of the
    // materials that are there.
    EXPECT_EQ(expand("inventory_expand", "SILO", 2), Codes{kTooPoor});
    EXPECT_EQ(held(kPlank), 3);
    hold(kPaint, 1);
    EXPECT_EQ(expand("inventory_expand", "CELLAR", 2), Codes{kUnknown});
    // Grade 3 cannot be bought while the store has yet to reach grade 2, not even with gems.
    EXPECT_EQ(expand("inventory_expand_cost", "SILO", 3), Codes{kNotNow});
    EXPECT_EQ(expand("inventory_expand", "SILO", 2), Codes{0});
    // The grade just reached cannot be bought a second time.
    EXPECT_EQ(expand("inventory_expand_cost", "SILO", 2), Codes{kNotNow});

    const std::int64_t before = gems();
    EXPECT_EQ(expand("inventory_expand_cost", "SILO", 3), Codes{0});
    // The three planks suffice for both grades, so gems replace four pieces at four gems each, 16
    // in all.
    EXPECT_EQ(before - gems(), 4 * 4) << "two nails and two pots of paint";
    EXPECT_EQ(held(kPlank), 0);
    EXPECT_EQ(change([](Player player) { return player.stores().capacity("SILO"); }), 100);
}

TEST_F(StorageActionTest, AFindIsToldWhenNewAndWithTheFarmAndCollectedOnce)
{
    const std::string harvest = change([](Player player) {
        // With this count the single harvest below brings a find, which the size check on `finds`
        // confirms.
        player["gatherings"] = 14;
        Json::Value data;
        // Picks one field: the first append turns `data` from null into an object, and the
        // condition then fails for the fields that follow.
        for (const PlacedObject& field : player.farm().objects().all())
            if (!field.queue.empty() && data.isNull())
                data["item_list"].append(record({{"map_object_client_action_id", field.id},
                                                 {"client_action_id", field.queue[0].id},
                                                 {"gather_time", player.world().now()}}));
        return json::compact(data);
    });
    // Sends one action and searches the results for one named `news`, which the server adds beside
    // the answer to the action. The text returned at the end keeps "no such result" apart from a
    // result with an empty list.
    const auto toldAfter = [&](const char* action, const std::string& data, const char* news) {
        const Json::Value reply = send(game, batch({game.action(action, data)}));
        for (const Json::Value& result : reply["result"])
            if (result["name"] == news)
                return result["data"]["result_list"][0]["item_list"];
        return Json::Value("not told");
    };
    const Json::Value finds = toldAfter("item_gather", harvest, "item_collection_generate");
    ASSERT_EQ(finds.size(), 1u) << finds;
    // The same harvest again still gets the news, but with nothing in it.
    EXPECT_EQ(toldAfter("item_gather", harvest, "item_collection_generate"), Json::Value(Json::arrayValue));
    const std::string own = R"({"user_list": [)" + std::to_string(game.player) + "]}";
    // The find has not been collected yet, so it comes along with his own home.
    EXPECT_EQ(toldAfter("user_home_get", own, "item_collection_get"), finds);

    // The same find is named twice in one request: the first entry collects it, the second no
    // longer finds it, and the stock rises by one.
    const std::string twice = json::compact(record({{"item_list", toJson(std::vector{finds[0], finds[0]})}}));
    EXPECT_EQ(codes(act("item_collection_add", twice)), (Codes{0, kUnknown}));
    EXPECT_EQ(held(finds[0]["item_id"].asInt()), 1);
}

TEST_F(StorageActionTest, TutorialsComeBackAsTheyWereSaved)
{
    change([](Player player) { player.become("new"); });
    act("user_tutorial_state_set", R"({"user_tutorial_list": [{"type": "STAGE", "state": "110"}]})");
    act("user_tutorial_step_set", R"({"user_tutorial_list": [{"type": "STAGE", "step": "2"}]})");
    // The step is a number here instead of a text. The entry is refused, and SHOP is absent from
    // the list read below.
    EXPECT_EQ(
        codes(act("user_tutorial_step_set", R"({"user_tutorial_list": [{"type": "SHOP", "step": 2}]})")),
        Codes{kMalformed});
    // State and step came through two actions but end up in one entry for their type.
    EXPECT_EQ(act("user_tutorial_get")["result_list"][0]["tutorial_list"],
              parsed(R"([{"result": true, "type": "STAGE", "state": "110", "step": "2"}])"));
}

TEST_F(StorageActionTest, ALockedBoxOpensOnceForGems)
{
    // The price is taken from the server's data, so the test holds if that figure changes.
    const std::int64_t price = change([](Player player) {
        player["mystery_box"] = parsed(R"({"server_action_id": 5, "is_lock": true,
                                           "reward_list": [{"type": "ITEM", "id": 100131, "value": 2}]})");
        return player.world().data().factor("MYSTERY_BOX_OPEN_GEM");
    });
    const std::int64_t before = gems();
    // Closing a box with another id is answered with 0, yet box 5 must still be there for the next
    // request.
    EXPECT_EQ(codes(act("mystery_box_close", R"({"server_action_id_list": [4]})")), Codes{0});
    // Each id gets its own code: 4 is not there, 5 opens, and the second 5 meets a box that is
    // gone. Price and reward therefore count once.
    EXPECT_EQ(codes(act("mystery_box_open", R"({"server_action_id_list": [4, 5, 5]})")),
              (Codes{kUnknown, 0, kUnknown}));
    EXPECT_EQ(before - gems(), price);
    EXPECT_EQ(held(kNail), 2);
}

} // namespace
