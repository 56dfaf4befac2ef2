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
    int getNeedExp(int /*level*/) const { return PENDING("fishing: TsuriMgr::getNeedExp"), 0; }

    // PENDING fishing: initInfo() reads "TSURI_MAX_LEVEL" and "EXCHANGE_RATE_GEM_FISH_COIN" into these
    int tsuriMaxLevel = 0;
    int exchangeRateGemFishCoin = 0;
};
