/*
 * Checks the geometry under the map: tiles against points, neighbours, footprints, the fixed
 * points of the routes and the path finder. Rows are staggered, with odd rows half a tile to the
 * right, so the column of a neighbour depends on whether the row is odd. The map tests run on the
 * real map, while the path finder tests set up the one shared PathFinder as a small grid and
 * release it after each test.
 */
#include "Map/PathFinder.h"
#include "tests/Map/MapTest.h"

namespace {

using Util = IsometricMapUtil;
using MapGridTest = MapTest;

TEST_F(MapGridTest, EveryTileIsFoundFromItsAnchorAndFromAllOverItsPicture)
{
    for (int y = 0; y < map->getMapHeight(); ++y)
        for (int x = 0; x < map->getMapWidth(); ++x) {
            const Point tile{static_cast<float>(x), static_cast<float>(y)};
            ASSERT_EQ(map->tileAt(map->positionAt(x, y)), tile);
            // A tile is 64 by 32 in map space, so its corners lie 32 and 16 from the centre and
            // these points just inside them.
            for (const Point nearTip : {Point{30, 0}, Point{-30, 0}, Point{0, 15}, Point{0, -15}})
                ASSERT_EQ(map->tileUnder(map->centerOfTile(tile) + nearTip), tile);
        }
}

TEST_F(MapGridTest, AnEdgeBelongsToTheEvenRow)
{
    // This is the middle of the edge between tile (1, 2), centred on (192, 96), and tile (0, 1),
    // centred on (128, 64). One pixel higher belongs to (0, 1) alone.
    EXPECT_EQ(Util::pixelToTileCoords(128 + 32, 64 + 16, 128, 64), Point(1, 2));
    EXPECT_EQ(Util::pixelToTileCoords(128 + 32, 64 + 15, 128, 64), Point(0, 1));
    EXPECT_EQ(Util::pixelToTileCoords(-1, -1, 128, 64), Point(-1, -1));
    // 2 * 128 plus 64 for the odd row gives 320, and 3 * 32 gives 96, as rows lie half a tile
    // apart.
    EXPECT_EQ(Util::tileToPixelCoords(2, 3, 128, 64), Point(320, 96));
}

TEST_F(MapGridTest, NeighboursLieWhereTheirNamesSay)
{
    // In the order of DIRECTION, which indexes it: clockwise from the upper left, with y pointing
    // up.
    const Point seen[] = {{-32, 16}, {0, 32}, {32, 16}, {64, 0}, {32, -16}, {0, -32}, {-32, -16}, {-64, 0}};
    for (const Point tile : {Point{5, 4}, Point{5, 3}})
        for (int direction = Util::UP_LEFT; direction <= Util::LEFT; ++direction)
            EXPECT_EQ(map->centerOfTile(Util::getNextTilePos(tile, Util::DIRECTION(direction))),
                      map->centerOfTile(tile) + seen[direction]);
    EXPECT_EQ(Util::getNextTilePos({5, 4}, Util::DIRECTION(8)), Point(5, 4));
}

TEST_F(MapGridTest, AFootprintRunsDownFromItsTopCorner)
{
    // The width runs down to the right and the height down to the left. A side of less than one
    // tile counts as none.
    EXPECT_EQ(MapLayer::tileArrayAt({5, 4}, {2, 1}), TileList({{5, 4}, {5, 5}}));
    EXPECT_EQ(MapLayer::tileArrayAt({5, 3}, {2, 2}), TileList({{5, 3}, {5, 4}, {6, 4}, {5, 5}}));
    EXPECT_TRUE(MapLayer::tileArrayAt({5, 4}, {0.5f, 3}).empty());
}

TEST_F(MapGridTest, MapAndLayerSpaceConvertBothWays)
{
    map->setZoom(0.7f);
    map->setMapPosition({-400, -300});
    // 1000 * 0.7 - 400 = 300, and 500 * 0.7 - 300 = 50.
    EXPECT_EQ(map->convertMapPosToLayerPos({1000, 500}), Point(300, 50));
    EXPECT_NEAR(map->convertToMapSpace({300, 50}).distanceTo({1000, 500}), 0, 0.01);
}

// --- Routes ------------------------------------------------------------------------------------------------

TEST_F(MapGridTest, RoutePointsStandWhereTheMapDrawsThem)
{
    // A figure stands on the left corner of its point's tile.
    const auto corner = [&](int right, int left) {
        return map->centerOfTile(meadowTile(right, left)) - Point{32, 0};
    };
    const Point train{-106, -16};
    const std::pair<Point, Point> cases[] = {
        {map->getOrderTruckPoint(MapLayer::ORDER_TRUCK_START), corner(49, 22)},
        {map->getOrderTruckPoint(MapLayer::ORDER_TRUCK_OUT), corner(67, 36) + Point{128, -64}},
        {map->getNPCOrderPoint("npc_order_start"), corner(-6, 36) + Point{-128, 64}},
        {map->getNPCOrderPoint("npc_order_out"), corner(67, 36) + Point{128, -64}},
        {map->getNPCOrderPoint("npc_order_end2"), corner(40, 35)},
        {map->getMassOrderPoint(MapLayer::MASS_ORDER_START), corner(-1, -15) + train + Point{128, 64}},
        {map->getMassOrderPoint(MapLayer::MASS_ORDER_END), corner(-1, 10) + train},
        {map->getMassOrderPoint(MapLayer::MASS_ORDER_OUT), corner(-1, 41) + train - Point{256, 128}},
        {map->getSecretShopPoint(MapLayer::SECRETSHOP_OBJECT_TILE), meadowTile(25, 27)}};
    for (const auto& [found, wanted] : cases)
        EXPECT_EQ(found, wanted);
}

TEST_F(MapGridTest, TheMapHasEveryPointThatTheGameAsksFor)
{
    // An unknown name gives this fallback point and no fault, or the first expectPoints() would
    // find one. The other lookups are compared with it.
    const Point missing = map->getNPCOrderPoint("nowhere");
    EXPECT_EQ(missing, map->positionAt(0, map->getMapHeight() - 1) + Point(0, 16));
    // The count has to match the enum: each type below it must have a point other than the
    // fallback, and the count itself, as a type, must give the fallback and one fault.
    const auto expectPoints = [&]<class Type>(Point (MapLayer::*get)(Type) const, int count) {
        for (int type = 0; type < count; ++type)
            EXPECT_NE((map.get()->*get)(Type(type)), missing) << typeid(Type).name() << ' ' << type;
        EXPECT_TRUE(Faults::take().empty());
        EXPECT_EQ((map.get()->*get)(Type(count)), missing);
        EXPECT_EQ(Faults::take(), std::vector<std::string>{"Assert failed: Unknown pt type"});
    };
    expectPoints(&MapLayer::getOrderTruckPoint, 4);
    expectPoints(&MapLayer::getDeliveryPoint, 3);
    expectPoints(&MapLayer::getContributionPoint, 1);
    expectPoints(&MapLayer::getEventBoardPoint, 1);
    expectPoints(&MapLayer::getBingoPoint, 1);
    expectPoints(&MapLayer::getGachaItemMixPoint, 1);
    expectPoints(&MapLayer::getComposePoint, 1);
    expectPoints(&MapLayer::getSecretShopPoint, 2);
    expectPoints(&MapLayer::getEventBuildingPoint, 2);
    expectPoints(&MapLayer::getPackageEventNPCPoint, 4);
    expectPoints(&MapLayer::getBattleCombatPoint, 3);
    expectPoints(&MapLayer::getWelcomeMissionNPCPoint, 4);
    for (const std::string slot : {"1", "2", "3"}) {
        EXPECT_NE(map->getNPCOrderPoint("npc_order_via" + slot), missing);
        EXPECT_NE(map->getNPCOrderPoint("npc_order_end" + slot), missing);
    }
}

// --- The path finder on a small grid of its own ------------------------------------------------------------

class PathFinderTest : public testing::Test
{
protected:
    PathFinderTest()
    {
        finder->initialize(10, 20);
        for (int y = 0; y < 20; ++y)
            for (int x = 0; x < 10; ++x)
                finder->setTerrain(x, y, y < 19); // the last row is a wall
    }
    ~PathFinderTest() override { finder->uninitialize(); }

    PathFinder* const finder = PathFinder::getInstance();
    TileList path;
};

TEST_F(PathFinderTest, APathIsAppendedWithoutItsStart)
{
    EXPECT_TRUE(finder->findPath(4, 4, 4, 4, path));
    // A search that starts on its goal gives that one tile; otherwise the start is left out. The
    // three calls add 1, 3 and 1 tiles to the same list.
    EXPECT_TRUE(finder->findPath(4, 4, 5, 7, path));
    EXPECT_TRUE(finder->findPath(5, 7, 6, 7, path)) << "around the corner that the two share";
    EXPECT_EQ(path, TileList({{4, 4}, {4, 5}, {5, 6}, {5, 7}, {6, 7}}));
}

TEST_F(PathFinderTest, ARowOfTilesThatTouchAtTheirCornersIsAWall)
{
    for (int x = 1; x < 10; ++x)
        finder->setTerrain(x, 10, false);
    // Row 11 is shifted to the right, so (9, 11) lies straight below (9, 9), past the end of the
    // wall. With it closed, column 0 is the gap.
    finder->setTerrain(9, 11, false);
    ASSERT_TRUE(finder->findPath(8, 4, 8, 16, path));
    // Tiles compare by column first, so the minimum holds the leftmost column of the path.
    EXPECT_LE(std::ranges::min(path).first, 1) << "through the gap";

    finder->setTerrain(0, 10, false);
    EXPECT_FALSE(finder->findPath(8, 4, 8, 16, path));
    EXPECT_FALSE(finder->findPath(8, 4, 8, 10, path));
}

TEST_F(PathFinderTest, NothingLeadsOutOfTheGridOrIntoIt)
{
    for (const auto& [x, y] : TileList{{-1, 4}, {4, -2}, {-3, -3}, {11, 4}, {4, 45}, {100'000, 100'000}}) {
        finder->setTerrain(x, y, false);
        EXPECT_FALSE(finder->findPath(4, 4, x, y, path)) << x << ", " << y;
        EXPECT_FALSE(finder->findPath(x, y, 4, 4, path)) << x << ", " << y;
    }
    EXPECT_TRUE(path.empty());
    // In an array with rows of 10, (-1, 4) would be index 4 * 10 - 1 = 39, which is (9, 3). A
    // setTerrain() that wrote there would have walled off this goal.
    EXPECT_TRUE(finder->findPath(4, 4, 9, 3, path))
        << "a tile left of the grid does not come out on its right";
    // The destructor does this again, so a second call has to be harmless.
    finder->uninitialize();
    EXPECT_FALSE(finder->findPath(4, 4, 9, 3, path));
}

TEST_F(PathFinderTest, ItStillFindsWhenItsMarksStartOver)
{
    // This overload counts columns in another way, as 18 and 19 are found on a grid of 10. After
    // so many searches, old marks must not pass for those of the current one.
    for (int search = 0; search < 500'100; ++search)
        ASSERT_EQ(finder->findPath(18, 10, 19, 10), PathFinder::FOUND) << search;
    EXPECT_TRUE(finder->findPath(4, 4, 5, 7, path));
    EXPECT_EQ(path.size(), 3u);
}

} // namespace
