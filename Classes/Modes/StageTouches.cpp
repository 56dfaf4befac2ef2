// Any stage: who gets a touch.
#include "Modes/StageInterface.h"

#include "Base/ScreenLog.h"
#include "Farm/StageLayout.h"
#include "Map/MapView.h"
#include "Toolkit/GainGauge.h"
#include "Toolkit/UILayerModal.h"

#include <algorithm>
#include <utility>

namespace {

constexpr const char* kNoMap = "m_mapLayer is nullptr.";

/// Fingers that came down while a modal screen was the current one. They are that screen's until they lift.
struct ModalTouches
{
    // Each entry holds a reference to its screen, so the screen stays alive until the finger
    // lifts, even if it has been closed meanwhile. onTouchEnded and onTouchCancelled take the
    // entry out.
    std::map<const Touch*, Ref<UILayer>> screens;
};

/// The tile under a dragging finger when it was last asked for.
struct DraggedOver
{
    Point tile;
};

// Looks at the direct children only, and a screen that is not running does not count.
bool isMoneyInUse(const Node& stage)
{
    return std::ranges::any_of(stage.children(), [](const Node* child) {
        const auto* screen = dynamic_cast<const UILayer*>(child);
        return screen && screen->isRunning() && screen->keepsMoneyInUse();
    });
}

/// Over a window, most gauges would hide what is written there, and all would hide the money over a shop.
void placeGauges(const Node& stage, bool hasWindows)
{
    const bool hasRoomOnTop = !isMoneyInUse(stage);
    for (const Ref<Node>& child : stage.children()) {
        if (child->tag() != stageTag::kGauge)
            continue;
        auto* gauge = dynamic_cast<GainGauge*>(child.get());
        const bool staysOnTop = hasRoomOnTop && gauge && gauge->staysOverWindows(hasWindows);
        // Without windows every gauge returns to kGauge, whatever it answered. With windows only a
        // gauge that asks to stay, and has room to, keeps that height.
        child->setZ(hasWindows && !staysOnTop ? stageZ::kHud : stageZ::kGauge);
    }
}

} // namespace

// Null when there is no map or the routed one is not a MapView, so each caller has to test it.
MapView* StageInterface::shownMap()
{
    return dynamic_cast<MapView*>(routedMap());
}

// --- Who gets a touch --------------------------------------------------------------------------------------

bool StageInterface::onTouchBegan(Touch* touch, TouchEvent* event)
{
    if (isAllTouchLocked() || isLoading()) {
        ScreenLog::instance()->log(kLogTrace, "All touch is locked.");
        return false;
    }
    // Comes before the map: a touch that the modal screen refuses ends here and does not fall
    // through to what lies below.
    if (const Ref<UILayer> modal = dynamic_cast<UILayerModal*>(m_curUI.get())) {
        if (!modal->onTouchBegan(touch, event))
            return false;
        stageState<ModalTouches>().screens[touch] = modal;
        return true;
    }
    if (MapView* map = shownMap()) {
        // Counted before the dispatcher is given this touch, so 0 means that it is the first
        // finger and 1 the second. A third one begins nothing on the map.
        if (touches().count() == 0)
            map->onFingerOneBegan(touch);
        else if (touches().count() == 1)
            map->onFingerTwoBegan(touch);
        m_touchedTilePos = map->tileUnder(map->convertToMapSpace(touch->location()));
    }
    return LayerTouchDispatcher::onTouchBegan(touch, event);
}

void StageInterface::onTouchMoved(Touch* touch, TouchEvent* event)
{
    const auto& screens = stageState<ModalTouches>().screens;
    if (const auto held = screens.find(touch); held != screens.end())
        held->second->onTouchMoved(touch, event);
    else
        LayerTouchDispatcher::onTouchMoved(touch, event);
}

void StageInterface::onTouchEnded(Touch* touch, TouchEvent* event)
{
    // Extracting removes the entry before the call, while the extracted node still keeps the
    // screen alive until the call is over.
    if (const auto held = stageState<ModalTouches>().screens.extract(touch))
        held.mapped()->onTouchEnded(touch, event);
    else
        LayerTouchDispatcher::onTouchEnded(touch, event);
}

void StageInterface::onTouchCancelled(Touch* touch, TouchEvent* event)
{
    if (const auto held = stageState<ModalTouches>().screens.extract(touch))
        held.mapped()->onTouchCancelled(touch, event);
    else
        LayerTouchDispatcher::onTouchCancelled(touch, event);
}

void StageInterface::onZoom(Touch* one, Touch* other)
{
    // Only the movement heeds the lock. onZoomEnd does not, so a pinch that was going on when a
    // window opened can still be finished.
    if (MapView* map = shownMap(); map && map->m_touchLockCount <= 0)
        map->onFingerTwoMoved(one, other);
}

void StageInterface::onZoomEnd()
{
    if (MapView* map = shownMap())
        map->onFingerTwoEnded();
}

void StageInterface::onUIShown()
{
    if (MapView* map = shownMap())
        ++map->m_touchLockCount;
    placeGauges(*this, true);
}

// Undoes one onUIShown. With two windows open the count goes from 2 to 1 and the gauges stay
// lowered; the second call brings 0 and lifts them. The floor of 0 keeps an extra call from
// cancelling the lock of the next window.
void StageInterface::onUIHidden()
{
    MapView* map = shownMap();
    if (map)
        map->m_touchLockCount = std::max(map->m_touchLockCount - 1, 0);
    placeGauges(*this, map && map->m_touchLockCount > 0);
}

// Returns the former setting, so that the caller can put it back; false also when there is no map.
bool StageInterface::enableMapZoom(bool allow)
{
    if (MapView* map = shownMap())
        return std::exchange(map->m_pinchEnabled, allow);
    logAssert(kNoMap);
    return false;
}

// --- Fingers on the map ------------------------------------------------------------------------------------

void StageInterface::replaceFocusedLayer(LayerTouch* oldLayer, LayerTouch* newLayer)
{
    if (!newLayer)
        return logError("newLayer is NULL");
    // If the focus has moved on from oldLayer by now, it stays where it is.
    if (focusedLayer() == oldLayer)
        setFocusedLayer(newLayer);
}

bool StageInterface::refreshTouchedTilePos(Point touch)
{
    const MapView* map = shownMap();
    if (!map) {
        logAssert(kNoMap);
        return false;
    }
    m_touchedTilePos = map->tileUnder(map->convertToMapSpace(touch));
    // Stores the new tile and compares it with the one before: (3,4) after (3,3) gives true, a
    // second (3,4) gives false.
    return std::exchange(farmState<DraggedOver>().tile, m_touchedTilePos) != m_touchedTilePos;
}
