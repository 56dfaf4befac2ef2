/*
 * Centres the farm's map for a camera step: on the object if the step has an object id, else on
 * its resident.
 */
#include "Tutorial/FarmCamera.h"

#include "Farm/farmMap.h"
#include "Map/MapLayer.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Tutorial/TutSeqCamera.h"

bool FarmCamera::centerOn(const TutSeqCamera& step)
{
    const Resident* resident = ResidentMgr::instance()->getResidentFromId(step.residentId);
    if (step.objectId > 0)
        Stage::g_stage->centerMapPos(step.objectId, step.destination, step.duration);
    else if (resident && resident->parent())
        farmMap()->centerToNode(resident->toWorld({}), step.destination, 0, step.duration);
    // Tells which ids were given, not whether anything moved.
    return step.objectId > 0 || step.residentId > 0;
}
