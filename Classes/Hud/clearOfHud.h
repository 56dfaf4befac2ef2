#pragma once

#include "Engine.h"
#include "engine/Geometry.h"

/// The part of the screen where neither buttons nor money cover what stands on a map, in any mode.
Rect clearOfHud();
