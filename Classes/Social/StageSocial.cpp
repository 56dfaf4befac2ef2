// The stage: friends and the profile.
#include "Farm/Stage.h"

#include "engine/Log.h"

void Stage::openSocialList()
{
    PENDING("social: Stage::openSocialList");
}

void Stage::requestSocialListAll()
{
    PENDING("social: Stage::requestSocialListAll");
}

void Stage::refreshSocialList()
{
    PENDING("social: Stage::refreshSocialList");
}

void Stage::onGetSocialInfo()
{
    PENDING("social: Stage::onGetSocialInfo");
}

void Stage::unlockSocialBtn()
{
    PENDING("social: Stage::unlockSocialBtn");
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
    PENDING("social: Stage::setUserHomeBlock");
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
    PENDING("social: Stage::updatePortrait");
}
