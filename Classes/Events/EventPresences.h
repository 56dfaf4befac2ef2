// What events have put on the farm that is shown. One of the stage's farmState().
#pragma once

#include "EventBuilding/EventBuilding.h"
#include "GemShop/PackageEventNPC.h"
#include "MiniEvents/PuzzleEventObject.h"
#include "Retention/WelcomeMissionNPC.h"

#include <optional>

struct EventPresences
{
    /// Markers in the writable folder: the camera has shown that character.
    static constexpr const char* kPackageShownFile = "target_package_event";
    static constexpr const char* kWelcomeShownFile = "welcome_mission_event";

    Weak<EventBuilding> eventBuilding;
    Weak<PackageEventNPC> packageEventNPC;
    Weak<PuzzleEventObject> puzzleEventObject;
    Weak<WelcomeMissionNPC> welcomeMissionNPC;
    /// For the compose event, or for the result of the raid's ranking.
    bool hasLaboratory = false;
    /// Whose screens may be open; 0 for none.
    int limitedShopId = 0;
    int eventBuildingId = 0;
    int bingoId = 0;
    std::optional<int> puzzleId; ///< not known before the farm's first look at it
};
