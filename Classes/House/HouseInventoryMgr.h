// What the player owns for his house. He pays there from the farm's purse.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

class HouseInventoryMgr : public Singleton<HouseInventoryMgr>
{
public:
    /// False for an unknown kind.
    bool adjustObjectCount(int /*objectId*/, int /*mapped*/, int /*mappable*/, int /*max*/)
    {
        return PENDING("house rooms: HouseInventoryMgr::adjustObjectCount"), false;
    }
};
