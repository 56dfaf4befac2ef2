// Draws in which some lots come up more often than others.
#pragma once

#include "server/Refusal.h"
#include "server/World.h"

namespace server {

/// One of the rows, each as often as its "weight" says. Refuses when none has any.
inline const Json::Value& drawByWeight(World& world, const Json::Value& rows)
{
    int total = 0;
    for (const Json::Value& row : rows)
        total += json::number(row, "weight");
    int lot = static_cast<int>(world.chance(total));
    for (const Json::Value& row : rows)
        if ((lot -= json::number(row, "weight")) < 0)
            return row;
    throw Refusal{kFailed, "There is nothing to draw."};
}

} // namespace server
