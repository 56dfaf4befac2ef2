// What all map objects share: their record, place, looks, glow and touches.
#include "Base/EnvMgr.h"
#include "Buildings/Storage.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/Fence.h"
#include "MapObjects/Obstacle.h"
#include "Toolkit/NodeUtil.h"
#include "engine/Files.h"
#include "engine/Picture.h"
#include "engine/Player.h"
#include "tests/MapObjects/EmptyFarmTest.h"

namespace {

using enum IsometricMapUtil::DIRECTION;

// Walks tile by tile, because the neighbour in a direction depends on the tile it starts from. A
// count of zero or less gives the tile itself.
Point step(Point tile, IsometricMapUtil::DIRECTION direction, int count = 1)
{
    for (int i = 0; i < count; ++i)
        tile = IsometricMapUtil::getNextTilePos(tile, direction);
    return tile;
}

/// Counts its taps.
class Probe : public MapObject
{
public:
    Kind kind() const override { return Kind::Mailbox; }
    // Does not call the base method, so a tap on a probe is counted and has no other effect from
    // here.
    void onTouched(Touch*) override { ++taps; }
    PictureBatch* batch() const { return m_batch; }

    int taps = 0;
};

class MapObjectTest : public EmptyFarmTest
{
protected:
    /// Two tiles by three, with a picture that rises 100 points over its top tile.
    Probe* putProbe(Point tile, const std::string& custom = "", const std::string& sequences = "")
    {
        // The running number gives each probe its own file, so two probes with different contents
        // in one test do not overwrite each other.
        const std::string file = Files::writablePath() + "/probe" + std::to_string(++m_files) + ".json";
        // The argument custom is pasted behind the height and so has to begin with a comma,
        // whereas sequences fills its own braces and must not.
        Files::write(file, R"({ "kind": "layer", "class": "Probe", "custom": { "width": 2, "height": 3)" +
                               custom + R"( },
            "children": [
              { "name": "node_top", "children": [
                { "kind": "picture", "name": "wall", "file": "white.png", "size": [30, 100], "position": [0, 50] },
                { "kind": "picture", "name": "ghost", "file": "white.png", "size": 2, "opacity": 1 },
                { "name": "lamp_holder", "children": [
                  { "kind": "picture", "name": "lamp", "file": "white.png", "size": 2, "blend": "add" } ] } ] },
              { "name": "output_pos", "position": [12, 5] } ],
            "sequences": { )" + sequences +
                               " } }");
        const Ref<Probe> probe = MapObject::load<Probe>("Probe", file);
        // The probe borrows the bakery's record, but its footprint and pictures come from the file
        // above. Record, layer and parent are set before deserialize, which brings the tile.
        probe->setObject(kindOf("bakery"));
        probe->setMapLayer(map);
        map->addObject(probe);
        probe->deserialize(recordOf("bakery", tile));
        return probe;
    }

    static Drawable* part(Node* object, const std::string& name)
    {
        // Gives null also when a node of that name exists but is not a Drawable.
        return dynamic_cast<Drawable*>(NodeUtil::getNamedNode(object, name));
    }

    void tapAt(Point point) { play("tap " + std::to_string(point.x) + " " + std::to_string(point.y)); }

    // The end is relative to the server's present time: -10 is an entry that ended ten seconds
    // ago, 60 one that still runs for a minute.
    static Json::Value entry(int id, const char* status, std::int64_t secondsLeft)
    {
        Json::Value made;
        made["client_action_id"] = id;
        made["item_id"] = kindOf("bakery")->madeItems.front()->id;
        made["start_time"] = 1;
        made["end_time"] = EnvMgr::instance()->serverNow() + secondsLeft;
        made["status"] = status;
        return made;
    }

private:
    int m_files = 0;
};

// --- Record and place --------------------------------------------------------------------------------------

TEST_F(MapObjectTest, WritesWhatItHasRead)
{
    Json::Value record = recordOf("deco_obj_signpost", middle);
    // Larger than 32 bits can hold, so an id that is cut short on the way would show in the
    // comparison.
    record["client_action_id"] = 5'000'000'000;
    record["is_flip"] = true;
    record["sign_id"] = 3;
    MapObject* sign = read(record);
    Json::Value written;
    sign->serialize(written);
    // Comparing the whole text also finds fields that were added or lost, not just changed values.
    EXPECT_EQ(json::compact(written), json::compact(record));
    EXPECT_EQ(map->getOldSignObject(), sign);
    EXPECT_EQ(dynamic_cast<Picture*>(part(sign, "sign_image"))->texture(),
              Textures::load("pig_pen_sign.png"));

    // A sign without a chosen picture is written as sign 1, not 0. The exchange names the sign it
    // replaces, 76, as the one to keep, while the map remembers the new sign's own id, 77.
    sign->object()->signId = 0;
    sign->setClientActionId(77);
    sign->changeSerialize(written, 76);
    EXPECT_EQ(written["sign_id"], 1);
    EXPECT_EQ(written["keep_client_action_id"].asInt(), 76);
    EXPECT_EQ(map->m_signClientActionId, 77);

    Json::Value plain;
    put("deco_obj_bench", step(middle, RIGHT))->serialize(plain);
    EXPECT_FALSE(plain.isMember("sign_id"));
}

// Zero counts as missing for both fields. The object is still returned, but nothing of the record
// is taken over: time and tile stay at their defaults.
TEST_F(MapObjectTest, ARecordWithoutIdOrTimeIsRefused)
{
    for (const std::string key : {"client_action_id", "reg_time"}) {
        Json::Value record = recordOf("bakery", middle);
        record[key] = 0;
        expectFault("Invalid " + key + " from server!");
        const MapObject* object = read(record);
        EXPECT_EQ(object->regTime(), 0);
        EXPECT_EQ(object->tilePos(), Point());
    }
}

TEST_F(MapObjectTest, ReadsItsQueueAnewAndWorksUntilThatIsDone)
{
    Json::Value record = recordOf("bakery", middle);
    record["is_open"] = true;
    record["opened_time"] = 1;
    record["slot_count"] = 4;
    record["ribon_count"] = 6;
    record["map_item_list"].append(entry(1, "FINISHED", -10));
    record["map_item_list"].append(entry(2, "REGISTERED", 60));
    MapObject* bakery = read(record);
    // The same record is read twice on purpose. The queue has to be replaced, as appending would
    // leave four entries instead of two.
    bakery->deserialize(record);

    ASSERT_EQ(bakery->queue().size(), 2U);
    // The entry that arrives as FINISHED must not be reported to the server again; the one still
    // running has yet to be.
    EXPECT_TRUE(bakery->queue()[0].finishReported);
    EXPECT_FALSE(bakery->queue()[1].finishReported);
    EXPECT_EQ(bakery->slotCount(), 4);
    EXPECT_EQ(bakery->object()->ribbonCount, 6);
    EXPECT_EQ(bakery->animationManager()->running(), "work");

    // A click interrupts the work sequence, which has to come back by itself once the click is
    // over.
    bakery->bounce();
    EXPECT_EQ(bakery->animationManager()->running(), "click");
    wait(1);
    EXPECT_EQ(bakery->animationManager()->running(), "work");
    // The second entry had 60 seconds left, so now nothing in the queue is unfinished and the next
    // sequence is the idle one.
    Clock::advance(60);
    bakery->doNextAni();
    EXPECT_EQ(bakery->animationManager()->running(), "idle");
}

TEST_F(MapObjectTest, IsDrawnByTheRowOfItsMiddle)
{
    Probe* probe = putProbe({10, 7});
    EXPECT_EQ(probe->z(), 8500);
    // One tile further in x adds just 1 to the order, so objects of the same row differ without
    // reaching into another row.
    probe->setTilePos(11, 7);
    EXPECT_EQ(probe->z(), 8501);
    EXPECT_EQ(probe->position(), map->centerOfTile({11, 7}));
}

TEST_F(MapObjectTest, AFlipTurnsTheFootprintAndMayNotFit)
{
    Probe* probe = putProbe(middle);
    // This tile is free of the probe while it covers two by three tiles, and covered once it is
    // three by two.
    put("deco_obj_bench", step(middle, DOWN_RIGHT, 2));
    const Node* output = NodeUtil::getNamedNode(probe, "output_pos");
    // isFlippable only foretells the clash. setFlip below turns the probe all the same, and
    // isInvalidPos reports the result.
    EXPECT_FALSE(probe->isFlippable());
    EXPECT_FALSE(probe->isInvalidPos());

    // Flipping to true twice must change nothing the second time; a method that merely swapped the
    // sides would be back at two by three.
    for (const bool flipped : {true, true, false}) {
        probe->setFlip(flipped);
        EXPECT_EQ(probe->footprint(), flipped ? Size(3, 2) : Size(2, 3));
        EXPECT_EQ(output->position().x, flipped ? -12 : 12);
        EXPECT_EQ(probe->isInvalidPos(), flipped);
    }
}

TEST_F(MapObjectTest, WhatBelongsToTheLandIsNeverMovedNorMisplaced)
{
    // The bakery stays under all the others, so whatever can be misplaced is misplaced here. Fixed
    // kinds must report a valid place even so.
    put("bakery", middle);
    for (const auto& [code, isFixed] : {std::pair{"mailbox", true},
                                        {"map_rock_01", true},
                                        {"house", true},
                                        {"mine", true},
                                        {"silo", false},
                                        {"deco_obj_bench", false}}) {
        MapObject* object = put(code, middle);
        EXPECT_EQ(object->isMovable(), !isFixed) << code;
        EXPECT_EQ(object->isInvalidPos(), !isFixed) << code;
    }
}

// --- Looks and sounds --------------------------------------------------------------------------------------

TEST_F(MapObjectTest, PrefersMirroredSequencesWhenFlipped)
{
    Probe* probe = putProbe(
        middle, "", R"("click": { "length": 1 }, "click_r": { "length": 1 }, "wave": { "length": 1 })");
    Player* player = probe->animationManager();
    probe->bounce();
    EXPECT_EQ(player->running(), "click");
    probe->setFlip(true);
    probe->bounce();
    EXPECT_EQ(player->running(), "click_r");
    // There is no wave_r, so the flipped probe falls back on the plain name. The unknown name
    // after it must leave the running sequence alone.
    probe->doRandAni("wave");
    probe->doRandAni("unknown");
    EXPECT_EQ(player->running(), "wave");
}

// The probe has no click sequence, so bounce moves the top node itself. The second bounce comes in
// mid-air and must not take that height for the ground, or the picture would end up above its
// tile.
TEST_F(MapObjectTest, HopsWithoutASequenceAndLandsWhereItStood)
{
    Probe* probe = putProbe(middle);
    probe->bounce();
    frames(3);
    EXPECT_GT(probe->topNode()->position().y, 4);
    probe->bounce();
    wait(0.5);
    EXPECT_NEAR(probe->topNode()->position().y, 0, 0.001);
}

TEST_F(MapObjectTest, AnEffectGoesAtItsEnd)
{
    Probe* probe = putProbe(middle);
    // The child is found again by the tag 7, and the last argument asks for the mirrored effect,
    // seen as a scale of -1.
    probe->runSequence("effect_get_item", "idle", 7, true);
    ASSERT_TRUE(probe->childByTag(7));
    EXPECT_EQ(probe->childByTag(7)->scaleX(), -1);
    wait(2);
    EXPECT_FALSE(probe->childByTag(7));
}

TEST_F(MapObjectTest, VoicesAreCountedUpToTheFirstGap)
{
    // The voices are written to the writable folder, which is added to the search paths so that
    // they are found by their bare names.
    std::vector<std::string> folders = Files::searchPaths();
    folders.push_back(Files::writablePath());
    Files::setSearchPaths(folders);
    // Files that cannot be played: the log names each that is tried.
    for (const char* number : {"01", "02", "04"})
        Files::write(Files::writablePath() + "/bakery_touch_voice" + number + ".mp3", "noise");
    // Has to follow the writing, or an earlier answer that a file does not exist could still be
    // used.
    Files::forgetLookups();

    Probe* probe = putProbe(middle);
    probe->checkTouchVoiceCount();
    // Drops what counting the voices has logged, so that the lines below come from playing alone.
    Log::clear();
    for (int i = 0; i < 30; ++i)
        probe->playTouchVoice();
    EXPECT_GT(linesWith("voice01"), 0);
    EXPECT_GT(linesWith("voice02"), 0);
    // Voice 04 exists, but 03 does not, so counting stops at two. If 04 were ever tried, the right
    // side would be larger.
    EXPECT_EQ(linesWith("voice01") + linesWith("voice02"), linesWith("voice"));
}

// --- The glow ----------------------------------------------------------------------------------------------

TEST_F(MapObjectTest, TheGlowSwingsAndLeavesEachPictureAsItWas)
{
    // Pictures get a shader program while they glow, apart from the ghost, whose opacity is just
    // 1. The value is near its height after one second, near its bottom after two, and rising
    // again at 2.4.
    Probe* probe = putProbe(middle);
    probe->startBling();
    EXPECT_TRUE(part(probe, "wall")->program() && part(probe, "lamp")->program());
    EXPECT_FALSE(part(probe, "ghost")->program());

    wait(1);
    EXPECT_NEAR(probe->glowValue(), 0.25, 0.01);
    wait(1);
    EXPECT_NEAR(probe->glowValue(), 0.11, 0.015);
    wait(0.4);
    EXPECT_NEAR(probe->glowValue(), 0.18, 0.03);

    probe->stopBling();
    frames(2);
    EXPECT_EQ(probe->glowValue(), 0);
    EXPECT_FALSE(part(probe, "wall")->program() || part(probe, "lamp")->program());
    // The wall and the lamp blend differently, so each must get its own mode back rather than a
    // common default.
    EXPECT_EQ(part(probe, "wall")->blend(), Blend::normal());
    EXPECT_EQ(part(probe, "lamp")->blend(), Blend::additive());
}

// With a batch the pictures become its children and are drawn through it, so the program has to
// sit on the batch and not on a single picture.
TEST_F(MapObjectTest, ABatchGlowsForItsPictures)
{
    Probe* probe = putProbe(middle, R"(, "batch_sprite": "white.png")");
    ASSERT_TRUE(probe->batch());
    EXPECT_EQ(part(probe, "wall")->parent(), probe->batch());
    probe->startBling();
    EXPECT_TRUE(probe->batch()->program());
    EXPECT_FALSE(part(probe, "wall")->program());
    probe->stopBling();
    EXPECT_FALSE(probe->batch()->program());
}

// --- Touches -----------------------------------------------------------------------------------------------

TEST_F(MapObjectTest, ATapGoesToTheTileBeforeThePicture)
{
    // This tile lies outside the probe's footprint, but its tall picture covers it on the screen.
    const Point behind = step(middle, UP, 1);
    Probe* front = putProbe(middle);
    tapAt(onScreen(step(middle, DOWN_LEFT, 2)));
    EXPECT_EQ(front->taps, 1) << "its tile, without a picture";
    tapAt(onScreen(behind));
    EXPECT_EQ(front->taps, 2) << "its picture, over free land";
    tapAt(onScreen(step(middle, RIGHT, 2)));
    EXPECT_EQ(front->taps, 2) << "beside it";

    // The same point as before now belongs to the bench's tile, so the bench gets the tap and the
    // probe's count stays at 2.
    MapObject* bench = put("deco_obj_bench", behind);
    tapAt(onScreen(behind));
    EXPECT_EQ(front->taps, 2) << "its picture, over another's tile";
    EXPECT_EQ(bench->animationManager()->running(), "click");
}

TEST_F(MapObjectTest, NeitherADragNorAGuestTapsIt)
{
    // The click lasts five seconds, longer than the drag and the wait together, so one started by
    // mistake would still be running at the check.
    Probe* probe = putProbe(middle, "", R"("click": { "length": 5 })");
    const Point at = onScreen(middle);
    play("drag " + std::to_string(at.x) + " " + std::to_string(at.y) + " 100 100 0.3\n wait 2");
    EXPECT_EQ(probe->animationManager()->running(), "");

    // Another user's id as home makes the player a guest. The object still answers with its click,
    // but onTouched is not reached.
    EnvMgr::instance()->homeUserId = 200;
    tapAt(onScreen(middle));
    EXPECT_EQ(probe->animationManager()->running(), "click");
    EXPECT_EQ(probe->taps, 0);
}

TEST_F(MapObjectTest, ARockKnowsThePlotUnderIt)
{
    MapObject* plot = put("map_expand_01", step(middle, UP, 2));
    auto* inside = put<Rock>("map_rock_01", middle);
    auto* outside = put<Rock>("map_rock_01", step(middle, LEFT, 3));
    // The rock outside is tapped last, which is why it is the focused one at the end. Without a
    // plot under it the pointer is null.
    for (Rock* rock : {inside, outside})
        tapAt(onScreen(rock->tilePos()) + Point{0, 4});
    EXPECT_EQ(inside->plot(), plot);
    EXPECT_EQ(outside->plot(), nullptr);
    EXPECT_EQ(Stage::g_stage->focusedLayer(), outside);
}

// --- Fences and stores -------------------------------------------------------------------------------------

TEST_F(MapObjectTest, FencesJoinTheirEqualsAcrossAnEdge)
{
    // Spells the visible link pieces of a fence as letters: "LR" for both, an empty text for none.
    const auto pieces = [](Fence* fence) {
        return std::string(part(fence, "left")->isVisible() ? "L" : "") +
               (part(fence, "right")->isVisible() ? "R" : "");
    };
    auto* left = put<Fence>("deco_link_fence", step(middle, DOWN_LEFT));
    auto* top = put<Fence>("deco_link_fence", middle);
    auto* right = put<Fence>("deco_link_fence", step(middle, DOWN_RIGHT));
    auto* hedge = put<Fence>("deco_link_hedge", step(middle, DOWN));
    // The upper fence draws both links and the lower ones draw nothing, so each joint is drawn
    // once. The hedge touches two fences but is of another kind and joins neither.
    EXPECT_EQ(pieces(top) + "|" + pieces(left) + "|" + pieces(right), "LR||");
    EXPECT_EQ(top->getLinkedFence(left), std::pair(left, Fence::DOWN_LEFT));
    // Asked about the hedge, which is no partner, it names the fence it is linked with at the
    // lower right.
    EXPECT_EQ(top->getLinkedFence(hedge), std::pair(right, Fence::DOWN_RIGHT));
    EXPECT_EQ(hedge->getLinkedFence(top).second, Fence::NO_SIDE);

    // Two objects now share the hedge's tile. The top fence loses its right link, which shows that
    // a move also refreshes the neighbours left behind.
    right->setTilePos(static_cast<int>(hedge->tilePos().x), static_cast<int>(hedge->tilePos().y));
    EXPECT_EQ(pieces(top) + "|" + pieces(left), "L|") << "on a taken tile it joins nobody";
    left->removeFromMap();
    EXPECT_EQ(pieces(top), "");
}

TEST_F(MapObjectTest, StoresShowHowFullTheyAre)
{
    InventoryMgr* inventory = InventoryMgr::instance();
    for (const auto& [code, store] : {std::pair{"silo", Item::SILO}, {"barn", Item::BARN}}) {
        auto* building = put<StorageBuilding>(code, step(middle, RIGHT, store == Item::SILO ? -3 : 2));
        const int capacity = inventory->getStoreMaxCount(store);
        // Half and nine tenths must be whole numbers for the bounds below. With a capacity of 50,
        // 24 shows step 1, 25 and 44 step 2, 45 and 55 step 3; the last count is above the
        // capacity.
        ASSERT_EQ(capacity % 10, 0);
        const std::pair<int, std::string> cases[] = {{0, "1"},
                                                     {capacity / 2 - 1, "1"},
                                                     {capacity / 2, "2"},
                                                     {capacity * 9 / 10 - 1, "2"},
                                                     {capacity * 9 / 10, "3"},
                                                     {capacity + 5, "3"}};
        for (const auto& [count, expected] : cases) {
            // Empties the whole store first, so that the single item added below makes up the full
            // count.
            for (const auto& item : DataMgr::instance()->m_items)
                if (item->inventoryType == store)
                    inventory->decreaseCount(item->id, inventory->getCount(item->id));
            inventory->increaseCount(DataMgr::instance()->getItem(store == Item::SILO ? "wheat" : "axe")->id,
                                     count);
            // Collects each visible step, so two shown at the same time would read "12" and fail.
            std::string steps;
            for (const std::string number : {"1", "2", "3"})
                steps += NodeUtil::getNamedNode(building, "step_0" + number)->isVisible() ? number : "";
            EXPECT_EQ(steps, expected) << code << " with " << count;
        }
        tapAt(onScreen(building->tilePos()));
        EXPECT_EQ(building->animationManager()->running(), "click") << code;
        Stage::g_stage->closeAllUI(); // or the store's screen takes the next tap
        wait(0.1);
    }
}

} // namespace
