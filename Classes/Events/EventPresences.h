// What events have put on the farm that is shown. One of the stage's farmState().
#pragma once

#include "EventBuilding/EventBuilding.h"
#include "GemShop/PackageEventNPC.h"
#include "MiniEvents/PuzzleEventObject.h"
#include "Retention/WelcomeMissionNPC.h"

struct EventPresences
{
    Weak<EventBuilding> eventBuilding;
    Weak<PackageEventNPC> packageEventNPC;
    Weak<PuzzleEventObject> puzzleEventObject;
    Weak<WelcomeMissionNPC> welcomeMissionNPC;
    /// For the compose event, or for the result of the raid's ranking.
    bool hasLaboratory = false;
};
