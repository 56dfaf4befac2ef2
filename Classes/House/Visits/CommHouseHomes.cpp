// Requests and replies about whole houses: the player's own and those that he visits, and who visits whom.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Farm/Stage.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/CommHouse.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Visits/HouseSocialMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Toolkit/MsgBox.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

// The same key serves the search for a refusal and the loop over the houses in
// processGetUserHouse.
constexpr const char* kHouses = "user_house_list";
// What lies in the stores. takeHouse reads these lists for the player's own house alone.
constexpr const char* kStoreLists[] = {"inven_item_list", "inven_object_list", "user_inventory"};

/// Why a house stays closed, by the server's code.
constexpr std::pair<int, const char*> kLocked[] = {
    {303008, "ROOM_IS_LOCKED_NOTCREATED"}, {11004, "ROOM_IS_LOCKED_LEVEL"}, {404, "FARM_IS_GONE"}};

/// Whose house the game has asked for last: an answer about another one comes too late.
std::int64_t& g_requestedHouse = classWide<std::int64_t>();

/// With a cold shoulder there is only the way back to the own farm.
bool tellLocked(const Json::Value& refused)
{
    // The code is matched against the first half of each pair: 11004 gives ROOM_IS_LOCKED_LEVEL.
    const auto* lock =
        std::ranges::find(kLocked, json::number(refused, "error_code"), &std::pair<int, const char*>::first);
    // An unknown code is left to the caller, who restarts the session.
    if (lock == std::end(kLocked))
        return false;
    const auto leave = [] { StageHouse::goToFarm(EnvMgr::instance()->userId); };
    // If the box cannot be shown, there is no button to press, so the player leaves at once.
    if (!MsgBox::show(STR::get(lock->second), MsgBox::OK, leave))
        leave();
    return true;
}

void takeOwner(const Json::Value& house)
{
    EnvMgr* session = EnvMgr::instance();
    const Json::Value& user = json::member(house, "user_info");
    session->setUserInfo(user, true);
    // A visited house leaves myHouseEnabled as it was, while homeHouseEnabled is set for whichever
    // house has been received.
    if (session->isOwnHome())
        session->myHouseEnabled = true;
    session->homeHouseEnabled = true;
    InventoryMgr::instance()->setUserInfo(user);
    // Kept in the session because HouseSocialMgr::followingAdd() builds its entry for the owner
    // from these home values.
    session->homeSnapshot = json::text(json::member(house, "user_house_snapshot"), "snapshot");
    session->setUserProfile(json::member(house, "user_profile"));
    session->homeBonusRoomPoint = json::number(house, "event_room_score_bonus");
    InventoryMgr::instance()->setUserStatus(json::member(house, "user_status"));
    session->houseClientActionId = json::integer(house, "house_client_action_id");
}

void takeHouse(const Json::Value& house)
{
    // The owner comes first and the stage last, so onGetUserHouse() finds session, inventory,
    // residents and grade already filled in.
    takeOwner(house);
    HouseInventoryMgr* owned = HouseInventoryMgr::instance();
    owned->deserialize(json::list(house, "house_inven_object_list"));
    owned->setExpandItems(json::list(house, "house_expand_list"));
    HouseMgr::instance()->setResidentDecoStatus(json::list(house, "house_resident_deco_list"));
    const Json::Value& info = json::member(house, "user_house_info");
    HouseResidentMgr::instance()->setVisitRewardInfo(
        json::number(info, "daily_house_visit_resident_reward_count"));
    HouseMgr::instance()->m_houseGrade = json::number(info, "house_grade");
    // The stores of a visited player must not be mixed into the inventory of the one who plays.
    if (EnvMgr::instance()->isOwnHome())
        for (const char* list : kStoreLists)
            for (const Json::Value& entry : json::list(house, list))
                InventoryMgr::instance()->deserialize(entry);
    // The stage is not tested here: processGetUserHouse has done so before the call.
    StageHouse::g_stageHouse->onGetUserHouse(house);
}

// Without a stage there is nowhere to show the sign, and the request goes out all the same.
void wait()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->showPacketLoading();
}

/// Of people on a list. The farm has lists of its own, and only there a fault in them starts the session
/// anew.
void takeRooms(const char* handler, const Json::Value& reply, HouseSocialMgr::SOCIAL_MODE mode)
{
    traceReply(handler, reply);
    for (const Json::Value& result : json::list(reply, "result_list")) {
        // The first failed result ends the loop. Rooms set before it are kept, and the screen is
        // still refreshed below.
        if (!json::flag(result, "result")) {
            if (Stage::g_stage)
                restartSession(handler, result, {});
            break;
        }
        HouseSocialMgr::instance()->setRoomInfo(json::integer(result, "user_id"),
                                                json::number(result, "house_room_point"),
                                                json::text(result, "snapshot"), mode);
    }
    HouseSocialMgr::refreshScreen();
}

} // namespace

// --- Into a house ------------------------------------------------------------------------------------------

bool Comm::getUserHouse(std::int64_t userId)
{
    // A newer request overwrites the older one. Whoever asks for house 5 and then for 7 gets 7,
    // even if the answer about 5 comes in between.
    g_requestedHouse = userId;
    sendHouseAction("user_house_get", listOf("user_list", userId));
    // The result is true whatever sendHouseAction returned. The flag stays up until a reply lowers
    // it, and holds back getRandomHouse() meanwhile.
    return m_houseRequested = true;
}

void Comm::processGetUserHouse(Json::Value& value)
{
    traceReply(__func__, value);
    // Lowered before the early returns, or a refusal would block getRandomHouse() from then on.
    m_houseRequested = false;
    if (!StageHouse::g_stageHouse)
        return; // the player has left for another mode meanwhile
    // One refused entry is enough to stop here, and then no house of the reply is taken over.
    if (const Json::Value* refused = firstRefused(value, kHouses)) {
        if (!tellLocked(*refused))
            restartSession(__func__, *refused, {.detail = kErrorName});
        return;
    }
    // A house with another user_id than the last one asked for is passed over without a word.
    for (const Json::Value& house : json::list(value, kHouses))
        if (json::integer(json::member(house, "user_info"), "user_id") == g_requestedHouse)
            takeHouse(house);
}

bool Comm::getRandomHouse()
{
    // While an answer about a house is due, no second request goes out and no loading sign
    // appears.
    if (m_houseRequested)
        return false;
    wait();
    sendHouseAction("random_user_house_get");
    return m_houseRequested = true;
}

void Comm::processGetRandomHouse(Json::Value& value)
{
    traceReply(__func__, value);
    endWait();
    m_houseRequested = false;
    std::string reason;
    // The first success moves the stage and ends the search. If all fail, the last message becomes
    // the reason; an empty list also restarts the session, with an empty reason.
    for (const Json::Value& result : json::list(value, "result_list")) {
        if (json::flag(result, "result"))
            return HouseMgr::instance()->moveStage(json::integer(result, "target_user_id"));
        reason = json::text(result, "message");
    }
    restartSession("processGetRandomHouse failure.", reason);
}

// Asks first whether a house can be entered; processHouseValidCheck makes the move when the answer
// is yes.
bool Comm::houseValidCheck(std::int64_t userId)
{
    wait();
    return sendHouseAction("user_house_valid_check", listOf("user_list", userId));
}

void Comm::processHouseValidCheck(Json::Value& value)
{
    endWait();
    checkEach(__func__, value, {"processHouseValidCheck failure!"}, [](const Json::Value& result) {
        const std::int64_t owner = json::integer(result, "user_id");
        if (json::flag(result, "is_open")) {
            // Cleared before the stage moves, so that the flag is already down when moveStage()
            // runs.
            HouseMgr::instance()->m_returnToFarm = false;
            return HouseMgr::instance()->moveStage(owner);
        }
        const StageHouse* stage = StageHouse::g_stageHouse;
        // A closed house brings an offer to see its owner's farm instead, but just while a room is
        // on the stage. Otherwise the answer has no effect.
        if (stage && stage->mapLayer())
            MsgBox::show(STR::get("ROOM_IS_LOCKED_MOVE_FARM"), MsgBox::OK_CANCEL,
                         [owner] { StageHouse::goToFarm(owner); });
    });
}

// --- Who visits whom ---------------------------------------------------------------------------------------

bool Comm::houseVisitorListGet(int from)
{
    // Sends the player's own id, not that of the house he is in, together with the start position
    // the caller gives.
    Json::Value user;
    user["user_id"] = EnvMgr::instance()->userId;
    user["from"] = from;
    return sendHouseAction("house_visitor_get", listOf("user_info", user));
}

bool Comm::houseFollowingGet()
{
    return sendHouseAction("house_following_get", aboutPlayer());
}

bool Comm::houseFollowerGet()
{
    return sendHouseAction("house_follower_get", aboutPlayer());
}

bool Comm::houseRecommendUserGet()
{
    return sendHouseAction("house_recommend_user_get", aboutPlayer());
}

void Comm::processHouseVisitorListGet(Json::Value& value)
{
    // It is asked for every minute, and nobody leaves his room because of it.
    if (!checkEach(__func__, value, {},
                   [](const Json::Value& result) { HouseSocialMgr::instance()->setVisiteInfo(result); }))
        HouseSocialMgr::refreshScreen();
}

void Comm::processHouseFollowingGet(Json::Value& value)
{
    confirmEach(__func__, value, {.detail = kErrorName},
                [](const Json::Value& result) { HouseSocialMgr::instance()->setFollowingInfo(result); });
}

void Comm::processHouseFollowerGet(Json::Value& value)
{
    confirmEach(__func__, value, {.detail = kErrorName},
                [](const Json::Value& result) { HouseSocialMgr::instance()->setFollowerInfo(result); });
}

void Comm::processHouseRecommendUserGet(Json::Value& value)
{
    // setRecommendInfo empties its list before it fills it, so each result handed over replaces
    // the earlier suggestions.
    confirmEach(__func__, value, {.detail = kErrorName},
                [](const Json::Value& result) { HouseSocialMgr::instance()->setRecommendInfo(result); });
}

// The room details go to people who are already on the list of that mode; an id that is not there
// is ignored. The list therefore has to be filled before its profiles arrive. Visitors and
// followers follow the same rule.
void Comm::processRecommendProfileGet(Json::Value& value)
{
    takeRooms(__func__, value, HouseSocialMgr::SOCIAL_MODE_RECOMMEND);
}

void Comm::processFriendProfileGet(Json::Value& value)
{
    takeRooms(__func__, value, HouseSocialMgr::SOCIAL_MODE_FRIEND);
}

// Followed people go in as friends: that branch of setRoomInfo updates the followed entry and also
// puts the person on the friend list.
void Comm::processFollowingProfileGet(Json::Value& value)
{
    takeRooms(__func__, value, HouseSocialMgr::SOCIAL_MODE_FRIEND);
}

void Comm::processVisitorProfileGet(Json::Value& value)
{
    takeRooms(__func__, value, HouseSocialMgr::SOCIAL_MODE_VISITOR);
}

void Comm::processFollowerProfileGet(Json::Value& value)
{
    takeRooms(__func__, value, HouseSocialMgr::SOCIAL_MODE_FOLLOWER);
}

// --- Leaves for a visit ------------------------------------------------------------------------------------

bool Comm::houseGetVisitReward(std::int64_t userId)
{
    Json::Value data;
    data["user_id"] = userId;
    return sendHouseAction("house_social_visit_resident_reward", data);
}

// The residents' manager deals with the whole reply and is told under which name the reward
// stands.
void Comm::processHouseGetVisitReward(Json::Value& value)
{
    HouseResidentMgr::instance()->onVisitRewardAnswered(__func__, value, "daily_house_visit_resident_reward");
}
