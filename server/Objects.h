// Objects that come onto a player's farm by another way than its shop.
#pragma once

#include "server/Actions.h"

namespace server {

/// A decoration that is sold there, hidden or not, at the price of its kind. It stands where the game has set
/// it down.
void buyElsewhere(const Call& call, const ObjectKind& kind);

} // namespace server
