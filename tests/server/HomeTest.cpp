// The farms of the sample players, as the game gets them.
#include "tests/server/ActionTest.h"

#include <set>

namespace {

using namespace server;

// Reads farms through the same action that the game uses, so the tests see the reply and not the
// stored state.
class ServerHomeTest : public ActionTest
{
protected:
    // Asks as whoever is logged in at that moment, so the same call gives the owner's view or a
    // visitor's, depending on game.
    Json::Value homeOf(Id owner)
    {
        return act("user_home_get", R"({"user_list": [)" + std::to_string(owner) + "]}")["user_home_list"][0];
    }

    /// Gives the kinds that stand there.
    static std::set<int> expectSoundObjects(const Json::Value& farm, Id nextId)
    {
        std::set<int> kinds;
        // One set serves both lists and the queues, because objects and queue entries draw their
        // ids from the same numbers and none may occur twice.
        std::set<Id> ids;
        for (const char* list : {"map_object_list", "map_static_object_list"}) {
            for (const PlacedObject& object : fromJson<std::vector<PlacedObject>>(farm[list])) {
                kinds.insert(object.kind);
                EXPECT_TRUE(ids.insert(object.id).second && object.id > 0 && object.placedAt > 0)
                    << object.kind;
                // The pasture must have been met earlier in the walk, so a pen has to be listed
                // before the animals that stand in it.
                EXPECT_TRUE(object.pasture == 0 || ids.contains(object.pasture)) << object.kind;
                EXPECT_EQ(object.isOpen, object.openedAt != 0) << object.kind;
                for (const QueueEntry& entry : object.queue)
                    EXPECT_TRUE(ids.insert(entry.id).second && entry.object == object.id) << object.kind;
            }
        }
        // The set is sorted, so its last element is the highest id in use, and the next id handed
        // out has to lie above it.
        EXPECT_LT(*ids.rbegin(), nextId);
        return kinds;
    }
};

TEST_F(ServerHomeTest, EverySamplePlayerHasASoundFarmWithinHisMeans)
{
    for (const std::string& file :
         server->use([](World& world) { return world.data().sectionsIn("players"); })) {
        SCOPED_TRACE(file);
        // Cuts the folder off the section's name: players/grown would become grown.
        change([&](Player player) { player.become(file.substr(file.find('/') + 1)); });
        const Json::Value farm = homeOf(game.player);
        // The next id is asked for after the farm has been read, so it is compared with the ids of
        // that same reply.
        const std::set<int> kinds =
            expectSoundObjects(farm, change([](Player player) { return player.nextClientId(); }));
        for (const int fixed : {500035, 500038, 500039, 500040, 500041, 500049})
            EXPECT_TRUE(kinds.contains(fixed)) << fixed;

        change([&](Player player) {
            // A store has to have room left, so one filled exactly to its capacity fails too.
            for (const char* store : Stores::kNames)
                EXPECT_LT(player.stores().used(store), player.stores().capacity(store)) << store;
            for (const int kind : kinds) {
                const ObjectKind object = player.world().data().object(kind);
                // A kind that is not visible gets a type that matches none of the four below,
                // which exempts it from the limit on how many may stand.
                const std::string type = object.isVisible ? object.type : "not on sale";
                const bool isLimited =
                    type == "FIELD" || type == "PEN" || type == "ANIMAL" || type == "BUILDING";
                EXPECT_TRUE(!isLimited || player.farm().placed(kind) <= player.farm().allowed(kind)) << kind;
            }
        });
    }
}

TEST_F(ServerHomeTest, TheOwnerGetsHisStoresAndAVisitorDoesNot)
{
    const Id owner = game.player;
    change([](Player player) {
        // The first two items make up the silo's 9 (7 + 2) and the third the barn's 4. Item 99
        // must be missing from the list and from both sums.
        player["items"] = parsed(R"({"100001": 7, "100002": 2, "100119": 4, "99": 1})");
        player.farm().addStored(510104, 2);
    });
    // An unknown name in the middle is refused by itself; the names before and after it still
    // count and give the unlock_set of 12.
    EXPECT_EQ(codes(act("user_unlock", R"({"unlock_list": ["ORDER_NPC", "ALL", "COUPON"]})")),
              (Codes{0, kUnknown, 0}));
    const Json::Value own = homeOf(owner);
    EXPECT_EQ(own["user_info"]["unlock_set"], 12);
    EXPECT_EQ(own["user_currency"]["coin"], 12500);
    EXPECT_EQ(own["inven_item_list"].size(), 3u) << "an item that the master data has dropped";
    EXPECT_EQ(own["user_inventory"], parsed(R"([{"type": "SILO", "grade": 1, "used_count": 9},
                                                {"type": "BARN", "grade": 1, "used_count": 4}])"));
    std::map<int, int> mappable;
    for (const Json::Value& kind : own["inven_object_list"])
        mappable[kind["object_id"].asInt()] = kind["mappable_count"].asInt();
    // The subscript gives 0 for a kind that the reply leaves out, so a zero below does not prove
    // that the kind was listed.
    EXPECT_EQ(mappable[510104], 2);
    EXPECT_EQ(mappable[500002], 0) << "his one coop stands on the farm";

    // From here on homeOf asks as a visitor.
    game = logIn("finn.other.1");
    const Json::Value seen = homeOf(owner);
    // The visitor's reply keeps the same members as the owner's; what is private is emptied inside
    // them instead of being left out.
    EXPECT_EQ(seen.getMemberNames(), own.getMemberNames());
    EXPECT_EQ(seen["map_object_list"], own["map_object_list"]);
    EXPECT_FALSE(seen["user_currency"].isMember("coin"));
    EXPECT_TRUE(seen["inven_item_list"].empty());
    EXPECT_EQ(homeOf(200)["user_info"]["user_id"], 200);
    EXPECT_NE(homeOf(77)["error_name"].asString(), "");
}

TEST_F(ServerHomeTest, TheNeighbourMovesInAnewOnlyWhenHisFileChanges)
{
    // Starts a new server on the same home, so what the last one stored is still there and only
    // the neighbour's file can differ.
    const auto startWith = [this](const std::string& name) {
        folder.put("data/players/uncle.json", R"({"user_id": 200, "nickname": ")" + name + R"("})");
        server.emplace(home, 0, Samples{folder.path + "data", "none"});
    };
    startWith("Ben");
    // This mark exists in the store and not in the file, so it survives only if an unchanged file
    // is not read in again.
    server->use([](World& world) { world.player(200)["likes"] = 1; });
    startWith("Ben");
    EXPECT_EQ(server->player(200)["likes"], 1);
    startWith("Tom");
    EXPECT_EQ(server->player(200)["nickname"], "Tom");
    EXPECT_EQ(player()["currency"]["coin"], 12500);
}

TEST_F(ServerHomeTest, ABoxTurnsUpAtHomeAndOneOnVisitsAndEachOpensOnce)
{
    for (const Id farm : {game.player, Id{201}}) {
        const auto box = [&] { return homeOf(farm)["mystery_box"]["server_action_id"].asInt64(); };
        // The first look finds nothing, even at the second farm, where ten hours have passed since
        // the start: the wait does not run before he has looked.
        EXPECT_EQ(box(), 0);
        server->advanceClock(2 * kHour);
        const Id first = box();
        EXPECT_NE(first, 0);
        EXPECT_EQ(box(), first);
        EXPECT_TRUE(homeOf(farm)["mystery_box"]["reward_list"].empty()) << "nobody sees through its lid";
        // The same id goes twice into one request, so the second entry must already find the box
        // gone.
        const std::string id = std::to_string(first);
        const Json::Value opened =
            act("mystery_box_open", R"({"server_action_id_list": [)" + id + ", " + id + "]}");
        EXPECT_EQ(codes(opened), (Codes{0, kUnknown}));
        EXPECT_FALSE(opened["result_list"][0]["reward_list"].empty());
        EXPECT_EQ(box(), 0);
        server->advanceClock(8 * kHour);
        EXPECT_NE(box(), 0);
    }
}

TEST_F(ServerHomeTest, ABoxThatIsLeftAloneMakesWayForTheNextWhereverThatLies)
{
    const auto box = [&](Id farm) { return homeOf(farm)["mystery_box"]["server_action_id"].asInt64(); };
    // Both waits start with a first look, so these calls are needed although their results are
    // dropped.
    box(game.player), box(201);
    server->advanceClock(2 * kHour);
    const Id atHome = box(game.player), onVisit = box(201);
    // Visits share a single box, and it lies at 201 for now.
    EXPECT_EQ(box(202), 0);
    server->advanceClock(8 * kHour);
    // Farm 202 is asked before 201 and has the new box; 201 then has none, though the old one was
    // never opened there.
    const Id next = box(202);
    EXPECT_TRUE(next != 0 && next != onVisit);
    EXPECT_EQ(box(201), 0);
    EXPECT_EQ(box(202), next);
    EXPECT_NE(box(game.player), atHome);
}

} // namespace
