#include "Tutorial/TutSeqCamera.h"

#include "Base/ScreenLog.h"
#include "Farm/Stage.h"
#include "Farm/farmMap.h"
#include "Map/MapLayer.h"
#include "engine/View.h"

#include <algorithm>
#include <string_view>

namespace {

constexpr const char* kMove = "moveCamera";
constexpr const char* kZoom = "zoom";

/// In the order of EASE_TYPE.
constexpr std::string_view kEaseNames[] = {"EASE_IN",         "EASE_OUT",         "EASE_IN_OUT",
                                           "EASE_IN_BACK",    "EASE_OUT_BACK",    "EASE_IN_OUT_BACK",
                                           "EASE_IN_BOUNCE",  "EASE_OUT_BOUNCE",  "EASE_IN_OUT_BOUNCE",
                                           "EASE_IN_ELASTIC", "EASE_OUT_ELASTIC", "EASE_IN_OUT_ELASTIC"};

/// The share of its way that a move has behind it when it brakes evenly to a halt.
float brakedShare(float elapsed, float duration)
{
    const float left = 1 - std::min(elapsed / duration, 1.0f);
    return 1 - left * left;
}

} // namespace

// --- Moving ------------------------------------------------------------------------------------------------

bool TutSeqCamera::load(const Json::Value& element)
{
    read(element, "object_id", objectId);
    read(element, "destination_x", destination.x);
    read(element, "destination_y", destination.y);
    read(element, "duration", duration);
    read(element, "lock_touch", lockTouch);
    return TutSeq::load(element);
}

bool TutSeqCamera::execute()
{
    if (!TutSeq::execute())
        return false;
    const MapLayer* map = farmMap();
    if (!map)
        return complete(), true;
    Stage::g_stage->closeUIByCamera();

    if (objectId > 0)
        Stage::g_stage->centerMapPos(objectId, destination, duration);
    if (duration <= 0) {
        complete();
    } else if (objectId > 0) {
        run(sequence({delay(duration), call([this] { complete(); })}));
    } else {
        const Size screen = View::designSize();
        const Point middle = map->convertToMapSpace({screen.width / 2, screen.height / 2});
        m_way = (middle - destination) * map->getMapScale();
        m_elapsed = 0;
        holdFarm(true);
        schedule(kMove, everyFrame(), [this](float seconds) { moveCamera(seconds); });
    }
    return true;
}

void TutSeqCamera::moveCamera(float seconds)
{
    MapLayer* map = farmMap();
    if (!map)
        return;
    const float before = brakedShare(m_elapsed, duration);
    m_elapsed += seconds;
    map->setMapPosition(map->getMapPosition() + m_way * (brakedShare(m_elapsed, duration) - before));
    holdFarm(m_elapsed < duration);
    if (m_elapsed < duration)
        return;
    unschedule(kMove);
    complete();
}

void TutSeqCamera::holdFarm(bool hold)
{
    Stage* stage = Stage::g_stage;
    hold ? stage->disableMenu() : stage->enableMenu();
    if (lockTouch)
        hold ? stage->lockAllTouch() : stage->unlockAllTouch();
    stage->mapLayer()->m_inertiaEnabled = !hold;
    stage->mapLayer()->m_tutorialCameraMoving = hold;
}

void TutSeqCamera::abandon()
{
    if (isScheduled(kMove) && farmMap())
        holdFarm(false);
    TutSeq::abandon();
}

// --- Zooming -----------------------------------------------------------------------------------------------

bool TutSeqZoom::load(const Json::Value& element)
{
    read(element, "destination_zoom", destinationZoom);
    read(element, "duration", duration);
    read(element, "lock_touch", lockTouch);
    return TutSeq::load(element);
}

bool TutSeqZoom::execute()
{
    if (!TutSeq::execute())
        return false;
    concurrent = false;
    if (const MapLayer* map = farmMap(); map && map->getMapScale() != destinationZoom) {
        m_remaining = duration;
        schedule(kZoom, everyFrame(), [this](float seconds) { zoom(seconds); });
        return true;
    }
    if (Stage::g_stage)
        Stage::g_stage->unlockAllTouch();
    complete();
    return true;
}

void TutSeqZoom::zoom(float seconds)
{
    MapLayer* map = farmMap();
    if (!map)
        return;
    Stage* stage = Stage::g_stage;
    if (!stage->closeAllUI())
        return stage->unlockAllTouch(); // the player must answer a notice first
    if (seconds < m_remaining) {
        if (lockTouch)
            stage->lockAllTouch();
        const float now = map->getMapScale();
        map->setZoom(now + (destinationZoom - now) * seconds / m_remaining);
        m_remaining -= seconds;
        return;
    }
    unschedule(kZoom);
    map->setZoom(destinationZoom);
    stage->unlockAllTouch();
    complete();
}

bool TutSeqEaseZoom::load(const Json::Value& element)
{
    TutSeq::load(element);
    read(element, "destination_zoom", destinationZoom);
    read(element, "duration", duration);
    std::string name;
    read(element, "ease_type", name);
    const auto found = std::ranges::find(kEaseNames, name);
    if (found == std::end(kEaseNames))
        return logAssert(name.empty() ? "ease_type is empty." : "unsupported ease type."), false;
    easeType = static_cast<EASE_TYPE>(found - std::begin(kEaseNames));
    read(element, "rate", rate);
    return true;
}

bool TutSeqEaseZoom::execute()
{
    if (!TutSeq::execute())
        return false;
    concurrent = false;
    if (Stage::g_stage)
        Stage::g_stage->lockAllTouch();
    if (MapLayer* map = farmMap())
        map->easeZoom(easeType, duration, destinationZoom, rate);
    run(sequence({delay(duration), call([this] { complete(); })}));
    return true;
}

void TutSeqEaseZoom::complete()
{
    TutSeq::complete();
    if (Stage::g_stage)
        Stage::g_stage->unlockAllTouch();
}
