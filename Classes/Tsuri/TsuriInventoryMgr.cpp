/*
 * Keeps the fishing currencies in a purse of its own and passes gems on to InventoryMgr, so that
 * farm and fishing share one balance of gems.
 */
#include "Tsuri/TsuriInventoryMgr.h"

#include "Base/ScreenLog.h"
#include "Inventory/InventoryMgr.h"

void TsuriInventoryMgr::clear()
{
    m_purse.clear();
    m_purse.forgetTotals();
}

int TsuriInventoryMgr::getCurrency(CURRENCY_TYPE type) const
{
    return type == CURRENCY_GEM ? InventoryMgr::instance()->getCurrency(type) : m_purse.get(type);
}

void TsuriInventoryMgr::setCurrency(CURRENCY_TYPE type, int amount)
{
    // Unlike getCurrency() and addCurrency(), this has no branch for gems: a type that the purse
    // does not keep is logged, and nothing changes.
    if (!m_purse.keeps(type))
        return logAssert("Unknown currency type.");
    m_purse.set(type, amount);
}

int TsuriInventoryMgr::addCurrency(CURRENCY_TYPE type, int amount, int paid, bool /*silent*/)
{
    // PENDING fishing: what is won counts for its achievements and daily missions, unless silent
    return type == CURRENCY_GEM ? InventoryMgr::instance()->addCurrency(type, amount, paid)
                                : m_purse.add(type, amount, paid);
}
