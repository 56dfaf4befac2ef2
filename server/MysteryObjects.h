// What two events leave on the beach: gifts with event money, and chests of which some cost gems. Each player
// has a set of them at home, and one on all farms that he visits.
#pragma once

#include "server/Calendar.h"
#include "server/Player.h"

namespace server {

/// Draws those that have fallen due into the player's state in that event, which the game then reads. Nothing
/// for events of other types.
void layOutMysteryObjects(Player player, const Event& event);

} // namespace server
