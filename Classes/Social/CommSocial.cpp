// Requests about friends, neighbours and portraits.
#include "Comm/CommSend.h"
#include "Inventory/InventoryMgr.h"
#include "Platform/AdjustCaller.h"
#include "Platform/KoravelManager.h"
#include "Platform/PlumvexCaller.h"

namespace {

Json::Value pageFrom(int start)
{
    Json::Value data;
    // The start goes inside the player's data, not beside it: {"data": {..., "from": 20}} for a
    // page that begins at 20.
    data["data"] = aboutPlayer();
    data["data"]["from"] = start;
    return data;
}

Json::Value objectOf(const char* key, Json::Value value)
{
    // Wraps one value under one key: objectOf("user_id", 7) gives {"user_id": 7}. The value is
    // taken as a copy, so moving it leaves the caller's own untouched.
    Json::Value data;
    data[key] = std::move(value);
    return data;
}

/// The entry gains the user whose book it is, and the time under the given key.
bool sendToGuestBook(const char* action, std::int64_t userId, Json::Value entry,
                     const char* timeKey = nullptr)
{
    // Works for a null entry too, as guestBookGet() may pass: assigning by key turns a null
    // Json::Value into an object.
    entry["user_id"] = userId;
    // Each writing action has its own name for the time; reading the book passes none and sends no
    // time. The clock is the one of serverNow().
    if (timeKey)
        entry[timeKey] = EnvMgr::instance()->serverNow();
    return sendFarmAction(action, objectOf("guest_book", std::move(entry)));
}

} // namespace

// --- Friends -----------------------------------------------------------------------------------------------

bool Comm::followingGet()
{
    return sendFarmAction("following_get", aboutPlayer());
}

bool Comm::followerGet()
{
    return sendFarmAction("follower_get", aboutPlayer());
}

bool Comm::helperGet()
{
    return sendFarmAction("helper_get", aboutPlayer());
}

bool Comm::visitorGet()
{
    return sendFarmAction("visitor_get", aboutPlayer());
}

bool Comm::followingAdd(std::int64_t userId)
{
    // Adding and deleting send the same user_list; the action alone tells them apart.
    return sendFarmAction("following_add", listOf("user_list", userId));
}

bool Comm::followingDelete(std::int64_t userId)
{
    return sendFarmAction("following_delete", listOf("user_list", userId));
}

bool Comm::friendInvite(const std::vector<std::string>& mids)
{
    // The invitations are reported one by one before the request leaves, whatever becomes of it:
    // three friends make three reports to each service, but a single request.
    for (const std::string& mid : mids) {
        PlumvexCaller::SOCIAL_SendInviteToFriend(InventoryMgr::instance()->getLevel(), mid);
        AdjustCaller::instance()->sendInvite();
    }
    return sendFarmAction("friend_invite", listOfAll("mid_list", mids));
}

bool Comm::friendInvitedGet()
{
    return sendFarmAction("friend_invited_get");
}

bool Comm::req_following_friend_code_check(const std::string& friendCode)
{
    return sendFarmAction("following_friend_code_check", objectOf("friend_code", friendCode));
}

bool Comm::req_following_friend_code_add(const std::string& friendCode)
{
    return sendFarmAction("following_friend_code_add", objectOf("friend_code", friendCode));
}

// --- Visits, rankings and the guest book -------------------------------------------------------------------

bool Comm::userLike(std::int64_t userId)
{
    // The last argument is the attachment. It comes back with the reply, where processUserLike()
    // reads the user_id from it.
    return sendAttached("user_like", listOf("user_list", userId), objectOf("user_id", userId));
}

bool Comm::getVisitReward(std::int64_t userId)
{
    return sendFarmAction("social_visit_resident_reward", objectOf("user_id", userId));
}

bool Comm::rankingGet(int start, int count, int eventId)
{
    // Unlike pageFrom(), this sends just the three numbers, without the player's data.
    Json::Value page;
    page["count"] = count;
    page["start"] = start;
    page["event_id"] = eventId;
    return sendFarmAction("ranking_get", objectOf("data", page));
}

bool Comm::guestBookGet(std::int64_t userId, std::int64_t oldestBookId)
{
    // An id of 0 or less leaves the key out, and the entry then holds nothing but the user_id. A
    // positive one tells the server the oldest entry that the caller names.
    return sendToGuestBook("guest_book_get", userId,
                           oldestBookId > 0 ? objectOf("oldest_book_id", oldestBookId) : Json::Value());
}

bool Comm::guestBookWrite(std::int64_t userId, const std::string& msgId, int stickerId)
{
    Json::Value entry;
    entry["msg_id"] = msgId;
    entry["sticker_id"] = stickerId;
    return sendToGuestBook("guest_book_write", userId, entry, "write_time");
}

bool Comm::guestBookDelete(std::int64_t userId, std::int64_t bookId)
{
    // Needs both ids: the user whose book it is and the entry in it.
    return sendToGuestBook("guest_book_delete", userId, objectOf("book_id", bookId), "delete_time");
}

bool Comm::guestBookRead(const std::vector<std::int64_t>& bookIds)
{
    // With no ids nothing is sent and the result is false. The book is that of the home on show,
    // so this has to be called before the player moves on to another.
    return !bookIds.empty() && sendToGuestBook("guest_book_read", EnvMgr::instance()->homeUserId,
                                               listOfAll("book_id_list", bookIds), "read_time");
}

// --- Blocking ----------------------------------------------------------------------------------------------

bool Comm::blockedGet(int start)
{
    return sendFarmAction("blocked_get", pageFrom(start));
}

bool Comm::unblockedGet(int start)
{
    return sendFarmAction("unblocked_get", pageFrom(start));
}

bool Comm::blockAdd(std::int64_t userId)
{
    return sendFarmAction("block_add", listOf("user_list", userId));
}

bool Comm::blockDelete(std::int64_t userId)
{
    return sendFarmAction("block_delete", listOf("user_list", userId));
}

bool Comm::blockCheck(std::int64_t userId, COMM_BLOCK_CHECK kind)
{
    Json::Value data;
    // The flags go into the object that holds the users, so they can be set only after it has been
    // assigned; the other way round the assignment would wipe them out. processBlockCheck() finds
    // the kind again under the same name in the reply.
    data["block_check_list"] = listOf("user_list", userId);
    data["block_check_list"]["flags"] = static_cast<int>(kind);
    return sendFarmAction("block_check", data);
}

// --- The profile -------------------------------------------------------------------------------------------

bool Comm::userHistoryGet()
{
    // Asks for the owner of the home on show, who on a visit is not the player.
    return sendFarmAction("user_profile_history_get", objectOf("user_id", EnvMgr::instance()->homeUserId),
                          false);
}

bool Comm::getUserProfileURL()
{
    const std::string provider = KoravelManager::instance()->getProviderID();
    // Without a provider, or with GUEST or APPLE, no request goes out and the result is false. The
    // caller must not wait for a reply then.
    const bool hasPictures = !provider.empty() && provider != "GUEST" && provider != "APPLE";
    return hasPictures && sendFarmAction("user_my_koravel_profile_image_get", {}, false);
}

bool Comm::useProfileURL()
{
    return sendFarmAction("use_3rdParty_profile_image", {}, false);
}

bool Comm::profileImgChoice(int imgId)
{
    // A negative id means that nothing is sent and the result is false; 0 is a valid choice.
    return imgId >= 0 && sendFarmAction("choice_my_profile_image", objectOf("choice_img_id", imgId), false);
}

bool Comm::profileImageList()
{
    return sendFarmAction("profile_image_list_get", {}, false);
}
