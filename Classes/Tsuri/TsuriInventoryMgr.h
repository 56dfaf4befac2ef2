// What the player owns for fishing.
#pragma once

#include "Data/Currency.h"
#include "engine/Log.h"

class TsuriInventoryMgr
{
public:
    static TsuriInventoryMgr* instance()
    {
        static TsuriInventoryMgr tackle;
        return &tackle;
    }

    void setCurrency(CURRENCY_TYPE, int /*amount*/) { PENDING("fishing: its currencies"); }
};
