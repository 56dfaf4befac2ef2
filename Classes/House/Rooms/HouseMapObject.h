// Something that stands in a room of the house.
#pragma once

#include "Map/PlacedObject.h"

class HouseMapLayer;
class HouseObject;

// PENDING house: HouseMapObject
class HouseMapObject : public PlacedObject
{
public:
    /// Its kind.
    const HouseObject* object() const { return m_object; }

protected:
    const HouseObject* m_object = nullptr;
};
