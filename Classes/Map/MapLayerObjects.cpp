// What stands on the map: adding it, finding it again, and saving it. All are children of the map node.
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Growing/FruitTree.h"
#include "Growing/Pasture.h"
#include "Map/MapLayer.h"
#include "Map/TiledMap.h"
#include "MapObjects/MapObject.h"
#include "Mystery/MysteryObject.h"
#include "engine/Clock.h"
#include "engine/Json.h"

#include <algorithm>
#include <iterator>
#include <limits>

namespace {

// Must stay equal to the id of the Field row in the table of kinds.
constexpr int kFieldId = 500001;
// The sign number used when there is none to take over, or when the old one doesn't fit.
constexpr int kFirstSign = 1;

/// The match that is drawn first.
template <class Matches>
MapObject* findObject(const std::vector<MapObject*>& objects, Matches matches)
{
    MapObject* first = nullptr;
    // Needs a full pass, as the list is in order of arrival and not of drawing. With z values 5, 3
    // and 3 the second object wins: an equal z doesn't displace an earlier match.
    for (MapObject* object : objects)
        if (matches(*object) && (!first || object->z() < first->z()))
            first = object;
    return first;
}

// The position is relative to the parent, so the parent converts it. An object given here must
// therefore have one.
Point worldPositionOf(const MapObject* object)
{
    return object ? object->parent()->toWorld(object->position()) : Point();
}

template <class Class>
bool hasKey(const MapObject& object, int key)
{
    // An object of another class gives null here and can't match, whatever its key.
    const auto* mystery = dynamic_cast<const Class*>(&object);
    return mystery && mystery->key == key;
}

void putInHand(MapObject& object, Point tile, MapLayer::AfterMove afterMove)
{
    // Fields lie either way round, so that many of them make no pattern.
    const bool flipped = object.objectId() == kFieldId && (Random::next() & 1) != 0;
    object.setTilePos(static_cast<int>(tile.x), static_cast<int>(tile.y));
    object.setActionAfterMove(std::move(afterMove));
    object.setFlip(flipped);
    object.setMovable();
    object.setSelected(true);
}

// Gives a new sign the number and the flip of the placed one. Without an old sign it starts at the
// first number and its flip is left alone.
void takeOverSign(MapObject& sign, const MapObject* old)
{
    if (!old) {
        sign.setSignId(kFirstSign);
        return;
    }
    const int signId = old->object()->signId;
    const SignInfo* signs = DataMgr::instance()->getSignObjectInfo(sign.objectId());
    // Sign numbers count from 1, and the new kind may have fewer images than the old. With three
    // images, number 3 is kept and number 4 falls back to 1. If the kind has no sign data, the
    // number is kept unchecked.
    sign.setSignId(signs && std::ssize(signs->images) < signId ? kFirstSign : signId);
    sign.setFlip(old->isFlipped());
}

// A maker with one item done and another in work matches both FINISHED and REGISTERED. Any other
// status value asks for an idle maker, with neither.
bool isInStatus(MapObject& maker, int status)
{
    if (status == ObjectItem::FINISHED)
        return maker.getCompletedItem();
    if (status == ObjectItem::REGISTERED)
        return maker.getMakingItem();
    return !maker.getCompletedItem() && !maker.getMakingItem();
}

// A null node means that nothing was found, and the position then has no meaning.
struct Maker
{
    Node* node = nullptr;
    Point position; ///< on the map
};

/// With orEmptyPasture, the place where such an animal would live will do too.
Maker findMaker(const TiledMap& map, int itemId, int status, bool orEmptyPasture)
{
    // The way leads from the item to the kind that makes it, and from there to an object of that
    // kind on the map.
    const Item* item = DataMgr::instance()->getItem(itemId);
    const Object* kind = item ? DataMgr::instance()->getObject(item->makeObjectId) : nullptr;
    for (const Ref<Node>& child : map.children()) {
        // For an unknown item or kind, object stays null for every child. The pasture below is
        // then null too, so kind is never read, and the search ends as not found.
        auto* object = kind ? dynamic_cast<MapObject*>(child.get()) : nullptr;
        if (object && object->objectId() == kind->id && isInStatus(*object, status))
            return {object, object->position()};
        const auto* pasture = dynamic_cast<Pasture*>(object);
        if (!pasture)
            continue;
        // Animals are looked up through their pasture, and their position is relative to it. A
        // pasture at (100, 50) with an animal at (10, 5) gives (110, 55).
        if (Node* animal = pasture->findAnimal(kind->id, status))
            return {animal, pasture->position() + animal->position()};
        // The status isn't asked here, since there is no animal to have one. One animal in the
        // pasture, even in another status, rules this answer out.
        if (orEmptyPasture && pasture->objectId() == kind->parentObjectId && !pasture->hasAnimals())
            return {object, pasture->position()};
    }
    ScreenLog::instance()->trace("MapLayer::getObjectPosFromItem failture.");
    return {};
}

} // namespace

// --- Adding and removing -----------------------------------------------------------------------------------

MapObject* MapLayer::addMapObject(bool moveMode, Object* kind, Point screen, AfterMove afterMove)
{
    MapObject* object = addMapObject(kind);
    if (!object)
        return nullptr;
    // Outside move mode neither the screen point nor afterMove is used, and the object is still on
    // no tile.
    if (moveMode)
        putInHand(*object, tileUnder(convertToMapSpace(screen)), std::move(afterMove));
    // Has to follow putInHand, which sets the flip of anything but a field to false. The other way
    // round, the old sign's flip would be lost.
    if (object->isSignDecoration())
        takeOverSign(*object, getOldSignObject());
    return object;
}

MapObject* MapLayer::addMapObjectByTilePos(Object* kind, Point tile, AfterMove afterMove)
{
    // Takes the tile as it is given, and leaves a sign with the number it has.
    MapObject* object = addMapObject(kind);
    if (object)
        putInHand(*object, tile, std::move(afterMove));
    return object;
}

void MapLayer::replaceChild(MapObject* oldObject, MapObject* newObject)
{
    if (!m_map || m_map->children().empty())
        return logAssert("m_map is NULL or has no children.");
    // Checked before anything changes, so a wrong call leaves both the map and the stage's focus
    // as they were.
    if (!oldObject || oldObject->parent() != m_map)
        return logAssert("mapObject is not a child.");
    // The focus moves to the new object while the old one is still on the map.
    if (Stage::g_stage)
        Stage::g_stage->replaceFocusedLayer(oldObject, newObject);
    m_map->addChild(newObject);
    removeObject(oldObject);
}

void MapLayer::removeMapObject(MapObject* object)
{
    // Lists and slots aren't touched here: onLeft does that for an object that leaves the map.
    removeObject(object);
}

void MapLayer::removeMapExpandFromList(MapObject* plot)
{
    // The plot itself stays on the map. A plot that isn't in the list is no error, so onLeft can
    // call this for every object.
    std::erase(m_mapExpandList, plot);
}

void MapLayer::removeAllObject()
{
    // Uses heldChildren() because removeObject changes the map's children during the loop. Tile
    // layers are the ground and stay.
    for (const Ref<Node>& child : m_map->heldChildren())
        if (!dynamic_cast<TileLayer*>(child.get())) {
            child->removeAllChildren();
            removeObject(child);
        }
}

void MapLayer::onArrived(Node* node)
{
    // Other nodes, such as tile layers, may arrive too; only map objects are listed.
    if (auto* object = dynamic_cast<MapObject*>(node))
        m_objects.push_back(object);
}

// Undoes the bookkeeping of addMapObject and onArrived. A new slot or list of objects must be
// added here as well, or it would keep a pointer to an object that is gone.
void MapLayer::onLeft(Node* node)
{
    auto* object = dynamic_cast<MapObject*>(node);
    if (!object)
        return;
    std::erase(m_objects, object);
    for (MapObject** slot : {&m_house, &m_fisher, &m_tsuriEntrance, &m_silo, &m_barn, &m_roulette,
                             &m_billboardEvent, &m_residentList})
        if (*slot == object)
            *slot = nullptr;
    std::erase(m_fieldList, object);
    removeMapExpandFromList(object);
    // Comes last, when no list or slot names the object any more.
    makeTerrain();
}

// --- Saving ------------------------------------------------------------------------------------------------

void MapLayer::serialize(Json::Value& out) const
{
    // Writes an empty array for a farm without objects, and replaces any list that was already in
    // out.
    Json::Value& records = out["map_objects"] = Json::arrayValue;
    for (const Ref<Node>& child : m_map->children())
        if (auto* object = dynamic_cast<MapObject*>(child.get()))
            object->serialize(records.append(Json::Value()));
}

void MapLayer::deserialize(const Json::Value& in)
{
    // Adds to what already stands on the map and clears nothing first. A record that can't be made
    // into an object is reported and skipped, and the rest are still read.
    for (const Json::Value& record : json::list(in, "map_objects")) {
        if (MapObject* object =
                addMapObject(DataMgr::instance()->getObject(json::number(record, "object_id"))))
            object->deserialize(record);
        else
            logAssert("deserialize failure!");
    }
    // Once for the whole farm, after the last object has its saved state, and not for each object.
    makeTerrain();
}

// --- Finding -----------------------------------------------------------------------------------------------

const std::vector<MapObject*>& MapLayer::getMapObjects() const
{
    return m_objects;
}

MapObject* MapLayer::getMapObject(std::int64_t clientActionId) const
{
    return findObject(m_objects,
                      [&](const MapObject& object) { return object.clientActionId() == clientActionId; });
}

MapObject* MapLayer::getMapObject(Point tile) const
{
    return findObject(m_objects, [&](const MapObject& object) { return object.tilePos() == tile; });
}

MapObject* MapLayer::getMapObjectByObjectId(int objectId) const
{
    return findObject(m_objects, [&](const MapObject& object) {
        // An object without a kind record is passed over, as there is no id to compare.
        return object.object() && object.object()->id == objectId;
    });
}

bool MapLayer::getObjectNode(int objectId, Node*& out) const
{
    MapObject* object = getMapObjectByObjectId(objectId);
    // Without a match, out keeps the value that the caller gave it.
    if (object)
        out = object;
    return object;
}

MapObject* MapLayer::getOldSignObject() const
{
    return findObject(m_objects, [this](const MapObject& object) {
        // The id alone doesn't decide: the object must be a sign decoration as well.
        return object.clientActionId() == m_signClientActionId && object.isSignDecoration();
    });
}

void MapLayer::clearSignObjectClientActiondId()
{
    m_signClientActionId = 1;
}

// The object to start from must not be null, and is itself left out. Idle fields don't count: with
// an idle field at 80 and growing ones at 120 and 200, the answer is the one at 120. At equal
// distance the field added first wins, and without a growing field the result is null.
MapObject* MapLayer::getNearGrowingField(const MapObject* from) const
{
    MapObject* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (MapObject* field : m_fieldList) {
        const float distance = from->position().distanceTo(field->position());
        if (field != from && distance < least && field->getMakingItem()) {
            nearest = field;
            least = distance;
        }
    }
    return nearest;
}

bool MapLayer::existHelpRequestedTree() const
{
    return std::ranges::any_of(m_objects, [](const MapObject* object) {
        const auto* tree = dynamic_cast<const FruitTree*>(object);
        return tree && tree->isWaitingForHelp();
    });
}

bool MapLayer::getObjectNodeFromItem(int itemId, int status, Node*& out) const
{
    // An empty pasture is no answer here, because the caller wants the maker itself and not its
    // place.
    const Maker maker = findMaker(*m_map, itemId, status, false);
    if (maker.node)
        out = maker.node;
    return maker.node;
}

bool MapLayer::getObjectPosFromItem(int itemId, int status, Point& out) const
{
    // Here an empty pasture will do, so a position can be found for an item for which
    // getObjectNodeFromItem finds nothing.
    const Maker maker = findMaker(*m_map, itemId, status, true);
    if (maker.node)
        out = maker.position;
    return maker.node;
}

Point MapLayer::getMysteryBoxPos() const
{
    return worldPositionOf(
        findObject(m_objects, [](const MapObject& object) { return object.is(MapObjectKind::MysteryBox); }));
}

Point MapLayer::getMassOrderBonusPos() const
{
    return worldPositionOf(findObject(
        m_objects, [](const MapObject& object) { return object.is(MapObjectKind::MassOrderBonus); }));
}

Point MapLayer::getMysteryObjectPos(int mysteryId) const
{
    return worldPositionOf(findObject(
        m_objects, [&](const MapObject& object) { return hasKey<MysteryObject>(object, mysteryId); }));
}

Point MapLayer::getMysteryPayObjectPos(int mysteryId) const
{
    return worldPositionOf(findObject(
        m_objects, [&](const MapObject& object) { return hasKey<MysteryPayObject>(object, mysteryId); }));
}

// --- Places on the layer -----------------------------------------------------------------------------------

Point MapLayer::getObjectPosOnLayer(MapObject* object) const
{
    return convertMapPosToLayerPos(object->position());
}

Point MapLayer::getObjectUiPosOnLayer(MapObject* object) const
{
    // The anchor's position is relative to the object, so the two are added in the map's space
    // before the conversion. An object at (200, 100) with its anchor at (0, 60) gives (200, 160);
    // without an anchor its own position is used.
    const Node* anchor = object->getUiPosNode();
    return convertMapPosToLayerPos(object->position() + (anchor ? anchor->position() : Point()));
}
