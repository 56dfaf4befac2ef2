// The raid, as the game is told of it; its actions stand in actions/BattleCombat.cpp.
#pragma once

#include "server/Calendar.h"
#include "server/Player.h"

namespace server {

/// The player's party, his scores, and the robot that is on his farm, or comes next. Nothing for events of
/// other types.
void addRaid(Player player, const Event& event, Json::Value& state);

} // namespace server
