// The campaign of the portal that runs beside the stickers: so many loaves taken from the oven reach its
// goal, a page of thanks. It needs an account, so it is not for guests.
#include "server/Actions.h"
#include "server/Events.h"
#include "server/Pages.h"

#include <algorithm>

namespace server {
namespace {

const std::string kCampaign = "MISSION_STICKER";
constexpr const char* kLoaf = "PTOVIANE_GETBREAD";
constexpr int kLoavesWanted = 10;

Json::Value count(const Call& call)
{
    if (!hasCampaign(call.player) || call.text("wpq_event_action_id") != kLoaf)
        return record({{"wpqAchieveIsComplete", false}});
    const auto running = Calendar(call.world).running(kCampaign);
    Json::Value& loaves = eventState(call.player, running.front())["loaves"];
    loaves = std::min(json::number(loaves) + 1, kLoavesWanted + 1);
    return record({{"wpqAchieveIsComplete", loaves == kLoavesWanted},
                   {"wpqStampRallyEventPageUrl", fullLink(call.world, "/loaves")}});
}

const AddActions kActions{once("achieve_increment", count)};

} // namespace

bool hasCampaign(Player player)
{
    return !json::flag(player["account"], "is_guest") && !Calendar(player.world()).running(kCampaign).empty();
}

} // namespace server
