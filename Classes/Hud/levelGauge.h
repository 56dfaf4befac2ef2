// The bar beside the player's level: how much of the experience for the next one he has. It is full at the
// last level, which needs none.
#pragma once

#include "Engine.h"

#include <cstdint>

void showLevelGauge(Panel& bar, std::int64_t exp, int need, float fullWidth);
