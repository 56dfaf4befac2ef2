// The player's panel on a visit: following and liking the farm on screen.
#include "Progress/Level.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Social/SocialMgr.h"
#include "Toolkit/MsgBox.h"

#include <limits>

namespace {

bool followsHost()
{
    return SocialMgr::instance()->getFollowingById(EnvMgr::instance()->homeUserId, false);
}

} // namespace

void Level::refreshFollow()
{
    if (!EnvMgr::instance()->isUnclesHome())
        return showFollowBtn(!followsHost());
    m_menuFollow->setVisible(false);
    m_menuUnfollow->setVisible(false);
}

void Level::showFollowBtn(bool follow)
{
    m_menuFollow->setVisible(follow);
    m_menuUnfollow->setVisible(!follow);
}

void Level::onFollowBtn()
{
    const EnvMgr* env = EnvMgr::instance();
    SocialMgr* people = SocialMgr::instance();
    if (env->isUnclesHome() || people->getFriendById(env->homeUserId))
        return logAssert("unable to follow uncle or zuno friends.");
    if (followsHost() || Stage::g_stage->isPacketLoadingVisible())
        return;
    // The uncle is among the followed, and does not count.
    if (const int limit = DataMgr::factors().socialMaxFollowingCount;
        people->getFollowingCount(false) > limit) {
        MsgBox::show(fillText(STR::get("FOLLOW_FULL"), {limit}));
        return;
    }
    Stage::g_stage->showPacketLoading();
    Comm::instance()->followingAdd(env->homeUserId);
}

void Level::processFollowingAdd()
{
    const EnvMgr* env = EnvMgr::instance();
    SocialMgr::instance()->registFollowing(env->homeMid, env->homeUserId, env->homeNickname,
                                           InventoryMgr::instance()->getNeighborLevel(), env->isHelped,
                                           env->helpTime, env->homeImageUrl);
    Stage::g_stage->showMessage(STR::getDescription("FOLLOW_ADD"), 0, 0);
    Stage::g_stage->refreshSocialList();
    showFollowBtn(false);
}

void Level::onUnfollowBtn()
{
    if (!followsHost())
        return;
    SocialMgr::instance()->unregistFollowing(EnvMgr::instance()->homeUserId);
    Stage::g_stage->showMessage(STR::getDescription("FOLLOW_DELETE"), 0, 0);
    Stage::g_stage->refreshSocialList();
    showFollowBtn(true);
}

void Level::onLikeBtn()
{
    if (EnvMgr::instance()->isLiked)
        return;
    Stage::g_stage->showMessage(STR::get("LIKE_ADDED"), 0, 0);
    sendLike();
}

void Level::sendLike()
{
    EnvMgr* env = EnvMgr::instance();
    env->isLiked = true;
    env->likeCount += env->likeCount < std::numeric_limits<int>::max(); // for his profile
    refreshLikeBtn();
    Comm::instance()->userLike(env->homeUserId);
}

void Level::refreshLikeBtn()
{
    if (const EnvMgr* env = EnvMgr::instance(); !env->isOwnHome())
        m_likeBtn->setEnabled(!env->isLiked);
}
