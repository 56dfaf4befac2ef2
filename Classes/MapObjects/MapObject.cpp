/*
 * The common ground of all that stands on the map: its kind, its records for the server and its
 * place. setObject() and setMapLayer() supply the kind and the map; until then the queries fall
 * back to plain defaults. deserialize() takes a server record and puts the object in place with
 * its production queue, while serialize() writes the place and, for signs, the chosen sign.
 */
#include "MapObjects/MapObject.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObjectSign.h"
#include "engine/Json.h"

#include <algorithm>
#include <array>

namespace {

// Types that belong to the land. fits() lets them stand without asking the map.
constexpr std::array<std::string_view, 6> kTypesOfTheLand = {"EXPAND",    "BUILTIN",        "OBSTACLE",
                                                             "INVENTORY", "FIXED_BUILDING", "HOUSE_EXTERIOR"};

} // namespace

// --- Coming and going --------------------------------------------------------------------------------------

ClassTable MapObject::withSign(ClassTable classes)
{
    // The table is taken by value, so the sign's class is added to a copy that goes back to the
    // caller.
    classes.add<MapObjectSign>("map_deco_sign");
    return classes;
}

// Optional, since not every object has a sign; setFlip() therefore tests for it.
MapObject::MapObject() : m_sign(this, "sign", kOptional) {}

MapObject::~MapObject() = default;

void MapObject::onUILoaded()
{
    PlacedObject::onUILoaded();
    // One step above the top, or the sign could vanish behind the object's own picture.
    if (m_batch && m_signNode)
        m_signNode->setZ(m_top->z() + 1);
}

void MapObject::setObject(int objectId)
{
    m_object = DataMgr::instance()->getObject(objectId);
}

void MapObject::setMapLayer(MapLayer* map)
{
    m_map = map;
}

MapView* MapObject::mapView() const
{
    return m_map;
}

// --- What it is --------------------------------------------------------------------------------------------

int MapObject::objectId() const
{
    // Without a kind the id is 0, just as codeContains() and the type queries then give false.
    return m_object ? m_object->id : 0;
}

bool MapObject::codeContains(std::string_view part) const
{
    return m_object && m_object->code.find(part) != std::string::npos;
}

bool MapObject::isSignDecoration() const
{
    return m_object && m_object->type == "SIGN_DECORATION";
}

bool MapObject::isDecoration()
{
    // Goes by the list above, so a fixed building counts and a sign does not.
    return m_object && std::ranges::find(kTypesOfTheLand, m_object->type) != kTypesOfTheLand.end();
}

// --- Towards the server ------------------------------------------------------------------------------------

void MapObject::serialize(Json::Value& record)
{
    writePlace(record);
    if (isSignDecoration()) {
        // Sign ids begin at 1. A 0 is raised to 1 in the kind itself too, so the record and the
        // kind agree.
        m_object->signId = std::max(m_object->signId, 1);
        record["sign_id"] = m_object->signId;
    }
}

void MapObject::changeSerialize(Json::Value& record, std::int64_t keepClientActionId)
{
    // Named with its class, so that an override of serialize() in a derived class is not called.
    MapObject::serialize(record);
    record["keep_client_action_id"] = keepClientActionId;
    if (isSignDecoration())
        takeOverAsSign();
}

void MapObject::deserialize(const Json::Value& record)
{
    // Without a readable place nothing else of the record is taken over.
    if (!readPlace(record))
        return;
    if (isSignDecoration()) {
        setSignId(std::max(1, json::number(record, "sign_id")));
        takeOverAsSign();
    }
    readProduction(record);
    // Order and animation come last, because they may depend on the place and the queue just read.
    resetZOrder();
    onPlaced();
    doNextAni();
}

void MapObject::readProduction(const Json::Value& record)
{
    m_slotCount = json::number(record, "slot_count");
    if (m_object && EnvMgr::instance()->isOwnHome()) { // the kind's record holds the player's own mastery
        m_object->masteryGrade = json::number(record, "mastery_grade");
        m_object->ribbonCount = json::number(record, "ribon_count");
        applyMasteryUpgrade();
    }
    // Emptied first, for a second record would otherwise add its items to those of the first.
    m_queue.clear();
    for (const Json::Value& element : json::list(record, "map_item_list")) {
        MapObjectItem& entry = m_queue.emplace_back();
        entry.deserialize(element);
        // What the server already calls finished need not be reported to it again.
        entry.finishReported = entry.status == ObjectItem::FINISHED;
    }
}

void MapObject::takeOverAsSign()
{
    // Keeps the id the server knows, and makes this object the one the map remembers for signs.
    m_syncedSignId = m_object->signId;
    if (m_map)
        m_map->m_signClientActionId = m_clientActionId;
}

// --- Its place ---------------------------------------------------------------------------------------------

void MapObject::setFlip(bool flipped)
{
    if (m_top && m_sign)
        m_sign->setFlip(flipped);
    PlacedObject::setFlip(flipped);
}

bool MapObject::fits()
{
    // Without a map there is nothing to collide with, so the answer is yes; isAloneOn() says no in
    // that case.
    return isDecoration() || !m_map || m_map->isEnablePos(this);
}

bool MapObject::isAloneOn(int x, int y)
{
    return m_map && m_map->isAllowableTilePos("Meta", x, y, this);
}

Point MapObject::getInputPos()
{
    return m_map ? m_map->getObjectPosOnLayer(this) : Point{};
}

Point MapObject::getOutputPos()
{
    // The same point as the input, and by the base rule even where a derived class overrides
    // getInputPos().
    return MapObject::getInputPos();
}
