// The rewarded ads: when each of a player's slots has one for him.
#pragma once

#include "server/Actions.h"

namespace server {

/// For the action that pays for an ad of this slot: "ORDER_MASS", "DAILY_MISSION" or "MAIL". It refuses an ad
/// that was not on offer, and begins the wait for the next.
void takeAdReward(Player player, const std::string& slot, const Json::Value& data, Time now);

} // namespace server
