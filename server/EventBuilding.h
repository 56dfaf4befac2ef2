// The building that stands on every farm while its event runs. Its goods become currency of the event, its
// workers change what the event says of them, and at the end all of that goes.
#pragma once

#include "server/Calendar.h"
#include "server/Player.h"

#include <optional>

namespace server {

/// The game knows it by this number.
inline constexpr int kEventBuilding = 500074;

/// The one that the building serves for this player. It may be over, and the next have begun: until the game
/// has told that it has seen the end, it sends what it did before.
std::optional<Event> buildingEvent(Player owner);
/// Refuses a player whose level does not open it yet.
void requireEventBuilding(Player player);

/// Percent by which its workers change the "MAKE_TIME", "NEED_INGREDIENT" or "GATHER_ITEM" there.
int workersBonus(Player owner, const PlacedObject& building, const char* effect);
/// What the recipe takes there, whoever makes it.
Prices ingredientsAt(Player owner, const PlacedObject& maker, int item);
/// What gathering one product there brings, besides the experience. The keeper of the shop calls him after
/// the first.
void creditEventGoods(Player owner, const PlacedObject& maker, const ItemKind& item);
/// The places for workers, with their prices, by the number of places that each step leads to.
std::map<int, Goods> eventPlaces(Player owner);

// What the building holds belongs to one event, and goes when that is over.

/// When the player comes home.
void followBuildingEvent(Player owner);
/// Before he works there: an event may have begun while he played.
void beginBuildingEvent(Player owner);
/// The game has seen its end.
void endBuildingEvent(Player owner, const Event& event);

} // namespace server
