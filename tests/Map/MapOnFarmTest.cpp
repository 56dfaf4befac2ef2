// The map in the whole game: under the stage's touch routing, with the sample farm on it.
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "engine/Player.h"
#include "engine/Touch.h"
#include "engine/View.h"
#include "tests/FarmTest.h"
#include "tests/Map/MapTest.h"
#include "tests/Map/Walker.h"

namespace {

// Plays scripted fingers on the map layer of a running stage. The first farm has to be chosen
// before enterFarm(), and the layer can be fetched only after it, once there is a stage.
class MapOnFarmTest : public FarmTest
{
protected:
    void SetUp() override
    {
        server().setFirstFarm("grown");
        enterFarm();
        map = Stage::g_stage->mapLayer();
    }

    MapLayer* map = nullptr;
};

TEST_F(MapOnFarmTest, FingersPanFlingAndZoom)
{
    const Point start = map->getMapPosition();
    // The finger goes 100 units to the right and lifts without a rest, so the map first follows it
    // and then coasts.
    play("drag 90 150 190 100 0.2");
    const Point lifted = map->getMapPosition();
    EXPECT_GT(lifted.x, start.x + 80);
    wait(2);
    EXPECT_GT(map->getMapPosition().x, lifted.x + 100) << "it coasts";

    play("pinch 4");
    EXPECT_GT(map->getMapScale(), 0.8f);
    wait(1);
    EXPECT_EQ(map->getMapScale(), 0.8f);
    picture("map-near");
    play("pinch 0.1\n wait 1");
    EXPECT_EQ(map->getMapScale(), 0.26f);
    picture("map-far");
    // The position is limited, so this shows the far end of the map and not the void beyond it.
    map->setMapPosition({-250, -10'000});
    picture("map-horizon");
}

TEST_F(MapOnFarmTest, FingersCannotTakeTheMapWhileItGlides)
{
    const Point ground = map->convertToMapSpace({100, 200});
    map->centerToNode({100, 200}, {}, 0, 1);
    // The drag falls within the 1 s of the glide and the wait lets the glide finish, so the point
    // has to end in the middle as if no finger had come.
    play("drag 90 150 190 100 0.2\n wait 1");
    const Point middle = Point{View::designSize().width, View::designSize().height} / 2;
    EXPECT_LT(map->getObjectPosOnLayer(ground).distanceTo(middle), 0.1);

    const Point arrived = map->getMapPosition();
    play("drag 90 150 190 100 0.2");
    EXPECT_NE(map->getMapPosition(), arrived);
}

TEST_F(MapOnFarmTest, AWalkerPassesBehindAndBeforeABuilding)
{
    map->removeAllObject();
    MapObject* house = map->addMapObject(DataMgr::instance()->getObject(500034));
    const Point top = meadowTile(20, 15);
    house->setTilePos(static_cast<int>(top.x), static_cast<int>(top.y));
    // The terrain is made after the house has its tile, so that the path finder leads around it
    // there.
    map->makeTerrain();
    const auto width = static_cast<int>(house->footprint().width);
    const auto height = static_cast<int>(house->footprint().height);
    map->setZoom(0.8f);
    map->setMapPosToHouse();

    const auto walker = Actor::load<Walker>(Walker::kFile);
    walker->setPosition(map->centerOfTile(meadowTile(19, 15 + height)));
    map->addObject(walker);
    walker->animationManager()->run("walk");
    // The walker starts at the left corner outside the footprint and goes round by the back, the
    // right and the front. The first two walks pass behind the house, the last two before it.
    const struct
    {
        Point to;
        bool inFront;
    } sides[] = {{meadowTile(19, 14), false},
                 {meadowTile(20 + width, 14), false},
                 {meadowTile(20 + width, 15 + height), true},
                 {meadowTile(19, 15 + height), true}};
    int number = 0;
    for (const auto& [to, inFront] : sides) {
        const Point from = walker->position();
        TileList path;
        ASSERT_TRUE(map->findPath(map->tileUnder(from), to, path));
        for (const auto& [x, y] : path)
            walker->insertPath({.m_targetPos = map->centerOfTile(Point(float(x), float(y))), .m_speed = 120});
        walker->startPath();

        // At the two side corners their pictures do not meet, and either order will do.
        const Point end = map->centerOfTile(to);
        bool pictured = false;
        for (; walker->hasPath(); frames(1)) {
            const Point at = walker->position();
            if (at.distanceTo(from) > 36 && at.distanceTo(end) > 36) {
                EXPECT_EQ(walker->z() > house->z(), inFront)
                    << number << " at " << testing::PrintToString(at);
            }
            // Past the middle of a side, exchange() lets only the first frame take a picture. The
            // number counts these, so 4 at the end shows that each side was walked beyond its
            // middle.
            if (at.distanceTo(end) < at.distanceTo(from) && !std::exchange(pictured, true))
                picture("map-walker-" + std::to_string(++number));
        }
    }
    EXPECT_EQ(number, 4);
}

} // namespace
