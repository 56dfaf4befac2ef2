/*
 * Takes an object from its UI file onto the map, exchanges its place with the server's records,
 * and keeps position, flip and depth in step. The loader fills in footprint and batch image, and
 * finishLoading() adds kind name and player. After that m_place holds the truth: setTilePos() and
 * setFlip() change it, move the nodes to match and renew m_invalidPos by asking fits().
 * readPlace() runs both and then copies the result to m_syncedPlace, the state that the server
 * knows.
 */
#include "Map/PlacedObject.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Map/MapView.h"
#include "engine/Json.h"
#include "engine/Picture.h"
#include "engine/Player.h"

#include <algorithm>

namespace {

constexpr float kZPerRow = 1000;
constexpr int kZWhileMoved = 1'000'000;

} // namespace

// --- Coming and going --------------------------------------------------------------------------------------

void PlacedObjectLoader::setInteger(Node* node, const std::string& name, int value) const
{
    auto* object = dynamic_cast<PlacedObject*>(node);
    if (object && name == "width")
        object->m_footprint.width = static_cast<float>(value);
    else if (object && name == "height")
        object->m_footprint.height = static_cast<float>(value);
}

void PlacedObjectLoader::setText(Node* node, const std::string& name, const std::string& value) const
{
    if (auto* object = dynamic_cast<PlacedObject*>(node); object && name == "batch_sprite")
        object->m_batchImage = value;
}

Ref<Node> PlacedObject::readFile(const std::string& file, ClassTable& classes)
{
    return UIFile::read(file, {.classes = {&classes}, .textOf = STR::get});
}

// Gets null both when the file could not be read and when its root is of another class, since
// load() casts before it calls this.
void PlacedObject::finishLoading(PlacedObject* object, const std::string& kindName, const std::string& file)
{
    if (!object) {
        logError("Failed to load mapObject from " + file);
        return;
    }
    object->m_kindName = kindName;
    object->setAnimationManager(Player::of(object));
}

PlacedObject::PlacedObject() = default;
PlacedObject::~PlacedObject() = default;

bool PlacedObject::init()
{
    if (!LayerTouch::init())
        return false;
    setSize({});
    return true;
}

void PlacedObject::onUILoaded()
{
    // Without a batch image or a top node there is no batch, and the pictures stay where they are.
    if (createBatchNode())
        addToBatchNode(m_top, nullptr);
}

bool PlacedObject::createBatchNode()
{
    if (m_batchImage.empty() || !m_top)
        return false;
    m_batch = make<PictureBatch>(m_batchImage);
    m_top->addChild(m_batch);
    return true;
}

void PlacedObject::addToBatchNode(Node* node, PictureBatch* batch)
{
    // With neither a given batch nor an own one, the node is left alone.
    if (PictureBatch* into = batch ? batch : m_batch.get())
        into->takePictures(node);
}

void PlacedObject::removeFromMap()
{
    MapView* map = mapView();
    if (!map)
        return;
    // The object goes first; otherwise the terrain would be made while it is still on the map. The
    // map is held in a local, so nothing reads this object after its removal.
    map->removeObject(this);
    map->makeTerrain();
}

void PlacedObject::removeFromParent()
{
    LayerTouch::removeFromParent();
    if (MapView* map = mapView())
        map->makeTerrain();
}

// --- Towards the server ------------------------------------------------------------------------------------

void PlacedObject::writePlace(Json::Value& record) const
{
    record["client_action_id"] = m_clientActionId;
    record["object_id"] = objectId();
    record["reg_time"] = m_regTime;
    record["pos_x"] = static_cast<int>(m_place.tile.x);
    record["pos_y"] = static_cast<int>(m_place.tile.y);
    // readPlace() also takes "is_flip_back", which is not written here.
    record["is_flip"] = m_place.flipped;
}

bool PlacedObject::readPlace(const Json::Value& record)
{
    const std::int64_t id = json::integer(record, "client_action_id");
    if (id <= 0 && !EnvMgr::instance()->isEditMode()) { // the farm tool asks no server for ids
        logAssert("Invalid client_action_id from server!");
        return false;
    }
    m_clientActionId = id;
    // A wrong object id is only logged, and reading goes on. A missing id or time, in contrast,
    // ends it.
    if (json::number(record, "object_id") != objectId())
        logAssert("something wrong!");
    const std::int64_t regTime = readTime(record, "reg_time");
    if (regTime <= 0) {
        logAssert("Invalid reg_time from server!");
        return false;
    }
    m_regTime = regTime;

    // The order counts. setFlip() starts the idle sequence, which depends on showsBack, and
    // setTilePos() comes last so that fits() judges the turned footprint at the new tile.
    m_place.showsBack = json::flag(record, "is_flip_back");
    setFlip(json::flag(record, "is_flip"));
    setTilePos(json::number(record, "pos_x"), json::number(record, "pos_y"));
    m_syncedPlace = m_place;
    m_pressed = false;
    return true;
}

// --- Its place ---------------------------------------------------------------------------------------------

void PlacedObject::setTilePos(int x, int y)
{
    const MapView* map = mapView();
    if (!map)
        return;
    // Logged only; the object is still put there. (0, 0) stands for "not placed" elsewhere, as in
    // mayStay().
    if (x == 0 && y == 0)
        logAssert("tilePos error.");
    m_place.tile = {static_cast<float>(x), static_cast<float>(y)};
    setPosition(map->centerOfTile(m_place.tile));
    // calcZOrder() gives 1000 per row, so the extra million lifts a moved object over what stands
    // in rows up to 999.
    setZ(calcZOrder() + (m_inMovable ? kZWhileMoved : 0));
    refreshInvalidPos();
}

bool PlacedObject::covers(int x, int y) const
{
    // Goes by the tiles of the last refreshTiles(), not by m_place, which setTilePos() changes
    // without renewing them.
    return std::ranges::find(m_tiles, std::pair(x, y)) != m_tiles.end();
}

void PlacedObject::refreshTiles()
{
    m_tiles = MapView::tileArrayAt(m_place.tile, m_footprint);
}

void PlacedObject::setFlip(bool flipped)
{
    if (!m_top)
        return;
    // Sets the horizontal scale to 1 or -1 outright, so any other width scale on these nodes is
    // lost.
    for (Node* mirrored : {m_top.get(), m_glowNode.get()})
        if (mirrored)
            mirrored->setScale(flipped ? -1 : 1, mirrored->scaleY());
    // Only a real change may swap the sides and mirror the output point; a repeated call with the
    // same value would turn them back.
    if (flipped != m_place.flipped) {
        m_place.flipped = flipped;
        std::swap(m_footprint.width, m_footprint.height);
        if (m_outputPos)
            m_outputPos->setPosition(-m_outputPos->position().x, m_outputPos->position().y);
    }
    refreshInvalidPos();
    doNextAni();
}

bool PlacedObject::isFlippable()
{
    // Turns the footprint just for the question to fits(), and must turn it back before returning.
    // Without a map the answer is no.
    std::swap(m_footprint.width, m_footprint.height);
    const bool mayTurn = mapView() && fits();
    std::swap(m_footprint.width, m_footprint.height);
    return mayTurn;
}

int PlacedObject::calcZOrder()
{
    // By the row of its middle; in a row, neighbours take turns in front.
    const float middleRow = m_place.tile.y + (m_footprint.width - 1) / 2 + (m_footprint.height - 1) / 2;
    // Tile (3, 10) with a footprint of 2 × 3 has its middle in row 10 + 0.5 + 1 = 11.5, which
    // gives 11500 + 1 = 11501. A flip changes nothing, as both sides count alike.
    return static_cast<int>(middleRow * kZPerRow) + static_cast<int>(m_place.tile.x) % 2;
}
