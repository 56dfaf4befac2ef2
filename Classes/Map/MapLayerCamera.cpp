// When the camera moves: under fingers, on its own after them, and where the game sends it.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Data/FileMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapCamera.h"
#include "Map/MapLayer.h"
#include "Map/TiledMap.h"
#include "MapObjects/MapObject.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Log.h"
#include "engine/View.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

constexpr char kInertia[] = "deaccelerateMoving";
constexpr char kGlide[] = "moveCamera";
constexpr char kSpring[] = "zoomSpring";
constexpr char kDefaultZooming[] = "defaultZooming";

// Zoom per second.
constexpr float kSpringInSpeed = 0.08f;
constexpr float kSpringOutSpeed = 0.75f;
constexpr float kDefaultZoomSpeed = 0.075f;

constexpr Point kHouseOffset{30, 20};

/// By EASE_TYPE.
constexpr Ease kEases[] = {Ease::In,          Ease::Out,       Ease::InOut,      Ease::BackIn,
                           Ease::BackOut,     Ease::BackInOut, Ease::BounceIn,   Ease::BounceOut,
                           Ease::BounceInOut, Ease::ElasticIn, Ease::ElasticOut, Ease::ElasticInOut};

} // namespace

// --- Position ----------------------------------------------------------------------------------------------

Point MapLayer::getMapPosition() const
{
    return m_map->position();
}

void MapLayer::setMapPosition(Point position)
{
    m_camera->moveTo(position);
}

Point MapLayer::getLimitedPos(Point position) const
{
    return m_camera->limited(position);
}

Point MapLayer::scrollMap(Point delta)
{
    return isScheduled(kGlide) ? Point() : m_camera->scrollBy(delta);
}

void MapLayer::centerToNode(Point target, Point offset, float frameTime, float remaining)
{
    const Size design = View::designSize();
    const Point way = Point{design.width, design.height} / 2 - target + offset;
    Stage* stage = Stage::g_stage;
    m_inertiaEnabled = remaining <= 0 || frameTime >= remaining;
    if (m_inertiaEnabled) {
        unschedule(kGlide);
        m_camera->moveBy(way);
        if (stage)
            stage->unlockAllTouch(TouchLock::Camera);
        return;
    }

    const Point step = way * (frameTime / remaining);
    m_camera->moveBy(step);
    m_camera->glide = {target + step, offset, remaining};
    if (stage) {
        stage->closeAllUI();
        stage->lockAllTouch(TouchLock::Camera);
    }
    schedule(kGlide, everyFrame(), [this](float seconds) { moveCamera(seconds); });
}

void MapLayer::moveCamera(float seconds)
{
    const MapCamera::Glide glide = m_camera->glide;
    centerToNode(glide.target, glide.offset, seconds, glide.remaining - seconds);
}

void MapLayer::setMapPosToHouse()
{
    if (!m_map) {
        ScreenLog::instance()->trace("m_map is NULL in setMapPosToHouse().");
        return;
    }
    if (!m_house)
        return;
    unschedule(kInertia);
    centerToNode(m_map->toWorld(m_house->position()), kHouseOffset, 0, 0);
}

bool MapLayer::isCameraMoving() const
{
    return m_tutorialCameraMoving || isScheduled(kGlide);
}

// --- Zoom --------------------------------------------------------------------------------------------------

float MapLayer::getMapScale() const
{
    return m_map->scale();
}

void MapLayer::setMapScale(float zoom)
{
    m_camera->setZoom(zoom);
}

void MapLayer::setMapScaleToDefault()
{
    setMapScale(MapCamera::kDefaultZoom);
}

void MapLayer::setZoom(float zoom)
{
    m_camera->zoomAbout(MapCamera::screenCenter(), zoom);
}

void MapLayer::easeZoom(EASE_TYPE type, float duration, float scale, float rate)
{
    if (type >= 0 && type < std::ssize(kEases))
        m_camera->easeZoom(kEases[type], rate, duration, scale);
}

Point MapLayer::getReviseMapPosition(float fromScale, float toScale, Point fixed) const
{
    return m_camera->positionAfterZoom(fromScale, toScale, fixed);
}

void MapLayer::animateDefaultZooming()
{
    m_defaultZoomDone = true;
    onZoomEnd();
}

void MapLayer::defaultZooming(float seconds)
{
    const float way = MapCamera::kDefaultZoom - getMapScale();
    const float step = kDefaultZoomSpeed * seconds;
    if (m_defaultZooming && std::abs(way) > step) {
        setZoom(getMapScale() + std::copysign(step, way));
        schedule(kDefaultZooming, everyFrame(), [this](float passed) { defaultZooming(passed); });
        return;
    }
    unschedule(kDefaultZooming);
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
    setZoom(MapCamera::kDefaultZoom);
    stopDefaultZooming(true);
    const EnvMgr* env = EnvMgr::instance();
    if (env->isOwnHome())
        TutorialMgr::readyTutorial("STAGE");
    else if (env->isUnclesHome())
        TutorialMgr::readyTutorial("STAGE_UNCLE");
    playQueuedCutscene();
}

void MapLayer::playQueuedCutscene()
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    // Several levels may have been reached on the way. Each scene waits for the one before.
    for (int level = 1; level <= InventoryMgr::instance()->getLevel(); ++level) {
        const std::string file = "cutsceneq/" + std::to_string(level);
        const std::string pattern = FileMgr::instance()->loadFile(file);
        if (pattern.empty())
            continue;
        TutorialMgr::playCutsceneIfAny(TutorialMgr::getCategoryForLevel(level), pattern);
        FileMgr::instance()->removeFile(file);
    }
}

// --- One finger --------------------------------------------------------------------------------------------

void MapLayer::onFingerOneBegan(Touch* touch)
{
    m_camera->drag.begin(touch->location());
    unschedule(kInertia);
}

void MapLayer::onFingerOneMoved(Touch* touch)
{
    if (m_touchLockCount <= 0 && m_camera->drag.follow(touch->location()))
        m_camera->moveBy(touch->delta());
}

void MapLayer::onFingerOneEnded(Touch*)
{
    if (m_touchLockCount > 0)
        return;
    if (!m_camera->drag.isDragging()) {
        if (Stage::g_stage)
            Stage::g_stage->closeModaless();
    } else if (const std::optional<Point> velocity = m_camera->drag.release()) {
        m_camera->fling(*velocity);
        schedule(kInertia, everyFrame(), [this](float seconds) { deaccelerateMoving(seconds); });
    }
}

void MapLayer::deaccelerateMoving(float)
{
    if (!m_inertiaEnabled || !m_camera->coast())
        unschedule(kInertia);
}

bool MapLayer::pbTouchBegan(Touch*)
{
    return true;
}

bool MapLayer::pbTouchMoved(Touch* touch)
{
    onFingerOneMoved(touch);
    return true;
}

bool MapLayer::pbTouchEnded(Touch* touch)
{
    onFingerOneEnded(touch);
    return true;
}

bool MapLayer::pbTouchCancelled(Touch* touch)
{
    return pbTouchEnded(touch);
}

// --- Two fingers -------------------------------------------------------------------------------------------

void MapLayer::onFingerTwoBegan(Touch*)
{
    m_camera->drag.release();
}

void MapLayer::onFingerTwoMoved(Touch* first, Touch* second)
{
    if (!m_pinchEnabled)
        return;
    unschedule(kSpring); // or it would pull against the fingers
    m_camera->pinch(first->location(), second->location());
}

void MapLayer::onFingerTwoEnded()
{
    m_camera->endPinch();
    if (getMapScale() < MapCamera::kFarZoom)
        schedule(kSpring, everyFrame(), [this](float seconds) { toMinZoom(seconds); });
    else if (getMapScale() > MapCamera::kNearZoom)
        schedule(kSpring, everyFrame(), [this](float seconds) { toMaxZoom(seconds); });
}

// A spring leaves alone a zoom that the game has set meanwhile.
void MapLayer::toMinZoom(float seconds)
{
    if (getMapScale() < MapCamera::kFarZoom)
        setZoom(std::min(getMapScale() + kSpringInSpeed * seconds, MapCamera::kFarZoom));
    if (getMapScale() >= MapCamera::kFarZoom)
        unschedule(kSpring);
}

void MapLayer::toMaxZoom(float seconds)
{
    if (getMapScale() > MapCamera::kNearZoom)
        setZoom(std::max(getMapScale() - kSpringOutSpeed * seconds, MapCamera::kNearZoom));
    if (getMapScale() <= MapCamera::kNearZoom)
        unschedule(kSpring);
}
