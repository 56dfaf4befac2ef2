/*
 * Finds things on the farm by names such as "resident:" or "object:" with something after it, and
 * tells where on the screen a finger would meet them. The find functions give null for a name with
 * another prefix, so placeOf() can try them one after the other. lookAt() uses that place to move
 * the map, and bringIntoView() first waits until no resident covers it. Figures walk and the map
 * moves, so places are worked out anew each time and not kept.
 */
#include "host/FarmView.h"

#include "Buildings/WorkerBuilding.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "Map/StandingGuest.h"
#include "Map/StrollingGuest.h"
#include "MapObjects/MapObject.h"
#include "Orders/OrderMgr.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Residents/yard.h"
#include "engine/View.h"
#include "host/Playing.h"
#include "host/VisibleNodes.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace host {
namespace {

constexpr std::string_view kPrefix = "object:";
constexpr std::string_view kVisitorPrefix = "visitor:";
constexpr std::string_view kResidentPrefix = "resident:";
constexpr std::string_view kGuestPrefix = "guest:";
constexpr double kLongestRest = 25;
constexpr Point kChest{0, 20};
constexpr float kEdge = 70; // where the HUD may lie over the farm

Rect screen()
{
    return {View::visibleOrigin(), View::visibleSize()};
}

// A result other than null also means that the stage and its map exist, which placeOf() relies on.
const OrderNpc* visitorsOrder(std::string_view name)
{
    if (!Stage::g_stage || !Stage::g_stage->mapLayer() || !name.starts_with(kVisitorPrefix))
        return nullptr;
    // The last character is the number, counted from 1: "visitor:2" gives the slot after the
    // first.
    return OrderMgr::instance()->npcOrder(OrderMgr::kFirstNpcSlot + name.back() - '1');
}

const Node* findNamed(const Node& tree, std::string_view name)
{
    if (tree.name() == name)
        return &tree;
    for (const Ref<Node>& child : tree.children())
        if (const Node* found = findNamed(*child, name))
            return found;
    return nullptr;
}

// A guest is known by a node of that name anywhere inside him. A hidden guest or one without that
// node gives null, and the search goes on with his siblings.
Actor* findGuestIn(Node& tree, std::string_view name)
{
    if (dynamic_cast<StandingGuest*>(&tree) || dynamic_cast<StrollingGuest*>(&tree))
        return tree.isShown() && findNamed(tree, name) ? static_cast<Actor*>(&tree) : nullptr;
    for (const Ref<Node>& child : tree.children())
        if (Actor* guest = findGuestIn(*child, name))
            return guest;
    return nullptr;
}

std::optional<Point> placeOf(std::string_view name)
{
    if (const MapObject* object = findObject(name))
        return placeOnScreen(*object);
    if (const Resident* resident = findResident(name))
        return placeOnScreen(*resident);
    if (const Actor* guest = findGuest(name))
        return placeOnScreen(*guest);
    if (!visitorsOrder(name))
        return std::nullopt;
    const MapLayer* map = Stage::g_stage->mapLayer();
    // Taken from the point on the map where visitors end up, not from the figure, so there is a
    // place as soon as there is an order.
    return map->getMap()->toWorld(map->getNPCOrderPoint(std::string("npc_order_end") + name.back()) + kChest);
}

/// Of a balloon or the like, which floats where residents walk.
std::optional<Point> placeOnMap(std::string_view name)
{
    const auto seen = findVisible(name);
    const Node* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr;
    // Climbs from the visible node towards the root. Only what hangs on the map counts: the HUD
    // never meets it, and anything that belongs to a resident ends the climb at him.
    for (const Node* node = seen ? seen->node : nullptr; node && !dynamic_cast<const Resident*>(node);
         node = node->parent())
        if (node == map)
            return seen->area.center();
    return std::nullopt;
}

/// With some room around him, for he walks on while the finger comes down.
bool isResidentBefore(std::string_view name)
{
    if (ResidentMgr::instance()->placed().empty())
        return false;
    std::optional<Point> place = placeOf(name);
    if (!place)
        place = placeOnMap(name);
    return place && std::ranges::any_of(ResidentMgr::instance()->placed(), [&](const Resident* resident) {
               // In the resident's own coordinates this runs from -28 to 28 across and from -8 to
               // 50 upwards, or up to 108 when a reward balloon floats above him.
               const Rect covered(-28, -8, 56, resident->hasRewardBalloon() ? 116 : 58);
               // The one being looked for does not stand in his own way.
               return resident != findResident(name) && covered.contains(resident->toLocal(*place));
           });
}

} // namespace

Resident* findResident(std::string_view name)
{
    if (!name.starts_with(kResidentPrefix))
        return nullptr;
    for (const auto& kind : DataMgr::instance()->m_residentInfos)
        if (kind->name == name.substr(kResidentPrefix.size())) {
            Resident* resident = ResidentMgr::instance()->getResidentFromId(kind->residentId);
            // A resident who is hidden or not in the running scene counts as not found, since he
            // cannot be tapped.
            return resident && resident->isRunning() && resident->isShown() ? resident : nullptr;
        }
    return nullptr;
}

Point placeOnScreen(const Resident& resident)
{
    return resident.toWorld(kChest);
}

Actor* findGuest(std::string_view name)
{
    MapLayer* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr;
    return map && name.starts_with(kGuestPrefix) ? findGuestIn(*map, name.substr(kGuestPrefix.size()))
                                                 : nullptr;
}

Point placeOnScreen(const Actor& guest)
{
    return guest.toWorld(kChest);
}

// Null while the visitor is still walking, although placeOf() may already give a place for the
// same name.
NPC* findVisitor(std::string_view name)
{
    const OrderNpc* order = visitorsOrder(name);
    NPC* visitor = order ? order->m_npcActor.get() : nullptr;
    return visitor && visitor->state() == NPC::STANDING ? visitor : nullptr;
}

Point placeOnScreen(const NPC& visitor)
{
    return visitor.toWorld(kChest);
}

MapObject* findObject(std::string_view name)
{
    const MapLayer* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr;
    if (!map || !name.starts_with(kPrefix))
        return nullptr;
    name.remove_prefix(kPrefix.size());
    // A number after '#' picks one of several with the same code: "object:barn#2" is the second
    // barn and "object:barn" the first. If no digits follow the '#', nothing is found.
    const std::string_view code = name.substr(0, name.find('#'));
    std::size_t number = 1;
    if (code != name && std::from_chars(name.begin() + code.size() + 1, name.end(), number).ec != std::errc{})
        return nullptr;

    std::vector<MapObject*> found;
    // Objects without data of their own go by the name of their kind.
    for (MapObject* object : map->getMapObjects())
        if ((object->object() ? object->object()->code : object->kindName()) == code)
            found.push_back(object);
    // One that is not yet placed has no id, and is the youngest.
    std::ranges::sort(found, {}, [](const MapObject* object) {
        // False sorts before true, so ids 7, 0 and 3 come in the order 3, 7, 0. Numbers thus
        // follow the ids, with the unplaced one last.
        return std::pair(object->clientActionId() == 0, object->clientActionId());
    });
    // Numbers start at 1, so 0 and those beyond the last find nothing.
    return number >= 1 && number <= found.size() ? found[number - 1] : nullptr;
}

Point placeOnScreen(const MapObject& object)
{
    const MapLayer* map = object.mapLayer();
    const auto tiles = MapLayer::tileArrayAt(object.tilePos(), object.footprint());
    // Workers stand on its middle, and take the taps there.
    if (const auto* workplace = dynamic_cast<const WorkerBuilding*>(&object);
        workplace && !workplace->workers().empty()) {
        const auto middle = [map](const auto& tile) { return map->centerOfTile(yard::point(tile)); };
        // The tile whose centre is farthest left is tapped instead, away from the workers in the
        // middle.
        const auto left = std::ranges::min(tiles, {}, [&](const auto& tile) { return middle(tile).x; });
        return map->getMap()->toWorld(middle(left));
    }
    Point sum;
    for (const auto& [x, y] : tiles)
        sum += map->centerOfTile({static_cast<float>(x), static_cast<float>(y)});
    // The average of the tile centres: two tiles at x 10 and 30 give 20. The lower bound of 1
    // avoids a division by zero when there are no tiles.
    return map->getMap()->toWorld(sum * (1.f / static_cast<float>(std::max<std::size_t>(tiles.size(), 1))));
}

bool lookAt(std::string_view name)
{
    const auto place = placeOf(name);
    if (!place)
        return false;
    MapLayer* map = Stage::g_stage->mapLayer();
    // Moves the map by the distance from the place to the middle: with the middle at (480, 320)
    // and the place at (700, 300), by (-220, 20). The limit may stop it short near the edge of the
    // farm, so true means that the thing was found, not that it is centred.
    map->setMapPosition(map->getLimitedPos(map->getMapPosition() + screen().center() - *place));
    // Lets the game run a frame with the new position before the caller goes on.
    playing::frame();
    return true;
}

void bringIntoView(std::string_view name)
{
    // After 25 seconds it goes on, even if somebody still stands there.
    if (isResidentBefore(name))
        playing::until([&] { return !isResidentBefore(name); }, kLongestRest);
    const Rect all = screen();
    // On a screen of 960 by 640 that starts at 0, this leaves 70 to 890 across and 70 to 570
    // upwards.
    const Rect middle(all.origin + Point{kEdge, kEdge},
                      {all.size.width - 2 * kEdge, all.size.height - 2 * kEdge});
    // The place is asked for after the wait, because a resident may have walked on meanwhile. If
    // it already lies inside, the map stays where it is.
    if (const auto place = placeOf(name); place && !middle.contains(*place))
        lookAt(name);
}

} // namespace host
