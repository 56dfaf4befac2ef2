/*
 * Takes login replies, saves and user records apart into plain fields that hold the session's
 * state, and derives the server's time from the device's clock. The player's id has to be known
 * before a user record arrives, because comparing it with the home's owner decides which fields
 * the record fills. Action ids are kept here as well, and the test account lookups pass through to
 * the developer settings.
 */
#include "Base/EnvMgr.h"

#include "Base/DeveloperSettings.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/View.h"

#include <cstdlib>
#include <string_view>

namespace {

constexpr float kWidestPlainScreen = 1024;
constexpr int kAndroid = 2;
constexpr std::string_view kPortraitPrefix = "img_";

std::string guestMarker()
{
    return Files::writablePath() + "guest_ddr_enabled";
}

int number(const Json::Value& record, std::string_view key)
{
    return static_cast<int>(json::integer(record, key));
}

/// "img_12" is the built-in portrait 12; the address of a picture is none, 0.
int portraitNumber(std::string_view image)
{
    if (image.starts_with(kPortraitPrefix))
        image.remove_prefix(kPortraitPrefix.size());
    // A bare "12" gives 12 as well, since the prefix is optional. The view is copied because
    // atoi() needs a terminated string.
    return std::atoi(std::string(image).c_str());
}

} // namespace

std::int64_t EnvMgr::serverNow() const
{
    return Clock::seconds() + serverTimeOffset;
}

// --- What replies bring ------------------------------------------------------------------------------------

void EnvMgr::deserialize(const Json::Value& reply)
{
    // With a server time of 1000 and a device clock at 990 the offset is 10, so serverNow() gives
    // 1005 when the clock reaches 995.
    serverTimeOffset = readTime(reply, "server_time") - Clock::seconds();
    setClientActionId(json::integer(reply, "client_action_id"));
    userId = json::integer(reply, "user_id");
    if (userId < 1)
        logAssert("user id fault.");
}

void EnvMgr::serialize(Json::Value& save) const
{
    save["server_time"] = Json::Int64{serverNow()};
    save["client_action_id"] = Json::Int64{clientActionId};
}

bool EnvMgr::setUserInfo(const Json::Value& user, bool takeHome)
{
    const std::int64_t owner = json::integer(user, "user_id");
    // The owner is settled before anything is copied, since isOwnHome(), here and in takeImage(),
    // depends on it.
    if (takeHome)
        homeUserId = owner;
    else if (owner != homeUserId)
        return false;

    homeNickname = json::text(user, "nickname");
    ScreenLog::instance()->log(kLogTrace, "HOME NICKNAME : %s", homeNickname.c_str());
    homeMid = json::text(user, "mid");
    takeImage(json::text(user, "img_url"));

    if (isOwnHome()) {
        // Only a time that isn't set yet is taken from the record; one already held stays.
        if (nextAdTime < 1)
            nextAdTime = readTime(user, "next_ad_time");
        roadshopSoldCount = number(user, "roadshop_sold_count");
        myHouseGrade = number(user, "house_grade");
        linkMessage = json::flag(user, "link_message");
    } else {
        isHelped = json::flag(user, "is_help");
        helpTime = readTime(user, "help_time");
        roadshopRegCount = number(user, "roadshop_reg_count");
    }
    treeHelpCount = number(user, "tree_help_count");
    homeHouseGrade = number(user, "house_grade");
    isLiked = json::flag(user, "is_like");
    dailyInviteCount = number(user, "daily_invite_count");
    return true;
}

void EnvMgr::takeImage(const std::string& image)
{
    // A signed-in player without a picture of his own gets the platform's on his home; myImageUrl
    // and myPortrait then stay as they are.
    const bool usesPlatformImage = isOwnHome() && image.empty() && providerId != "GUEST";
    homeImageUrl = usesPlatformImage ? profileImageUrl : image;
    if (!isOwnHome() || usesPlatformImage)
        return;
    myImageUrl = image;
    if (!image.empty())
        myPortrait = portraitNumber(image);
}

void EnvMgr::setUserProfile(const Json::Value& profile)
{
    // A profile without comments keeps the present text. isMember() may only be asked of an object
    // or null, hence the check before it.
    if (profile.isObject() && profile.isMember("comments"))
        homeComment = json::text(profile, "comments");
    likeCount = number(profile, "like_count");
    orderCountHigh = number(profile, "order_count_high");
    visitorCountHigh = number(profile, "visitor_count_high");
    roadshopMarginHigh = number(profile, "roadshop_margin_high");
    followerCount = number(profile, "follower_count");
    homeRoomPoint = number(profile, "house_room_point");
    homeBonusRoomPoint = number(profile, "house_bonus_room_point");
}

void EnvMgr::setClientActionId(std::int64_t id)
{
    if (id < 1)
        logAssert("ClientActionId is lower than 1.");
    // The id is stored even when it was just reported as too low.
    clientActionId = id;
}

void EnvMgr::setServerActionId(std::int64_t id)
{
    if (id < 1)
        logAssert("ServerActionId is lower than 1.");
    serverActionId = id;
}

bool EnvMgr::checkAndIncreaseServerActionId(std::int64_t id)
{
    // When 5 is expected, 5 gives true and makes it 6; a second 5 or an early 7 gives false and
    // changes nothing.
    if (id != serverActionId)
        return false;
    ++serverActionId;
    return true;
}

// --- Modes and the device ----------------------------------------------------------------------------------

bool EnvMgr::isHd()
{
    return View::frameSize().width > kWidestPlainScreen;
}

int EnvMgr::getDeviceType()
{
    return kAndroid;
}

void EnvMgr::enableGuestDdrPermanently()
{
    Files::write(guestMarker(), "1");
}

bool EnvMgr::isGuestDdrEnabledPermenently()
{
    // Only the file's existence counts, not its content.
    return Files::exists(guestMarker());
}

std::string EnvMgr::getStaticUserName(std::int64_t account)
{
    const DeveloperAccount* found = DeveloperSettings::instance()->account(account);
    return found ? found->name : "";
}

std::vector<int> EnvMgr::getStaticUserPassword(std::int64_t account)
{
    const DeveloperAccount* found = DeveloperSettings::instance()->account(account);
    return found ? found->pattern : std::vector<int>{};
}
