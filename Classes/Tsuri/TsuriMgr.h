// The master data of fishing: areas, spots, fish and gear.
#pragma once

#include "Base/Singleton.h"
#include "engine/Json.h"
#include "engine/Log.h"

class TsuriMgr : public Singleton<TsuriMgr>
{
public:
    bool initInfo(const Json::Value& /*root*/) { return PENDING("fishing: TsuriMgr::initInfo"), true; }
    void clear() { PENDING("fishing: TsuriMgr::clear"); }

    // PENDING fishing: initInfo() reads "EXCHANGE_RATE_GEM_FISH_COIN" into it
    int exchangeRateGemFishCoin = 0;
};
