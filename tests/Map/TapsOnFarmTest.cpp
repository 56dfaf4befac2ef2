// Whether a tap opens what one sees there, on the farms with which players begin.
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Map/Actor.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "MapObjects/ObjectBalloon.h"
#include "MiniEvents/Roulette.h"
#include "Toolkit/NodeUtil.h"
#include "engine/Texture.h"
#include "engine/Touch.h"
#include "host/VisibleNodes.h"
#include "tests/FarmTest.h"

#include <cstdlib>
#include <set>

namespace {

using Kind = MapObjectKind;

/// Of all that is seen of a thing. A tenth is left for what no finger aims at: the rim of its ground, the tip
/// of a flag, the heads of animals at their back fence.
constexpr float kLeastShare = 0.9f;
constexpr int kStep = 3;         // points between two taps
constexpr int kClearChange = 48; // of a colour; a shadow changes it less
constexpr int kFewestPictures = 20;

bool isOpened(const MapObject& object)
{
    return object.object() && object.topNode() && !object.is(Kind::Decoration) && !object.is(Kind::MapDeco) &&
           !object.is(Kind::Obstacle);
}

bool isClearlyOther(Color one, Color other)
{
    return std::max({std::abs(one.r - other.r), std::abs(one.g - other.g), std::abs(one.b - other.b)}) >
           kClearChange;
}

/// Where the screen changes when the thing is not drawn.
std::vector<Point> whereSeen(MapObject& object)
{
    // What is not built yet has another picture beside its own.
    Node* picture = object.topNode()->isVisible() ? object.topNode() : &object;
    const Image with = host::playing::picture();
    picture->Node::setVisible(false); // unnoticed by the thing
    const Image without = host::playing::picture();
    picture->Node::setVisible(true);

    std::vector<Point> places;
    for (int y = 0; y < with.height; y += kStep)
        for (int x = 0; x < with.width; x += kStep)
            if (isClearlyOther(with.at(x, y), without.at(x, y)))
                places.push_back(
                    View::fromFrame({static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f}));
    return places;
}

LayerTouch* whoAnswers(Point at)
{
    const Ref<Touch> finger = make<Touch>(0, at);
    Stage::g_stage->onTouchBegan(finger, nullptr);
    LayerTouch* layer = Stage::g_stage->focusedLayer();
    Stage::g_stage->onTouchCancelled(finger, nullptr);
    return layer;
}

class TapsOnFarmTest : public FarmTest
{
protected:
    /// Also of what only appears at a later level.
    void expectThatWhatIsSeenAnswers()
    {
        MapLayer* map = Stage::g_stage->mapLayer();
        std::vector<MapObject*> opened = map->getMapObjects();
        std::erase_if(opened, [](const MapObject* object) { return !isOpened(*object); });
        EXPECT_GE(std::ssize(opened), kFewestPictures);
        for (MapObject* object : opened)
            object->setVisible(true);
        play("pinch 4\n wait 2");
        for (MapObject* object : opened)
            expectAnswer(*object);
    }

private:
    static void expectAnswer(MapObject& object)
    {
        MapLayer* map = object.mapLayer();
        map->centerToNode(object.toWorld({}), {}, 0, 0);
        int seen = 0, answered = 0;
        std::map<std::string, int> others;
        for (const Point place : whereSeen(object)) {
            LayerTouch* layer = whoAnswers(place);
            if (dynamic_cast<Actor*>(layer))
                continue; // who walks by will walk on
            const auto* other = dynamic_cast<MapObject*>(layer);
            // A swipe takes a whole row of fields.
            const bool isAsGood = other && other->is(Kind::Field) && object.is(Kind::Field);
            ++seen;
            if (other == &object || isAsGood)
                ++answered;
            else
                ++others[other ? other->object()->code : "the map"];
        }
        EXPECT_GT(seen, 0) << object.object()->code;
        EXPECT_GE(static_cast<float>(answered), kLeastShare * static_cast<float>(seen))
            << object.object()->code << " at " << object.tilePos().x << ", " << object.tilePos().y
            << " loses taps to " << testing::PrintToString(others) << " of " << seen;
    }
};

TEST_F(TapsOnFarmTest, WhatIsSeenAnswersRightAfterTheLessons)
{
    play("farm new\n follow visitor:1 600\n wait 2");
    expectThatWhatIsSeenAnswers();
}

TEST_F(TapsOnFarmTest, WhatIsSeenAnswersOnASettledFarm)
{
    enterFarm();
    expectThatWhatIsSeenAnswers();
}

std::vector<Ref<ObjectBalloon>> shownBalloons(const Node& tree)
{
    std::vector<Ref<ObjectBalloon>> found;
    for (const Ref<Node>& child : tree.children())
        if (const Ref balloon = dynamic_cast<ObjectBalloon*>(child.get()); balloon && balloon->isShown())
            found.push_back(balloon);
        else
            std::ranges::copy(shownBalloons(*child), std::back_inserter(found));
    return found;
}

TEST_F(TapsOnFarmTest, ABalloonAnswersForWhomItHangsOver)
{
    phone.setFirstFarm("grown");
    phone.setEvents("ORDER_COUNT,SECRET_SHOP,EVENT_BUILDING,USER_CURRENCY_PUZZLE");
    enterFarm();
    MapLayer* map = Stage::g_stage->mapLayer();
    dynamic_cast<Roulette*>(map->m_roulette)->hideNotice(); // its advert takes no taps
    wait(1);
    const auto balloons = shownBalloons(*map);
    wait(0.5); // they have opened
    std::set<std::string> callers;
    for (ObjectBalloon* balloon : balloons) {
        const Node* icon = NodeUtil::getNamedNode(balloon, "icon", nullptr);
        const Point middle{icon->size().width / 2, icon->size().height / 2};
        map->centerToNode(icon->toWorld(middle), {}, 0, 0);
        const LayerTouch* caller = whoAnswers(icon->toWorld(middle));
        EXPECT_TRUE(caller != map && host::isWithin(*balloon, caller)) << className(*balloon->parent());
        callers.insert(className(*caller));
    }
    for (const char* caller : {"EventBoardNPC", "EventBuilding", "House", "PuzzleEventObject",
                               "SecretShopNPC", "TsuriEntranceNPC"})
        EXPECT_TRUE(callers.contains(caller)) << caller;
}

} // namespace
