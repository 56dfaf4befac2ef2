// A withered tree that calls for help belongs for a moment to whoever has locked it: a friend who is about to
// heal it, or its owner who is about to cut it down.
#pragma once

#include "server/Actions.h"

namespace server::trees {

/// For him who acts on the tree. Refuses while somebody else holds its lock.
void endLock(const Call& call, Player owner, Id tree);

/// How many of his trees wait for a helper, and when the last of his trees called for one.
int countInNeed(Player owner);
Time helpTime(Player owner);

/// Refuses a withered tree; one that has been healed is now in its last year. Nothing for other objects.
void beginFruit(const MasterData& data, PlacedObject& maker);
void countHarvest(const MasterData& data, PlacedObject& maker);

} // namespace server::trees
