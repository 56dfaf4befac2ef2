// The house: the score of the room, and what a visit brings.
#include "House/Rooms/StageHouse.h"
#include "engine/Log.h"

void StageHouse::showHouseScoreAction(bool)
{
    PENDING("house: StageHouse::showHouseScoreAction");
}

void StageHouse::showHouseVisitRewardOutput(Point, int, float)
{
    PENDING("house visits: StageHouse::showHouseVisitRewardOutput");
}
