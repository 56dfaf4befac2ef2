// The residents of the player's house.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

class HouseResident;

class HouseResidentMgr : public Singleton<HouseResidentMgr>
{
public:
    // Every id yields null here, so a caller has to check the result before using it.
    HouseResident* getHouseResidentFromId(int /*residentId*/)
    {
        return PENDING("house residents: HouseResidentMgr::getHouseResidentFromId"), nullptr;
    }
    bool isMaxLevel(int /*residentId*/) const
    {
        // The comma operator drops whatever PENDING yields, so the result is false.
        return PENDING("house residents: HouseResidentMgr::isMaxLevel"), false;
    }
};
