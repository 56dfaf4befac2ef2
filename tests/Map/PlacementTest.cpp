/*
 * Puts objects on the test map and asks it where a thing may stand, where a walker may go and what
 * a path goes round. The fixture offers two questions: mayStand moves a real object and asks about
 * its whole ground, while isAllowable asks about a single tile under a named mask. Expected
 * answers are written in meadow coordinates, which meadowTile turns into tiles of the map. Objects
 * put down earlier in a test stay and shape the later answers, so the order of the steps matters.
 */
#include "tests/Map/MapTest.h"

#include <set>

namespace {

using Util = IsometricMapUtil;

class MapPlacementTest : public MapTest
{
protected:
    // The object is really moved and stays on the last tile asked about, whether or not the answer
    // was yes.
    bool mayStand(MapObject* object, Point tile)
    {
        object->setPosition(map->centerOfTile(tile));
        return map->isEnablePos(object);
    }
    bool isAllowable(const char* mask, Point tile, MapObject* ignore = nullptr)
    {
        return map->isAllowableTilePos(mask, static_cast<int>(tile.x), static_cast<int>(tile.y), ignore);
    }
};

TEST_F(MapPlacementTest, ABuildingStaysWhollyOnTheMeadow)
{
    MapObject* bakery = put(kBakery, meadowTile(10, 10));
    // The bakery takes two tiles each way from its own: at (42, 30) it reaches (43, 31), the last
    // tile of the meadow, so at 43 or at row 31 it would hang over the edge.
    for (const Point tile : {meadowTile(0, 0), meadowTile(42, 0), meadowTile(0, 30), meadowTile(42, 30)})
        EXPECT_TRUE(mayStand(bakery, tile)) << testing::PrintToString(tile);
    for (const Point tile :
         {meadowTile(-1, 5), meadowTile(5, -1), meadowTile(43, 5), meadowTile(5, 31), Point{-4, -4}})
        EXPECT_FALSE(mayStand(bakery, tile)) << testing::PrintToString(tile);
    EXPECT_TRUE(map->isEnablePosOnMetaLayer(meadowTile(43, 31)));
    EXPECT_FALSE(map->isEnablePosOnMetaLayer(meadowTile(44, 31)));
    EXPECT_FALSE(map->isEnablePosOnMetaLayer({-1, 40}));
}

TEST_F(MapPlacementTest, ItMayTouchAnotherOnEverySideButNotOverlap)
{
    for (const int row : {10, 11}) // even and odd
        for (const bool flipped : {false, true}) {
            // Without this the house and bakery of the round before would still block tiles.
            map->removeAllObject();
            MapObject* house = put(kHouse, meadowTile(10, row));
            house->setFlip(flipped);
            const auto [width, height] = house->footprint();
            MapObject* bakery = put(kBakery, meadowTile(7, 7));
            // The bakery's own old place must not count against it: in row 10 the first try, (6,
            // 6), covers (7, 7), where it was put.
            for (int right = -4; right < 8; ++right)
                for (int left = -4; left < 8; ++left) {
                    // At -2 the bakery covers -2 and -1 and just touches the house, which begins
                    // at 0; at -1 it covers 0 as well. On the far side it touches at width or
                    // height.
                    const bool overlaps = right > -2 && right < int(width) && left > -2 && left < int(height);
                    EXPECT_EQ(mayStand(bakery, meadowTile(10 + right, row + left)), !overlaps)
                        << right << ", " << left;
                }
        }
}

TEST_F(MapPlacementTest, SomeMayShareAPlace)
{
    const Point here = meadowTile(5, 5), there = meadowTile(9, 9), outside = meadowTile(-5, 5);
    put(kSign, here);
    EXPECT_TRUE(mayStand(put(kSign, there), here));
    EXPECT_FALSE(mayStand(put(kFence, there), here));

    MapObject* old = put(kBakery, meadowTile(20, 20));
    MapObject* standIn = put(kBakery, there);
    standIn->setClientActionId(old->clientActionId());
    EXPECT_TRUE(mayStand(standIn, old->tilePos()));
    old->setClientActionId(0);
    standIn->setClientActionId(0);
    EXPECT_FALSE(mayStand(standIn, old->tilePos())) << "two without an id are two";

    // A built-in fence may stand on a sign and off the meadow, where a bakery may not, but not on
    // another built-in fence.
    MapObject* builtin = put(kBuiltinFence, there);
    EXPECT_TRUE(mayStand(builtin, here));
    EXPECT_TRUE(mayStand(builtin, outside));
    put(kBuiltinFence, outside);
    EXPECT_FALSE(mayStand(builtin, outside));
}

TEST_F(MapPlacementTest, OnlyResidentsWalkOverRoads)
{
    MapObject* road = put(kRoad, meadowTile(5, 5));
    put(kFence, meadowTile(6, 5));
    EXPECT_TRUE(isAllowable("resident", road->tilePos()));
    EXPECT_FALSE(isAllowable("Meta", road->tilePos()));
    // Passing the road as the object to ignore frees its own tile again.
    EXPECT_TRUE(isAllowable("Meta", road->tilePos(), road));
    EXPECT_FALSE(isAllowable("resident", meadowTile(6, 5)));
    EXPECT_FALSE(isAllowable("resident", meadowTile(20, 50)));
    // An unknown mask forbids nothing on the map, even on a tile refused to residents, but the
    // map's edge still holds.
    EXPECT_TRUE(isAllowable("no such mask", meadowTile(20, 50)));
    EXPECT_FALSE(isAllowable("no such mask", {-1, 3}));
}

TEST_F(MapPlacementTest, RandomTilesKeepToTheirMask)
{
    // One draw could be right by luck, hence twenty.
    for (int draw = 0; draw < 20; ++draw) {
        const Point tile = map->getRandomAllowableTilePos("Meta_beach", 25, 45);
        EXPECT_TRUE(isAllowable("Meta_beach", tile));
        EXPECT_FALSE(isAllowable("Meta", tile));
    }
    EXPECT_EQ(map->getRandomAllowableTilePos("Tile Layer 1"), kNoTile);
    EXPECT_EQ(map->getRandomAllowableTilePos("resident", 500, 500), kNoTile);
}

TEST_F(MapPlacementTest, AWalkerTurnsEitherWayWhenBlockedAndGivesUpWhenShutIn)
{
    const Point at = meadowTile(5, 5);
    Util::DIRECTION direction{};
    const auto step = [&] {
        // The call may change direction, so it is set back before each step; otherwise a walk
        // would begin with the turn of the last one.
        direction = Util::UP_LEFT;
        return map->getNextAllowableTilePos("resident", int(at.x), int(at.y), direction);
    };
    EXPECT_EQ(step(), meadowTile(4, 5));

    put(kFence, meadowTile(4, 5));
    std::set<Util::DIRECTION> taken;
    for (int walk = 0; walk < 20; ++walk) {
        const Point next = step();
        EXPECT_EQ(next, Util::getNextTilePos(at, direction));
        taken.insert(direction);
    }
    // Straight back is still open at (6, 5), yet it is not among the turns taken. Were both turns
    // equally likely, twenty walks would miss one in about 1 of 524,288 runs.
    EXPECT_EQ(taken, std::set({Util::UP_RIGHT, Util::DOWN_LEFT}));

    for (const Point tile : {meadowTile(6, 5), meadowTile(5, 4), meadowTile(5, 6)})
        put(kFence, tile);
    EXPECT_EQ(step(), kNoTile);
    // A walker who is shut in keeps his direction.
    EXPECT_EQ(direction, Util::UP_LEFT);
}

TEST_F(MapPlacementTest, PathsFollowWhatIsBuiltAndRemoved)
{
    const auto pathPasses = [&](Point tile) {
        TileList path;
        EXPECT_TRUE(map->findPath(meadowTile(2, 5), meadowTile(9, 5), path));
        return std::ranges::count(path, std::pair(int(tile.x), int(tile.y))) > 0;
    };
    put(kRoad, meadowTile(4, 5));
    EXPECT_TRUE(pathPasses(meadowTile(4, 5)));
    // From (5, 4) the bakery covers (6, 5), which lies on the straight way along row 5. The path
    // must bend round it and straighten again once it is removed.
    MapObject* bakery = put(kBakery, meadowTile(5, 4));
    EXPECT_FALSE(pathPasses(meadowTile(6, 5)));
    map->removeMapObject(bakery);
    EXPECT_TRUE(pathPasses(meadowTile(6, 5)));

    TileList path;
    EXPECT_FALSE(map->findPath(meadowTile(2, 5), meadowTile(20, 50), path)) << "the sea";
}

} // namespace
