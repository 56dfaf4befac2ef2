// The master data of the house: its furniture, rooms and residents.
#pragma once

#include "Base/Singleton.h"
#include "engine/Json.h"
#include "engine/Log.h"

class HouseObject;
class HouseResidentInfo;

class HouseMgr : public Singleton<HouseMgr>
{
public:
    bool initInfo(const Json::Value& /*root*/) { return PENDING("house: HouseMgr::initInfo"), true; }
    void clear() { PENDING("house: HouseMgr::clear"); }

    const HouseObject* getObject(int /*objectId*/) const
    {
        return PENDING("house: HouseMgr::getObject"), nullptr;
    }
    const HouseResidentInfo* getHouseResidentInfo(int /*residentId*/) const
    {
        return PENDING("house: HouseMgr::getHouseResidentInfo"), nullptr;
    }
};
