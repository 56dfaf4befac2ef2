/*
 * Claims event rewards from the server and knows which types leave a marker file.
 */
#include "Events/RewardSteps.h"

#include "Comm/Comm.h"
#include "Data/FileMgr.h"

const char* claimMarkerOf(std::string_view eventType)
{
    for (const ClaimMarker& marker : kClaimMarkers)
        if (marker.eventType == eventType)
            return marker.file;
    return nullptr;
}

void claimEventReward(const std::string& eventType)
{
    // The marker is written before the request goes out, so it is there even if the process ends
    // in between.
    if (const char* marker = claimMarkerOf(eventType))
        FileMgr::instance()->saveFile(marker, "1");
    Comm::instance()->userEventRewardCheckByType({eventType});
}
