// What the player owns for fishing.
#pragma once

#include "Base/Singleton.h"
#include "Data/Currency.h"
#include "engine/Log.h"

class TsuriInventoryMgr : public Singleton<TsuriInventoryMgr>
{
public:
    void clear() { PENDING("fishing: TsuriInventoryMgr::clear"); }
    int getLevel() const { return PENDING("fishing: TsuriInventoryMgr::getLevel"), 0; }
    /// Since the present level.
    int getExp() const { return PENDING("fishing: TsuriInventoryMgr::getExp"), 0; }
    int getCurrency(CURRENCY_TYPE) const { return PENDING("fishing: TsuriInventoryMgr::getCurrency"), 0; }
    void setCurrency(CURRENCY_TYPE, int /*amount*/) { PENDING("fishing: its currencies"); }
};
