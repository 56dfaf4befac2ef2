// Where the players stand in the events that rank them all: by the points of their trains
// ("RANKING_ORDER_MASS"), by what they have handed in for the common goal ("ORDER_EVERY_COUNT"), and by what
// they have won in the raid ("BATTLE_RANKING"). Sample neighbours gain theirs by themselves, at their own
// pace. Actions read "ranking_get" and claim what a score has earned; places are paid once the event is over.
#pragma once

#include "server/Calendar.h"
#include "server/Player.h"

namespace server {

/// He is in the ranking from the first point on. Nothing counts before or after the event.
void addPoints(Player player, const Event& event, std::int64_t points);
/// For the running event of that type, if there is one.
void addPoints(Player player, std::string_view eventType, std::int64_t points);
/// For the ranking of trains: a box was filled that is worth so many coins and so much experience together.
void rankBox(Player player, std::int64_t worth);
void rankTrain(Player player, std::int64_t exp, std::size_t boxes);

std::int64_t pointsOf(Player player, const Event& event);
/// Of all players together, sample neighbours included.
std::int64_t totalPoints(World& world, const Event& event);

/// 1 for the best; 0 for one without points.
int placeOf(Player player, const Event& event);

/// Whether the game knows an own score from its "event_value" in events of this type.
bool isRanked(const std::string& eventType);
/// What the game gets of them: his score, and up to which it is paid.
void addScore(Player player, const Event& event, Json::Value& state);
/// Sends by mail whatever his scores have earned in events of this type, and has not been sent. Lists it as
/// the game reads it.
Json::Value claimScoreRewards(Player player, const std::string& eventType);
/// At the end of the event: sends by mail what his place has earned, with what he has not claimed for his
/// score, and what all have earned who reached a common goal. Notes his best place.
void settlePlace(Player player, const Event& event);

} // namespace server
