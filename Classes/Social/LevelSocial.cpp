// The player's panel on a visit: following and liking the farm on screen.
#include "Progress/Level.h"

#include "Base/EnvMgr.h"
#include "Farm/Stage.h"
#include "Social/homeOwner.h"

void Level::refreshFollow()
{
    // At the uncle's home neither button is shown; elsewhere exactly one of them is.
    if (!EnvMgr::instance()->isUnclesHome())
        return showFollowBtn(!homeOwner::isFollowed());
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
    homeOwner::follow();
}

void Level::processFollowingAdd()
{
    // The button changes only here, not in onFollowBtn, which merely starts the following.
    homeOwner::onFollowed();
    Stage::g_stage->refreshSocialList();
    showFollowBtn(false);
}

void Level::onUnfollowBtn()
{
    // If unfollow returns false, the list and the buttons stay as they are.
    if (!homeOwner::unfollow())
        return;
    Stage::g_stage->refreshSocialList();
    showFollowBtn(true);
}

void Level::onLikeBtn()
{
    homeOwner::like();
    refreshLikeBtn();
}

void Level::refreshLikeBtn()
{
    // At the player's own home the button is left untouched.
    if (const EnvMgr* env = EnvMgr::instance(); !env->isOwnHome())
        m_likeBtn->setEnabled(!env->isLiked);
}
