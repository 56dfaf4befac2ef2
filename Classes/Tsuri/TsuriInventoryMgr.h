// What the player owns for fishing.
#pragma once

#include "Base/Singleton.h"
#include "Data/Currency.h"
#include "engine/Log.h"

class TsuriInventoryMgr : public Singleton<TsuriInventoryMgr>
{
public:
    void setCurrency(CURRENCY_TYPE, int /*amount*/) { PENDING("fishing: its currencies"); }
};
