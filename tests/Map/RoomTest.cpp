// A room: what a mode without the farm gets from the bases of the map, its things and its people.
#include "Base/EnvMgr.h"
#include "Map/Dweller.h"
#include "Map/PathFinder.h"
#include "Map/PlacedObject.h"
#include "engine/Files.h"
#include "engine/Player.h"
#include "engine/Touch.h"
#include "tests/Map/MapTest.h"

namespace {

// The two ends lie on either side of the wall, rows 23 and 24.
constexpr Point kFrom{20, 20};
constexpr Point kTo{20, 26};

/// Nobody walks above the wall, and nothing may stand there.
class Room : public MapView
{
public:
    // The wall is this row and the next, so walkers begin at row 25. A chair is judged by this row
    // alone and may stand from row 24 on.
    static constexpr int kWall = 23;

    bool init() override
    {
        return openMap("map/map_003", {.usual = 1, .least = 0.8f, .most = 2, .far = 0.9f, .near = 1.5f});
    }
    using MapView::limitView;
    // The mask is ignored: the row alone decides, for whoever asks.
    bool isWalkable(const char*, int, int y) const override { return y > kWall + 1; }

private:
    void buildTerrain(PathFinder& finder) const override
    {
        // The rows are closed over the whole width, which leaves no way round the end of the wall.
        for (int x = 0; x < getMapWidth(); ++x)
            for (const int y : {kWall, kWall + 1})
                finder.setTerrain(x, y, false);
    }
};

/// Two tiles by three, with a back.
class Chair : public PlacedObject
{
public:
    static Ref<Chair> make()
    {
        // The chair is described in a file written on the spot, so the test needs no picture of
        // its own. The back_idle sequence is what gives it a back to show.
        const std::string file = testing::TempDir() + "room-test-chair.json";
        Files::write(file, R"({ "kind": "layer", "class": "Chair", "custom": { "width": 2, "height": 3 },
            "children": [ { "name": "node_top" } ],
            "sequences": { "idle": { "length": 1 }, "back_idle": { "length": 1 } } })");
        return load<Chair>("Chair", file);
    }
    int objectId() const override { return 7; }
    MapView* mapView() const override { return MapView::of(this); }
    bool isMovable() override { return true; }
    void onTouched(Touch*) override {}
    void playTouchSound() override {}
    using PlacedObject::readPlace;

    int moves = 0, placements = 0;

private:
    // Looks at the chair's own tile, not at the rest of its ground.
    bool fits() override { return m_place.tile.y > Room::kWall; }
    bool isAloneOn(int, int) override { return true; }
    void onPlaced() override { ++placements; }
    void sendMove() override { moves += !(m_place == m_syncedPlace); }
};

class Lodger : public Dweller
{
public:
    Lodger()
    {
        // A single step from grade 1 to 2, reached with the second gift.
        m_kind.maxGrade = 2;
        m_kind.levelUpExps = {2};
    }
    DwellerInfo* info() const override { return &m_kind; }

    std::vector<std::string> given;

private:
    const char* walkingMask() const override { return "Resident Road Layer"; }
    TileList::value_type homeTile() const override { return {20, 30}; }
    void openProgress() override {}
    std::string rewardPicture(const Reward&) const override { return "white.png"; }
    bool claimReward() override
    {
        // The type is noted before resetReward starts the next wait, and grow then counts the gift
        // towards the next grade.
        given.push_back(reward.type);
        resetReward();
        return grow();
    }
    void bookEventReward() override {}
    void gatherEventReward(const EventInfo&) override {}
    const char* visitRewardLook() const override { return ""; }
    void giveVisitReward() override {}
    const AutoGenReward* rewardOfGrade() const override { return nullptr; }

    // Mutable because info() is const but hands out a pointer through which the record can be
    // changed.
    mutable DwellerInfo m_kind;
};

class RoomTest : public MapTest
{
protected:
    const Ref<Room> room = inScene<Room>();
};

TEST_F(RoomTest, HasZoomsAndLimitsOfItsOwn)
{
    // What lies outside 0.8 to 2 is brought to the nearer limit; 1.2 lies between and stays.
    for (const auto& [asked, got] : {std::pair{0.1f, 0.8f}, {5.0f, 2.0f}, {1.2f, 1.2f}}) {
        room->setZoom(asked);
        EXPECT_FLOAT_EQ(room->getMapScale(), got);
    }
    room->setMapScaleToDefault();
    const Point corner = room->positionAt(10, 60);
    // At the usual scale of 1 the screen shows 568 by 320 points of the 600 by 400 allowed, so 32
    // and 80 are left to scroll. The huge positions below must stop at the two opposite corners.
    room->limitView({corner, {600, 400}});
    room->setMapPosition({10'000, 10'000});
    EXPECT_EQ(room->convertToMapSpace({0, 0}), corner);
    room->setMapPosition({-10'000, -10'000});
    EXPECT_EQ(room->convertToMapSpace({568, 320}), corner + Point(600, 400));
}

TEST_F(RoomTest, ItsWalkersDoNotMeetTheWallsOfTheFarm)
{
    TileList path;
    EXPECT_TRUE(map->findPath(kFrom, kTo, path));
    EXPECT_FALSE(room->findPath(kFrom, kTo, path));
    // Asked again because the room has by now built its own terrain, which must not have leaked
    // into that of the farm.
    EXPECT_TRUE(map->findPath(kFrom, kTo, path));
}

TEST_F(RoomTest, FurnitureFollowsTheFingerAndGoesBackFromWhereItMayNotStand)
{
    const Ref<Chair> chair = Chair::make();
    room->addObject(chair);
    Json::Value record;
    record["client_action_id"] = 5;
    record["object_id"] = 7;
    record["reg_time"] = 1;
    record["pos_x"] = 20;
    record["pos_y"] = 40;
    // With both flags set the chair of 2 by 3 takes up 3 by 2 and shows its back.
    record["is_flip"] = record["is_flip_back"] = true;
    ASSERT_TRUE(chair->readPlace(record));
    EXPECT_EQ(chair->footprint(), Size(3, 2));
    EXPECT_EQ(chair->animationManager()->running(), "back_idle");

    const auto dragTo = [&](Point tile) {
        chair->setMovable();
        // The finger lands exactly on the chair's position, so moving it to the centre of a tile
        // carries the chair to that tile with no offset. Positions on the map are turned into
        // those of the layer, where touches are told.
        const auto touch = make<Touch>(0, room->convertMapPosToLayerPos(chair->position()));
        chair->pbTouchBegan(touch);
        touch->moveTo(room->convertMapPosToLayerPos(room->centerOfTile(tile)));
        chair->pbTouchMoved(touch);
        chair->pbTouchEnded(touch);
    };
    dragTo({22, 44});
    EXPECT_TRUE(chair->confirmMovable());
    EXPECT_EQ(chair->tilePos(), Point(22, 44));

    // Row 20 is above the wall, so the chair follows the finger there but cannot be confirmed.
    dragTo({22, 20});
    EXPECT_TRUE(chair->isInvalidPos());
    EXPECT_FALSE(chair->confirmMovable());
    chair->revertMovable();
    // Back to the last confirmed place, not to (20, 40) from the record.
    EXPECT_EQ(chair->tilePos(), Point(22, 44));
    // Neither reading the record nor the refused and reverted drag counts as a placement.
    EXPECT_EQ(chair->placements, 1);
}

TEST_F(RoomTest, ALodgerWalksWhereHeMayGivesInTimeAndGrows)
{
    const Ref<Lodger> lodger = Actor::load<Lodger>("mina");
    room->addObject(lodger);
    lodger->setPositionWithTile(20, 30);
    lodger->grade = 1;
    lodger->reward.time = 60;
    lodger->resetReward();
    EXPECT_TRUE(lodger->sayHello(0, true));
    // A second greeting straight after the first is turned down.
    EXPECT_FALSE(lodger->sayHello(0, true));
    const Point start = lodger->position();
    float farthest = 0;
    // Counting thirty frames as a second, this is 50 seconds, short of the 60 after which a reward
    // is due. So no balloon may hang over him at the end.
    for (int second = 0; second < 50; ++second) {
        frames(30);
        EXPECT_GT(lodger->getTilePosition().y, Room::kWall);
        farthest = std::max(farthest, lodger->position().distanceTo(start));
    }
    // Someone who never moved would pass the check of the wall too.
    EXPECT_GT(farthest, 20);
    EXPECT_FALSE(lodger->hasRewardBalloon());

    for (int gift = 1; gift <= 2; ++gift) {
        // The clock makes the reward due, and the frames give the lodger time to notice. The first
        // gift leaves him at grade 1, the second lifts him to 2, so the grade happens to equal the
        // number of the gift.
        Clock::advance(60);
        frames(60);
        EXPECT_TRUE(lodger->hasRewardBalloon());
        lodger->claim();
        EXPECT_EQ(lodger->grade, gift);
    }
    EXPECT_EQ(lodger->given.size(), 2);
}

} // namespace
