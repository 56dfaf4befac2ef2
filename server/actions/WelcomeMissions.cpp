// The missions for players who are new or have come back. Each has a week of his own for them, within the
// event.
#include "server/Actions.h"
#include "server/Events.h"
#include "server/Mail.h"
#include "server/Session.h"

#include <algorithm>

namespace server {
namespace {

const std::string kType = "WELCOME_MISSION";
// Inclusive, and only for players who have not been away: level 12 is still welcomed as new, level
// 13 is not.
constexpr int kNewUpToLevel = 12;
const std::string kNew = "NEW";
const std::string kBack = "COME_BACK";

// Only the first element of the details is read. It holds the mission list and the least level for
// a welcome.
const Json::Value& terms(const Event& event)
{
    return json::member(json::element(event.details(), 0), "condition");
}

// The group and the start are written once for each event. A later call finds the group set and
// returns, so it neither restarts the time nor turns NEW into COME_BACK.
void welcome(Player player, const Event& event, const std::string& as)
{
    Json::Value& state = eventState(player, event);
    if (!json::text(state["target_type"]).empty())
        return;
    state["target_type"] = as;
    state["target_start_time"] = player.world().now();
}

// Missions for the other group count as done. One without a positive max_repeat never does, so in
// the player's own group it holds the bonus back for good. With max_repeat 3, two claims are too
// few and three are enough.
bool isAllClaimed(const Event& event, const Json::Value& state)
{
    return std::ranges::all_of(
        json::list(terms(event), "mission_list"), [&state](const Json::Value& mission) {
            const int claims = json::number(json::member(state, "mission_reward_count"),
                                            std::to_string(json::number(mission, "mission_id")));
            return json::text(mission, "mission_target_type") != json::text(state, "target_type") ||
                   (json::number(mission, "max_repeat") > 0 && claims >= json::number(mission, "max_repeat"));
        });
}

void pay(Player player, const Event& event, int mission)
{
    sendMail(player, MailText::EventReward, claimEventMission(player, event, mission));
    // Read after the claim, so the check below sees what the claim has recorded.
    Json::Value& state = eventState(player, event);
    if (!isAllClaimed(event, state) || json::flag(state, "has_bonus"))
        return;
    // The mark limits the bonus to one payment, however many repeats are claimed later.
    state["has_bonus"] = true;
    for (const Json::Value& bonus :
         json::list(json::member(json::element(event.details(), 0), "reward"), "all_complete_reward"))
        sendMail(player, MailText::EventReward, Goods::read(bonus));
}

void claim(const Call& call)
{
    const Event event = Calendar(call.world).event(call.integer("event_id"));
    require(event.type == kType, kUnknown, "This event has no such missions.");
    // An empty group means that welcome() has not taken him in. His own end counts here, with some
    // time added for requests still on their way.
    require(!json::text(eventState(call.player, event), "target_type").empty() &&
                call.world.now() < endFor(call.player, event) + kTimeInTransit,
            kNotNow, "He has no such missions now.");
    pay(call.player, event, call.number("mission_id"));
}

const AddActions kActions{each("welcome_mission_reward", "event_id_list", claim)};

} // namespace

void settleWelcomeMissions(Player player, const Event& event)
{
    // A repeatable mission is paid until no reward of it is left, each time through pay(), so the
    // bonus can still follow the last one.
    for (const Json::Value& mission : json::list(terms(event), "mission_list"))
        for (const int id = json::number(mission, "mission_id"); hasMissionReward(player, event, id);)
            pay(player, event, id);
}

void welcomePlayer(Player player, bool hasBeenAway)
{
    // The event's least level holds for both groups. Absence is asked before the upper limit, so a
    // returning player of level 40 gets COME_BACK, and so does one of level 5 if the event admits
    // him.
    for (const Event& event : Calendar(player.world()).running(kType))
        if (const int level = json::number(terms(event), "level"); player.level() < level)
            continue;
        else if (hasBeenAway)
            welcome(player, event, kBack);
        else if (player.level() <= kNewUpToLevel)
            welcome(player, event, kNew);
}

} // namespace server
