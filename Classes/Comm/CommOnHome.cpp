// Replies: a whole farm, the player's own or a neighbour's, and the parts of it that come alone.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Buildings/Storage.h"
#include "Comm/CommReply.h"
#include "Comm/SslComm.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Events/RewardSteps.h"
#include "Farm/Stage.h"
#include "House/Rooms/House.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Mail/MailMgr.h"
#include "Platform/ADRewardMgr.h"
#include "Residents/ResidentMgr.h"
#include "Shell/GameApp.h"
#include "Social/SocialMgr.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Json.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kMostTreeHelps = 1000; // more than a farm has room for
constexpr int kNoSuchPlayer = 404;

constexpr const char* kSections[] = {"user_info", "user_status", "map_object_list", "map_static_object_list"};
constexpr const char* kStoreLists[] = {"inven_item_list", "inven_object_list", "user_inventory"};

// An empty object or list counts as there; null, a number or a text does not.
bool isThere(const Json::Value& section)
{
    return section.isObject() || section.isArray();
}

// This only writes to the log. The loading goes on without the section.
void noteIfMissing(const Json::Value& home, const char* section)
{
    if (!isThere(json::member(home, section)))
        logError(std::string("The home has no ") + section + ".");
}

/// With a whole home, its user becomes the one on screen. Without, the record of anybody else is dropped.
void takeUserInfo(const Json::Value& user, bool withHome)
{
    EnvMgr* session = EnvMgr::instance();
    // A false answer means that the record was not accepted, so neither the inventory nor the mail
    // gets to see it.
    if (!session->setUserInfo(user, withHome))
        return;
    if (session->isOwnHome())
        SocialMgr::instance()->dailyInvited = session->dailyInviteCount;
    if (session->isOwnHome() && user.isMember("daily_visit_reward"))
        ResidentMgr::instance()->setVisitRewardInfo(json::number(user, "daily_visit_reward"));
    // The stores are emptied before the new user, the wallet and the placed objects are counted
    // into them. A visit to a neighbour or a lone user record leaves the player's own stock alone.
    if (withHome && session->isOwnHome())
        InventoryMgr::instance()->clear();
    InventoryMgr::instance()->setUserInfo(user);
    if (session->isOwnHome())
        MailMgr::instance()->setUserInfo(user);
}

HouseAlarm readHouseAlarm(const Json::Value& alarm)
{
    return {json::text(alarm, "alarm_type"), json::text(alarm, "product_type"),
            json::number(alarm, "type_id")};
}

// Relies on takeUserInfo having run, because isOwnHome decides how much is taken, and on a living
// stage, which processGetUserHome has checked.
void takeProfile(const Json::Value& home)
{
    EnvMgr* session = EnvMgr::instance();
    session->homeSnapshot = json::text(json::member(home, "user_house_snapshot"), "snapshot");
    session->homeHouseEnabled = json::flag(home, "house_enabled");
    Stage::g_stage->m_houseAlarm = readHouseAlarm(json::member(home, "house_alarm"));
    session->setUserProfile(json::member(home, "user_profile"));
    session->homeBonusRoomPoint = json::number(home, "event_room_score_bonus");
    // What follows belongs to the player himself. A neighbour's reply must not overwrite it, so a
    // visit ends here.
    if (!session->isOwnHome())
        return;
    session->myHouseEnabled = session->homeHouseEnabled;
    session->tsuriEnabled = json::flag(home, "tsuri_enabled");
    session->friendCode = json::text(home, "user_friend_code");
}

/// The wallet tells by the user of each record whose it is. The tickets of the house name none.
void takeWallet(const Json::Value& home)
{
    InventoryMgr* wallet = InventoryMgr::instance();
    if (const Json::Value& status = json::member(home, "user_status"); status.isObject())
        wallet->setUserStatus(status);
    wallet->setUserCurrency(json::member(home, "user_currency"));
    wallet->setUserEventShareData(json::list(home, "user_event_share_data"));
    if (!EnvMgr::instance()->isOwnHome())
        return;
    // The currency is missed in the log on the player's own farm only; a neighbour's home without
    // it is not worth a note.
    noteIfMissing(home, "user_currency");
    wallet->setUserHouseShareData(json::member(home, "user_house_share_data"));
}

// For the player's own home only, which applyHome checks before it calls. It adds to the inventory
// that takeUserInfo has emptied; without that the same items would be counted on top of the old
// ones.
void takeStores(const Json::Value& home)
{
    for (const char* list : kStoreLists) {
        noteIfMissing(home, list);
        for (const Json::Value& entry : json::list(home, list))
            InventoryMgr::instance()->deserialize(entry);
    }
    HouseInventoryMgr* house = HouseInventoryMgr::instance();
    house->clear(); // he may have visited another's
    house->deserialize(json::list(home, "house_inven_object_list"));
}

void takeSyncServer(const Json::Value& server)
{
    // An empty section is logged and leaves the former host, port and ticket as they were.
    if (!server.isObject() || server.empty())
        return logError("sync_server_info is empty.");
    EnvMgr::instance()->syncHost = json::text(server, "host");
    EnvMgr::instance()->syncPort = json::number(server, "port");
    SslComm::instance()->setTicket(json::text(server, "ticket"));
}

// The storage buildings show how full they are, so this has to wait until the objects are placed
// and the stores are read.
void arriveAtHome()
{
    for (const Item::INVENTORY_TYPE store : {Item::SILO, Item::BARN})
        if (StorageBuilding* building = StorageBuilding::onMap(store))
            building->showCurrentStatus();

    const EnvMgr* session = EnvMgr::instance();
    if (session->isUnclesHome())
        return;
    // One call for each help, up to the limit: a count of 3 makes 3 calls, 5000 makes 1000, and
    // zero or less makes none.
    for (int i = 0; i < std::min(session->treeHelpCount, kMostTreeHelps); ++i)
        SslComm::instance()->connectForTreeHelp();
}

void arriveAsVisitor(Stage& stage)
{
    stage.refreshRoadsideShop(false);
    // The block check is asked only about a host who is among the friends.
    const std::int64_t host = EnvMgr::instance()->homeUserId;
    if (SocialMgr::instance()->getFriendById(host))
        Comm::instance()->blockCheck(host, BLOCK_CHECK_VISIT);
}

void askForUnconfirmedRewards()
{
    // A marker file that is still there stands for a claim whose outcome is not confirmed, so the
    // server is asked about that event type, one request for each file found.
    for (const auto& [eventType, marker] : kClaimMarkers)
        if (FileMgr::instance()->isExist("", marker))
            Comm::instance()->userEventRewardCheckByType({eventType});
}

} // namespace

// --- A whole farm ------------------------------------------------------------------------------------------

void Comm::processGetUserHome(Json::Value& value)
{
    ScreenLog::instance()->log(kLogTrace, "processGetUserHome");
    // The old connection is cut before the stage is looked at, so it also ends when the player has
    // left the farm. A new ticket comes later with takeSyncServer.
    SslComm::instance()->forcedDisconnect();
    m_userHomeRequested = false;
    TimeUtil::tock();
    Stage* stage = Stage::g_stage;
    if (!stage)
        return; // the player has left for another mode meanwhile
    stage->setLoadingTitle("");
    if (GameApp* game = GameApp::instance())
        game->syncServerTime();
    // The old farm has to go first: buildMapObjects adds beside what stands on the map and rejects
    // ids that it finds there.
    stage->clear();
    EnvMgr::instance()->residentsLoaded = false;

    // Gathered over all lists of objects, so the catalogue is sorted once at the end and not for
    // each object. It turns true when a kind placed on the player's own farm was not visible.
    bool sortNeeded = false;
    for (const Json::Value& home : json::list(value, "user_home_list")) {
        if (json::flag(home, "result")) {
            applyHome(home, sortNeeded);
            continue;
        }
        // Say the player is 5. If he asked for farm 7 and gets error 404, he is told, 7 leaves his
        // lists and his own farm is loaded. Any other error, or a 404 for farm 5 itself, restarts
        // the session, since going home would only repeat the failing request.
        const std::int64_t player = EnvMgr::instance()->userId;
        if (m_requestedHomeId == player || json::number(home, "error_code") != kNoSuchPlayer)
            return restartSession("GetUserHome failure.", json::text(home, "error_name"));
        // Lists and letters may name somebody who has left the game since.
        MsgBox::show(STR::get("FARM_IS_GONE"));
        if (SocialMgr* people = SocialMgr::instance(); people->getFriendById(m_requestedHomeId)) {
            people->deleteFriend(m_requestedHomeId);
            people->deleteFollowing(m_requestedHomeId);
        }
        // The arrival below is skipped on purpose: the reply to this request runs through the
        // whole handler again.
        getUserHome(player, false);
        return;
    }
    if (sortNeeded)
        DataMgr::instance()->sortObjects();
    // Once per login and not on each return home; a first farm that is a neighbour's does not
    // trigger it.
    if (EnvMgr::instance()->isOwnHome() && EnvMgr::instance()->justLoggedIn) {
        GameApp::reportConnection();
        askForUnconfirmedRewards();
    }
    stage->onGetUserHome();

    if (EnvMgr::instance()->isOwnHome())
        arriveAtHome();
    else
        arriveAsVisitor(*stage);
}

// Fills the cleared stage from one record of the reply. The user has to come first, because the
// later steps ask isOwnHome to decide what they may touch.
void Comm::applyHome(const Json::Value& home, bool& sortNeeded)
{
    for (const char* section : kSections)
        noteIfMissing(home, section);

    // A copy, since it may be replaced. If farm 7 was asked for and the record has user_id 0, the
    // whole record gives way to one that holds nothing but user_id 7.
    Json::Value user = json::member(home, "user_info");
    if (json::integer(user, "user_id") < 1) { // or the player would be a stranger on his own farm
        user = Json::objectValue;
        user["user_id"] = m_requestedHomeId;
    }
    takeUserInfo(user, true);
    takeProfile(home);

    // The counts of objects rely on this order: what the levels allow, what is placed, what is in store.
    takeWallet(home);
    // The objects of the local data go first and therefore win: if one of them has the id 12, a
    // record with id 12 in the server's lists is dropped as a duplicate.
    buildMapObjects(json::list(DataMgr::instance()->getLocalData(), "map_object_list"), sortNeeded);
    buildMapObjects(json::list(home, "map_object_list"), sortNeeded);
    buildMapObjects(json::list(home, "map_static_object_list"), sortNeeded);
    if (EnvMgr::instance()->isOwnHome())
        takeStores(home);

    InventoryMgr::instance()->setMysteryBox(json::member(home, "mystery_box"));
    takeSyncServer(json::member(home, "sync_server_info"));
}

// --- Parts of it -------------------------------------------------------------------------------------------

void Comm::processGetUserInfo(Json::Value& value)
{
    // Remembered before the record is taken, as takeUserInfo may pass a newer time to the mail.
    // The comparison below then tells whether the sign for new mail is shown.
    const std::int64_t lastMail = MailMgr::instance()->getMailReceiveTime();
    bool isTaken = false;
    confirmEach(__func__, value, {}, [&isTaken](const Json::Value& user) {
        // std::exchange gives back the old value: the first record finds false and is taken, a
        // second one finds true, is logged and answered with false.
        if (std::exchange(isTaken, true))
            return logAssert("only 1 result allowed."), false;
        takeUserInfo(user, false);
        return true;
    });
    if (Stage* farm = Stage::g_stage) {
        farm->refreshRoadsideShop(false);
        farm->showMailNew(MailMgr::instance()->getMailReceiveTime() != lastMail);
    }
}

void Comm::processGetUserCurrency(Json::Value& value)
{
    // While the question is being repeated, this reply is left unused, the accepted records in it
    // included.
    if (isAskedAgain(value))
        return;
    for (const Json::Value& currency : json::list(value, "result_list")) {
        if (!json::flag(currency, "result"))
            continue;
        // Needed anew before each record, so that the amounts set next are taken without the usual
        // check.
        InventoryMgr::instance()->skipCurrencyCheck();
        InventoryMgr::instance()->setUserCurrency(currency);
    }
    if (StageInterface* stage = StageInterface::m_instance)
        stage->refreshHUD(true);
}

void Comm::processHouseAlarmGet(Json::Value& value)
{
    // The new alarm is stored before the house is refreshed, or the house would still show the old
    // one.
    confirmEach(__func__, value, {}, [](const Json::Value& alarm) {
        if (Stage::g_stage)
            Stage::g_stage->m_houseAlarm = readHouseAlarm(alarm);
    });
    if (House* house = House::onFarm())
        house->refresh();
}

// Takes the state of the rewarded ads. The first refused entry, or an ad that belongs to another
// user, restarts the session at once; what was read before that stays set.
void Comm::proc_user_home_data_get(Json::Value& value)
{
    traceReply("user_home_data_get", value);
    const std::string failure = "user_home_data_get failure.";
    const std::int64_t me = EnvMgr::instance()->userId;
    for (const Json::Value& entry : json::list(value, "user_home_data_list")) {
        if (!json::flag(entry, "result"))
            return restartSession(failure, json::text(entry, "error_name"));
        for (const Json::Value& ad : json::list(entry, "rewarded_ad_list")) {
            if (const std::int64_t user = json::integer(ad, "user_id"); user != me)
                return restartSession(failure, "User name unsame. me=" + std::to_string(me) +
                                                   " user_id=" + std::to_string(user));
            const std::string name = json::text(ad, "rewarded_ad_type");
            // A type that this game does not know is passed over and does not disturb the others.
            if (const auto type = toADRewardType(name))
                ADRewardMgr::instance()->setADRewardInfo(
                    *type,
                    {"ADREWARD_" + name, readTime(ad, "next_visible_time"), json::text(ad, "reset_date")});
        }
    }
    // Once after all entries, so that the alarms and the notice are worked out from the complete
    // set.
    ADRewardMgr::instance()->refreshAlarms();
    if (Stage::g_stage)
        Stage::g_stage->refreshAdNotice();
}
