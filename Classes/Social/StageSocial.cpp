// The stage: friends and the profile.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Farm/SocialBtn.h"
#include "Farm/StageLayout.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/UnlockInfoUI.h"
#include "Progress/Level.h"
#include "Social/SocialMgr.h"
#include "Toolkit/NodeIndicator.h"
#include "Toolkit/UILayer.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Log.h"

void Stage::openSocialList()
{
    if (InventoryMgr::instance()->getLevel() < SocialBtn::kUnlockLevel) {
        UnlockInfoUI::show(SocialBtn::kUnlockLevel, m_socialBtn, {});
        return;
    }
    // PENDING social: "m_shocialList is nullptr." and "socialList already opened" end here
    if (EnvMgr::instance()->isUnclesHome() && NodeIndicator::findGlobalKey("HOME"))
        return TutorialMgr::runIndicatorGuide("STAGE_UNCLE");
    PENDING("social: the panel opens at stageZ::kSocialList");
    // PENDING social: from level 8 a visible new mark is hidden, and before the first lists have come
    // SocialList::showHelpRequestedTab()
    requestSocialListAll();
}

void Stage::requestSocialListAll()
{
    PENDING("social: Stage::requestSocialListAll");
}

void Stage::refreshSocialList()
{
    SocialMgr::instance()->sortFriendsList();
    // PENDING social: SocialList::reload()
    m_socialBtn->refreshNewMark();
}

void Stage::onGetSocialInfo()
{
    m_socialBtn->refreshNewMark();
}

void Stage::unlockSocialBtn()
{
    m_socialLock->setVisible(false);
}

void Stage::openBlockUI()
{
    PENDING("social: Stage::openBlockUI");
}

void Stage::refreshBlockUI()
{
    PENDING("social: Stage::refreshBlockUI");
}

void Stage::setUserHomeBlock()
{
    if (m_level)
        m_level->showFollowBtn(true);
    SocialMgr* people = SocialMgr::instance();
    people->deleteFriend(EnvMgr::instance()->homeUserId);
    people->deleteFollowing(EnvMgr::instance()->homeUserId);
    people->sortFriendsList();
    // PENDING social: the social panel, where there is one, reloads
    m_socialBtn->refreshNewMark();
}

void Stage::refreshInviteFriendsUI()
{
    PENDING("social: Stage::refreshInviteFriendsUI");
}

void Stage::showInviteFriendUI(const std::string&)
{
    PENDING("social: Stage::showInviteFriendUI");
}

void Stage::hideInviteFriendUI()
{
    PENDING("social: Stage::hideInviteFriendUI");
}

void Stage::showInviteFriendCheckUI(const std::string&, const std::string&, const std::string&,
                                    const std::string&)
{
    PENDING("social: Stage::showInviteFriendCheckUI");
}

void Stage::hideInviteFriendCheckUI()
{
    PENDING("social: Stage::hideInviteFriendCheckUI");
}

bool Stage::processAppLinks(bool)
{
    PENDING("social: Stage::processAppLinks");
    return false;
}

void Stage::openFarmNameUI(bool)
{
    PENDING("social: Stage::openFarmNameUI");
}

void Stage::openFarmNameUIContract()
{
    PENDING("social: Stage::openFarmNameUIContract");
}

void Stage::closeFarmNameUI()
{
    PENDING("social: Stage::closeFarmNameUI");
}

void Stage::showProfileUnavilable()
{
    PENDING("social: Stage::showProfileUnavilable");
}

void Stage::showVisitRewardOutput(Point, int, float)
{
    PENDING("social: Stage::showVisitRewardOutput");
}

void Stage::showVisitRewardGauge(int, int, float)
{
    PENDING("social: Stage::showVisitRewardGauge");
}

void Stage::onVisitRewardOutputEnd()
{
    PENDING("social: Stage::onVisitRewardOutputEnd");
}

void Stage::updatePortrait()
{
    if (!g_refreshPortraitFlag.exchange(false))
        return;
    if (m_level)
        m_level->refresh();
    if (auto* invitation = dynamic_cast<UILayer*>(childByTag(stageTag::kInviteCheck)))
        invitation->refresh();
    g_portraitSection.fill(true);
}
