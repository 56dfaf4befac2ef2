// What fishing asks of a player: the quests of the spots. Achievements and missions count deeds by
// themselves.
#pragma once

#include "server/Player.h"

namespace server {

/// As the game reads them with his tackle.
Json::Value questsOf(Player player);
void countForQuests(Player player, int spot, int fish, int length);
void countFullBook(Player player, int spot);

} // namespace server
