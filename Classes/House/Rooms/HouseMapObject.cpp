/*
 * Binds a placed thing to its kind and its room, and carries it into a record and back. Until a
 * kind is set, questions about it answer 0 or false; questions about free tiles are passed to the
 * room, which compares the thing with its neighbours. Reading a record ends in onPlaced, the same
 * step that a thing goes through when a player sets it down.
 */
#include "House/Rooms/HouseMapObject.h"

#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseRecords.h"
#include "engine/Json.h"
#include "engine/Player.h"

HouseMapObject::HouseMapObject() = default;
HouseMapObject::~HouseMapObject() = default;

// --- What it is --------------------------------------------------------------------------------------------

void HouseMapObject::setObject(const HouseObject* kind)
{
    if (!kind)
        return;
    m_object = kind;
    // A copy, because a record may bring a layer number of its own in deserialize.
    m_layerSeq = kind->layerSeq;
}

int HouseMapObject::objectId() const
{
    return m_object ? m_object->id : 0;
}

bool HouseMapObject::isOfType(std::string_view type) const
{
    return m_object && m_object->type == type;
}

bool HouseMapObject::codeContains(std::string_view part) const
{
    return m_object && m_object->code.find(part) != std::string::npos;
}

// --- Where it is -------------------------------------------------------------------------------------------

void HouseMapObject::setHouseMapLayer(HouseMapLayer* room)
{
    m_room = room;
    m_houseId = room ? room->houseId() : 0;
}

MapView* HouseMapObject::mapView() const
{
    return m_room;
}

void HouseMapObject::setFlip(bool flipped, bool showsBack)
{
    // A back is accepted only if the animation has one. It is stored before the inherited setFlip
    // does the rest of the turn.
    m_place.showsBack = showsBack && hasBackSide();
    setFlip(flipped);
}

bool HouseMapObject::hasBackSide() const
{
    return m_player && m_player->has("back_idle");
}

bool HouseMapObject::fits()
{
    // Without a room there is nothing to collide with, so it fits; isAloneOn answers false in the
    // same case.
    return !m_room || m_room->isEnablePos(this);
}

bool HouseMapObject::isAloneOn(int x, int y)
{
    return m_room && m_room->isAllowableTilePos("Meta", x, y, this);
}

Point HouseMapObject::getInputPos() const
{
    return m_room ? m_room->getObjectPosOnLayer(this) : Point();
}

// --- Towards the server ------------------------------------------------------------------------------------

void HouseMapObject::serialize(Json::Value& record, bool forPurchase) const
{
    writePlace(record);
    record["is_flip_back"] = m_place.showsBack;
    record["house_id"] = m_houseId;
    record["layer_seq"] = m_layerSeq;
    if (forPurchase && m_object && m_object->makePriceRule != ObjectKind::BY_COUNT)
        record["keep_client_action_id"] = -1; // it replaces nothing
}

bool HouseMapObject::deserialize(const Json::Value& record)
{
    m_layerSeq = json::number(record, "layer_seq"); // its neighbours are asked when it gets its place
    if (!readPlace(record))
        return false;
    m_houseId = json::number(record, "house_id");
    resetZOrder();
    // The thing has its time from the record by now, so onPlaced refreshes its tiles and stops
    // before any payment.
    onPlaced();
    return true;
}
