// What the market's screens do alike when money or a listing is at stake.
#pragma once

#include "Data/Currency.h"
#include "Platform/PlumvexCaller.h"

#include <functional>
#include <string>

struct RBox;

namespace dealing {

/// Takes the price, tells the analytics and the HUD. False, and nothing is taken, when he has too little.
bool spend(PlumvexCaller::MoneyReason reason, CURRENCY_TYPE currency, int price,
           const std::string& itemCode = {});
bool hasGems(int price);
/// Empty for an unknown item.
std::string codeOf(const RBox& listing);

/// Has the server keep others away from the listing, and then goes on with it, if it is still the same one
/// and unsold. The lock is given back when that cannot be, or goOn answers false.
void reserve(const RBox& listing, std::function<bool(RBox& listing)> goOn);

} // namespace dealing
