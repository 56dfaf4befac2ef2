/*
 * Follows, unfollows and likes the player whose home EnvMgr holds, and keeps the local counts and
 * the list in SocialMgr in step. Following waits for the server: follow() only sends the request,
 * and onFollowed() makes the local changes. A like goes the other way round: it is shown and
 * counted at once, and takeBackLike() undoes it.
 */
#include "Social/homeOwner.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/StageInterface.h"
#include "Social/SocialMgr.h"
#include "Toolkit/MsgBox.h"

#include <limits>

bool homeOwner::isFollowed()
{
    return SocialMgr::instance()->getFollowingById(EnvMgr::instance()->homeUserId, false);
}

void homeOwner::follow()
{
    const EnvMgr* env = EnvMgr::instance();
    SocialMgr* people = SocialMgr::instance();
    StageInterface* stage = StageInterface::m_instance;
    if (env->isUnclesHome() || people->getFriendById(env->homeUserId))
        return logAssert("unable to follow uncle or zuno friends.");
    // The loading sign that a request puts up also keeps a second tap from sending another.
    if (isFollowed() || stage->isPacketLoadingVisible())
        return;
    // The uncle is among the followed, and does not count.
    if (const int limit = DataMgr::factors().socialMaxFollowingCount;
        people->getFollowingCount(false) > limit) {
        // With a limit of 50, a count of 51 is the uncle and 50 others, and only then is it full.
        MsgBox::show(fillText(STR::get("FOLLOW_FULL"), {limit}));
        return;
    }
    stage->showPacketLoading();
    Comm::instance()->followingAdd(env->homeUserId);
}

void homeOwner::onFollowed()
{
    EnvMgr* env = EnvMgr::instance();
    ++env->followerCount; // for his profile
    SocialMgr::instance()->registFollowing(env->homeMid, env->homeUserId, env->homeNickname,
                                           InventoryMgr::instance()->getNeighborLevel(), env->isHelped,
                                           env->helpTime, env->homeImageUrl);
    StageInterface::m_instance->showMessage(STR::getDescription("FOLLOW_ADD"), 0, 0);
}

bool homeOwner::unfollow()
{
    if (!isFollowed())
        return false;
    EnvMgr* env = EnvMgr::instance();
    // Takes off 1 or 0, so the count never falls below zero here.
    env->followerCount -= env->followerCount > 0;
    SocialMgr::instance()->unregistFollowing(env->homeUserId);
    StageInterface::m_instance->showMessage(STR::getDescription("FOLLOW_DELETE"), 0, 0);
    return true;
}

void homeOwner::like()
{
    EnvMgr* env = EnvMgr::instance();
    if (env->isLiked)
        return;
    StageInterface::m_instance->showMessage(STR::get("LIKE_ADDED"), 0, 0);
    env->isLiked = true;
    // Adds nothing at the largest int, where one more would overflow.
    env->likeCount += env->likeCount < std::numeric_limits<int>::max(); // for his profile
    Comm::instance()->userLike(env->homeUserId);
}

void homeOwner::takeBackLike(std::int64_t userId)
{
    EnvMgr* env = EnvMgr::instance();
    if (userId != env->homeUserId || !env->isLiked)
        return;
    env->isLiked = false;
    env->likeCount -= env->likeCount > 0;
}
