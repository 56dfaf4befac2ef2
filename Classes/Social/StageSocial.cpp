// The stage: friends and the profile.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/urlencode.h"
#include "Comm/Comm.h"
#include "Farm/SocialBtn.h"
#include "Farm/StageLayout.h"
#include "Inventory/InventoryMgr.h"
#include "Mail/GuestBookPage.h"
#include "MapObjects/UnlockInfoUI.h"
#include "Progress/Level.h"
#include "Shell/GameApp.h"
#include "Social/FarmMsgUI.h"
#include "Social/FarmNameUI.h"
#include "Social/FarmNameUIContract.h"
#include "Social/InviteCheckConfirmUI.h"
#include "Social/InviteFriendUI.h"
#include "Social/ProfileUI.h"
#include "Social/SocialList.h"
#include "Social/SocialMgr.h"
#include "Social/VisitRewardGauge.h"
#include "Toolkit/NodeIndicator.h"
#include "Toolkit/UILayer.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Files.h"
#include "engine/Log.h"

namespace {

constexpr int kHelpingLevel = 8;

} // namespace

void Stage::openSocialList()
{
    if (InventoryMgr::instance()->getLevel() < SocialBtn::kUnlockLevel) {
        UnlockInfoUI::show(SocialBtn::kUnlockLevel, m_socialBtn, {});
        return;
    }
    SocialList* panel = SocialList::ofStage();
    if (!panel)
        return logAssert("m_shocialList is nullptr.");
    if (panel->isOpen())
        return void(ScreenLog::instance()->trace("socialList already opened"));
    // While the tutorial points at HOME on the uncle's farm, the panel stays shut and the guide
    // runs instead.
    if (EnvMgr::instance()->isUnclesHome() && NodeIndicator::findGlobalKey("HOME"))
        return TutorialMgr::runIndicatorGuide("STAGE_UNCLE");
    present(panel, stageZ::kSocialList);
    Node* mark = m_socialBtn->newMark();
    if (mark && mark->isVisible() && InventoryMgr::instance()->getLevel() >= kHelpingLevel) {
        mark->setVisible(false);
        // 0 means that requestSocialListAll has not stamped the time yet, so later openings keep
        // their tab. The stamp is set by the call below, which must therefore come after this
        // test.
        if (s_socialLastGetTime == 0)
            panel->showHelpRequestedTab();
    }
    requestSocialListAll();
}

void Stage::requestSocialListAll()
{
    s_socialLastGetTime = EnvMgr::instance()->serverNow();
    g_socialLoadCount = 0;
    // Only the requests that report success are counted: three out of four give 3. At 0 there is
    // nothing to wait for, so the loading sign is left out.
    for (const auto request : {&Comm::helperGet, &Comm::followerGet, &Comm::followingGet, &Comm::visitorGet})
        g_socialLoadCount += (Comm::instance()->*request)() ? 1 : 0;
    if (g_socialLoadCount > 0)
        showPacketLoading();
}

void Stage::refreshSocialList()
{
    // Sorting comes first, so that the panel reloads from the new order.
    SocialMgr::instance()->sortFriendsList();
    if (SocialList* panel = SocialList::ofStage())
        panel->reload();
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
    // Emptied before the requests leave: insertBlocked and insertUnblocked skip known users, so
    // old entries would otherwise outlive the new replies.
    SocialMgr::instance()->clearBlockLists();
    if (SocialList* panel = SocialList::ofStage())
        panel->openBlockUI();
    // Starts the counter that requestSocialListAll also uses anew; with both requests under way it
    // stands at 2.
    g_socialLoadCount = Comm::instance()->blockedGet(0) ? 1 : 0;
    g_socialLoadCount += Comm::instance()->unblockedGet(0) ? 1 : 0;
    if (g_socialLoadCount > 0)
        showPacketLoading();
}

void Stage::refreshBlockUI()
{
    if (auto* panel = shown<SocialList>())
        panel->reloadBlockUI();
}

void Stage::setUserHomeBlock()
{
    if (m_level)
        m_level->showFollowBtn(true);
    SocialMgr* people = SocialMgr::instance();
    // Unlike unregistFollowing, this only drops the user from the two lists and sends the server
    // nothing.
    people->deleteFriend(EnvMgr::instance()->homeUserId);
    people->deleteFollowing(EnvMgr::instance()->homeUserId);
    refreshSocialList();
}

void Stage::refreshInviteFriendsUI()
{
    if (auto* panel = shown<SocialList>())
        panel->reloadInviteUI();
}

void Stage::showInviteFriendUI(const std::string& friendCode)
{
    if (const auto popup = InviteFriendUI::createFromUIFile()) {
        popup->setFriendCode(friendCode);
        // The tag is what hideInviteFriendUI later finds the popup by.
        presentOnTop(popup, stageZ::kOverlay, stageTag::kInvite);
    }
}

void Stage::hideInviteFriendUI()
{
    removeChildByTag(stageTag::kInvite);
}

void Stage::showInviteFriendCheckUI(const std::string& text, const std::string& pictureUrl,
                                    const std::string& name, const std::string& friendCode)
{
    if (const auto popup = InviteCheckConfirmUI::createFromUIFile()) {
        popup->setInfo(text, pictureUrl, name, friendCode);
        presentOnTop(popup, stageZ::kOverlay, stageTag::kInviteCheck);
    }
}

void Stage::hideInviteFriendCheckUI()
{
    removeChildByTag(stageTag::kInviteCheck);
}

bool Stage::processAppLinks(bool force)
{
    // False leaves the link stored, so that a later call can still take it up.
    if (!force && isLoading())
        return false;
    const std::string link = Defaults::get(GameApp::kLinkKey);
    if (link.empty())
        return true;
    // Cleared before it is used, so a stored link is acted on once; one without an invite_code is
    // dropped here as well.
    Defaults::set(GameApp::kLinkKey, "");
    if (const auto code = queryValue(link, "invite_code"))
        showInviteFriendUI(*code);
    return true;
}

void Stage::openFarmNameUI(bool name)
{
    if (name)
        present(FarmNameUI::createFromUIFile());
    else
        present(FarmMsgUI::createFromUIFile());
}

void Stage::openFarmNameUIContract()
{
    present(FarmNameUIContract::createFromUIFile());
}

void Stage::closeFarmNameUI()
{
    // FarmNameUIContract is looked for first. Closing it moves the tutorial on and leaves
    // m_farmNameFlag as it was.
    if (auto* deed = shown<FarmNameUIContract>()) {
        deed->animatedClose();
        TutorialMgr::setFlag("FARMNAME_SET");
        TutorialMgr::readyTutorial("STAGE");
        return;
    }
    closeOrAssert(shown<FarmNameUI>(), "m_farmNameUI != nullptr");
    // Reads the flag and resets it in one step, so the profile opens once for each time it was
    // set.
    if (std::exchange(m_farmNameFlag, false))
        present(ProfileUI::createFromUIFile());
}

void Stage::showProfileUnavilable()
{
    // Both are asked, as either may be on the screen.
    if (auto* editor = shown<FarmNameUI>())
        editor->showUnavailable();
    if (auto* deed = shown<FarmNameUIContract>())
        deed->showUnavailable();
}

void Stage::showVisitRewardGauge(int from, int to, float wait)
{
    if (auto* gauge = firstChild<VisitRewardGauge>()) {
        gauge->open();
        gauge->addGaugeAnimation(from, to, wait);
    }
}

void Stage::refreshPortraits()
{
    if (m_level)
        m_level->refresh();
    // The class name is needed: a bare refreshPortraits() would call this method again without
    // end.
    StageInterface::refreshPortraits();
}
