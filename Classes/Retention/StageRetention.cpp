// The stage: rewards for coming back.
#include "Farm/Stage.h"

#include "Events/EventMgr.h"
#include "Events/EventPresences.h"
#include "Progress/Level.h"
#include "Retention/ComebackLoginBonusShowUI.h"
#include "Retention/ComebackLoginBonusUI.h"
#include "Retention/LoginBonusPopup.h"
#include "Retention/LoginBonusShowUI.h"
#include "Retention/LoginBonusUI.h"
#include "Retention/LoginEvent.h"
#include "Retention/LoginStampEvent.h"
#include "Retention/LoginStampUI.h"
#include "Retention/WelcomeMissionBonusShowUI.h"
#include "Retention/WelcomeMissionEvent.h"
#include "Retention/WelcomeMissionUI.h"
#include "engine/Log.h"

namespace {

/// The server counts a day once, however many boards it brings.
struct TodaysStamp
{
    // Shared by both boards through the stage's state, so the second one can tell that the first
    // has already counted the day.
    bool isGiven = false;
};

/// He may have claimed one board, and left the game before the other.
bool isClaimedToday(const LoginDays* board)
{
    // A board that is not running counts as unclaimed and so does not hold back the stamp.
    return board && board->getAlreadyToday;
}

void stampLogin(Stage& stage)
{
    const EventMgr* events = EventMgr::instance();
    LoginStampEvent* card = events->getValidLoginStampEvent();
    // The order matters: without a card the flag stays untouched, and with one it is set even if a
    // claimed board then prevents the stamp. When both boards open unclaimed on one day, the first
    // call finds false and counts the login, and the second finds true and leaves the card alone.
    if (card && !std::exchange(stage.stageState<TodaysStamp>().isGiven, true) &&
        !isClaimedToday(events->getValidLoginEvent()) &&
        !isClaimedToday(events->getValidComebackLoginEvent()))
        card->updateStatus();
    // Refreshed on every call, even when no stamp was added, and switched off when there is no
    // card.
    if (Level* panel = stage.levelPanel())
        panel->showLoginStampNewMark(card && card->hasPendingStamp());
}

} // namespace

void Stage::openLoginEventUI()
{
    present(LoginBonusUI::createFromUIFile());
    // The flag may still be true from an earlier day, and stampLogin() would then skip the new
    // one.
    stageState<TodaysStamp>().isGiven = false; // the day's first board
    stampLogin(*this);
}

void Stage::openLoginEventPopup()
{
    present(LoginBonusPopup::createFromUIFile());
}

void Stage::openLoginBonusShowUI()
{
    present(LoginBonusShowUI::createFromUIFile());
}

void Stage::openComebackLoginEventUI()
{
    present(ComebackLoginBonusUI::createFromUIFile());
    // The flag is not reset here, or a player with both boards would get two stamps for one day.
    // This has to run before the board is tapped, since the tap marks the day as claimed.
    stampLogin(*this);
}

void Stage::closeComebackLoginEventUI()
{
    // Called when the reveal of the comeback reward closes; does nothing if the board is already
    // gone.
    if (auto* board = firstChild<ComebackLoginBonusUI>())
        board->close();
}

void Stage::openComebackLoginBonusShowUI()
{
    presentOnTop(ComebackLoginBonusShowUI::createFromUIFile());
}

void Stage::openLoginStampUI()
{
    // The second test keeps a repeated call from stacking another card on the open one.
    if (expectEvent(EventMgr::instance()->getValidLoginStampEvent()) && !shown<LoginStampUI>())
        presentOnTop(LoginStampUI::createFromUIFile());
}

void Stage::openWelcomeMissionUI()
{
    if (expectEvent(EventMgr::instance()->getValidWelcomeMissionEvent()) && !shown<WelcomeMissionUI>())
        present(WelcomeMissionUI::createFromUIFile());
}

void Stage::showWelcomeMissionAllComplete()
{
    presentOnTop(WelcomeMissionBonusShowUI::createFromUIFile(), stageZ::kOverlay);
    // The bonus is revealed even if the mission window is not open; only an open one needs its
    // state updated.
    if (auto* missions = shown<WelcomeMissionUI>())
        missions->setAllComplete();
}

void Stage::showWelcomeMissionEventAlarm(bool show)
{
    // The character may not be on the farm, and then there is no alarm to switch.
    if (const auto host = farmState<EventPresences>().welcomeMissionNPC)
        host->showAlarm(show);
}
