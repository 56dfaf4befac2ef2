// Requests and replies about the things in a house and the sizes of its rooms. The room has changed already
// when the server hears of it; when it refuses, the session starts anew.
#include "Base/readTime.h"
#include "Comm/CommReply.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Rooms/CommHouse.h"
#include "House/Rooms/HouseBuildingTileDeco.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "Progress/AchieveMgr.h"
#include "Shell/GameApp.h"
#include "engine/Json.h"

namespace {

bool sendPurchase(const char* action, const Json::Value& object)
{
    // The purchase counts for both achievement managers as soon as it is sent, with the object_id
    // of the request. The reply handlers count nothing, so a second call here would count the same
    // thing twice.
    sendHouseAction(action, listOf("house_object_deco_list", object));
    const std::int64_t kind = json::integer(object, "object_id");
    AchieveMgr::instance()->onHouseBuyShopDeco(kind);
    HouseAchieveMgr::instance()->onGetDeco(kind);
    return true;
}

bool sendRoom(const char* action, int houseId, int expandId)
{
    // The three requests about room sizes share this body and differ just in the name of the
    // action.
    Json::Value room;
    room["house_id"] = houseId;
    room["expand_id"] = expandId;
    return sendHouseAction(action, listOf("house_expand_list", room));
}

} // namespace

// --- Things ------------------------------------------------------------------------------------------------

bool Comm::houseObjectMake(const Json::Value& object)
{
    return sendPurchase("house_object_deco_make", object);
}

bool Comm::houseObjectMakeCost(const Json::Value& object)
{
    // The entry has the same form as for houseObjectMake(); the action name alone tells the server
    // which kind of purchase it was.
    return sendPurchase("house_object_deco_make_cost", object);
}

bool Comm::houseObjectPoll(const Json::Value& object)
{
    return sendHouseAction("house_object_poll", listOf("house_object_list", object));
}

bool Comm::houseObjectKeep(std::int64_t clientActionId, int objectId)
{
    Json::Value object;
    object["client_action_id"] = clientActionId;
    object["object_id"] = objectId;
    // Stamped with the session's idea of server time, not with the clock of the device.
    object["del_time"] = EnvMgr::instance()->serverNow();
    return sendHouseAction("house_object_keep", listOf("house_object_list", object));
}

bool Comm::houseObjectMove(const Json::Value& object)
{
    return sendHouseAction("house_object_move", listOf("house_object_list", object));
}

bool Comm::gatherHouseBuildingDeco(std::int64_t clientActionId, std::int64_t getTime, int getCount)
{
    Json::Value data;
    // A reference into data, so filling it fills the request. Unlike the other requests about
    // things, this one holds a single object and no list.
    Json::Value& gathered = data["autogen_data"];
    gathered["client_action_id"] = clientActionId;
    gathered["get_count"] = getCount;
    gathered["get_time"] = getTime;
    return sendHouseAction("house_building_deco_autogen_gather", data);
}

void Comm::processHouseObjectMake(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processHouseObjectMakeCost(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processHouseObjectPoll(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processHouseObjectKeep(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processHouseObjectMove(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processGatherHouseBuildingDeco(Json::Value& value)
{
    // Comes before confirm(), so that the farm is already chosen as the starting place when the
    // refusal is dealt with.
    if (firstRefused(value))
        GameApp::instance()->startAtFarm(); // its stores have taken it, and come anew with the farm only
    confirm(__func__, value);
}

void Comm::processGetStaticHouseObject(Json::Value& value)
{
    confirmEach(__func__, value, {}, [](const Json::Value& result) {
        const StageHouse* stage = StageHouse::g_stageHouse;
        // Another may be shown by now.
        const HouseMapLayer* room =
            stage ? stage->getMapLayer(EnvMgr::instance()->currentHouseId, 0) : nullptr;
        // Without a stage, a room or a thing of that id the pointer is null, and so it is for a
        // thing of another class; such a result is passed over. The times are compared because a
        // late reply may belong to a wait that is over: if the present one started at 1000, an end
        // of 900 is dropped and an end of 1600 is taken.
        if (auto* piece = dynamic_cast<HouseBuildingTileDeco*>(
                room ? room->getMapObject(json::integer(result, "client_action_id")) : nullptr);
            piece && piece->yield().start <= readTime(result, "autogen_end_time")) // or of an earlier wait
            piece->takeTimes(result);
    });
}

// --- Sizes of rooms ----------------------------------------------------------------------------------------

bool Comm::houseExpandBuy(int houseId, int expandId)
{
    return sendRoom("house_expand_buy", houseId, expandId);
}

bool Comm::houseExpandBuyCost(int houseId, int expandId)
{
    return sendRoom("house_expand_buy_cost", houseId, expandId);
}

bool Comm::houseExpandChange(int houseId, int expandId)
{
    // Changing the size also asks for a new picture of the room, which the two purchases above do
    // not.
    sendRoom("house_expand_change", houseId, expandId);
    HouseMgr::instance()->setSaveSnapShot(true);
    return true;
}

void Comm::processHouseExpandBuy(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processHouseExpandBuyCost(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processHouseExpandChange(Json::Value& value)
{
    confirm(__func__, value);
}

// --- Pictures of rooms -------------------------------------------------------------------------------------

/// The picture that waits to be saved is also the one that is shown of the own room.
bool Comm::houseSnapShotSave()
{
    EnvMgr* session = EnvMgr::instance();
    Json::Value picture;
    picture["user_id"] = session->userId;
    picture["snapshot"] = session->mySnapshot;
    // At home the shown picture follows at once, without waiting for the reply. In another's house
    // homeSnapshot must stay as it is.
    if (session->isOwnHome())
        session->homeSnapshot = session->mySnapshot;
    // Cleared only after both copies have been made, for the request and for the screen. Earlier,
    // an empty picture would be sent.
    session->mySnapshot.clear();
    return sendHouseAction("house_snapshot_save", listOf("snapshot", picture));
}

void Comm::processHouseSnapShotSave(Json::Value& value)
{
    confirmEach(__func__, value, {}, [](const Json::Value& result) {
        // The server sets the time of the next save, and HouseMgr keeps it.
        HouseMgr::instance()->m_nextSnapShotTime = readTime(result, "next_save_time");
    });
}
