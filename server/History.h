// What a player has done since his first day, and on his best one: the play record of his profile.
#pragma once

#include "server/Player.h"

namespace server {

enum class Tally
{
    CustomersServed,
    TruckDeliveries,
    TrainsSent,
    TreesHealed,
    BoxesFilledForFriends,
    FarmsHelped,
    Visitors,
    GoodsGathered,
    DailyMissions,
    StandIncome
};

void countInHistory(Player player, Tally what, std::int64_t amount = 1);

enum class Ranking
{
    Trains,
    CommonGoal
};

/// Keeps his best, which is the lowest number.
void notePlace(Player player, Ranking ranking, int place);

} // namespace server
