// What a visitor learns first, whether he comes to the farm or into the house.
#pragma once

#include "server/Player.h"

namespace server {

/// Who the owner is, as both pages of the game's profile show him.
void introduceOwner(Json::Value& home, Player owner, Player visitor);

/// What only he learns: what is in his stores, and how many he has of each object of the farm.
void addBelongings(Json::Value& home, Player owner);

} // namespace server
