// Who has been in whose house.
#pragma once

#include "server/Player.h"

namespace server {

/// For the owner's list, which keeps the latest. He himself is not on it.
void noteHouseVisitor(Player owner, Player visitor);

} // namespace server
