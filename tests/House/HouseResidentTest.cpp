// A lodger in a room: where he walks, and what he is drawn in front of.
#include "House/Residents/HouseResident.h"
#include "engine/Player.h"
#include "tests/House/RoomTest.h"

namespace {

class HouseResidentTest : public HouseRoomTest
{
protected:
    HouseResident* enter(int residentId, Point tile)
    {
        const HouseResidentInfo* kind = HouseMgr::instance()->getHouseResidentInfo(residentId);
        const auto lodger = kind ? Actor::load<HouseResident>(kind->uiFile) : nullptr;
        if (!lodger)
            return nullptr;
        lodger->setResidentId(residentId);
        lodger->houseId = kHouse;
        lodger->grade = 1;
        room->addObject(lodger);
        lodger->setPositionWithTile(static_cast<int>(tile.x), static_cast<int>(tile.y));
        return lodger;
    }
    bool isFree(const HouseResident& lodger) const
    {
        const Point tile = lodger.getTilePosition();
        return room->isAllowableTilePos(roomLayer::kNoRoad, static_cast<int>(tile.x),
                                        static_cast<int>(tile.y), nullptr);
    }
};

TEST_F(HouseResidentTest, EveryLodgerHasAFigureIconsAVoiceAndThingsToGive)
{
    ASSERT_EQ(HouseMgr::instance()->m_residents.size(), 8);
    for (const HouseResidentInfo& kind : HouseMgr::instance()->m_residents) {
        HouseResident* lodger = enter(kind.houseResidentId, roomTile(5, 5));
        ASSERT_TRUE(lodger) << kind.name;
        EXPECT_GT(lodger->checkTouchVoiceCount(), 0) << kind.name;
        for (const char* ending : {"_icon.png", "_small_icon.png", "_locked_icon.png"})
            EXPECT_TRUE(Files::exists(kind.uiFile + ending)) << kind.name << ending;
        EXPECT_GT(kind.getScore(), 0) << kind.name;
        EXPECT_EQ(kind.decoList.size(), 3) << kind.name;
        for (const HouseResidentDeco& deco : kind.decoList) {
            const HouseObject* thing =
                HouseMgr::instance()->getObject(static_cast<int>(deco.rewards.front().id));
            ASSERT_TRUE(thing) << kind.name;
            const bool hangs = HouseMapLayer::isWallTypeObject(thing);
            EXPECT_TRUE(put(thing->code, hangs ? roomTile(0, 0) : roomTile(3, 3))) << thing->code;
        }
    }
}

TEST_F(HouseResidentTest, StandsBehindWhatIsFurtherDownTheRoomAndOnRugs)
{
    const HouseResident* lodger = enter(750001, roomTile(4, 4));
    const struct
    {
        const char* code;
        Point tile;
        bool hidesHim;
    } cases[] = {{"house_oak_chair", roomTile(5, 4), true},    {"house_oak_chair", roomTile(4, 5), true},
                 {"house_oak_chair", roomTile(3, 4), false},   {"house_oak_chair", roomTile(4, 3), false},
                 {"house_oak_wardrobe", roomTile(4, 5), true}, {"house_oak_wardrobe", roomTile(3, 3), false},
                 {"house_oak_rug", roomTile(4, 4), false},     {"house_oak_rug", roomTile(3, 3), false}};
    frames(1);
    for (const auto& [code, tile, hidesHim] : cases) {
        HouseMapObject* thing = put(code, tile);
        ASSERT_TRUE(thing);
        EXPECT_EQ(thing->z() > lodger->z(), hidesHim) << code << " at " << testing::PrintToString(tile);
        room->removeMapObject(thing);
    }
}

TEST_F(HouseResidentTest, WalksBetweenTheFurnitureAndOutFromUnderIt)
{
    for (int i = 0; i < 9; ++i)
        put("house_oak_chair", roomTile(i, 5 + i % 2));
    put("house_oak_rug", roomTile(2, 2));
    HouseResident* lodger = enter(750002, roomTile(3, 3));
    EXPECT_TRUE(lodger->sayHello(0, true));
    std::set<std::pair<float, float>> visited;
    for (int second = 0; second < 90; ++second) {
        frames(60);
        EXPECT_TRUE(isFree(*lodger));
        const Point tile = lodger->getTilePosition();
        visited.emplace(tile.x, tile.y);
    }
    EXPECT_GT(visited.size(), 6);

    const Point under = lodger->getTilePosition();
    for (int right = -1; right <= 1; ++right)
        for (int left = -1; left <= 1; ++left) {
            const Point steps{static_cast<float>((right - left) >> 1), static_cast<float>(right + left)};
            put("house_oak_dresser", under + steps);
        }
    frames(60 * 30);
    EXPECT_TRUE(isFree(*lodger));
}

TEST_F(HouseResidentTest, AllGreetAtOnceWhenTheRoomIsShown)
{
    HouseResident* lodgers[] = {enter(750001, roomTile(2, 2)), enter(750003, roomTile(6, 6))};
    for (HouseResident* lodger : lodgers)
        lodger->waitsForHello = false;
    room->setAllSayHello();
    frames(40);
    for (const HouseResident* lodger : lodgers)
        EXPECT_EQ(lodger->animationManager()->running(), "idle");
    frames(15);
    for (const HouseResident* lodger : lodgers)
        EXPECT_EQ(lodger->animationManager()->running(), "click");
}

} // namespace
