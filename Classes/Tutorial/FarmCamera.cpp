#include "Tutorial/FarmCamera.h"

#include "Farm/farmMap.h"
#include "Map/MapLayer.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Tutorial/TutSeqCamera.h"
#include "engine/View.h"

bool FarmCamera::hasMap() const
{
    return farmMap();
}

void FarmCamera::lockTouch(bool locked)
{
    if (Stage* stage = Stage::g_stage)
        locked ? stage->lockAllTouch(TouchLock::Lesson) : stage->unlockAllTouch(TouchLock::Lesson);
}

void FarmCamera::closeSmallScreens()
{
    Stage::g_stage->closeUIByCamera();
}

bool FarmCamera::closeAllScreens()
{
    return Stage::g_stage->closeAllUI();
}

void FarmCamera::centerOn(const TutSeqCamera& step)
{
    const Resident* resident = ResidentMgr::instance()->getResidentFromId(step.residentId);
    if (step.objectId > 0)
        Stage::g_stage->centerMapPos(step.objectId, step.destination, step.duration);
    else if (resident && resident->parent())
        farmMap()->centerToNode(resident->toWorld({}), step.destination, 0, step.duration);
}

Point FarmCamera::wayToMiddle(Point onMap) const
{
    return (farmMap()->convertToMapSpace(Rect({}, View::designSize()).center()) - onMap) * zoom();
}

void FarmCamera::moveBy(Point way)
{
    farmMap()->setMapPosition(farmMap()->getMapPosition() + way);
}

void FarmCamera::setGliding(bool isGliding)
{
    isGliding ? Stage::g_stage->disableMenu() : Stage::g_stage->enableMenu();
    farmMap()->m_inertiaEnabled = !isGliding;
    farmMap()->m_tutorialCameraMoving = isGliding;
}

float FarmCamera::zoom() const
{
    return farmMap()->getMapScale();
}

void FarmCamera::setZoom(float zoom)
{
    farmMap()->setZoom(zoom);
}

void FarmCamera::easeZoom(EASE_TYPE type, float seconds, float zoom, float rate)
{
    farmMap()->easeZoom(type, seconds, zoom, rate);
}
