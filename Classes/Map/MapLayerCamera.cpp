// How the camera finds the player's farm: the opening zoom and what waits for it, and the way to the house.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Data/FileMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Map/TiledMap.h"
#include "MapObjects/MapObject.h"
#include "Tutorial/TutorialMgr.h"

#include <cmath>
#include <utility>

namespace {

constexpr char kDefaultZooming[] = "defaultZooming";
constexpr float kDefaultZoomSpeed = 0.075f; // zoom per second
constexpr Point kHouseOffset{30, 20};

} // namespace

void MapLayer::setMapPosToHouse()
{
    if (!m_map) {
        ScreenLog::instance()->trace("m_map is NULL in setMapPosToHouse().");
        return;
    }
    if (!m_house)
        return;
    // Ends a running fling first, or its next frame would carry the map off the house again.
    stopCoasting();
    centerToNode(m_map->toWorld(m_house->position()), kHouseOffset, 0, 0);
}

// Takes no steps of its own: onZoomEnd sets the usual zoom at once and starts all that waits for
// it.
void MapLayer::animateDefaultZooming()
{
    m_defaultZoomDone = true;
    onZoomEnd();
}

// Each call moves the zoom by one step, towards the usual zoom from either side, and schedules the
// next. From 0.24 to 0.5 the way is 0.26, so at 0.075 a second it takes about 3.5 seconds. A rest
// no longer than one step is left to onZoomEnd, which sets the exact value, so the zoom can't
// swing past its goal.
void MapLayer::defaultZooming(float seconds)
{
    const float way = kZooms.usual - getMapScale();
    const float step = kDefaultZoomSpeed * seconds;
    if (m_defaultZooming && std::abs(way) > step) {
        setZoom(getMapScale() + std::copysign(step, way));
        schedule(kDefaultZooming, everyFrame(), [this](float passed) { defaultZooming(passed); });
        return;
    }
    unschedule(kDefaultZooming);
    // Clears the flag and tells whether a zoom was running. If none was, touches stay as they are
    // and onZoomEnd isn't run.
    if (!std::exchange(m_defaultZooming, false))
        return;
    if (Stage::g_stage)
        Stage::g_stage->unlockAllTouch(TouchLock::Camera);
    onZoomEnd();
}

void MapLayer::stopDefaultZooming(bool showHud)
{
    if (showHud && Stage::g_stage)
        Stage::g_stage->showMainUI(true);
}

void MapLayer::onZoomEnd()
{
    setZoom(kZooms.usual);
    stopDefaultZooming(true);
    const EnvMgr* env = EnvMgr::instance();
    if (env->isOwnHome())
        TutorialMgr::readyTutorial("STAGE");
    else if (env->isUnclesHome())
        TutorialMgr::readyTutorial("STAGE_UNCLE");
    playQueuedCutscene();
    if (Stage::g_stage)
        Stage::g_stage->showUnlockHouse();
}

void MapLayer::playQueuedCutscene()
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    // Several levels may have been reached on the way. Each scene waits for the one before.
    for (int level = 1; level <= InventoryMgr::instance()->getLevel(); ++level) {
        // A level without a file, or with an empty one, has no scene queued and is passed over.
        const std::string file = "cutsceneq/" + std::to_string(level);
        const std::string pattern = FileMgr::instance()->loadFile(file);
        if (pattern.empty())
            continue;
        TutorialMgr::playCutsceneIfAny(TutorialMgr::getCategoryForLevel(level), pattern);
        // Removed once its scene is handed over, so that the next call doesn't queue it again.
        FileMgr::instance()->removeFile(file);
    }
}
