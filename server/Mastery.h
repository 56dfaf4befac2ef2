// Grade and ribbons belong to a kind of building. The game reads them from each building of it, so all of a
// player's have the same.
#pragma once

#include "server/Player.h"

namespace server {

/// Percent: the strongest "ITEM_MAKE_TIME" (below 0), "ORDER_COIN" or "ORDER_EXP" of the grades reached.
int masteryBonus(Player owner, int kind, std::string_view type);

/// The row of the master data that leads to the next grade. Null at the top, for a kind without mastery, and
/// for one that he has not built.
const Json::Value& nextMasteryGrade(Player owner, int kind);
/// Whether he may earn ribbons, and lacks some for the next grade.
bool wantsRibbons(Player owner, int kind);
void addRibbons(Player owner, int kind, std::int64_t count);

} // namespace server
