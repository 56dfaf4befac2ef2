// The one way to pay a price list, and the one way to credit a reward. They change the wallet and nothing
// else: the caller tells the server, and shows what flies.
//
// Entries for the same thing add up. An entry of an unknown kind is logged in the caller's name and left out.
#pragma once

#include "Data/Currency.h"
#include "Data/ObjectPrice.h"

#include <cstdint>
#include <functional>

namespace payment {

/// Hears of each currency just before it is taken, for the analytics.
using Report = std::function<void(CURRENCY_TYPE currency, int amount)>;

ObjectPrice currency(CURRENCY_TYPE type, int amount);
ObjectPrice items(int itemId, int count);

/// How much the player has of what the entry asks for.
int held(const Price& price);
/// The entries that the player cannot pay, each with the amount that he lacks.
PriceList missing(const PriceList& prices, const char* caller = "getInsufficientPrices");
bool isAffordable(const PriceList& prices);
bool hasGem(const PriceList& prices);
/// What all of it costs in gems, each entry rounded up. What gems cannot buy adds nothing.
std::int64_t gemsFor(const PriceList& prices);

/// Takes all of it, or nothing.
bool pay(const PriceList& prices, const Report& report = {});
/// Takes what the player has of each entry, after gems have paid the rest.
void payWhatIsHeld(const PriceList& prices, const Report& report = {});

/// Books currencies, items, objects (into the store) and experience. False for what cannot be booked. A
/// level is not gained here: see Stage::refreshLevelByExp().
bool credit(const Reward& reward);
bool credit(const Price& reward);

} // namespace payment
