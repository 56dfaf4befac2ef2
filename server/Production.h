// The clock of production queues. Entries run one after another; each gets its times when its turn has come,
// by the rules that the game applies at that moment.
#pragma once

#include "server/Player.h"

namespace server {

/// The status of an entry once the game has reported its end.
inline constexpr const char* kFinished = "FINISHED";

/// Whether the item is used up there, as a tool is in the mine. Where it is made, a bait is a product.
bool isUsedThere(const PlacedObject& maker, const ItemKind& item);

/// Seconds that the item takes there by itself, with the mastery of the kind; a tool takes its use time.
std::int64_t makeTimeOf(Player owner, const PlacedObject& maker, const ItemKind& item);

/// Starts the waiting entries whose turn comes by that time, each at the end of the one before. Call it
/// before mastery or workers change: what has started keeps its end.
void settleQueue(Player owner, PlacedObject& maker, Time until);

/// Puts an entry at the end of the queue. Refuses an id that is in it already.
void enqueue(Player owner, PlacedObject& maker, Id id, int item, Time at);

/// Refuses when every slot works at that time, or when too many products wait to be gathered.
void requireFreeSlot(Player owner, PlacedObject& maker, Time at);

/// Whether the player's level allows the item.
bool isUnlocked(Player player, int item);

} // namespace server
