// The kinds of price beyond those of the wallet: what events and the house count for themselves.
#pragma once

#include "Data/Reward.h"

#include <string>

namespace priceKinds {

inline constexpr Price::Kind kFishingBoost{9};
inline constexpr Price::Kind kEventCurrency{101};  ///< its id is an EVENT_CURRENCY_TYPE
inline constexpr Price::Kind kEventShareData{102}; ///< an EVENT_SHARE_DATA_TYPE
inline constexpr Price::Kind kHouseShareData{103};

/// As the server spells it, which Price::kindOf() reads: "CURRENCY", "OBJECT", "EVENT_CURRENCY" … Empty for
/// what it never names.
std::string nameOf(Price::Kind kind);

} // namespace priceKinds
