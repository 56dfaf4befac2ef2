// What a visitor learns first, whether he comes to the farm or into the house.
#pragma once

#include "server/Player.h"

namespace server {

/// Who the owner is, as both pages of the game's profile show him.
void introduceOwner(Json::Value& home, Player owner, Player visitor);

} // namespace server
