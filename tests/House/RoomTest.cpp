// What stands, lies and hangs in a room of the house.
#include "tests/House/RoomTest.h"

#include "House/Rooms/HouseRecords.h"
#include "House/Rooms/HouseWallDeco.h"
#include "Map/PathFinder.h"
#include "engine/Player.h"

namespace {

// Checks the rules of a room's map: where things may stand, what they hide, how people walk among
// them and how records become things. The tests put objects into the fixture's room by tile,
// counted from the corner where the walls meet, and then ask the room or the object. put() hands
// back an object even where it does not fit, and isInvalidPos() tells the difference. Further
// tests build rooms of other sizes beside or instead of the fixture's, since positions must agree
// between them.
constexpr int kSide = 10; // tiles

TEST_F(HouseRoomTest, ThingsStandWhereNothingOfTheirLayerIs)
{
    // It covers (4, 4) and (5, 4), so a chair fits at (3, 4) but not at (5, 4). With the window it
    // stays for the whole test, and the cases are measured against these two.
    put("house_sofa", roomTile(4, 4)); // two tiles down to the right
    put("house_oak_wall_window", roomTile(0, 0));
    const struct
    {
        const char* code;
        Point tile;
        bool flipped;
        bool fits;
    } cases[] = {
        {"house_oak_chair", roomTile(3, 4), false, true},
        {"house_oak_chair", roomTile(5, 4), false, false}, // on the sofa
        {"house_oak_bed", roomTile(5, 3), false, false},   // with its lower end
        {"house_oak_bed", roomTile(5, 3), true, true},     // turned, it lies beside it
        {"house_oak_rug", roomTile(4, 4), false, true},    // under it
        {"house_oak_rug", roomTile(9, 9), false, false},   // half of it outside
        {"house_oak_chair", roomTile(0, 0), false, true},  // under the window
        {"house_oak_wall_picture", roomTile(0, 0), false, false},
        {"house_oak_wall_picture", roomTile(0, 0), true, true}, // on the other wall
        {"house_oak_wall_picture", roomTile(0, 3), true, true},
        {"house_oak_wall_picture", roomTile(3, 3), false, false}, // in the air
        {"house_oak_chair", roomTile(-1, 3), false, false},
    };
    for (const auto& [code, tile, flipped, fits] : cases) {
        HouseMapObject* object = put(code, tile, flipped);
        ASSERT_TRUE(object);
        EXPECT_EQ(!object->isInvalidPos(), fits) << code << " at " << testing::PrintToString(tile);
        // Taken out again, so that no case stands in the way of the next.
        room->removeMapObject(object);
    }
}

/// Else what stands in one would hang in the air, or stand in a wall, when its owner has moved.
TEST_F(HouseRoomTest, ALargerRoomHasTheTilesOfTheSmallerOne)
{
    const HouseMgr* rooms = HouseMgr::instance();
    // Begins at 1, as index 0 is the size that the others are compared with.
    for (int i = 1; i < rooms->getHouseRoomInfoSize(kHouse); ++i) {
        const auto larger = inScene<HouseMapLayer>();
        const HouseRoomInfo& info = *rooms->getHouseRoomInfoByIndex(kHouse, i);
        ASSERT_TRUE(larger->initMap(kHouse, info.expandId, false));
        ASSERT_GT(info.expandSize, room->roomInfo()->expandSize);
        for (int right = 0; right < info.expandSize; ++right)
            for (int left = 0; left < info.expandSize; ++left) {
                const Point tile = roomTile(right, left);
                const int x = static_cast<int>(tile.x), y = static_cast<int>(tile.y);
                // Things keep their tile and their place when the owner moves, so both rooms must
                // turn the same tile into the same point.
                EXPECT_EQ(larger->positionAt(x, y), room->positionAt(x, y));
                EXPECT_FALSE(larger->isEnablePosOnLayer("Meta", tile, {1, 1})) << right << ", " << left;
                // Wall things may hang only along the two edges that meet in the corner: in a room
                // of 12 these are 12 + 12 - 1 = 23 tiles of 144.
                EXPECT_EQ(larger->isEnablePosOnLayer(roomLayer::kWall, tile, {1, 1}),
                          right == 0 || left == 0);
            }
    }
}

// A screen of 4:3, where the map has more height to fill for its width than on a wide one.
class NarrowRoomTest : public HouseRoomTest
{
protected:
    NarrowRoomTest() : HouseRoomTest({512, 384}) {}
};

TEST_F(NarrowRoomTest, TheGardenFillsTheScreenAtTheFarthestZoom)
{
    // The fixture's room would otherwise be drawn as well and could hide a gap.
    room->removeFromParent();
    for (int i = 0; i < HouseMgr::instance()->getHouseRoomInfoSize(kHouse); ++i) {
        const HouseRoomInfo& info = *HouseMgr::instance()->getHouseRoomInfoByIndex(kHouse, i);
        const auto shown = inScene<HouseMapLayer>();
        ASSERT_TRUE(shown->initMap(kHouse, info.expandId, false));
        shown->setZoom(info.minZoom);
        // Far more than the map can move, so getLimitedPos() stops it at either end.
        for (const float way : {-1000.f, 1000.f}) {
            shown->setMapPosition(shown->getLimitedPos({0, way}));
            // The map has to be drawn in its new place before pixels are read.
            frames(1);
            // The first and the last row of the 384. Some green there means that the garden
            // reaches the edge.
            for (const int y : {0, 383})
                EXPECT_GT(seenAt(256, y).g, 0) << "room " << info.expandId << ", " << way << ", at " << y;
        }
        shown->removeFromParent();
    }
}

TEST_F(HouseRoomTest, TakesTheRecordsOfItsOwnHouseAndLeavesOutBrokenOnes)
{
    // Laid beforehand, so that the floor among the records has one to replace.
    room->placeFloor(kind("house_oak_floor"), true);
    Json::Value list;
    Json::Value& chair = list.append(record("house_oak_chair", roomTile(2, 2), true, true));
    // This record and the two after it each have one wrong value: another house, no time, an
    // object_id that is no chair's. Of the four chairs one is left.
    list.append(record("house_oak_chair", roomTile(3, 2)))["house_id"] = kHouse + 1;
    list.append(record("house_oak_chair", roomTile(4, 2)))["reg_time"] = 0;
    list.append(record("house_oak_chair", roomTile(5, 2)))["object_id"] = 1;
    Json::Value& floor = list.append(record("house_oak_floor", {}));
    room->deserialize(list);

    // Only the missing time is reported as a fault; the other two records are passed over
    // silently.
    EXPECT_EQ(Faults::take(), std::vector<std::string>{"Assert failed: Invalid reg_time from server!"});
    EXPECT_EQ(room->getMapObjectCount("HOUSE_TILE_DECO"), 1);
    EXPECT_EQ(room->getMapObjectCount("HOUSE_TILE"), 1) << "one floor, however many pieces";
    // The floor takes the id of its record, which shows that the one laid beforehand is gone.
    EXPECT_EQ(room->floor()->clientActionId(), floor["client_action_id"].asInt64());
    const HouseMapObject* placed = room->getMapObject(chair["client_action_id"].asInt64());
    ASSERT_TRUE(placed);
    EXPECT_EQ(placed->animationManager()->running(), "back_idle");

    Json::Value written;
    placed->serialize(written, false);
    // Writing gives back exactly what was read, so a room can be stored and loaded without change.
    EXPECT_EQ(written, chair);
}

TEST_F(HouseRoomTest, FloorAndWallsCoverItWhollyAndChangeOnlyForWhatCanBeRead)
{
    // Counts tiles, not pieces: a piece adds each tile of its footprint, and the set keeps a tile
    // once even if pieces overlap.
    const auto covered = [this](const std::string& type) {
        std::set<std::pair<int, int>> tiles;
        for (const Ref<Node>& child : room->getMap()->children())
            if (const auto* piece = dynamic_cast<HouseMapObject*>(child.get());
                piece && piece->isOfType(type))
                for (const auto& tile : MapView::tileArrayAt(piece->tilePos(), piece->footprint()))
                    tiles.insert(tile);
        return tiles.size();
    };
    EXPECT_TRUE(room->placeFloor(kind("house_oak_floor"), true));
    EXPECT_TRUE(room->placeWall(kind("house_flower_wall"), true));
    EXPECT_EQ(covered("HOUSE_TILE"), kSide * kSide);
    // Each wall is 10 tiles long and they share the corner tile, so 19 are covered.
    EXPECT_EQ(covered("HOUSE_WALL"), 2 * kSide - 1) << "both begin in the corner";

    // A copy with a file that does not exist. The attempt must fail before the old floor is taken
    // up, or the room would be left bare.
    HouseObject torn = *kind("house_blue_floor");
    torn.uiFile = "no_such_floor";
    EXPECT_FALSE(room->placeFloor(&torn, false));
    EXPECT_FALSE(Faults::take().empty());
    EXPECT_FALSE(room->placeFloor(kind("house_oak_floor"), false)) << "it lies there already";
    // A wall is no floor, so it is refused even though it can be read.
    EXPECT_FALSE(room->placeFloor(kind("house_sea_wall"), false));
    EXPECT_EQ(room->floor()->objectId(), kind("house_oak_floor")->id);

    // The next thing placed takes its id from here, so it is set before the new floor is laid.
    EnvMgr::instance()->houseClientActionId = 50;
    EXPECT_TRUE(room->placeFloor(kind("house_blue_floor"), false));
    EXPECT_EQ(room->floor()->clientActionId(), 50);
    EXPECT_EQ(covered("HOUSE_TILE"), kSide * kSide);
    EXPECT_EQ(room->getMapObjectCount("HOUSE_TILE"), 1) << "nothing is left of the old one";

    room->removeAllObject();
    EXPECT_EQ(covered("HOUSE_TILE") + covered("HOUSE_WALL"), 0);
    // The room's own references to floor and wall must be cleared too, or they would point to
    // removed pieces.
    EXPECT_FALSE(room->floor() || room->wall());
}

TEST_F(HouseRoomTest, WhatStandsInFrontIsDrawnOverWhatStandsBehind)
{
    room->placeFloor(kind("house_oak_floor"), true);
    room->placeWall(kind("house_flower_wall"), true);
    // The rug comes before the bookcase although its tile lies nearer to the viewer: rugs are
    // under the furniture wherever they lie. Among the furniture the order follows the distance
    // from the corner.
    const HouseMapObject* const fromBackToFront[] = {
        room->getMapObject(0), // a piece of the floor
        put("house_oak_rug", roomTile(4, 4)),
        put("house_oak_bookcase", roomTile(0, 0)),
        put("house_oak_chair", roomTile(1, 1)),
        put("house_sofa", roomTile(4, 4)),
        put("house_oak_dining_table", roomTile(4, 6)),
    };
    // Comparing neighbours is enough, as the whole order follows from them.
    for (std::size_t i = 1; i < std::size(fromBackToFront); ++i)
        EXPECT_LT(fromBackToFront[i - 1]->z(), fromBackToFront[i]->z()) << i;
}

TEST_F(HouseRoomTest, PeopleWalkOverRugsAndAroundFurniture)
{
    TileList path;
    put("house_oak_rug", roomTile(4, 4));
    EXPECT_TRUE(room->findPath(roomTile(5, 0), roomTile(5, 9), path));
    EXPECT_TRUE(room->isAllowableTilePos(roomLayer::kNoRoad, 10, 18, nullptr));
    std::vector<HouseMapObject*> row;
    // Ten chairs side by side close the room from edge to edge between the start at 0 and the goal
    // at 9, so no way is left.
    for (int right = 0; right < kSide; ++right)
        row.push_back(put("house_oak_chair", roomTile(right, 7)));
    EXPECT_FALSE(room->findPath(roomTile(5, 0), roomTile(5, 9), path));
    room->removeMapObject(row[3]);
    // Emptied, so that the count below sees the tiles of this search alone.
    path.clear();
    EXPECT_TRUE(room->findPath(roomTile(5, 0), roomTile(5, 9), path));
    const Point gap = roomTile(3, 7);
    // The gap at (3, 7) is the one way through, and a path without detours crosses it once.
    EXPECT_EQ(std::ranges::count(path, std::pair(static_cast<int>(gap.x), static_cast<int>(gap.y))), 1);
}

TEST_F(HouseRoomTest, APictureStaysOnTheWallNearestToTheFinger)
{
    auto* picture = dynamic_cast<HouseWallDeco*>(put("house_oak_wall_picture", roomTile(2, 0)));
    ASSERT_TRUE(picture);
    // The picture goes from the finger straight up to a wall, both coordinates falling together
    // until one is 0: (5, 4) gives (1, 0), and (2, 8) gives (0, 6) on the other wall, flipped.
    // From (-5, 30) this would be (0, 35), which is held at the last tile, (0, 9).
    for (const auto& [finger, tile, flipped] : {std::tuple{roomTile(5, 4), roomTile(1, 0), false},
                                                {roomTile(9, 2), roomTile(7, 0), false},
                                                {roomTile(2, 8), roomTile(0, 6), true},
                                                {roomTile(-5, 30), roomTile(0, 9), true}}) {
        picture->hangNear(room->centerOfTile(finger));
        EXPECT_EQ(picture->tilePos(), tile);
        EXPECT_EQ(picture->isFlipped(), flipped);
        EXPECT_FALSE(picture->isInvalidPos());
    }
}

} // namespace
