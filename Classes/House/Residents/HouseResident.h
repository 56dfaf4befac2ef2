// One of the people who live in the player's house.
#pragma once

#include "Data/ResidentInfo.h"
#include "engine/Log.h"

// PENDING house residents: HouseResident
class HouseResident
{
public:
    void resetEventReward(bool /*regenerate*/)
    {
        PENDING("house residents: HouseResident::resetEventReward");
    }

    int houseResidentId = 0;
    AutoGenReward eventReward;
};
