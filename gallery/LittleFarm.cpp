// A tile map under a camera: one finger moves it, two fingers zoom it, and what stands on it can be touched.
#include "engine/Device.h"
#include "engine/Picture.h"
#include "engine/Sound.h"
#include "engine/TileMap.h"
#include "engine/View.h"
#include "gallery/Page.h"

#include <algorithm>

namespace gallery {

using namespace engine;

namespace {

constexpr float kNearest = 1.6f;
constexpr float kBouncy = 1.12f;

struct Thing
{
    const char* picture;
    int x, y; ///< the tile of its lowest corner
};

constexpr Thing kThings[] = {
    {"barn", 4, 9},   {"mill_tower", 8, 6}, {"tree", 2, 6},   {"tree", 1, 13},  {"tree", 10, 5},
    {"tree", 10, 16}, {"tree", 7, 20},      {"sheep", 8, 15}, {"sheep", 9, 17}, {"sheep", 7, 17},
};

class LittleFarm : public Page, public LoadedListener
{
public:
    void onUIFileLoaded(Node*) override
    {
        m_map = TileMap::load("little_farm.tmx");
        if (!m_map)
            return;
        m_place->addChild(m_map);
        for (const Thing& thing : kThings)
            place(thing);
        const Size view = m_place->size();
        m_map->setScale(std::max(1.f, leastScale()));
        look({view.width / 2 - m_map->size().width * m_map->scale() / 2,
              view.height / 2 - m_map->size().height * m_map->scale() / 2});
    }
    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override
    {
        return Page::onAssignUIFileMember(target, name, node) || assignMember(name, node, {{"map", m_place}});
    }

    bool onTouchBegan(Touch* touch, TouchEvent*) override
    {
        touches().add(touch);
        return true;
    }
    void onTouchMoved(Touch* touch, TouchEvent*) override
    {
        if (!m_map)
            return;
        if (touches().count() < 2)
            return look(m_map->position() + touch->delta());
        const Touch* other = touches().first() == touch ? touches().second() : touches().first();
        zoom(touch->location().distanceTo(other->location()) /
                 std::max(1.f, touch->previousLocation().distanceTo(other->location())),
             (touch->location() + other->location()) / 2);
    }
    void onTouchEnded(Touch* touch, TouchEvent*) override
    {
        touches().remove(touch);
        if (touch->startLocation().distanceTo(touch->location()) < Device::tapLimit())
            touchThing(touch->location());
    }

private:
    void place(const Thing& thing)
    {
        const auto picture = make<Picture>(std::string(thing.picture) + ".png");
        picture->setName(thing.picture);
        picture->setAnchor({0.5f, 0});
        const float tileWidth = m_map->tileSize().width / static_cast<float>(View::pixelFactor());
        picture->setPosition(m_map->tilePosition(thing.x, thing.y) + Point{tileWidth / 2, 0});
        m_map->addChild(picture, thing.y); // what stands further down is in front
        m_things.push_back(picture);
    }
    void touchThing(Point at)
    {
        for (auto thing = m_things.rbegin(); thing != m_things.rend(); ++thing) {
            if (!(*thing)->hitsPixel(at) || (*thing)->hasActions())
                continue;
            Effects::play("object_touch.mp3");
            (*thing)->run(
                sequence({scaleTo(0.08f, kBouncy, 2 - kBouncy), ease(Ease::ElasticOut, scaleTo(0.5f, 1))}));
            return;
        }
    }
    float leastScale() const
    {
        const Size view = m_place->size();
        return std::max(view.width / m_map->size().width, view.height / m_map->size().height);
    }
    /// The map always fills the view.
    void look(Point position)
    {
        const Size view = m_place->size();
        const Size map{m_map->size().width * m_map->scale(), m_map->size().height * m_map->scale()};
        m_map->setPosition(std::clamp(position.x, view.width - map.width, 0.f),
                           std::clamp(position.y, view.height - map.height, 0.f));
    }
    void zoom(float factor, Point fixed)
    {
        const Point inView = m_place->toLocal(fixed);
        const Point inMap = m_map->toLocal(fixed);
        m_map->setScale(std::clamp(m_map->scale() * factor, leastScale(), kNearest));
        look(inView - inMap * m_map->scale());
    }

    Ref<Node> m_place;
    Ref<TileMap> m_map;
    std::vector<Ref<Picture>> m_things;
};

} // namespace

void addLittleFarm(ClassTable& classes)
{
    classes.add<LittleFarm>("LittleFarm");
}

} // namespace gallery
