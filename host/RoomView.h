// The things in a room of the house, for scripts and tests: "thing:house_sofa" is the first of that code that
// came into the room on screen. "lodger:house_cat" is who lives there.
#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <string>
#include <string_view>

class HouseMapObject;
class HouseResident;

namespace host {

/// Null for any other name.
HouseMapObject* findThing(std::string_view name);
/// Where a finger hits it.
engine::Point placeOnScreen(const HouseMapObject& thing);
HouseResident* findLodger(std::string_view name);
engine::Point placeOnScreen(const HouseResident& lodger);
/// Into the house of that player, 0 for the own one, without the farm's door. False when he does not arrive.
bool enterHouse(std::int64_t owner);
/// As a shop does: a new thing stands there in the player's hand. False without such a kind or a room.
bool offerThing(const std::string& code, engine::Point place);

} // namespace host
