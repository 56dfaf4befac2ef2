// What the game says of its objects, and what it makes of the answers.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Comm/GlobalLock.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "host/FarmView.h"
#include "tests/FarmTest.h"

namespace {

// Each test starts inside a farm made from "grown". Requests go out through comm() and their
// answers come in during settle(), so a test can alter either side between the two.
class ObjectActionsTest : public FarmTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
    }

    static Comm* comm() { return Comm::instance(); }
    static MapObject* the(const std::string& code) { return host::findObject("object:" + code); }
    // The stage is tested first because the search for the bakery needs one. A farm without a
    // bakery would also count as an ended session.
    static bool hasSessionEnded() { return !Stage::g_stage || !the("bakery"); }

    // Edits only the server's copy, found by the object's client action id in the farm of the last
    // player listed. The game keeps its old values until an answer brings the new ones.
    void changeObject(const MapObject& object, const std::function<void(server::PlacedObject&)>& change)
    {
        server().use([&](server::World& world) {
            change(world.player(world.players().back()).farm().object(object.clientActionId()));
        });
    }
};

TEST_F(ObjectActionsTest, GameAndServerGiveEachObjectTheSameTiles)
{
    server().use([](server::World& world) {
        for (const MapObject* object : Stage::g_stage->mapLayer()->getMapObjects()) {
            if (!object->object()) // such as the errand boy's tent, of which the server knows nothing
                continue;
            const server::Tile corner{static_cast<int>(object->tilePos().x),
                                      static_cast<int>(object->tilePos().y)};
            MapObject::Tiles tiles;
            for (const auto [x, y] : world.ground().tilesUnder(world.data().object(object->objectId()).uiFile,
                                                               corner, object->isFlipped()))
                tiles.emplace_back(x, y);
            EXPECT_EQ(tiles, MapLayer::tileArrayAt(object->tilePos(), object->footprint()))
                << object->object()->code;
        }
        const MapLayer* map = Stage::g_stage->mapLayer();
        // Both loops run from -1 up to and including the width or height, so the ring of tiles
        // just outside the map is compared as well.
        for (int y = -1; y <= map->getMapHeight(); ++y)
            for (int x = -1; x <= map->getMapWidth(); ++x)
                ASSERT_EQ(world.ground().isOpen({x, y}),
                          map->isEnablePosOnMetaLayer(Point(static_cast<float>(x), static_cast<float>(y))));
    });
}

TEST_F(ObjectActionsTest, APurchaseWaitsForCompanyAndAnEmptyExchangeIsNotSent)
{
    MapObject* bench = the("deco_obj_bench");
    Json::Value record;
    bench->serialize(record);
    comm()->objectKeep(bench->clientActionId(), bench->objectId());
    settle();
    EXPECT_FALSE(comm()->objectDecoChange({}));
    EXPECT_FALSE(comm()->objectDecoChangeCost(Json::objectValue));
    // This sends the queue and starts a new interval, so the purchase below cannot slip out with a
    // flush that was already due.
    comm()->errorWrite("What waits goes out now, and next in five seconds.", false);
    until("it goes out", [&] { return server().actions().back() == "error_write"; });
    comm()->objectDecoMake(record);
    wait(1);
    EXPECT_EQ(server().actions().back(), "error_write");

    // The move does not wait. It takes the queued purchase along, and the purchase has to arrive
    // ahead of it.
    comm()->objectMove(record);
    wait(1);
    const auto actions = server().actions();
    EXPECT_EQ(std::vector(actions.end() - 2, actions.end()),
              (std::vector<std::string>{"object_deco_make", "object_move"}));
    EXPECT_TRUE(server().takeRefusals().empty());
}

TEST_F(ObjectActionsTest, ARefusalEndsTheSessionUnlessTheTreeWasOnlyHelpedBefore)
{
    // With this code the refusal is forgiven. The same request for the unknown id 999'999 further
    // down ends the session.
    server().refuseNext("object_tree_help", 31005);
    comm()->objectTreeHelp(the("apple_tree")->clientActionId());
    settle();
    ASSERT_FALSE(hasSessionEnded());

    const std::function<void()> refused[] = {[] { comm()->objectKeep(999'999, 1); },
                                             [] {
                                                 comm()->objectDelete({{999'999, 1}});
                                             },
                                             [] { comm()->objectTreeHelp(999'999); }};
    for (const auto& send : refused) {
        send();
        settle();
        EXPECT_TRUE(hasSessionEnded());
        enterFarm();
    }
}

TEST_F(ObjectActionsTest, OnlyTheAnswerToTheLatestLockEndsTheWait)
{
    const std::int64_t tree = the("apple_tree")->clientActionId();
    comm()->objectTreeLock(tree);
    // A newer wait begins before the tree's answer arrives, so that answer is out of date and must
    // leave the state at WAITING.
    GlobalLock::beginWait(); // of somebody else
    settle();
    EXPECT_EQ(GlobalLock::g_lockState, GlobalLock::WAITING);

    comm()->objectTreeLock(999'999);
    settle();
    EXPECT_EQ(GlobalLock::g_lockState, GlobalLock::REFUSED);
    untilShown(STR::get("TREE_LOCK_FAILED"));
    comm()->objectTreeLock(tree);
    settle();
    EXPECT_EQ(GlobalLock::g_lockState, GlobalLock::GRANTED);
}

TEST_F(ObjectActionsTest, AnObjectIsReadAgainAndOneThatIsGoneIsNoFault)
{
    MapObject* bakery = the("bakery");
    const std::size_t entries = bakery->queue().size();
    changeObject(*bakery, [](server::PlacedObject& object) { object.slots = 7; });
    comm()->objectGet(bakery->clientActionId());
    // Unlike the requests in the refusal test, asking for an unknown id is harmless, and the
    // answer for the bakery still takes effect.
    comm()->objectGet(999'999);
    settle();
    ASSERT_FALSE(hasSessionEnded());
    EXPECT_EQ(bakery->slotCount(), 7);
    EXPECT_EQ(bakery->queue().size(), entries);
}

TEST_F(ObjectActionsTest, ARecordOfTheFarmThatWasLeftChangesNothingOnTheNext)
{
    MapObject* bakery = the("bakery");
    const int slots = bakery->slotCount();
    changeObject(*bakery, [](server::PlacedObject& object) { object.slots = 7; });
    comm()->objectGet(bakery->clientActionId());
    // The home changes after the request is sent and before settle() brings its answer. Switched
    // any earlier or later, the test would not meet a late record.
    EnvMgr::instance()->homeUserId = EnvMgr::kUncleId;
    settle();
    EXPECT_EQ(bakery->slotCount(), slots);
}

} // namespace
