// A room: things come and go, and are found again.
#include "Base/ScreenLog.h"
#include "House/Rooms/HouseBuildingTileDeco.h"
#include "House/Rooms/HouseDecoration.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseWall.h"
#include "House/Rooms/HouseWallDeco.h"
#include "Map/TiledMap.h"
#include "engine/Json.h"

#include <algorithm>
#include <set>

namespace {

// serialize writes under this key, and HouseMapMgr::initMap reads the same one from the server's
// reply.
constexpr char kRecords[] = "house_map_static_object_list";

// Gives each kind's loader the same signature, so that the table below can hold them all as plain
// function pointers.
template <class Kind>
Ref<HouseMapObject> load(const std::string& file)
{
    return HouseMapObject::load<Kind>("map_deco", file);
}

// Picks the class for a kind by its type string. A new type needs a row here, or makeObject
// asserts and returns null for it.
constexpr struct
{
    std::string_view type;
    Ref<HouseMapObject> (*load)(const std::string& file);
} kKinds[] = {
    {"HOUSE_TILE", load<HouseFloor>},           {"HOUSE_WALL", load<HouseWall>},
    {"HOUSE_TILE_DECO", load<HouseDecoration>}, {"HOUSE_WALL_DECO", load<HouseWallDeco>},
    {"HOUSE_RUG_DECO", load<HouseRugDeco>},     {"HOUSE_BUILDING_TILE_DECO", load<HouseBuildingTileDeco>},
};

/// Floors and walls lie in many pieces, which count as one.
template <class Counts>
int countObjects(const std::vector<HouseMapObject*>& objects, Counts counts)
{
    // A thing without a kind is skipped. Other things count one by one, while a floor or wall
    // counts once for each object id: twenty pieces of one floor and two chairs make 3. The insert
    // stands last in the condition, so an id is noted only once its kind has passed the filter.
    int count = 0;
    std::set<int> surfaces;
    for (const HouseMapObject* object : objects)
        if (object->object() && counts(*object->object()) &&
            (!object->object()->isFloorOrWall() || surfaces.insert(object->objectId()).second))
            ++count;
    return count;
}

} // namespace

// --- Adding and removing -----------------------------------------------------------------------------------

Ref<HouseMapObject> HouseMapLayer::makeObject(const HouseObject* kind)
{
    if (!kind) {
        logError("addMapObject : Non existing object.");
        return nullptr;
    }
    // A type that is not in the table and a file that cannot be loaded both end as a null object,
    // and the check below handles them alike.
    const auto found = std::ranges::find(kKinds, kind->type, [](const auto& entry) { return entry.type; });
    const Ref<HouseMapObject> object =
        found == std::end(kKinds) ? nullptr : found->load(kind->uiFile + ".json");
    if (!object) {
        logAssert("HouseMapObject creation failure.");
        return nullptr;
    }
    // The room comes first and brings its house id along, then the kind brings its layer. Both are
    // needed before the thing can be asked whether it fits.
    object->setHouseMapLayer(this);
    object->setObject(kind);
    return object;
}

HouseMapObject* HouseMapLayer::addMapObject(const HouseObject* kind)
{
    const Ref<HouseMapObject> object = makeObject(kind);
    // The map holds the thing from here on, so the plain pointer returned stays valid as long as
    // it is a child there. It enters m_objects through onArrived and not here.
    if (object)
        m_map->addChild(object);
    return object;
}

// Without moveMode the point and the action are ignored, and the caller has to give the thing its
// place.
HouseMapObject* HouseMapLayer::addMapObject(bool moveMode, const HouseObject* kind, Point screen,
                                            AfterMove afterMove)
{
    HouseMapObject* object = addMapObject(kind);
    if (!object || !moveMode)
        return object;
    const Point place = convertToMapSpace(screen);
    // What hangs on a wall looks for its own spot near the point. Everything else takes the tile
    // under it, even if that one is occupied; whether it fits is not asked here.
    if (auto* hanging = dynamic_cast<HouseWallDeco*>(object)) {
        hanging->hangNear(place);
    } else {
        const Point tile = tileUnder(place);
        object->setTilePos(static_cast<int>(tile.x), static_cast<int>(tile.y));
    }
    object->setActionAfterMove(std::move(afterMove));
    object->setMovable();
    object->setSelected(true);
    return object;
}

void HouseMapLayer::removeMapObject(HouseMapObject* object)
{
    removeObject(object);
}

void HouseMapLayer::removeAllObject()
{
    // The tile layers belong to the map itself and stay. Every other child goes, and loses its own
    // children first.
    for (const Ref<Node>& child : m_map->heldChildren())
        if (!dynamic_cast<TileLayer*>(child.get())) {
            child->removeAllChildren();
            removeObject(child);
        }
    // The surfaces have gone with the rest, and a later deserialize must not hand ids to them.
    m_floor = nullptr;
    m_wall = nullptr;
}

void HouseMapLayer::onArrived(Node* node)
{
    // Other nodes arrive here too and are passed over, so m_objects never gets a null entry.
    if (auto* object = dynamic_cast<HouseMapObject*>(node))
        m_objects.push_back(object);
}

void HouseMapLayer::onLeft(Node* node)
{
    // For any other node the cast gives null, which is never in the list. Nothing is erased then,
    // and the terrain is not built again for nothing.
    if (std::erase(m_objects, dynamic_cast<HouseMapObject*>(node)) > 0)
        makeTerrain();
}

// --- The list of things that the server keeps --------------------------------------------------------------

void HouseMapLayer::serialize(Json::Value& out) const
{
    // Each record is appended empty and filled in place. A room without things adds no key to the
    // output at all.
    for (const HouseMapObject* object : m_objects)
        object->serialize(out[kRecords].append(Json::Value()), false);
}

void HouseMapLayer::deserialize(const Json::Value& list)
{
    // The list may hold the things of several houses, as initMap passes the whole of it to each
    // room. Records of another house, or of an unknown kind, are skipped.
    for (const Json::Value& record : list) {
        const HouseObject* kind = HouseMgr::instance()->getObject(json::number(record, "object_id"));
        if (json::number(record, "house_id") != m_houseId || !kind)
            continue;
        if (kind->isFloorOrWall()) { // its pieces lie there already
            if (const Ref<HouseMapObject>& surface = isFloor(kind) ? m_floor : m_wall)
                surface->setClientActionId(json::integer(record, "client_action_id"));
            continue;
        }
        // The thing must be in the room before it reads its record, and is taken out again if the
        // record turns out to be unusable.
        HouseMapObject* object = addMapObject(kind);
        if (!object)
            logAssert("deserialize failure!");
        else if (!object->deserialize(record))
            removeMapObject(object);
    }
    // Built once at the end, when all the things have their tiles.
    makeTerrain();
}

// --- Finding -----------------------------------------------------------------------------------------------

HouseMapObject* HouseMapLayer::getMapObject(std::int64_t clientActionId) const
{
    const auto found = std::ranges::find(m_objects, clientActionId, &HouseMapObject::clientActionId);
    return found != m_objects.end() ? *found : nullptr;
}

bool HouseMapLayer::getObjectNode(int objectId, HouseMapObject*& out) const
{
    // If several things share the id, the one that arrived first is found. On failure the caller's
    // pointer is left as it was.
    const auto found = std::ranges::find(m_objects, objectId, &HouseMapObject::objectId);
    if (found == m_objects.end())
        return false;
    out = *found;
    return true;
}

int HouseMapLayer::getMapObjectCount(const std::string& type) const
{
    return countObjects(m_objects, [&](const HouseObject& kind) { return kind.type == type; });
}

int HouseMapLayer::getMapObjectCount(int setId) const
{
    return countObjects(m_objects, [=](const HouseObject& kind) { return kind.decoSetId == setId; });
}
