// The laboratory on the server: its recipe, and the orders that bring its parts.
#include "server/Calendar.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

// Both events run from 5 before the present clock to 600 after it, and the tests move the clock
// past that end.
class LaboratoryActionsTest : public ActionTest
{
protected:
    LaboratoryActionsTest()
    {
        server->setEvents("COMPOSE@-5..600,ORDER_REWARD@-5..600");
        change([](Player player) { player["status"]["level"] = 20; });
    }
    // The first number goes to part 10001 alone, the second to each of the other three.
    void give(int cogs, int others)
    {
        change([=](Player player) {
            player.credit({{"EVENT_SHARE_DATA", 10001, cogs},
                           {"EVENT_SHARE_DATA", 10002, others},
                           {"EVENT_SHARE_DATA", 10003, others},
                           {"EVENT_SHARE_DATA", 10004, others}});
        });
    }
    // Throws if no such event is listed. An event that has ended must still be found, since a test
    // composes after the end.
    int eventId(const char* type)
    {
        return server->use([=](World& world) { return Calendar(world).listed(type).at(0).id; });
    }
    int compose(const char* type = "COMPOSE")
    {
        return codes(
                   act("event_share_data_compose", R"({"event_id": )" + std::to_string(eventId(type)) + "}"))
            .at(0);
    }
    // The counts as one line in the order of their keys: the four parts, then the item made from
    // them.
    std::string parts()
    {
        const Json::Value held = player()["event_share_data"];
        std::string counts;
        for (const Json::Value& count : held)
            counts += count.asString() + " ";
        return counts;
    }
};

TEST_F(LaboratoryActionsTest, OneOfEachPartMakesTheEntryItem)
{
    EXPECT_EQ(compose(), kTooPoor);
    give(2, 1);
    // The parts are all there, so only the wrong kind of event can be the reason; the counts below
    // show that nothing was taken.
    EXPECT_EQ(compose("ORDER_REWARD"), kNotNow);
    EXPECT_EQ(compose(), 0);
    EXPECT_EQ(parts(), "1 0 0 0 1 ");
    EXPECT_EQ(compose(), kTooPoor);
    EXPECT_EQ(parts(), "1 0 0 0 1 ") << "a part that is there is not taken alone";

    // Makes 2 1 1 1, of which the next success leaves one cog.
    give(1, 1);
    // 50 past the end is still accepted. Another 600 make it 650 past, which is too late, and the
    // parts given in between stay.
    server->advanceClock(650);
    EXPECT_EQ(compose(), 0) << "on its way when the event ended";
    give(1, 1);
    server->advanceClock(600);
    EXPECT_EQ(compose(), kNotNow);
    EXPECT_EQ(parts(), "2 1 1 1 2 ");
}

TEST_F(LaboratoryActionsTest, OrdersBringWhatAnEventTakesOnlyWhileItRuns)
{
    for (const auto& [event, type] :
         {std::pair{"ORDER_REWARD", "EVENT_SHARE_DATA"}, std::pair{"GACHA_ITEM_MIX", "EVENT_CURRENCY"}}) {
        const auto onBoard = [&, type = type] {
            std::size_t count = 0;
            const Json::Value board = act("order_get", R"({"slot_list": [1, 2, 3, 4, 5, 6]})");
            for (const Json::Value& order : board["order_list"])
                for (const Json::Value& reward : order["rewards"])
                    count += reward["type"] == type;
            return count;
        };
        // A fixed seed makes the orders drawn the same in each run.
        server->use([](World& world) { world.seed(1); });
        // The board is emptied for each event, or orders from the round before would still fill
        // it.
        change([](Player player) { player.restore(parsed(R"({"order_board": {}})")); });
        server->setEvents(event + std::string("@-5..600"));
        const std::size_t during = onBoard();
        EXPECT_GE(during, 1) << event;
        EXPECT_EQ(onBoard(), during) << "asked again, they are the same";
        // 100 past the end, the board must no longer show such rewards, even in orders it showed
        // before.
        server->advanceClock(700);
        EXPECT_EQ(onBoard(), 0) << event;
    }
}

} // namespace
