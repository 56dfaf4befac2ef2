// What the player owns for fishing.
#pragma once

#include "Base/Singleton.h"
#include "Inventory/Purse.h"
#include "engine/Log.h"

class TsuriInventoryMgr : public Singleton<TsuriInventoryMgr>
{
public:
    // PENDING fishing: also its level and gear
    void clear();
    int getLevel() const { return PENDING("fishing: TsuriInventoryMgr::getLevel"), 0; }
    /// Since the present level.
    int getExp() const { return PENDING("fishing: TsuriInventoryMgr::getExp"), 0; }
    void addExp(std::int64_t /*gained*/, bool /*checkLevel*/)
    {
        PENDING("fishing: TsuriInventoryMgr::addExp");
    }

    // --- Money ---------------------------------------------------------------------------------------------
    // Gems are those of the farm.

    int getCurrency(CURRENCY_TYPE type) const;
    void setCurrency(CURRENCY_TYPE type, int amount);
    /// Gives the new amount. A silent change counts for no mission.
    int addCurrency(CURRENCY_TYPE type, int amount, int paid = 0, bool silent = false);
    /// The counters go through every total.
    int getTsuriCoinFromQueue() { return m_purse.takeTotal(CURRENCY_FISH_COIN); }
    int getTsuriFishBallQueue() { return m_purse.takeTotal(CURRENCY_FISH_BALL); }

    // --- Gear ----------------------------------------------------------------------------------------------

    void addBait(int /*baitId*/, int /*count*/, bool /*silent*/)
    {
        PENDING("fishing: TsuriInventoryMgr::addBait");
    }
    void addAccessory(int /*accessoryId*/) { PENDING("fishing: TsuriInventoryMgr::addAccessory"); }
    void addBoost(int /*boostId*/, int /*count*/, std::int64_t /*startTime*/)
    {
        PENDING("fishing: TsuriInventoryMgr::addBoost");
    }

private:
    Purse m_purse{CurrencyInfo::Fishing};
};
