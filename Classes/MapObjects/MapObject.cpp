#include "MapObjects/MapObject.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObjectSign.h"
#include "engine/Json.h"
#include "engine/Picture.h"
#include "engine/Player.h"

#include <algorithm>
#include <array>

namespace {

constexpr float kZPerRow = 1000;
constexpr int kZWhileMoved = 1'000'000;
constexpr std::array<std::string_view, 6> kTypesOfTheLand = {"EXPAND",    "BUILTIN",        "OBSTACLE",
                                                             "INVENTORY", "FIXED_BUILDING", "HOUSE_EXTERIOR"};

} // namespace

// --- Coming and going --------------------------------------------------------------------------------------

void MapObjectLoader::setInteger(Node* node, const std::string& name, int value) const
{
    auto* object = dynamic_cast<MapObject*>(node);
    if (object && name == "width")
        object->m_footprint.width = static_cast<float>(value);
    else if (object && name == "height")
        object->m_footprint.height = static_cast<float>(value);
}

void MapObjectLoader::setText(Node* node, const std::string& name, const std::string& value) const
{
    if (auto* object = dynamic_cast<MapObject*>(node); object && name == "batch_sprite")
        object->m_batchImage = value;
}

Ref<Node> MapObject::readFile(const std::string& file, ClassTable& classes)
{
    classes.add<MapObjectSign>("map_deco_sign");
    return UIFile::read(file, {.classes = {&classes}, .textOf = STR::get});
}

void MapObject::finishLoading(MapObject* object, const std::string& kindName, const std::string& file)
{
    if (!object) {
        logError("Failed to load mapObject from " + file);
        return;
    }
    object->m_kindName = kindName;
    object->setAnimationManager(Player::of(object));
}

MapObject::MapObject() : m_sign(this, "sign", kOptional) {}

MapObject::~MapObject() = default;

bool MapObject::init()
{
    if (!LayerTouch::init())
        return false;
    setSize({});
    return true;
}

void MapObject::onUILoaded()
{
    if (!createBatchNode())
        return;
    addToBatchNode(m_top, nullptr);
    if (m_signNode)
        m_signNode->setZ(m_top->z() + 1);
}

bool MapObject::createBatchNode()
{
    if (m_batchImage.empty() || !m_top)
        return false;
    m_batch = make<PictureBatch>(m_batchImage);
    m_top->addChild(m_batch);
    return true;
}

void MapObject::addToBatchNode(Node* node, PictureBatch* batch)
{
    if (PictureBatch* into = batch ? batch : m_batch.get())
        into->takePictures(node);
}

void MapObject::setObject(int objectId)
{
    m_object = DataMgr::instance()->getObject(objectId);
}

void MapObject::setMapLayer(MapLayer* map)
{
    m_map = map;
}

void MapObject::removeFromMap()
{
    if (!m_map)
        return;
    m_map->removeMapObject(this);
    m_map->makeTerrain();
}

void MapObject::removeFromParent()
{
    LayerTouch::removeFromParent();
    if (m_map)
        m_map->makeTerrain();
}

// --- What it is --------------------------------------------------------------------------------------------

int MapObject::objectId() const
{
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
    return m_object && std::ranges::find(kTypesOfTheLand, m_object->type) != kTypesOfTheLand.end();
}

// --- Towards the server ------------------------------------------------------------------------------------

void MapObject::serialize(Json::Value& record)
{
    writeRecord(record);
}

void MapObject::changeSerialize(Json::Value& record, std::int64_t keepClientActionId)
{
    writeRecord(record);
    record["keep_client_action_id"] = keepClientActionId;
    if (isSignDecoration())
        takeOverAsSign();
}

void MapObject::writeRecord(Json::Value& record)
{
    record["client_action_id"] = m_clientActionId;
    record["object_id"] = objectId();
    record["reg_time"] = m_regTime;
    record["pos_x"] = static_cast<int>(m_place.tile.x);
    record["pos_y"] = static_cast<int>(m_place.tile.y);
    record["is_flip"] = m_place.flipped;
    if (isSignDecoration()) {
        m_object->signId = std::max(m_object->signId, 1);
        record["sign_id"] = m_object->signId;
    }
}

void MapObject::deserialize(const Json::Value& record)
{
    const std::int64_t id = json::integer(record, "client_action_id");
    if (id <= 0 && !EnvMgr::instance()->isEditMode()) // the farm tool asks no server for ids
        return logAssert("Invalid client_action_id from server!");
    m_clientActionId = id;
    if (json::number(record, "object_id") != objectId())
        logAssert("something wrong!");
    const std::int64_t regTime = readTime(record, "reg_time");
    if (regTime <= 0)
        return logAssert("Invalid reg_time from server!");
    m_regTime = regTime;

    setFlip(json::flag(record, "is_flip"));
    setTilePos(json::number(record, "pos_x"), json::number(record, "pos_y"));
    if (isSignDecoration()) {
        setSignId(std::max(1, json::number(record, "sign_id")));
        takeOverAsSign();
    }
    m_syncedPlace = m_place;
    m_pressed = false;

    readProduction(record);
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
    m_queue.clear();
    for (const Json::Value& element : json::list(record, "map_item_list")) {
        MapObjectItem& entry = m_queue.emplace_back();
        entry.deserialize(element);
        entry.finishReported = entry.status == ObjectItem::FINISHED;
    }
}

void MapObject::takeOverAsSign()
{
    m_syncedSignId = m_object->signId;
    if (m_map)
        m_map->m_signClientActionId = m_clientActionId;
}

// --- Its place ---------------------------------------------------------------------------------------------

void MapObject::setTilePos(int x, int y)
{
    if (!m_map)
        return;
    if (x == 0 && y == 0)
        logAssert("tilePos error.");
    m_place.tile = {static_cast<float>(x), static_cast<float>(y)};
    setPosition(m_map->centerOfTile(m_place.tile));
    setZ(calcZOrder() + (m_inMovable ? kZWhileMoved : 0));
    refreshInvalidPos();
}

bool MapObject::covers(int x, int y) const
{
    return std::ranges::find(m_tiles, std::pair(x, y)) != m_tiles.end();
}

void MapObject::refreshTiles()
{
    m_tiles = MapLayer::tileArrayAt(m_place.tile, m_footprint);
}

void MapObject::refreshInvalidPos()
{
    m_invalidPos = !isDecoration() && m_map && !m_map->isEnablePos(this);
}

void MapObject::setFlip(bool flipped)
{
    if (!m_top)
        return;
    if (m_sign)
        m_sign->setFlip(flipped);
    for (Node* mirrored : {m_top.get(), m_glowNode.get()})
        if (mirrored)
            mirrored->setScale(flipped ? -1 : 1, mirrored->scaleY());
    if (flipped != m_place.flipped) {
        m_place.flipped = flipped;
        std::swap(m_footprint.width, m_footprint.height);
        if (m_outputPos)
            m_outputPos->setPosition(-m_outputPos->position().x, m_outputPos->position().y);
    }
    refreshInvalidPos();
    doNextAni();
}

bool MapObject::isFlippable()
{
    std::swap(m_footprint.width, m_footprint.height);
    const bool fits = m_map && m_map->isEnablePos(this);
    std::swap(m_footprint.width, m_footprint.height);
    return fits;
}

int MapObject::calcZOrder()
{
    // By the row of its middle; in a row, neighbours take turns in front.
    const float middleRow = m_place.tile.y + (m_footprint.width - 1) / 2 + (m_footprint.height - 1) / 2;
    return static_cast<int>(middleRow * kZPerRow) + static_cast<int>(m_place.tile.x) % 2;
}

void MapObject::resetZOrder()
{
    setZ(calcZOrder());
}

Point MapObject::getInputPos()
{
    return m_map ? m_map->getObjectPosOnLayer(this) : Point{};
}

Point MapObject::getOutputPos()
{
    return MapObject::getInputPos();
}
