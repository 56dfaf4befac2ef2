// One of the farm's people. He walks on the map, or is a child of the building that he works in.
#pragma once

#include "Map/Actor.h"

// PENDING residents: Resident
class Resident : public Actor
{
};
