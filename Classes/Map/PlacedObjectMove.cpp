// Move mode: the object glows, follows the finger from tile to tile, and then stays or goes back.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Map/MapView.h"
#include "Map/PlacedObject.h"
#include "Modes/StageInterface.h"
#include "Toolkit/InfoUI.h"
#include "Toolkit/readUI.h"
#include "engine/Device.h"

#include <algorithm>

namespace {

constexpr int kZInHand = 10'000'000;
constexpr float kJitter = 3;
constexpr Point kToRefusal{0, -50};
constexpr int kGuideTag = 1;
constexpr const char* kFollow = "onMoveUpdate";

class EditGuide : public Layer
{
public:
    void mirror() { m_top->setScale(-1, 1); }

private:
    Named<Node> m_top{this, "node_top"};
};

} // namespace

// --- Into move mode and out of it --------------------------------------------------------------------------

void PlacedObject::setMovable()
{
    if (m_inMovable)
        return;
    m_inMovable = true;
    m_moveStartPlace = m_place;
    startBling();
    follow();
    setZ(kZInHand);
    // At last, for a lesson sets the first thing down at once.
    if (StageInterface* stage = StageInterface::m_instance)
        stage->openMapObjectEditUI(this);
}

bool PlacedObject::confirmMovable()
{
    if (!m_inMovable || !mayStay())
        return false;
    resetMovable();
    onPlaced();
    return true;
}

void PlacedObject::revertMovable()
{
    if (!m_inMovable)
        return;
    closeEditBar();
    if (m_regTime == 0)
        return callOffPlacement();
    putBack();
    resetMovable();
}

void PlacedObject::callOffPlacement()
{
    m_inMovable = false;
    stopActions();
    if (StageInterface* stage = StageInterface::m_instance; stage && stage->focusedLayer() == this)
        stage->setFocusedLayer(nullptr);
    removeFromMap();
}

void PlacedObject::putBack()
{
    // Turned first: what the tile then finds out about its neighbours holds.
    m_place.showsBack = m_moveStartPlace.showsBack;
    setFlip(m_moveStartPlace.flipped);
    setTilePos(static_cast<int>(m_moveStartPlace.tile.x), static_cast<int>(m_moveStartPlace.tile.y));
}

void PlacedObject::resetMovable()
{
    m_pressed = false;
    if (!m_inMovable)
        return;
    m_inMovable = false;
    stopBling();
    bounce();
    closeEditBar();
    unschedule(kFollow);
    sendMove();
    if (parent())
        resetZOrder();
}

// --- What is shown beside it -------------------------------------------------------------------------------

void PlacedObject::closeEditBar()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->closeMapObjectEditUI();
}

void PlacedObject::moveEditBar()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->moveMapObjectEditUI(this, !m_pressed);
}

std::string PlacedObject::guideFile() const
{
    const auto [shorter, longer] =
        std::minmax({static_cast<int>(m_footprint.width), static_cast<int>(m_footprint.height)});
    return "edit_mode_" + std::to_string(longer) + "x" + std::to_string(shorter);
}

void PlacedObject::showEditGuide(bool show)
{
    if (!m_top)
        return;
    m_top->removeChildByTag(kGuideTag);
    const auto guide = show ? readUI<EditGuide>(guideFile()) : nullptr;
    if (!guide)
        return;
    // The top node of a flipped object mirrors the guide already.
    if (m_footprint.width != m_footprint.height &&
        (m_footprint.width < m_footprint.height) != m_place.flipped)
        guide->mirror();
    m_top->addChild(guide, guideZ(), kGuideTag);
}

// --- What touches do in move mode --------------------------------------------------------------------------

void PlacedObject::follow()
{
    schedule(kFollow, everyFrame(), [this](float) { moveEditBar(); });
}

void PlacedObject::followFinger(Touch* touch)
{
    const MapView* map = mapView();
    if (!map || touch->location().distanceTo(m_touchBegin) <= kJitter)
        return;
    // The offset was measured on the screen, so it is added there: the grip holds at every zoom.
    dragTo(map->convertToMapSpace(touch->location() + m_dragOffset));
    if (!isScheduled(kFollow)) // after a cancelled touch
        follow();
    moveEditBar();
}

void PlacedObject::dragTo(Point mapPoint)
{
    const Point tile = mapView()->tileUnder(mapPoint);
    if (tile != m_place.tile && tile != Point())
        setTilePos(static_cast<int>(tile.x), static_cast<int>(tile.y));
    ScreenLog::instance()->trace("TILE POS : %f, %f", tile.x, tile.y);
}

void PlacedObject::confirmByTapElsewhere(Touch* touch)
{
    if (touch->location().distanceTo(touch->startLocation()) >= Device::tapLimit())
        return;
    const MapView* map = mapView();
    const bool canStand = m_regTime == 0 ? mayStay() : confirmMovable(); // a new one is bought by its button
    if (!canStand && map) // or the button that he has tapped would seem dead
        InfoUI::say(map->getObjectEditUiPosOnLayer(this) + kToRefusal, STR::get("INVALID_POSITION"));
}

void PlacedObject::stopFollowingWithPopup()
{
    unschedule(kFollow);
    // The router has let go of it, and would hand the next touch to any other object.
    if (StageInterface* stage = StageInterface::m_instance)
        stage->setFocusedLayer(this);
}

void PlacedObject::confirmOnLostTouch()
{
    setTilePos(static_cast<int>(m_place.tile.x), static_cast<int>(m_place.tile.y));
    setFlip(m_place.flipped);
    if (!confirmMovable())
        revertMovable();
}
