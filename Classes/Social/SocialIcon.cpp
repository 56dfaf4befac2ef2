/*
 * Draws one person of the social panel and, on a tap, asks the server for that person's farm. The
 * owner sets m_socialMode first and then calls setUserInfo, since the mode decides which list of
 * SocialMgr person() searches. The icon keeps the id and not the record, so refresh can be called
 * again to redraw from current data. Two further views turn the icon into a button for invitations
 * or for the block screen.
 */
#include "Social/SocialIcon.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Social/SocialMgr.h"
#include "Social/showPeople.h"
#include "Toolkit/ItemList.h"
#include "Tutorial/VisitEventMgr.h"

namespace {

constexpr int kWidestName = 83;

} // namespace

void SocialIcon::onUILoaded()
{
    on("onBtn", [this] { onBtn(); });
    on("onBtnInvite", [] { Stage::g_stage->showInviteFriendUI(""); });
    on("onBtnBlock", [] { Stage::g_stage->openBlockUI(); });
}

// Exactly one of the three is left visible.
void SocialIcon::showView(const Node* view)
{
    for (Node* each : {m_normal.get(), m_invite.get(), m_block.get()})
        each->setVisible(each == view);
}

void SocialIcon::setUserInfo(std::int64_t userId)
{
    m_userId = userId;
    refresh();
}

const Person* SocialIcon::person() const
{
    SocialMgr* people = SocialMgr::instance();
    switch (m_socialMode) {
    case HELP_REQUESTED:
        return people->getHelpRequestedById(m_userId);
    case HELPER:
        return people->getHelperById(m_userId);
    case FRIEND:
        return people->getFriendById(m_userId);
    case FOLLOWER:
        return people->getFollowerById(m_userId, false);
    case FARM_VISITOR:
        return people->getGuestById(m_userId);
    case SOCIAL_NONE:
        break;
    }
    logAssert("Non-existing person.");
    return nullptr;
}

void SocialIcon::refresh()
{
    // An id of 0 stands for nobody, as on the entries to other screens; looking it up would just
    // log an error.
    if (m_userId == 0)
        return;
    const Person* who = person();
    if (!who)
        return logError("Can't find person.");

    showPortrait(m_portrait, m_userId, who->imgUrl);
    // A level of 0 hides the badge instead of showing a 0.
    m_levelBg->setVisible(who->level > 0);
    if (who->level > 0)
        m_level->setString(std::to_string(who->level));
    if (who->farmName.empty())
        logError("farmName is empty!");
    make_string::trunc(m_name, who->farmName, kWidestName);
    m_helpRequested->setVisible(who->isHelp);

    SocialMgr* people = SocialMgr::instance();
    // The uncle is left out of the follow mark and of the "friend" look, whatever the lists say.
    const bool isUncle = m_userId == EnvMgr::kUncleId;
    m_followMark->setVisible(!isUncle && people->getFollowingById(m_userId, false));
    const bool isMutual =
        !isUncle && people->getFriendById(m_userId) && !people->getFollowingById(m_userId, true);
    Player::of(this)->run(isMutual ? "friend" : "normal");
    m_btn->setEnabled(true);
}

void SocialIcon::onBtn()
{
    const std::int64_t userId = m_userId; // a tutorial that goes on may fill the table anew
    if (userId == 0)
        return logAssert("m_userId is 0.");
    if (!ItemListBase::admits(this) || Stage::g_stage->isLoading())
        return;
    VisitEventMgr::instance()->checkEventTrigger(userId);
    Comm::instance()->getUserHome(userId, false);
}
