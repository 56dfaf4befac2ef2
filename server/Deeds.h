// What a player does, as achievements and daily missions count it. The game counts the same deeds for itself
// (Progress/AchieveMgrDeeds.cpp) and claims by its own figures, so an action counts wherever the game does.
#pragma once

#include "server/Player.h"

#include <algorithm>
#include <limits>

namespace server {

/// The type is that of the master data, such as "ORDER_DELIVER_COUNT". Some have a subject, which must be the
/// condition of what counts them: an object type, or an id in digits.
void countDeed(Player player, const std::string& type, std::int64_t amount = 1,
               const std::string& subject = {});

/// One product has been taken from an object of that kind.
void countGathering(Player player, const ObjectKind& maker, const ItemKind& item);

/// The share of countDeed() that is for the missions of the day.
void countForMissions(Player player, const std::string& type, std::int64_t amount,
                      const std::string& subject);

/// The game keeps its counts in 32 bits.
inline int raisedCount(int count, std::int64_t amount)
{
    return static_cast<int>(std::min<std::int64_t>(count + amount, std::numeric_limits<int>::max()));
}

} // namespace server
