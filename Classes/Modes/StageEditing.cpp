// Any stage: the thing that the player moves, and popups beside those that stand.
#include "Base/ScreenLog.h"
#include "Map/EditBar.h"
#include "Map/MapView.h"
#include "Map/PlacedObject.h"
#include "Modes/StageInterface.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr float kPopupBelowTop = 50;
constexpr float kGaugeBelowTop = 74;

// Between these distances from the edges no button of the stage covers an object that is moved, nor its own.
constexpr float kFreeFromLeft = 150;
constexpr float kFreeFromRight = 130;
constexpr float kFreeFromBottom = 80;
constexpr float kFreeFromTop = 100;

/// The map comes to an object once each time a finger lets go of it; then the player may scroll on.
struct Uncovered
{
    Weak<PlacedObject> object;
};

} // namespace

// --- What waits hidden -------------------------------------------------------------------------------------

void StageInterface::addPopup(Node* popup, int z, const char* failure, int tag)
{
    if (!popup)
        return logAssert(failure);
    popup->setVisible(false);
    addChild(popup, z, tag);
}

void StageInterface::addGauge(Node* gauge, const char* failure)
{
    addPopup(gauge, stageZ::kGauge, failure, stageTag::kGauge);
    if (gauge)
        gauge->setPosition(View::designSize().width / 2, View::designSize().height - kGaugeBelowTop);
}

Point StageInterface::adjustUIAndMapPos(UILayerModaless* popup, Point wanted)
{
    const Rect contents = popup->contentsRect();
    const Size screen = View::designSize();
    // Not std::clamp: a popup may be larger than the screen.
    const Point place{
        std::min(std::max(wanted.x, -contents.minX()), screen.width - contents.maxX()),
        std::min(std::max(wanted.y, -contents.minY()), screen.height - kPopupBelowTop - contents.maxY())};
    popup->setPosition(place);
    if (MapView* map = shownMap())
        map->scrollMap(place - wanted);
    else
        logAssert("m_mapLayer is nullptr.");
    return place - wanted;
}

// --- The bar of a thing in move mode -----------------------------------------------------------------------

void StageInterface::openMapObjectEditUI(PlacedObject* object)
{
    hideMapObjectEditProgress();
    cancelMove(); // one at a time
    closeModaless();
    onMoving(true);
    if (auto* bar = firstChild<EditBar>()) {
        bar->setMapObject(object);
        bar->open();
    }
    moveMapObjectEditUI(object, touches().count() == 0); // the next of a row may lie under the HUD
}

void StageInterface::moveMapObjectEditUI(PlacedObject* object, bool scroll)
{
    auto* bar = firstChild<EditBar>();
    MapView* map = shownMap();
    if (!bar || !map)
        return;
    const Point wanted = map->getObjectEditUiPosOnLayer(object);
    const Size screen = View::designSize();
    const Point place{std::clamp(wanted.x, 0.f, screen.width), std::clamp(wanted.y, 0.f, screen.height)};
    bar->moveTo(place, wanted.y - map->convertMapPosToLayerPos(object->position()).y);

    auto& uncovered = farmState<Uncovered>().object;
    if (!scroll) {
        uncovered = {};
    } else if (uncovered != object) {
        uncovered = object;
        const Point free{std::clamp(wanted.x, kFreeFromLeft, screen.width - kFreeFromRight),
                         std::clamp(wanted.y, kFreeFromBottom, screen.height - kFreeFromTop)};
        map->scrollMap(free - wanted);
    }
}

void StageInterface::closeMapObjectEditUI()
{
    onMoving(false);
    if (auto* bar = firstChild<EditBar>())
        bar->close();
}

void StageInterface::cancelMove()
{
    const auto* bar = shown<EditBar>();
    if (const Ref<PlacedObject> object = bar ? bar->thing() : nullptr)
        object->revertMovable();
}

bool StageInterface::isMapObjectEditUIVisible() const
{
    return shown<EditBar>();
}

bool StageInterface::isMapObjectEditUIFocused() const
{
    return dynamic_cast<EditBar*>(focusedLayer());
}

// --- The ring under a finger that holds a thing ------------------------------------------------------------

void StageInterface::showMapObjectEditProgress(PlacedObject* object)
{
    hideMapObjectEditProgress();
    const auto ring = readUI<Layer>("edit_progress");
    if (!ring)
        return logAssert("Failed to load animationLayer on stage.");
    ring->setPosition(shownMap()->getObjectEditUiPosOnLayer(object));
    addChild(ring, 0, stageTag::kHoldRing);
    Player::of(ring)->run("step1");
    Player::of(ring)->onEnd([held = Weak(object)] {
        if (held)
            held->setMovable();
    });
}

bool StageInterface::isMapObjectEditProgressShowing() const
{
    return childByTag(stageTag::kHoldRing);
}

void StageInterface::hideMapObjectEditProgress()
{
    if (Node* ring = childByTag(stageTag::kHoldRing)) {
        Player::of(ring)->stop();
        removeChild(ring);
    }
}
