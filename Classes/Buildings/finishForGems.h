// Gems instead of time. Each of these takes the present price, ends the job and tells the server; with too
// few gems it leads the player to the gem shop instead. False when nothing was finished, and nothing spent.
#pragma once

class Building;
class Livestock;
class MapObject;

/// The working entry of a building, mine, fisher, field or tree.
bool finishForGems(MapObject& maker);
bool finishForGems(Livestock& animal);
bool finishConstructionForGems(Building& site);
