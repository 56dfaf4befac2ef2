// Map objects for scripts and tests. "object:bakery" is the oldest whose kind has that code, "object:field#3"
// the third; "visitor:1" is who stands at the first of the visitors' three places; "resident:mina" is she,
// wherever she walks or works; "guest:crier" is who is there for an event.
#pragma once

#include "engine/Geometry.h"

#include <string_view>

class Actor;
class MapObject;
class NPC;
class Resident;

namespace host {

/// Wherever it stands on the farm. Null for any other name.
MapObject* findObject(std::string_view name);
/// Where on the screen the middle of its ground is, which a finger can hit whatever stands before it.
engine::Point placeOnScreen(const MapObject& object);
/// Null while he walks, and for any other name.
NPC* findVisitor(std::string_view name);
engine::Point placeOnScreen(const NPC& visitor);
/// Null while he is in store, and for any other name.
Resident* findResident(std::string_view name);
engine::Point placeOnScreen(const Resident& resident);
/// Null for any other name.
Actor* findGuest(std::string_view name);
engine::Point placeOnScreen(const Actor& guest);

/// Moves the map so that the object of this name stands in the middle. False when there is none.
bool lookAt(std::string_view name);
/// The same, but only when it stands near the edge of the screen or beyond. Residents who are in the way get
/// the time to walk on.
void bringIntoView(std::string_view name);

} // namespace host
