#pragma once

#include "Farm/Stage.h"

/// The map of the farm that is shown; null while none is.
inline MapLayer* farmMap()
{
    return Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr;
}
