// What the game knows of each currency, in one table: whose purse it lies in, how the server and the
// analytics call it, and what it costs in gems.
#pragma once

#include "Data/Currency.h"

#include <span>

struct Factors;

struct CurrencyInfo
{
    enum Keeper
    {
        Farm, ///< and the house, which pays from the same purse
        Fishing
    };

    CURRENCY_TYPE type;
    Keeper keeper;
    const char* key;            ///< of its balance in the server's replies; for gems that of the free ones
    int moneyTag = 0;           ///< a PlumvexCaller::MONEY_TAG; 0 for what the analytics do not follow
    bool waitsForReply = false; ///< whether StatisticsMgr::setMoneyVariation() records it
    bool countsUp = false;      ///< its counter shows each total in turn
    int (*gemsPerThousand)(const Factors& factors) = nullptr; ///< null for what gems cannot buy

    static std::span<const CurrencyInfo> all();
    /// Null for an unknown number.
    static const CurrencyInfo* find(int type);
};
