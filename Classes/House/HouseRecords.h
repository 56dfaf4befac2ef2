// The kinds of things and people in the house.
// PENDING house: the rest of both records; this is what the balloons of the farm show of them.
#pragma once

#include "Base/STR.h"

#include <string>

class HouseObject
{
public:
    const std::string& getName() const { return STR::getHouse(id); }

    int id = 0;
    std::string type;   ///< "HOUSE_TILE", "HOUSE_WALL_DECO" …
    std::string uiFile; ///< base name
};

class HouseResidentInfo
{
public:
    std::string uiFile; ///< base name
};
