#pragma once

class MapObject;

/// Whether it is the next field or fence of a row, which the player has not asked for. In a lesson he has.
bool isOfferedNext(const MapObject& object);
