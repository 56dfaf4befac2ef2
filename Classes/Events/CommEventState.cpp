// Requests about the player's part in events.
#include "Comm/CommSend.h"

#include "Base/make_string.h"
#include "Events/EventMgr.h"
#include "Retention/LoginStampEvent.h"
#include "Retention/WelcomeMissionEvent.h"

namespace {

// Gives {"event_id": eventId}. Some requests send it as the whole body, others add their own
// fields and put it into a list.
Json::Value aboutEvent(int eventId)
{
    Json::Value data;
    data["event_id"] = eventId;
    return data;
}

} // namespace

// --- State and claims --------------------------------------------------------------------------------------

bool Comm::userEventAllGet()
{
    // Also asked after a refused claim, when processUserEventRewardCheckByType needs the true
    // state from the server.
    return sendFarmAction("user_event_all_get", aboutPlayer());
}

bool Comm::userEventGet(int eventId)
{
    // Here the list holds the bare id, while eventTutorialUpdate and welcomeMissionReward put
    // objects into a list of the same name.
    return sendFarmAction("user_event_get", listOf("event_id_list", eventId));
}

bool Comm::getEventShareData()
{
    return sendFarmAction("user_event_share_data_get", aboutPlayer());
}

bool Comm::eventGlobalGet(int eventId)
{
    return sendFarmAction("event_global_get", aboutEvent(eventId));
}

bool Comm::userEventRewardCheckByType(const std::vector<std::string>& types)
{
    // The list is both body and attachment, and its order matters. The handler of the reply finds
    // the type of a refused result by its position: after {"LOGIN", "REVIEW"}, a refusal at index
    // 1 is about the review.
    const Json::Value data = listOfAll("event_type_list", types);
    return sendAttached("user_event_reward_check_by_type", data, data); // a refusal does not name its type
}

bool Comm::itemGetEvent(const std::string& actionId, int)
{
    Json::Value data;
    data["wpq_event_action_id"] = actionId;
    return sendFarmAction("achieve_increment", data);
}

bool Comm::userTimelineSend(const std::string& type, int id, int value)
{
    // Type, id and value make up one entry, and each call sends a list with just that one.
    Json::Value entry;
    entry["type"] = type;
    entry["id"] = id;
    entry["value"] = value;
    return sendFarmAction("user_timeline_send", listOf("timeline_list", entry));
}

// --- Steps within an event ---------------------------------------------------------------------------------

bool Comm::eventTutorialDone(int eventId)
{
    return sendFarmAction("event_tutorial_done", listOf("event_id_list", eventId), false);
}

bool Comm::eventTutorialUpdate(int eventId, int state)
{
    Json::Value entry = aboutEvent(eventId);
    // The state is sent as formatted text, while the event id beside it stays a number.
    entry["tutorial_state"] = make_string::formatNumber(state);
    return sendFarmAction("event_tutorial_update", listOf("event_id_list", entry), false);
}

bool Comm::eventFinish(int eventId)
{
    return sendFarmAction("event_finish", listOf("event_id_list", eventId), false);
}

bool Comm::getMassOrderBonus(int eventId)
{
    return sendFarmAction("order_mass_random_bonus_get", listOf("event_id_list", eventId));
}

bool Comm::eventPuzzleOpen(int eventId)
{
    return sendFarmAction("event_puzzle_open", aboutEvent(eventId));
}

bool Comm::eventShareDataCompose(int eventId)
{
    return sendFarmAction("event_share_data_compose", aboutEvent(eventId), false);
}

bool Comm::loginStampReward(const std::vector<int>& rewardIds)
{
    // The card is looked up here and not passed in. With no valid stamp event nothing is sent, and
    // the caller gets false.
    const EventInfo* card = EventMgr::instance()->getValidLoginStampEvent();
    if (!card)
        return false;
    Json::Value data;
    data["reward_info"] = listOfAll("reward_list", rewardIds);
    // Goes in beside reward_list, in the object that listOfAll has made. It has to follow that
    // assignment, which would otherwise replace the whole object and lose the id.
    data["reward_info"]["event_id"] = card->eventId;
    return sendFarmAction("user_currency_login_reward", data);
}

bool Comm::welcomeMissionReward(int missionId)
{
    // The mission id alone is not enough for the server request; the event id comes from the
    // running event, so without one the answer is false.
    const EventInfo* event = EventMgr::instance()->getValidWelcomeMissionEvent();
    if (!event)
        return false;
    // One entry names both, such as {"event_id": 4, "mission_id": 2}.
    Json::Value entry = aboutEvent(event->eventId);
    entry["mission_id"] = missionId;
    return sendFarmAction("welcome_mission_reward", listOf("event_id_list", entry), false);
}
