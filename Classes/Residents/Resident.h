// One of the farm's people. He walks on the map, or is a child of the building that he works in.
#pragma once

#include "Data/ResidentInfo.h"
#include "Map/Actor.h"
#include "engine/Log.h"

class WorkerBuilding;

// PENDING residents: Resident
class Resident : public Actor
{
public:
    int residentId() const { return PENDING("residents: Resident::residentId"), 0; }
    /// Null unless he works.
    WorkerBuilding* workerBuilding() const { return PENDING("workers: Resident::workerBuilding"), nullptr; }
    /// Server seconds between which his next reward comes about.
    std::int64_t rewardStartTime() const { return PENDING("residents: Resident::rewardStartTime"), 0; }
    std::int64_t rewardEndTime() const { return PENDING("residents: Resident::rewardEndTime"), 0; }
    void stopMoving() { PENDING("residents: Resident::stopMoving"); }
    void resumeMoving() { PENDING("residents: Resident::resumeMoving"); }
    void resetEventReward(bool /*regenerate*/) { PENDING("residents: Resident::resetEventReward"); }

    AutoGenReward eventReward;
};
