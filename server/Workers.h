// Residents who work in a building, and the time that they save it.
#pragma once

#include "server/Residents.h"

namespace server {

/// Percent by which the workers of a building shorten what starts now.
int timeDecreaseRate(Player owner, const PlacedObject& building);

/// Call it before a worker comes, leaves or rises in grade: what his building has begun by that time keeps
/// its end, and all else waits to be timed anew. Nothing for one who does not work.
void settleWorkplace(Player owner, const Resident& worker, Time at);

/// The places that a building of the kind begins with; 0 when it takes no workers.
int firstWorkerPlaces(const MasterData& data, int kind);

} // namespace server
