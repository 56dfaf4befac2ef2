// The stage: mail and the guest book.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Inventory/award.h"
#include "Mail/GuestBookMgr.h"
#include "Mail/MailADRewardDetailUI.h"
#include "Mail/MailUI.h"
#include "Progress/Level.h"
#include "Toolkit/SimpleTimer.h"

void Stage::openMailUI()
{
    // While the list is already on show nothing is presented, so a second tap cannot stack another
    // one on it.
    if (expectFlag("COIN_OPEN") && !shown<MailUI>())
        present(MailUI::createFromUIFile());
}

void Stage::refreshMailUI(bool all)
{
    // With all set, the list starts from its top again; otherwise it keeps its place.
    if (MailUI* screen = shown<MailUI>())
        all ? screen->refresh() : screen->refreshExisting();
}

void Stage::showMailNew(bool isNew)
{
    if (isNew && m_level)
        Comm::instance()->mailGet(); // its reply sets the mark
}

void Stage::showMainADRewardDetailUI(const Reward* reward)
{
    // The reward is credited before its screen is shown, so it does not depend on how that screen
    // is closed. The pointer must not be null.
    award(*reward, {.reason = PlumvexCaller::MONEY_G_GACHA_REWARD_GachaReward});
    presentOnTop(MailADRewardDetailUI::createFromUIFile(reward));
}

void Stage::guestBookGet()
{
    Comm::instance()->guestBookGet(EnvMgr::instance()->homeUserId, 0);
    // Each call sets the timer for the next, which keeps the polling going. The floor of 1 stops a
    // delay of 0 or less from asking without a pause.
    SimpleTimer::instance()->addTimer(
        this, static_cast<float>(std::max(DataMgr::factors().guestBookGetDelaytime, 1)),
        [this] { guestBookGet(); }, "guestBookGet");
}

void Stage::showGuestBookNew(bool show)
{
    if (m_level)
        m_level->showGuestBookNew(show);
}

void Stage::refreshGuestBookNewTap()
{
    if (m_level)
        m_level->showGuestBookNewTap(GuestBookMgr::instance()->isNewTap());
}
