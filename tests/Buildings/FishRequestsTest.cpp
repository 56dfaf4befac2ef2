// What the farm's fish building sends.
#include "Comm/Comm.h"
#include "server/Actions.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"

namespace {

// Replaces the server's answers to the fish requests with a recorder, then calls the Comm methods
// one after another. Each call must send its own single request before the next is made, and the
// text must match to the letter. The recorder and the expectations share one string, which is
// emptied after each comparison.
class FishRequestsTest : public FarmTest
{
};

TEST_F(FishRequestsTest, EachLeavesAtOnceInItsOwnForm)
{
    std::string heard;
    const auto note = [&heard](const server::Call& call) {
        heard += call.name + " " + json::compact(call.data);
        return server::record({{"result_list", Json::arrayValue}});
    };
    // The server is stopped while its actions are exchanged and started again before the farm is
    // entered.
    phone.stopServer();
    const server::ReplaceActions listening{{"fish_get", note},         {"fish_make", note},
                                           {"fish_make_cost", note},   {"fish_finish", note},
                                           {"fish_finish_cost", note}, {"fish_gather", note}};
    phone.startServer();
    enterFarm();
    settle();

    const auto expectHeard = [&](bool isSent, const std::string& request) {
        EXPECT_TRUE(isSent);
        until(
            request, [&] { return !heard.empty(); }, 1);
        // Waiting on after the first request lets a surplus one arrive too, which would then spoil
        // the comparison.
        settle();
        EXPECT_EQ(std::exchange(heard, {}), request + "\n");
    };
    Comm& comm = *Comm::instance();
    const Json::Value entry = parsed(R"({"fish":[1,2]})");
    expectHeard(comm.fishGet(), "fish_get null");
    expectHeard(comm.fishMake(entry), R"(fish_make {"item_list":[{"fish":[1,2]}]})");
    expectHeard(comm.fishMakeCost(entry), R"(fish_make_cost {"item_list":[{"fish":[1,2]}]})");
    // Without ids the data is null, yet the request still goes out.
    expectHeard(comm.fishFinish(7, {}), "fish_finish null");
    expectHeard(comm.fishFinish(7, {9, 8}),
                R"(fish_finish {"item_list":[{"client_action_id":9,"map_object_client_action_id":7},)"
                R"({"client_action_id":8,"map_object_client_action_id":7}]})");
    // The end time is beyond 32 bits and must arrive uncut.
    expectHeard(comm.fishFinishCost(7, 9, 5'000'000'000, 3),
                R"(fish_finish_cost {"item_list":[{"client_action_id":9,"end_time":5000000000,)"
                R"("finish_gem":3,"map_object_client_action_id":7}]})");
    expectHeard(comm.fishGather(7, {}), "fish_gather null");
    const std::string now = std::to_string(EnvMgr::instance()->serverNow());
    expectHeard(comm.fishGather(7, {9}), R"(fish_gather {"item_list":[{"client_action_id":9,"gather_time":)" +
                                             now + R"(,"map_object_client_action_id":7}]})");
}

} // namespace
