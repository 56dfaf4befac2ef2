/*
 * Carries out camera steps on the map and stage of the current mode, both looked up afresh at each
 * call. Apart from lockTouch(), the methods that act on them take them as present, so steps ask
 * hasMap() first.
 */
#include "Tutorial/StageCamera.h"

#include "Map/MapView.h"
#include "Modes/StageInterface.h"
#include "Tutorial/TutorialMode.h"
#include "engine/View.h"

MapView* StageCamera::map() const
{
    return m_mode.map();
}

StageInterface* StageCamera::stage() const
{
    return dynamic_cast<StageInterface*>(m_mode.stage());
}

void StageCamera::lockTouch(bool locked)
{
    if (StageInterface* host = stage())
        locked ? host->lockAllTouch(TouchLock::Lesson) : host->unlockAllTouch(TouchLock::Lesson);
}

void StageCamera::closeSmallScreens()
{
    stage()->closeUIByCamera();
}

bool StageCamera::closeAllScreens()
{
    return stage()->closeAllUI();
}

Point StageCamera::wayToMiddle(Point onMap) const
{
    // A point 100 map units to the right of the middle gives, at zoom 2, a way of -200: the map
    // moves left.
    return (map()->convertToMapSpace(Rect({}, View::designSize()).center()) - onMap) * zoom();
}

void StageCamera::moveBy(Point way)
{
    map()->setMapPosition(map()->getMapPosition() + way);
}

void StageCamera::setGliding(bool isGliding)
{
    m_mode.enableMenu(!isGliding);
    map()->m_inertiaEnabled = !isGliding;
    map()->m_tutorialCameraMoving = isGliding;
}

float StageCamera::zoom() const
{
    return map()->getMapScale();
}

void StageCamera::setZoom(float zoom)
{
    map()->setZoom(zoom);
}

void StageCamera::easeZoom(EASE_TYPE type, float seconds, float zoom, float rate)
{
    map()->easeZoom(type, seconds, zoom, rate);
}
