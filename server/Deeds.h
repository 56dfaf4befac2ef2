// What players do, told once to all that counts it: achievements, missions of the day, missions of events.
// The game counts the same deeds for itself (Progress/AchieveMgrDeeds.cpp) and claims by its own figures, so
// an action counts wherever the game does. What counts deeds adds a list, in its own source:
//
//     void count(Player player, const Deed& deed) { … }
//     const AddDeedList kList{count};
//
// The missions of a timed event need only a line in the table of actions/EventMissions.cpp.
#pragma once

#include "server/Player.h"

#include <algorithm>
#include <limits>

namespace server {

struct Deed
{
    /// As in the master data, such as "ORDER_DELIVER_COUNT".
    std::string type;
    /// How many products, points or coins it brought, where the type counts these.
    std::int64_t amount = 1;
    /// Object types, item types, or ids in digits.
    std::vector<std::string> about = {};

    /// A mission that names no condition takes any, as does a deed that is about nothing.
    bool fits(const std::string& condition) const
    {
        return about.empty() || condition.empty() || condition == "NONE" ||
               std::ranges::count(about, condition) > 0;
    }
};

void countDeed(Player player, const Deed& deed);

/// A product has been ordered of that object, or taken from it.
void countMaking(Player player, const PlacedObject& maker);
void countGathering(Player player, const PlacedObject& maker, const ItemKind& item);

/// What must be done so many times in a row begins anew.
void breakSeries(Player player, const std::string& type);

struct AddDeedList
{
    explicit AddDeedList(void (*count)(Player, const Deed&));
};

/// The game keeps its counts in 32 bits.
inline int raisedCount(int count, std::int64_t amount)
{
    return static_cast<int>(std::min<std::int64_t>(count + amount, std::numeric_limits<int>::max()));
}

} // namespace server
