// Replies about friends, blocking and portraits. The house mode gets some of them, too.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Comm/CommReply.h"
#include "Farm/Stage.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/StageHouse.h"
#include "Progress/Level.h"
#include "Residents/ResidentMgr.h"
#include "Social/PortraitMgr.h"
#include "Social/ProfileUI.h"
#include "Social/SocialInviteFriendItem.h"
#include "Social/SocialMgr.h"
#include "Toolkit/MsgBox.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

// The refusal that processFriendInvite() answers with a message of its own.
constexpr int kInvitedEnough = 409;
constexpr const char* kNobodyFound = "FIND_FRIEND_RESULT_FAILED";
// Keyed by error_code. tellLimit() shows the text for these; for any other code its callers
// restart the session.
const std::map<int, const char*> kFollowLimits{{60009, "FIND_FRIEND_RESULT_LIMIT_1"},
                                               {60010, "FIND_FRIEND_RESULT_LIMIT_2"}};

using Entry = const Json::Value&;

Entry resultsOf(Entry reply)
{
    return json::list(reply, "result_list");
}

/// For a list that the game can do without: the one that it has stays.
bool isUsable(const char* handler, Entry reply)
{
    traceReply(handler, reply);
    const bool hasFailed = firstRefused(reply);
    // A refusal is logged and goes no further: the callers skip the new data but still refresh
    // their views.
    if (hasFailed)
        logError(std::string(handler) + " failure!");
    return !hasFailed;
}

/// Also one that has failed has arrived.
void countList()
{
    // Stops at 0, so a list that arrives uncounted cannot make the counter negative and spoil the
    // next round. Going from 1 to 0 ends the wait; a further list at 0 just calls endWait() again.
    Stage::g_socialLoadCount = std::max(Stage::g_socialLoadCount - 1, 0);
    if (Stage::g_socialLoadCount == 0)
        endWait();
}

template <class... Operations>
void tellFarm(Operations... operations)
{
    // The operations run from left to right on the same stage. Without a farm, as in the house
    // mode, nothing happens.
    if (Stage* stage = Stage::g_stage)
        ((stage->*operations)(), ...);
}

/// What all lists say of a user.
struct Listed
{
    explicit Listed(Entry entry)
        : id(json::integer(entry, "user_id")),
          farmName(SocialMgr::instance()->getFarmName(id, json::text(entry, "nickname"))),
          mid(json::text(entry, "mid")),
          imgUrl(json::text(entry, "img_url")),
          level(json::number(entry, "level")),
          isHelp(json::flag(entry, "is_help")),
          helpTime(readTime(entry, "help_time")),
          unblockTime(readTime(entry, "unblock_time"))
    {
    }

    // Has to stay declared before farmName: members are initialised in the order of their
    // declaration, and getFarmName() is given this id.
    std::int64_t id;
    std::string farmName, mid, imgUrl;
    int level;
    bool isHelp;
    std::int64_t helpTime, unblockTime;
};

std::vector<Listed> listed(Entry reply, const char* list)
{
    // Joins the lists of all results in the order of the reply: results with 3 and 2 users give 5.
    // A result without that list adds none.
    std::vector<Listed> users;
    for (Entry result : resultsOf(reply))
        for (Entry entry : json::list(result, list))
            users.emplace_back(entry);
    return users;
}

/// For a list that is kept by id: so each one is appended, and does not move thousands of others.
std::vector<Listed> inOrderOfIds(std::vector<Listed> users)
{
    // Ids 30, 10, 20 become 10, 20, 30. Users with the same id keep their order from the reply, so
    // the later one is also inserted later.
    std::ranges::stable_sort(users, {}, &Listed::id);
    return users;
}

// The pointer has the type of insertGuest(), so insertFollower() and insertHelper() must keep the
// same parameters. The mid and both times are not passed on.
void insertAll(const std::vector<Listed>& users, decltype(&SocialMgr::insertGuest) insert)
{
    for (const Listed& user : users)
        (SocialMgr::instance()->*insert)(user.id, user.farmName, user.level, user.isHelp, user.imgUrl);
}

void readTotal(Entry reply, int& total)
{
    // The total stays as it was if the reply has no results; of several results the last one
    // counts.
    for (Entry result : resultsOf(reply))
        total = json::number(result, "all_count");
}

/// One of the two follows, or is followed by, as many as may be. False for any other refusal.
bool tellLimit(Entry refused)
{
    // Code 60009 is in the table, so its message is shown and the result is true. A code that is
    // not found shows nothing, and the caller has to deal with the refusal.
    const auto limit = kFollowLimits.find(json::number(refused, "error_code"));
    if (limit == kFollowLimits.end())
        return false;
    MsgBox::show(STR::get(limit->second));
    return true;
}

void takeBlockCheck(int kind, bool isBlocked)
{
    // A visit matters only when it is blocked, and then both the farm and the house are told, as
    // far as they exist. The guest book needs either answer, so its profile window gets false as
    // well.
    if (kind == BLOCK_CHECK_VISIT && isBlocked) {
        tellFarm(&Stage::setUserHomeBlock);
        if (StageHouse* house = StageHouse::g_stageHouse)
            house->setUserHomeBlock();
    } else if (kind == BLOCK_CHECK_GUEST_BOOK && StageInterface::m_instance) {
        // The player may have opened something else since he asked. The cast then gives null and
        // the answer is dropped.
        if (auto* profile = dynamic_cast<ProfileUI*>(StageInterface::m_instance->getCurUI()))
            profile->processBlockCheck(isBlocked);
    }
}

} // namespace

// --- The four lists ----------------------------------------------------------------------------------------

void Comm::processFollowingGet(Json::Value& value)
{
    SocialMgr* people = SocialMgr::instance();
    const bool hasList = isUsable("processFollowingGet", value);
    // This reply is then not counted: the counter goes on waiting, and the lists in view are not
    // refreshed yet.
    if (isAskedAgain(value))
        return;
    if (hasList) {
        for (const Listed& user : listed(value, "following_list")) {
            people->insertFollowing(user.mid, user.id, user.farmName, user.level, user.isHelp, user.helpTime,
                                    user.imgUrl);
            // Whoever the player follows is entered twice, as followed and as a friend. The kind
            // tells the uncle, known by his fixed id, from the others.
            people->insertFriend(user.mid, user.id, user.farmName, user.level, user.isHelp, user.helpTime,
                                 user.imgUrl, user.id == EnvMgr::kUncleId ? FRIEND_UNCLE : FRIEND_FOLLOWED);
        }
    }
    // Counted even if the list was refused, or the wait for the lists would not end.
    countList();
    tellFarm(&Stage::refreshSocialList);
    if (Level* panel = Stage::g_stage ? Stage::g_stage->levelPanel() : nullptr;
        panel && !EnvMgr::instance()->isOwnHome())
        panel->refreshFollow(); // he may have followed his host by code
}

void Comm::processFollowerGet(Json::Value& value)
{
    if (!confirm(__func__, value, {"processFollowerGet failure!"}))
        return;
    SocialMgr::instance()->clearFollower();
    // Put in right after the clearing and before the sorted users, so that this blank entry with
    // id 0 comes ahead of the positive ids.
    SocialMgr::instance()->insertFollower(0, "", 0, false, "");
    insertAll(inOrderOfIds(listed(value, "follower_list")), &SocialMgr::insertFollower);
    countList();
    tellFarm(&Stage::refreshSocialList);
}

void Comm::processHelperGet(Json::Value& value)
{
    if (isUsable("processHelperGet", value)) {
        // Cleared only once the new list is known to be usable; after a refusal the old helpers
        // stay on show.
        SocialMgr::instance()->helpers.clear();
        insertAll(inOrderOfIds(listed(value, "helper_list")), &SocialMgr::insertHelper);
    }
    countList();
    tellFarm(&Stage::refreshSocialList, &Stage::onGetSocialInfo);
}

void Comm::processVisitorGet(Json::Value& value)
{
    if (isUsable("processVisitorGet", value)) {
        SocialMgr::instance()->guests.clear();
        // Handed over in the order of the reply, unlike followers and helpers, which are sorted by
        // id first.
        insertAll(listed(value, "visitor_list"), &SocialMgr::insertGuest);
    }
    countList();
    tellFarm(&Stage::refreshSocialList, &Stage::onGetSocialInfo);
}

// --- Following and inviting --------------------------------------------------------------------------------

void Comm::processFollowingAdd(Json::Value& value)
{
    traceReply("processFollowingAdd", value);
    for (Entry result : resultsOf(value)) {
        // Four outcomes: success updates the farm panel and the house HUD, a block and a reached
        // limit show a message, and anything else restarts the session. The first three go on to
        // the next result and finally end the wait.
        if (json::flag(result, "result")) {
            if (Level* panel = Stage::g_stage ? Stage::g_stage->levelPanel() : nullptr)
                panel->processFollowingAdd();
            if (HouseHUD* hud = HouseHUD::g_houseHUD)
                hud->processFollowingAdd();
        } else if (json::text(result, "error_name") == "SOCIAL_FOLLOWING_BLOCKED") {
            if (StageInterface* stage = StageInterface::m_instance)
                stage->showMessage(STR::get("BLOCK_CANNOT_FOLLOW"), 0, 0);
        } else if (!tellLimit(result)) {
            // Leaves at once: further results are not read, and the endWait() below is not
            // reached.
            return restartSession("processFollowingAdd failure!", json::text(result, "message"));
        }
    }
    endWait();
}

void Comm::processFollowingDelete(Json::Value& value)
{
    confirm(__func__, value, {"processFollowingDelete failure!"});
}

void Comm::processFriendInvite(Json::Value& value)
{
    if (refusalOf(__func__, value, {kInvitedEnough}, {"FriendInvite failure."}))
        MsgBox::show(STR::get("INVITE_LIMIT"));
    // Runs after the message about the limit too, so any friends whose result is good are still
    // marked as invited.
    for (Entry result : resultsOf(value))
        if (json::flag(result, "result"))
            SocialInviteFriendItem::onInvited(json::text(result, "mid"));
    endWait();
}

void Comm::processFriendInvitedGet(Json::Value& value)
{
    if (isUsable("processFriendInvitedGet", value)) {
        auto& people = SocialMgr::instance()->invitable;
        // Cleared once before the loop, so the friends of several results add up instead of
        // replacing each other.
        people.clear();
        for (Entry result : resultsOf(value)) {
            // A reply without the count leaves the known one alone instead of resetting it.
            if (result.isMember("daily_invite_count")) // a new day may have begun since the farm was loaded
                SocialMgr::instance()->dailyInvited = json::number(result, "daily_invite_count");
            for (Entry entry : json::list(result, "friend_list")) {
                ZunoFriend& person = people.emplace_back();
                person.mid = json::text(entry, "mid");
                person.nickname = json::text(entry, "nickname");
                person.imgUrl = json::text(entry, "img_url");
                person.invited = json::flag(entry, "invited");
            }
        }
    }
    // Also after a refused list, when the window is drawn again with the friends it had.
    tellFarm(&Stage::refreshInviteFriendsUI);
}

void Comm::proc_following_friend_code_check(Json::Value& value)
{
    if (!confirm("following_friend_code_check", value, {.detail = kErrorName}))
        return;
    // Ahead of the test for the stage, so that the wait ends even if the player has left the farm.
    endWait();
    Stage* stage = Stage::g_stage;
    if (!stage)
        return;
    for (Entry result : resultsOf(value)) {
        const std::string key = json::text(result, "frend_txt");
        // The field carries either this fixed key, which is shown as a message, or a text that is
        // handed on to the next window. In the first case the window for entering the code stays
        // open for another try.
        if (key == kNobodyFound) {
            MsgBox::show(STR::get(key));
            continue;
        }
        stage->hideInviteFriendUI();
        stage->showInviteFriendCheckUI(key, json::text(result, "picture_url"),
                                       json::text(result, "display_name"), json::text(result, "friend_code"));
    }
}

void Comm::proc_following_friend_code_add(Json::Value& value)
{
    traceReply("following_friend_code_add", value);
    for (Entry result : resultsOf(value)) {
        if (json::flag(result, "result")) {
            // The check window goes first, then the lists are requested again so that the new
            // friend turns up in them. This path does not call endWait() itself; the replies to
            // those lists do, through countList().
            tellFarm(&Stage::hideInviteFriendCheckUI, &Stage::requestSocialListAll);
            continue;
        }
        if (!tellLimit(result))
            return restartSession("following_friend_code_add failure.", json::text(result, "error_name"));
        // A reached limit ends the wait and the loop, so later results are not looked at.
        return endWait();
    }
}

void Comm::processGetVisitReward(Json::Value& value)
{
    ResidentMgr::instance()->onVisitRewardAnswered(__func__, value, "daily_visit_reward");
}

// --- Blocking ----------------------------------------------------------------------------------------------

void Comm::processBlockedGet(Json::Value& value)
{
    SocialMgr* people = SocialMgr::instance();
    if (isUsable("processBlockedGet", value)) {
        // blockedGet() asks from a given start, so a reply may be one page of many. The users are
        // therefore added without clearing, and the total comes from all_count rather than from
        // counting them.
        for (const Listed& user : listed(value, "blocked_list"))
            people->insertBlocked(user.mid, user.id, user.farmName, user.level, user.imgUrl,
                                  user.unblockTime);
        readTotal(value, people->blockedTotal);
    }
    countList();
    tellFarm(&Stage::refreshBlockUI);
}

void Comm::processUnblockedGet(Json::Value& value)
{
    SocialMgr* people = SocialMgr::instance();
    if (isUsable("processUnblockedGet", value)) {
        // Paged like the blocked list: added to what is there, with the total read separately.
        for (const Listed& user : listed(value, "unblocked_list"))
            people->insertUnblocked(user.mid, user.id, user.farmName, user.level, user.imgUrl);
        readTotal(value, people->unblockedTotal);
    }
    countList();
    tellFarm(&Stage::refreshBlockUI);
}

void Comm::processBlockAdd(Json::Value& value)
{
    // Changes no list here; blocked and unblocked users are read from the replies to their own
    // requests.
    confirm(__func__, value, {"BlockAdd failure."});
}

void Comm::processBlockDelete(Json::Value& value)
{
    confirm(__func__, value, {"BlockDelete failure."});
}

void Comm::processBlockCheck(Json::Value& value)
{
    if (!confirm(__func__, value, {"BlockCheck failure."}))
        return;
    // The kind stands in the result as flags, the answer in each entry below it. As the reply
    // names its own kind, the game need not remember what it asked for.
    for (Entry result : resultsOf(value))
        for (Entry entry : json::list(result, "block_check_list"))
            takeBlockCheck(json::number(result, "flags"), json::flag(entry, "block_check"));
}

// --- Portraits ---------------------------------------------------------------------------------------------

void Comm::processGetUserProfileURL(Json::Value& value)
{
    if (!confirm(__func__, value))
        return;
    for (Entry result : resultsOf(value)) {
        // With several results the last address stays as the player's picture, though each of them
        // is requested from PortraitMgr.
        EnvMgr::instance()->profileImageUrl = json::text(result, "img_url");
        PortraitMgr::instance()->getPortrait(EnvMgr::instance()->profileImageUrl); // before it is needed
    }
}

void Comm::processProfileImageList(Json::Value& value)
{
    if (!confirm(__func__, value))
        return;
    for (Entry result : resultsOf(value))
        PortraitMgr::instance()->setProfileImageList(json::list(result, "img_list"));
}

void Comm::processUseProfileURL(Json::Value& value)
{
    confirm(__func__, value);
}

void Comm::processProfileImgChoice(Json::Value& value)
{
    confirm(__func__, value);
}
