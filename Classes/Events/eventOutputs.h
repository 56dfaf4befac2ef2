// What counts for events flies to its gauge. Event money also uncovers the pieces of the puzzle that it
// earns.
#pragma once

#include "Modes/Flight.h"

class StageInterface;

Flight wayToEvent(StageInterface& stage, const Reward& prize);
/// Uncovers what his event money has earned by now, once the card of login stamps has closed.
void uncoverPieces(StageInterface& stage, float wait = 0);
