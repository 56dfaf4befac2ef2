// Move mode: the object glows, follows the finger from tile to tile, and then stays or goes back.
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "MapObjects/MapObjectEditUI.h"
#include "engine/Device.h"

#include <algorithm>

namespace {

constexpr int kZInHand = 10'000'000;
constexpr float kJitter = 3;
constexpr int kGuideTag = 1;
constexpr int kPriceTag = 2;
constexpr Point kPriceOffset{0, -40};
constexpr const char* kFollow = "onMoveUpdate";

/// The tiles of a footprint with an arrow at each side. The file has the longer side down to the right.
class EditGuide : public Layer
{
public:
    void mirror() { m_top->setScale(-1, 1); }

private:
    Named<Node> m_top{this, "node_top"};
};

void closeEditPopup()
{
    if (Stage* stage = Stage::g_stage)
        stage->closeMapObjectEditUI();
}

} // namespace

// --- Into move mode and out of it --------------------------------------------------------------------------

bool MapObject::isMovable()
{
    return !isDecoration() && InventoryMgr::instance()->getLevel() >= kLevelForMoving;
}

void MapObject::setMovable()
{
    Stage* stage = Stage::g_stage;
    if (stage)
        stage->hideMapObjectEditProgress(this);
    if (m_inMovable)
        return;
    m_inMovable = true;
    startBling();
    if (stage)
        stage->openMapObjectEditUI(this);
    schedule(kFollow, everyFrame(), [this](float seconds) { onMoveUpdate(seconds); });
    setZ(kZInHand);
    m_moveStartPlace = m_place;
    m_moveStartSignId = m_syncedSignId;
}

bool MapObject::confirmMovable()
{
    if (!m_inMovable || !mayStay())
        return false;
    resetMovable();
    onPlaced();
    return true;
}

void MapObject::revertMovable()
{
    if (!m_inMovable)
        return;
    closeEditPopup();
    if (m_regTime == 0)
        return callOffPlacement();
    // Turned first: what the tile then finds out about its neighbours holds.
    setFlip(m_moveStartPlace.flipped);
    setTilePos(static_cast<int>(m_moveStartPlace.tile.x), static_cast<int>(m_moveStartPlace.tile.y));
    setSignId(m_moveStartSignId);
    resetMovable();
}

void MapObject::resetMovable()
{
    m_pressed = false;
    if (!m_inMovable)
        return;
    m_inMovable = false;
    stopBling();
    bounce();
    closeEditPopup();
    unschedule(kFollow);
    sendMove();
    if (parent())
        resetZOrder();
}

void MapObject::sendMove()
{
    const bool hasNewText = isSignDecoration() && m_object->signId != m_syncedSignId;
    if (m_clientActionId == 0 || (m_place == m_syncedPlace && !hasNewText))
        return;
    Json::Value move;
    move["client_action_id"] = m_clientActionId;
    move["object_id"] = objectId();
    move["pos_x"] = m_place.tile.x;
    move["pos_y"] = m_place.tile.y;
    move["is_flip"] = m_place.flipped;
    if (isSignDecoration())
        move["sign_id"] = m_syncedSignId = m_object->signId = std::max(m_object->signId, 1);
    Comm::instance()->objectMove(move);
    m_syncedPlace = m_place;
    if (m_map)
        m_map->makeTerrain();
}

// --- What it shows meanwhile -------------------------------------------------------------------------------

void MapObject::onMoveUpdate(float)
{
    if (Stage* stage = Stage::g_stage)
        stage->moveMapObjectEditUI(this, false);
}

void MapObject::showEditGuide(bool show)
{
    if (!m_top)
        return;
    m_top->removeChildByTag(kGuideTag);
    if (!show)
        return;
    const auto width = static_cast<int>(m_footprint.width), height = static_cast<int>(m_footprint.height);
    const auto guide = readUI<EditGuide>("edit_mode_" + std::to_string(std::max(width, height)) + "x" +
                                         std::to_string(std::min(width, height)));
    if (!guide)
        return;
    // The top node of a flipped object mirrors the guide already.
    if (width != height && (width < height) != m_place.flipped)
        guide->mirror();
    m_top->addChild(guide, codeContains("deco_link") ? 1 : -1, kGuideTag);
}

void MapObject::showEditPrice(bool show)
{
    if (auto* former = dynamic_cast<EditPriceUI*>(childByTag(kPriceTag))) {
        former->end();
        former->removeFromParent();
    }
    if (!show || !m_object || m_regTime != 0)
        return;
    // A field is always paid: its mappable count is only how many more the level allows.
    const bool isInStore = InventoryMgr::instance()->getObjectCountMappable(objectId()) > 0;
    if (m_object->type != "FIELD" && (!codeContains("deco_link") || isInStore))
        return;
    const auto tag = EditPriceUI::createFromUIFile();
    if (!tag)
        return;
    tag->refresh(this);
    tag->setPosition(kPriceOffset);
    addChild(tag, 1, kPriceTag);
    tag->start();
}

// --- What touches do in move mode --------------------------------------------------------------------------

void MapObject::followFinger(Touch* touch)
{
    if (!m_map || touch->location().distanceTo(m_touchBegin) <= kJitter)
        return;
    // The offset was measured on the screen, so it is added there: the grip holds at every zoom.
    const Point tile = m_map->tileUnder(m_map->convertToMapSpace(touch->location() + m_dragOffset));
    if (tile != m_place.tile && tile != Point())
        setTilePos(static_cast<int>(tile.x), static_cast<int>(tile.y));
    ScreenLog::instance()->trace("TILE POS : %f, %f", tile.x, tile.y);
    if (!isScheduled(kFollow)) // after a cancelled touch
        schedule(kFollow, everyFrame(), [this](float seconds) { onMoveUpdate(seconds); });
    onMoveUpdate(0);
    m_moveTouch = touch->location();
}

void MapObject::confirmByTapElsewhere(Touch* touch)
{
    // A new object is bought by its button only.
    if (m_regTime != 0 && touch->location().distanceTo(touch->startLocation()) < Device::tapLimit())
        confirmMovable();
}

void MapObject::stopFollowingWithPopup()
{
    unschedule(kFollow);
    // The router has let go of it, and would hand the next touch to any other object.
    if (Stage* stage = Stage::g_stage)
        stage->setFocusedLayer(this);
}

void MapObject::confirmOnLostTouch()
{
    setTilePos(static_cast<int>(m_place.tile.x), static_cast<int>(m_place.tile.y));
    setFlip(m_place.flipped);
    if (!confirmMovable())
        revertMovable();
}
