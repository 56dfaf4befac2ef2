/*
 * Holds the balances of the currencies that belong to one keeper, with gems split into free and
 * paid. add() checks a change before it stores anything. For currencies that count up, it also
 * queues each new total, and takeTotal() hands these out oldest first, so a display can lag behind
 * the true balance that get() returns.
 */
#include "Inventory/Purse.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"

#include <algorithm>
#include <limits>

namespace {

int limitedToMaximum(std::int64_t amount)
{
    // Amounts above the maximum are cut to it and logged, not refused.
    const int maximum = DataMgr::factors().userMaxCurrency;
    if (amount <= maximum)
        return static_cast<int>(amount);
    logError(make_string::format("Invalid Currency(%lld)", static_cast<long long>(amount)));
    return maximum;
}

} // namespace

bool Purse::keeps(CURRENCY_TYPE type) const
{
    const CurrencyInfo* info = CurrencyInfo::find(type);
    return info && info->keeper == m_keeper;
}

int Purse::get(CURRENCY_TYPE type) const
{
    if (!keeps(type)) {
        logAssert("Unknown currency type.");
        return 0;
    }
    const auto balance = m_balances.find(type);
    // Gems are the sum of both parts, added in 64 bits so that two large ints cannot overflow. A
    // negative result is reported and returned as 0.
    const std::int64_t amount = std::int64_t{balance == m_balances.end() ? 0 : int{balance->second}} +
                                (type == CURRENCY_GEM ? getPaidGem() : 0);
    if (amount < 0)
        logAssert("Currency is under zero.");
    return static_cast<int>(std::clamp<std::int64_t>(amount, 0, std::numeric_limits<int>::max()));
}

int Purse::getFreeGem() const
{
    const auto balance = m_balances.find(CURRENCY_GEM);
    return balance == m_balances.end() ? 0 : int{balance->second};
}

void Purse::set(CURRENCY_TYPE type, int amount, int paid)
{
    if (!keeps(type))
        return;
    // The maximum does not apply to gems here, and the paid part is ignored for other currencies.
    m_balances[type] = type == CURRENCY_GEM ? amount : limitedToMaximum(amount);
    if (type == CURRENCY_GEM)
        m_paidGem = paid;
}

int Purse::add(CURRENCY_TYPE type, int amount, int paid)
{
    const std::int64_t change = std::int64_t{amount} + paid;
    // Parts that cancel out, such as 5 and -5, also end here and move nothing.
    if (change == 0) {
        logError(make_string::format("WARNING! addCurrency parameter is 0(type=%d).", type));
        return get(type);
    }
    if (!keeps(type)) {
        logAssert("Unknown currency type.");
        return 0;
    }
    // Refused before any balance or queue is touched; the 0 returned here is not the balance.
    if (get(type) + change < 0) {
        logAssert("Currency is smaller than 0");
        return 0;
    }
    const int total = limitedToMaximum(get(type) + change);
    // The pointer needs no check, as keeps() has already found an entry for this type.
    if (CurrencyInfo::find(type)->countsUp)
        m_totals[type].push_back(total);
    if (type == CURRENCY_GEM)
        changeGems(amount, paid);
    else
        m_balances[type] = total;
    return total;
}

void Purse::changeGems(int free, int paid)
{
    // Spending uses paid gems first, whatever split the caller gave. With 30 free and 50 paid,
    // spending 70 takes all 50 paid and 20 free, which leaves 10 free. When gems are gained, the
    // caller's split stands.
    if (const int change = free + paid; change < 0) {
        SoundMgr::instance()->playEff("ui_use_dia.mp3");
        paid = std::max(change, -getPaidGem());
        free = change - paid;
    }
    m_balances[CURRENCY_GEM] = getFreeGem() + free;
    m_paidGem = getPaidGem() + paid;
}

int Purse::takeTotal(CURRENCY_TYPE type)
{
    // With nothing queued the true balance is the answer, so the caller ends on the right number.
    if (!hasTotals(type))
        return get(type);
    const int total = m_totals[type].front();
    m_totals[type].pop_front();
    return total;
}

bool Purse::hasTotals(CURRENCY_TYPE type) const
{
    const auto totals = m_totals.find(type);
    // A queue that takeTotal() has emptied stays in the map, so finding it is not enough.
    return totals != m_totals.end() && !totals->second.empty();
}

void Purse::clear()
{
    m_balances.clear();
    m_paidGem = 0;
}
