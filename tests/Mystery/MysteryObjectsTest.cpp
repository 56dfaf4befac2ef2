// What events put on the farm for a while: mystery objects on the beach, the bonus box by the station.
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "Mystery/MysteryEvents.h"
#include "Mystery/MysteryObject.h"
#include "Toolkit/NodeUtil.h"
#include "tests/FarmTest.h"
#include "tests/SampleEvents.h"

#include <algorithm>
#include <optional>

namespace {

class MysteryObjectsTest : public FarmTest
{
protected:
    void SetUp() override
    {
        enterFarm();
        stage = Stage::g_stage;
        // Two waits in seconds, 3600 for the player's own farm and 600 for a visit; they differ so
        // that a test can tell which one was used.
        constexpr const char* kTimes = R"({"regen_time": 3600, "others_regen_time": 600})";
        events.emplace();
        events->add("USER_CURRENCY_MYSTERY_OBJECT", 1, kTimes);
        events->add("MYSTERY_PAY_OBJECT", 2, kTimes);
        free = EventMgr::instance()->getValidMysteryObjectEvent();
        paid = EventMgr::instance()->getValidMysteryPayObjectEvent();
    }
    void TearDown() override
    {
        // The sample events go before the farm does; free and paid point into the event manager's
        // data and must not be used after this.
        events.reset();
        FarmTest::TearDown();
    }

    std::ptrdiff_t onMap(MapObjectKind kind) const
    {
        return std::ranges::count(stage->mapLayer()->getMapObjects(), kind, &MapObject::kind);
    }

    Stage* stage = nullptr;
    std::optional<SampleEvents> events;
    MysteryObjectEvent* free = nullptr;
    MysteryPayObjectEvent* paid = nullptr;
};

// Objects are shown by key, so asking twice must not add a second one for a key that already lies
// there.
TEST_F(MysteryObjectsTest, EachKeyHasOneObjectOnTheBeachAndTheServerHearsOfNone)
{
    free->m_data.reward = {{3, {}}, {1, {}}, {2, {}}};
    paid->m_data.reward = {{1, {}}};
    // Requests to the server take a number from this counter; if it has not moved, none was made.
    const std::int64_t nextAction = EnvMgr::instance()->clientActionId;
    for (int twice = 0; twice < 2; ++twice) {
        stage->showMysteryObject();
        stage->showMysteryPayObject();
    }
    EXPECT_EQ(onMap(MapObjectKind::MysteryObject), 3);
    EXPECT_EQ(onMap(MapObjectKind::MysteryPayObject), 1);
    EXPECT_EQ(EnvMgr::instance()->clientActionId, nextAction);

    const MapLayer* map = stage->mapLayer();
    for (const int key : {1, 2, 3}) {
        MysteryObject* object = stage->findMysteryObject(key);
        ASSERT_TRUE(object);
        const Point tile = object->tilePos();
        // The object is passed along because it already stands on the tile that is asked about.
        EXPECT_TRUE(map->isAllowableTilePos("Meta_beach", static_cast<int>(tile.x), static_cast<int>(tile.y),
                                            object));
        // The position looked up by key must be that of the node itself, turned into world
        // coordinates.
        EXPECT_EQ(map->getMysteryObjectPos(key), map->getMap()->toWorld(object->position()));
    }
    EXPECT_NE(map->getMysteryPayObjectPos(1), map->getMysteryObjectPos(1));
    EXPECT_FALSE(stage->findMysteryPayObject(2));

    stage->centerMapPos(stage->findMysteryPayObject(1), {}, 0);
    wait(3);
    picture("mystery_objects");
}

// Goes through all tiles that the beach allows, not just the ones a draw happened to pick, and
// asks each hut's own hit test whether it would take a touch meant for the gift.
TEST_F(MysteryObjectsTest, NoneLiesBehindAHut)
{
    constexpr int kFisher = 500037, kFisherHouse = 500064;
    constexpr float kMiddleOfGift = 12;
    const MapLayer* map = stage->mapLayer();
    int tiles = 0;
    for (int x = 0; x < 52; ++x)
        for (int y = 0; y < 120; ++y) {
            if (!map->isAllowableTilePos("Meta_beach", x, y))
                continue;
            ++tiles;
            const Point tile(static_cast<float>(x), static_cast<float>(y));
            // Aims at the middle of the gift, 12 above the centre of its tile, as that is where a
            // finger would go.
            const Point gift = map->getMap()->toWorld(map->centerOfTile(tile) + Point(0, kMiddleOfGift));
            for (const int hut : {kFisher, kFisherHouse})
                EXPECT_FALSE(NodeUtil::getSelected(map->getMapObjectByObjectId(hut), gift, nullptr))
                    << x << ", " << y << " is behind " << hut;
        }
    // Guards the loop: had the layer allowed no tile, the checks above would pass without having
    // tested anything.
    EXPECT_GT(tiles, 50);
}

// The wait runs from the first object taken, not from the last, and an unknown key starts none.
TEST_F(MysteryObjectsTest, TheFirstThatIsTakenStartsTheWaitForTheNext)
{
    free->m_data.reward = free->m_dataOthers.reward = {{1, {}}, {2, {}}};
    stage->showMysteryObject();
    stage->hideMysteryObject(9);
    EXPECT_EQ(free->m_data.nextRegenTime, 0);

    // Noted before the first is taken. The second goes at least five seconds later, so a wait
    // started anew would show as a later time.
    const std::int64_t due = EnvMgr::instance()->serverNow() + 3600;
    stage->hideMysteryObject(1);
    wait(5);
    stage->hideMysteryObject(2);
    wait(2);
    // Both are gone and the hour is not over, so showing again must bring nothing.
    stage->showMysteryObject();
    EXPECT_EQ(onMap(MapObjectKind::MysteryObject), 0);
    EXPECT_EQ(free->m_data.nextRegenTime, due);
    EXPECT_EQ(free->m_dataOthers.nextRegenTime, 0);
    // The list for visits had the same two keys and must keep both.
    EXPECT_EQ(free->m_dataOthers.reward.size(), 2u);
}

// Own farm and visited farm keep separate lists and times; which one counts depends on homeUserId.
TEST_F(MysteryObjectsTest, AVisitHasObjectsAndTimesOfItsOwn)
{
    paid->m_data.reward = {{1, {}}};
    paid->m_dataOthers.reward = {{5, {}}};
    stage->showMysteryPayObject();
    // Takes the objects of the own farm off the map before the farm changes hands.
    stage->clear();
    EnvMgr::instance()->homeUserId = EnvMgr::kUncleId;
    stage->showMysteryPayObject();
    EXPECT_FALSE(stage->findMysteryPayObject(1));

    stage->hideMysteryPayObject(5);
    EXPECT_TRUE(paid->m_dataOthers.reward.empty());
    // Taking the one object of the visit starts the shorter wait of 600 seconds, and the time of
    // the own farm stays 0.
    EXPECT_EQ(paid->m_dataOthers.nextRegenTime, EnvMgr::instance()->serverNow() + 600);
    EXPECT_EQ(paid->m_data.nextRegenTime, 0);
}

TEST_F(MysteryObjectsTest, TheBonusBoxIsMadeOnce)
{
    // The second call differs in its first argument, and still no second box is made.
    stage->showMassOrderBonus(false, "mass_order_bonus_box");
    stage->showMassOrderBonus(true, "mass_order_bonus_box");
    EXPECT_EQ(onMap(MapObjectKind::MassOrderBonus), 1);
    MapObject* box = stage->mapLayer()->getMapObject(Point{4, 18});
    ASSERT_TRUE(box && box->is(MapObjectKind::MassOrderBonus));
    stage->centerMapPos(box, {}, 0);
    wait(3);
    picture("train_bonus_box");

    stage->hideMassOrderBonus();
    // Hiding when no box is left must be harmless.
    stage->hideMassOrderBonus();
    EXPECT_EQ(onMap(MapObjectKind::MassOrderBonus), 0);
}

} // namespace
