// What a player collects for the timed events: currencies that lie in the state of their event, as the game
// reads them, and counters that outlast it.
#pragma once

#include "server/Player.h"

namespace server {

struct Event;

/// 0 when no event that counts it has begun.
std::int64_t eventCurrency(Player player, int id);
/// Goes for nothing when no event counts it: what the game sends late may find it over.
void addEventCurrency(Player player, int id, std::int64_t change);
/// The same in the purse of that event, whichever has begun since.
void addEventCurrency(Player player, const Event& event, int id, std::int64_t change);
/// All prices from that purse, or it refuses.
void payInEvent(Player player, const Event& event, const Prices& prices);

/// "event_share_data" or "house_share_data", by id.
std::int64_t counter(Player player, const char* topic, int id);
void addToCounter(Player player, const char* topic, int id, std::int64_t change);

} // namespace server
