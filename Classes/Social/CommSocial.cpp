// Requests about friends, neighbours and portraits.
#include "Comm/CommSend.h"
#include "Platform/KoravelManager.h"

namespace {

Json::Value pageFrom(int start)
{
    Json::Value data;
    data["data"] = aboutPlayer();
    data["data"]["from"] = start;
    return data;
}

} // namespace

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

bool Comm::blockedGet(int start)
{
    return sendFarmAction("blocked_get", pageFrom(start));
}

bool Comm::unblockedGet(int start)
{
    return sendFarmAction("unblocked_get", pageFrom(start));
}

bool Comm::blockCheck(std::int64_t userId, COMM_BLOCK_CHECK kind)
{
    Json::Value data;
    data["block_check_list"] = listOf("user_list", userId);
    data["block_check_list"]["flags"] = static_cast<int>(kind);
    return sendFarmAction("block_check", data);
}

bool Comm::getUserProfileURL()
{
    const std::string provider = KoravelManager::instance()->getProviderID();
    const bool hasPictures = !provider.empty() && provider != "GUEST" && provider != "APPLE";
    return hasPictures && sendFarmAction("user_my_koravel_profile_image_get", {}, false);
}

bool Comm::profileImageList()
{
    return sendFarmAction("profile_image_list_get", {}, false);
}
