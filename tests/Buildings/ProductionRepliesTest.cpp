// What the game sends of its queues, and what it makes of the replies.
#include "Comm/Comm.h"
#include "tests/Buildings/BakeryTest.h"
#include "tests/SampleData.h"

namespace {

// Feeds the game chosen replies and checks what it keeps: predictions, finds, or the end of the
// session. The last test goes the other way, sending real requests for a whole dig and comparing
// the stock after a new login. A reply is handled by the action it names, so any request can carry
// it.
class ProductionRepliesTest : public BakeryTest
{
protected:
    /// The server's next reply is this one.
    void receive(const std::string& action, const std::string& data)
    {
        // Requests still under way are answered first, or one of them would take the prepared
        // reply.
        settle();
        server().spoilNext({.text = R"({"error_code": 0, "result": [{"name": ")" + action + R"(", "data": )" +
                                    data + "}]}"});
        Comm::instance()->getUserStatus();
        settle();
    }
    // A session that has ended has no stage. The next login has to be made with restart().
    static bool hasRestarted() { return !Stage::g_stage; }
};

TEST_F(ProductionRepliesTest, TheMineKnowsItsNextDigsFromTheLoginOn)
{
    for (const char* tool : {"pickaxe", "dynamite", "bare_hands"}) {
        const auto* finds = DataMgr::instance()->getPredictMine(item(tool)->id);
        ASSERT_TRUE(finds && !finds->empty()) << tool;
        EXPECT_EQ(finds->front().type, "ITEM");
    }
}

TEST_F(ProductionRepliesTest, AListReplacesAllPredictionsAndAMakeOnlyItsOwn)
{
    const DataMgr* data = DataMgr::instance();
    // The refused entry for 1 is skipped and 2 is kept. The pickaxe's prediction from the login is
    // gone, since the list replaces all.
    receive("mine_get", R"({"result_list": [{"result": true, "predict_mine_list": [
        {"result": false, "ing_item_id": 1}, {"result": true, "ing_item_id": 2}]}, {"result": false}]})");
    receive("mine_make_cost",
            R"({"result_list": [{"result": true, "ing_item_id": 3, "result_list": [{"id": 9}]}]})");
    EXPECT_FALSE(data->getPredictMine(item("pickaxe")->id) || data->getPredictMine(1));
    ASSERT_TRUE(data->getPredictMine(2) && data->getPredictMine(3));
    EXPECT_EQ(data->getPredictMine(3)->at(0).id, 9);

    // Each accepted list of fish replaces the one before, even within one reply: 1 is dropped and
    // 2 stays. The make then adds 3 beside it.
    receive("fish_get", R"({"result_list": [{"result": true, "predict_fish_list": [{"ing_item_id": 1}]},
                                            {"result": true, "predict_fish_list": [{"ing_item_id": 2}]}]})");
    receive("fish_make", R"({"result_list": [{"result": true, "ing_item_id": 3}]})");
    EXPECT_FALSE(data->getPredictFish(1));
    EXPECT_TRUE(data->getPredictFish(2) && data->getPredictFish(3));
}

TEST_F(ProductionRepliesTest, FindsComeFromEntriesAndFromTheReplyItself)
{
    // Takes out what the login brought, so that the next two are those of this reply.
    while (InventoryMgr::instance()->getCollectionItem()) {
    }
    receive("item_collection_generate", R"({
        "result_list": [{"result": true, "item_list": [{"item_id": 5, "item_count": 2, "server_action_id": 8000000000}]}],
        "item_list": [{"item_id": 6, "item_count": 1, "server_action_id": 8000000001}]})");
    // Finds inside the entries come before those of the reply itself. The action id, too large for
    // 32 bits, serves as the time.
    EXPECT_EQ(InventoryMgr::instance()->getCollectionItem().value().time, 8000000000);
    EXPECT_EQ(InventoryMgr::instance()->getCollectionItem().value().itemId, 6);
}

TEST_F(ProductionRepliesTest, ARefusalOfWhatWasPaidOrCreditedEndsTheSession)
{
    const std::string refused = R"({"result_list": [{"result": false, "message": "No."}]})";
    expectFault("FishFinish failed");
    // These refusals leave the session running, the ones in the second list end it.
    for (const char* action : {"item_finish", "fish_finish", "mine_get"}) {
        receive(action, refused);
        EXPECT_FALSE(hasRestarted()) << action;
    }
    expectFault("processMineMake(Cost) failed");
    for (const char* action : {"mine_gather", "item_finish_cost", "mine_make", "item_collection_get"}) {
        receive(action, refused);
        EXPECT_TRUE(hasRestarted()) << action;
        restart();
    }
}

TEST_F(ProductionRepliesTest, ADigTravelsFromTheBuildersToTheServerAndBack)
{
    // The server must hold the mine for open, or it would refuse the dig.
    comeBackTo([](server::Player me, auto&) {
        server::PlacedObject& mine = me.farm().object(objectOf("mine")->clientActionId());
        mine.isOpen = true;
        mine.openedAt = mine.openableAt = mine.placedAt;
    });
    Comm* comm = Comm::instance();
    const std::int64_t mine = objectOf("mine")->clientActionId();
    MapObjectItem tool;
    tool.initialize(mine, item("pickaxe"));
    tool.allocate(nullptr);
    Json::Value entry;
    tool.serialize(entry);
    std::vector<std::int64_t> ores;
    int dug = 0;
    for (const Reward& find : *DataMgr::instance()->getPredictMine(tool.item->id)) {
        // Each ore gets a fresh id from the game's own counter. The make, the finish and the
        // gathering must all name the same ids, for they are how the server finds the ores again.
        ores.push_back(EnvMgr::instance()->clientActionId++);
        dug += DataMgr::instance()->getItem(static_cast<int>(find.id))->makeCount;
        entry["result_item_list"].append(
            server::record({{"client_action_id", ores.back()}, {"item_id", find.id}}));
    }
    const int stored = InventoryMgr::instance()->getBarnCount() + InventoryMgr::instance()->getSiloCount();
    comm->mineMake(entry);
    comm->mineFinishCost(mine, tool.clientActionId, now(), tool.item->flashGem);
    comm->mineFinish(mine, ores);
    comm->mineGather(mine, ores);
    // The new login fetches the stock from the server, so the sum below is the server's and not
    // the game's.
    restart();
    EXPECT_TRUE(server().takeRefusals().empty());
    // The pickaxe is used up and the ores are added: 40 stored and 2 dug give 41.
    EXPECT_EQ(InventoryMgr::instance()->getBarnCount() + InventoryMgr::instance()->getSiloCount(),
              stored - 1 + dug);
}

} // namespace
