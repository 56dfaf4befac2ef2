// Tools and materials turn up while the player gathers. The server promises them beforehand, and the
// game lets each appear at one of the next gatherings.
#pragma once

#include "server/Player.h"

namespace server {

/// Every so many gatherings bring a find.
void noteGathering(const Player& player);

} // namespace server
