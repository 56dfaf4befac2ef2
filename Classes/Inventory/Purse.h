// The balances of one mode's currencies. None falls below zero or rises above the most that a player may
// hold. Gems are free and paid; paid ones are spent first.
#pragma once

#include "Data/CurrencyInfo.h"
#include "Inventory/Guarded.h"

#include <deque>
#include <map>

class Purse
{
public:
    explicit Purse(CurrencyInfo::Keeper keeper) : m_keeper(keeper) {}

    bool keeps(CURRENCY_TYPE type) const;
    int get(CURRENCY_TYPE type) const;
    int getFreeGem() const;
    int getPaidGem() const { return m_paidGem; }
    /// What it does not keep, it ignores.
    void set(CURRENCY_TYPE type, int amount, int paid = 0);
    /// Gives the new balance. Less than nothing changes nothing and gives 0.
    int add(CURRENCY_TYPE type, int amount, int paid = 0);

    /// The next total that its counter has to show, at last the balance.
    int takeTotal(CURRENCY_TYPE type);
    bool hasTotals(CURRENCY_TYPE type) const;
    void forgetTotals() { m_totals.clear(); }

    /// The totals stay.
    void clear();

private:
    void changeGems(int free, int paid);

    CurrencyInfo::Keeper m_keeper;
    std::map<CURRENCY_TYPE, Guarded<int>> m_balances;
    Guarded<int> m_paidGem;
    std::map<CURRENCY_TYPE, std::deque<int>> m_totals;
};
