// The farm's map under a camera: one finger moves it, two fingers zoom it. What stands on it answers a touch,
// and two neighbours walk along the road.
#include "engine/Device.h"
#include "engine/Picture.h"
#include "engine/Player.h"
#include "engine/Sound.h"
#include "engine/TileMap.h"
#include "engine/View.h"
#include "gallery/Page.h"

#include <algorithm>
#include <vector>

namespace gallery {

using namespace engine;

namespace {

constexpr float kFarthest = 0.45f;
constexpr float kNearest = 1.6f;
constexpr Size kRim{32, 16};        // the outermost tiles stand out like teeth
// The tile that stands in the middle of the view at first, as far as the edges of the map allow.
constexpr Point kFirstView{20, 60}; // tile
constexpr float kFirstZoom = 0.7f;

struct Thing
{
    const char* file;
    int x, y; ///< tile
};

constexpr Thing kThings[] = {
    {"map_tree_04", 22, 48},  {"silo", 18, 50},        {"coffee_shop", 20, 54},  {"leafy_tree_m", 25, 54},
    {"bakery", 17, 59},       {"flower_shop", 23, 59}, {"leafy_tree_s", 15, 60}, {"house", 20, 65},
    {"leafy_tree_m", 25, 63}, {"mailbox", 22, 71},     {"billboard", 17, 66},    {"tea_shop", 24, 86},
};

constexpr Point kRoad[] = {{15, 63}, {20, 74}, {26, 62}}; // tiles
constexpr float kWalkSpeed = 28;                          // points a second

// The class table is empty, so unknown classes are allowed, or a part that names one could not be
// read.
Ref<Node> readPart(const char* file)
{
    return UIFile::read(file, ClassTable().allowUnknown());
}

// Searches depth first and gives the first picture below the node, or null. The node itself is not
// looked at.
const Picture* findPicture(const Node& node)
{
    for (const auto& child : node.children()) {
        if (const auto* picture = dynamic_cast<const Picture*>(child.get()))
            return picture;
        if (const Picture* deeper = findPicture(*child))
            return deeper;
    }
    return nullptr;
}

// The map is a child of the "map" node, and things and walkers are children of the map, so they
// move and scale along with it. Its position is set only through look(), which keeps it within
// bounds.
class LittleFarm : public Page
{
public:
    void onUILoaded() override
    {
        Page::onUILoaded();
        m_map = TileMap::load(View::pixelFactor() == 2 ? "map_003.tmx" : "map_003_sd.tmx");
        if (!m_map)
            return;
        m_place->addChild(m_map);
        for (const Thing& thing : kThings)
            place(thing);
        sendWalking("nils", 0);
        sendWalking("lotte", 2);
        // The scale is set before look(), which reads it to work out the limits.
        m_map->setScale(kFirstZoom);
        // The middle of the view less the scaled place of the tile is where the map must stand for
        // that tile to be in the middle.
        look(Point{m_place->size().width, m_place->size().height} / 2 - onMap(kFirstView) * kFirstZoom);
    }
    bool onTouchBegan(Touch* touch, TouchEvent*) override
    {
        touches().add(touch);
        return true;
    }
    void onTouchMoved(Touch* touch, TouchEvent*) override
    {
        if (touches().count() == 1)
            return look(m_map->position() + touch->delta());
        const Touch* other = touches().first() == touch ? touches().second() : touches().first();
        // Only the finger that moved has an earlier place to compare; the other counts where it is
        // now. When both move, each sends its own call and the factors multiply.
        const float before = touch->previousLocation().distanceTo(other->location());
        const float now = touch->location().distanceTo(other->location());
        // At least 1, so that fingers on the same spot cause no division by zero.
        zoom(now / std::max(before, 1.f), (touch->location() + other->location()) / 2);
    }
    void onTouchEnded(Touch* touch, TouchEvent*) override
    {
        touches().remove(touch);
        // A finger that ends near where it began counts as a tap, even though the map may have
        // followed it a little.
        if (touch->startLocation().distanceTo(touch->location()) < Device::tapLimit())
            tap(touch->location());
    }

private:
    Point onMap(Point tile) const
    {
        return m_map->tilePosition(static_cast<int>(tile.x), static_cast<int>(tile.y));
    }
    void place(const Thing& thing)
    {
        const Ref<Node> node = readPart(thing.file);
        if (!node)
            return;
        node->setName(thing.file);
        node->setPosition(m_map->tilePosition(thing.x, thing.y));
        m_map->addChild(node, thing.y); // what stands further down is in front
        m_things.push_back(node);
    }
    void sendWalking(const char* name, int from)
    {
        const Ref<Node> walker = readPart(name);
        if (!walker)
            return;
        std::vector<Action> way;
        Point place = onMap(kRoad[from]);
        walker->setPosition(place);
        // From 0 the corners are 1, 2, 1, 0 and from 2 they are 1, 0, 1, 2: along the road and
        // back to the start, so the walk can repeat without a jump.
        for (const int corner : {1, 2 - from, 1, from}) {
            // Distance over speed gives the same pace on legs of different length: 140 points take
            // 5 seconds.
            way.push_back(moveTo(place.distanceTo(onMap(kRoad[corner])) / kWalkSpeed, onMap(kRoad[corner])));
            place = onMap(kRoad[corner]);
        }
        // The row count is higher than the row of a tile on the map, so walkers are drawn in front
        // of the things.
        m_map->addChild(walker, m_map->rows());
        Player::of(walker)->run("walk");
        walker->run(forever(sequence(way)));
    }
    void tap(Point at)
    {
        // Goes backwards, so things placed later are asked first. Only the first one hit answers.
        for (auto thing = m_things.rbegin(); thing != m_things.rend(); ++thing) {
            const Picture* picture = findPicture(**thing);
            if (!picture || !picture->hitsPixel(at))
                continue;
            Effects::play((*thing)->name() + "_touch.mp3");
            Player::of(*thing)->run("click");
            return;
        }
    }

    /// The map always fills the view.
    void look(Point position)
    {
        const float scale = m_map->scale();
        const Size view = m_place->size();
        const Size map{m_map->size().width * scale, m_map->size().height * scale};
        const Size rim{kRim.width * scale, kRim.height * scale};
        // With a view 568 wide, a scaled map of 2000 and a rim of 32, x stays between -1400 and
        // -32. std::clamp() needs the lower limit first, so even at kFarthest the map without its
        // rims must be no smaller than the view.
        m_map->setPosition(std::clamp(position.x, view.width - map.width + rim.width, -rim.width),
                           std::clamp(position.y, view.height - map.height + rim.height, -rim.height));
    }
    void zoom(float factor, Point fixed)
    {
        const Point inView = m_place->toLocal(fixed);
        // Taken before the scale changes, as the same point of the map is to be under the fingers
        // afterwards.
        const Point inMap = m_map->toLocal(fixed);
        m_map->setScale(std::clamp(m_map->scale() * factor, kFarthest, kNearest));
        // With 300 in the view, 500 in the map and a new scale of 0.8 the map goes to -100, and
        // -100 + 500 * 0.8 is 300 again. Near an edge look() may still shift it.
        look(inView - inMap * m_map->scale());
    }

    Named<Node> m_place{this, "map"};
    Ref<TileMap> m_map;
    std::vector<Ref<Node>> m_things;
};

} // namespace

void addLittleFarm(ClassTable& classes)
{
    classes.add<LittleFarm>("LittleFarm");
}

} // namespace gallery
