// Gems instead of time. Each of these takes the present price, ends the job and tells the server; with too
// few gems it leads the player to the gem shop instead. False when nothing was finished, and nothing spent.
#pragma once

#include "Engine.h"

class Building;
class Livestock;
class MapObject;

/// The working entry of a building, mine, fisher, field or tree. The gems rise from the button, else from it.
bool finishForGems(MapObject& maker, Node* button = nullptr);
bool finishForGems(Livestock& animal);
bool finishConstructionForGems(Building& site);
