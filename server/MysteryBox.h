// The boxes that turn up on farms. Each player has his own: one at home, and one on a farm that he visits.
#pragma once

#include "server/Player.h"

namespace server {

/// As it lies on that farm before he has opened it, so without its prizes; one with id 0 is none.
Json::Value mysteryBoxOn(Player player, Player owner);

} // namespace server
