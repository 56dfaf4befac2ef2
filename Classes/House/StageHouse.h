// The stage of the house mode.
#pragma once

#include "engine/Log.h"

#include <cstdint>

class StageHouse
{
public:
    /// Whether the player is in a house.
    static bool isRunning() { return PENDING("house: StageHouse::isRunning"), false; }
    static void goToFarm(std::int64_t /*userId*/) { PENDING("house: StageHouse::goToFarm"); }
};
