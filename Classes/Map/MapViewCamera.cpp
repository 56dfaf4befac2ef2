// When the camera moves: under fingers, on its own after them, and where the game sends it.
#include "Map/MapCamera.h"
#include "Map/MapView.h"
#include "Map/TiledMap.h"
#include "Modes/StageInterface.h"
#include "engine/View.h"

#include <algorithm>
#include <iterator>

namespace {

// Each motion is scheduled under its own name, so one can be stopped without the others.
constexpr char kInertia[] = "deaccelerateMoving";
constexpr char kGlide[] = "moveCamera";
constexpr char kSpring[] = "zoomSpring";

// Zoom per second.
constexpr float kSpringInSpeed = 0.08f;
constexpr float kSpringOutSpeed = 0.75f;

/// By EASE_TYPE.
constexpr Ease kEases[] = {Ease::In,          Ease::Out,       Ease::InOut,      Ease::BackIn,
                           Ease::BackOut,     Ease::BackInOut, Ease::BounceIn,   Ease::BounceOut,
                           Ease::BounceInOut, Ease::ElasticIn, Ease::ElasticOut, Ease::ElasticInOut};

} // namespace

// --- Position ----------------------------------------------------------------------------------------------

Point MapView::getMapPosition() const
{
    return m_map->position();
}

void MapView::setMapPosition(Point position)
{
    m_camera->moveTo(position);
}

Point MapView::getLimitedPos(Point position) const
{
    return m_camera->limited(position);
}

Point MapView::scrollMap(Point delta)
{
    // A glide has the map to itself; a scroll meanwhile moves nothing.
    return isScheduled(kGlide) ? Point() : m_camera->scrollBy(delta);
}

void MapView::centerToNode(Point target, Point offset, float frameTime, float remaining)
{
    const Size design = View::designSize();
    // How far the map must move, not the target. On a screen of 1000 by 600 a target at (700, 200)
    // without offset needs (-200, 100).
    const Point way = Point{design.width, design.height} / 2 - target + offset;
    StageInterface* stage = StageInterface::m_instance;
    // True when this call finishes the way. While a glide runs it is false, which also makes
    // deaccelerateMoving() give up.
    m_inertiaEnabled = remaining <= 0 || frameTime >= remaining;
    if (m_inertiaEnabled) {
        unschedule(kGlide);
        // The last step takes all that is left, so no remainder stays from the division below.
        m_camera->moveBy(way);
        if (stage)
            stage->unlockAllTouch(TouchLock::Camera);
        return;
    }

    // The frame's share of the time left, taken of the way left, which keeps the speed even: 0.1
    // of 0.5 seconds moves a fifth. A first call with a frame time of 0 moves nothing and only
    // sets the glide going.
    const Point step = way * (frameTime / remaining);
    m_camera->moveBy(step);
    // The target is a place on the screen and travels with the map, so the step is added to it.
    // Without that, the next frame would measure the way from the old spot.
    m_camera->glide = {target + step, offset, remaining};
    if (stage) {
        stage->closeAllUI();
        stage->lockAllTouch(TouchLock::Camera);
    }
    schedule(kGlide, everyFrame(), [this](float seconds) { moveCamera(seconds); });
}

void MapView::moveCamera(float seconds)
{
    const MapCamera::Glide glide = m_camera->glide;
    // The time is counted down here, before the step is worked out; centerToNode() stores what it
    // is given.
    centerToNode(glide.target, glide.offset, seconds, glide.remaining - seconds);
}

bool MapView::isCameraMoving() const
{
    // Coasting after a drag and the spring of the zoom do not count.
    return m_tutorialCameraMoving || isScheduled(kGlide);
}

// --- Zoom --------------------------------------------------------------------------------------------------

float MapView::getMapScale() const
{
    return m_map->scale();
}

void MapView::setMapScale(float zoom)
{
    m_camera->setZoom(zoom);
}

void MapView::setMapScaleToDefault()
{
    setMapScale(m_camera->zooms.usual);
}

void MapView::setZoom(float zoom)
{
    m_camera->zoomAbout(MapCamera::screenCenter(), zoom);
}

void MapView::easeZoom(EASE_TYPE type, float duration, float scale, float rate)
{
    // The table is read by the enum's number, so both must keep the same order. A type outside it
    // does nothing.
    if (type >= 0 && type < std::ssize(kEases))
        m_camera->easeZoom(kEases[type], rate, duration, scale);
}

Point MapView::getReviseMapPosition(float fromScale, float toScale, Point fixed) const
{
    return m_camera->positionAfterZoom(fromScale, toScale, fixed);
}

// --- One finger --------------------------------------------------------------------------------------------

void MapView::onFingerOneBegan(Touch* touch)
{
    m_camera->drag.begin(touch->location());
    // A finger on the map halts its coasting.
    unschedule(kInertia);
}

void MapView::onFingerOneMoved(Touch* touch)
{
    // Under a modal screen the drag is not even followed, as the lock is tested first.
    if (m_touchLockCount <= 0 && m_camera->drag.follow(touch->location()))
        m_camera->moveBy(touch->delta());
}

void MapView::onFingerOneEnded(Touch*)
{
    if (m_touchLockCount > 0)
        return;
    // A touch that never became a drag is a tap on the map and closes the modeless windows. After
    // a drag the map coasts only if release() has a velocity to give.
    if (!m_camera->drag.isDragging()) {
        if (StageInterface* stage = StageInterface::m_instance)
            stage->closeModaless();
    } else if (const std::optional<Point> velocity = m_camera->drag.release()) {
        m_camera->fling(*velocity);
        schedule(kInertia, everyFrame(), [this](float seconds) { deaccelerateMoving(seconds); });
    }
}

void MapView::stopCoasting()
{
    unschedule(kInertia);
}

void MapView::deaccelerateMoving(float)
{
    // One step for each frame, whatever its length. It ends when coast() says so or when a glide
    // has taken over.
    if (!m_inertiaEnabled || !m_camera->coast())
        unschedule(kInertia);
}

bool MapView::pbTouchBegan(Touch*)
{
    return true;
}

bool MapView::pbTouchMoved(Touch* touch)
{
    onFingerOneMoved(touch);
    return true;
}

bool MapView::pbTouchEnded(Touch* touch)
{
    onFingerOneEnded(touch);
    return true;
}

bool MapView::pbTouchCancelled(Touch* touch)
{
    // A touch taken away counts as a finger lifted: it can set the map coasting or close windows
    // like any other.
    return pbTouchEnded(touch);
}

// --- Two fingers -------------------------------------------------------------------------------------------

void MapView::onFingerTwoBegan(Touch*)
{
    // The velocity is dropped on purpose of the pinch: the first finger's drag ends here and the
    // map does not coast.
    m_camera->drag.release();
}

void MapView::onFingerTwoMoved(Touch* first, Touch* second)
{
    if (!m_pinchEnabled)
        return;
    unschedule(kSpring); // or it would pull against the fingers
    m_camera->pinch(first->location(), second->location());
}

void MapView::onFingerTwoEnded()
{
    m_camera->endPinch();
    // Both springs share one name, and at most one is set going. A zoom between far and near needs
    // neither.
    if (getMapScale() < m_camera->zooms.far)
        schedule(kSpring, everyFrame(), [this](float seconds) { toMinZoom(seconds); });
    else if (getMapScale() > m_camera->zooms.near)
        schedule(kSpring, everyFrame(), [this](float seconds) { toMaxZoom(seconds); });
}

// A spring leaves alone a zoom that the game has set meanwhile.
void MapView::toMinZoom(float seconds)
{
    // The limit caps the step, so the spring cannot overshoot and the test below ends it in the
    // same frame. From 0.46 to a limit of 0.5 takes half a second at 0.08 per second.
    if (getMapScale() < m_camera->zooms.far)
        setZoom(std::min(getMapScale() + kSpringInSpeed * seconds, m_camera->zooms.far));
    if (getMapScale() >= m_camera->zooms.far)
        unschedule(kSpring);
}

void MapView::toMaxZoom(float seconds)
{
    // The mirror of toMinZoom(), but faster: from 1.5 to a limit of 1.2 takes 0.3 / 0.75 = 0.4
    // seconds.
    if (getMapScale() > m_camera->zooms.near)
        setZoom(std::max(getMapScale() - kSpringOutSpeed * seconds, m_camera->zooms.near));
    if (getMapScale() <= m_camera->zooms.near)
        unschedule(kSpring);
}
