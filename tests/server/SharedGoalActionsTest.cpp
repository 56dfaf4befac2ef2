// Deliveries to the goal of all players, as the server takes them.
#include "server/Rankings.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

constexpr int kBread = 100030;

class SharedGoalActionsTest : public ActionTest
{
protected:
    SharedGoalActionsTest()
    {
        // The goal's window ends at 600, so the step of 700 that closes the test below leads past
        // it.
        server->setEvents("ORDER_EVERY_COUNT@-5..600");
        change([](Player player) {
            player["status"]["level"] = 20;
            player.stores().add(kBread, 30);
        });
        eventId =
            server->use([](World& world) { return Calendar(world).listed("ORDER_EVERY_COUNT").at(0).id; });
    }
    // Sends a single delivery, so the first code in the reply is the whole answer. The constructor
    // has put at least 30 loaves in store for the default item.
    int deliver(int count, int item = kBread)
    {
        const Json::Value data =
            record({{"data", record({{"event_id", eventId}, {"item_id", item}, {"item_count", count}})}});
        return codes(act("order_every_deliver", engine::json::compact(data))).at(0);
    }
    std::int64_t total()
    {
        return act("event_global_get",
                   R"({"event_id": )" + std::to_string(eventId) + "}")["result_list"][0]["total_count"]
            .asInt64();
    }

    int eventId = 0;
};

TEST_F(SharedGoalActionsTest, TakesTheGoodsAndRaisesOneTotal)
{
    const std::int64_t before = total();
    // Stock and total are both read before the delivery, since neither has to start at zero; the
    // checks compare differences of 20.
    const int held = change([](Player player) { return static_cast<int>(player.stores().count(kBread)); });
    EXPECT_EQ(deliver(20), 0);
    EXPECT_EQ(total(), before + 20);
    EXPECT_EQ(change([](Player player) { return player.stores().count(kBread); }), held - 20);

    // He is 20 loaves short of this count after the delivery above.
    EXPECT_EQ(deliver(held), kTooPoor);
    EXPECT_EQ(deliver(0), kMalformed);
    EXPECT_EQ(deliver(-5), kMalformed);
    EXPECT_EQ(deliver(1, kBread + 1), kMalformed);
    // The constructor raised the level before this login, so the new player comes without it.
    game = logIn("finn.secret.2");
    EXPECT_EQ(deliver(1), kForbidden) << "his level is too low";
    // The five refusals left the total alone, and a second player reads the same figure.
    EXPECT_EQ(total(), before + 20);
    server->advanceClock(700);
    EXPECT_EQ(deliver(1), kNotNow);
}

} // namespace
