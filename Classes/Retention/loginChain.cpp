/*
 * Runs the screens of a login one after another, each step either opening its screen or going
 * straight to the next. The way is begin(), afterBoard(), afterShow(), afterReward(), and it ends
 * with the comeback board or the zoom. The steps share the event's getAlreadyToday, which keeps a
 * reward from being claimed twice, and g_askedAt, which spaces the questions for a new day.
 * Stage::g_stage must exist, as most steps use it untested.
 */
#include "Retention/loginChain.h"

#include "Base/EnvMgr.h"
#include "Base/Singleton.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/isPlayerFree.h"
#include "Retention/ComebackLoginBonusUI.h"
#include "Retention/LoginBonusPopup.h"
#include "Retention/LoginBonusShowUI.h"
#include "Retention/LoginBonusUI.h"
#include "Retention/LoginEvent.h"
#include "engine/Durations.h"

namespace loginChain {
namespace {

constexpr const char* kDrawWatch = "awaitLoginDraw";
constexpr const char* kNextDayWatch = "awaitNextLoginDay";

std::int64_t& g_askedAt = classWide<std::int64_t>(); ///< server seconds

bool isDue(const LoginDays* board, int fromLevel)
{
    return board && !board->getAlreadyToday && InventoryMgr::instance()->getLevel() >= fromLevel;
}

bool isBonusDue()
{
    return isDue(EventMgr::instance()->getValidLoginEvent(), DataMgr::factors().eventLoginEventStartLevel);
}

bool isComebackDue()
{
    const ComebackLoginEvent* comeback = EventMgr::instance()->getValidComebackLoginEvent();
    // isDue() must stand first: it is false for null, which keeps getTargetUser from being read
    // without an event.
    return isDue(comeback, DataMgr::factors().eventComebackLoginStartLevel) && comeback->getTargetUser;
}

/// False when the screen cannot be made: then nothing will close and lead on.
template <class Screen>
bool open(void (Stage::*opener)())
{
    (Stage::g_stage->*opener)();
    // The opener returns nothing, so success is read from the stage.
    return Stage::g_stage->shown<Screen>();
}

/// The reply opens the show. Any other outcome of the claim is known by the show's absence.
void awaitDraw(Stage& stage)
{
    stage.schedule(kDrawWatch, everyFrame(), [&stage](float) {
        const bool isShown = stage.shown<LoginBonusShowUI>();
        // Waits only while the reply is still under way. Once the connection is idle and no show
        // has come, the chain goes on without it.
        if (!isShown && !Comm::instance()->isIdle())
            return;
        stage.unschedule(kDrawWatch);
        if (!isShown)
            afterReward();
    });
}

} // namespace

void begin()
{
    g_askedAt = EnvMgr::instance()->serverNow();
    if (!isBonusDue() || !open<LoginBonusUI>(&Stage::openLoginEventUI))
        afterReward();
}

void beginNextDay(Stage& stage)
{
    // Asked at 10:00, a return at 10:59 does nothing and one at 11:00 asks again.
    if (EnvMgr::instance()->serverNow() < g_askedAt + kHour)
        return;
    Comm::instance()->userEventAllGet(); // only the server knows when its day begins
    Comm::instance()->getUserInfo();     // and what the player has had of its limits
    // Both replies must be in and the player free before a board may open, so this looks twice a
    // second.
    stage.schedule(kNextDayWatch, every(0.5f), [&stage](float) {
        if (!Comm::instance()->isIdle() || !isPlayerFree(stage))
            return;
        stage.unschedule(kNextDayWatch);
        // Set even when nothing is due, so that the next question is again an hour away.
        g_askedAt = EnvMgr::instance()->serverNow();
        if (isBonusDue() || isComebackDue())
            begin();
    });
}

void afterBoard()
{
    LoginEvent* event = EventMgr::instance()->getValidLoginEvent();
    if (!event || event->getAlreadyToday)
        return afterReward();

    // Marked before the reply comes: another call in the meantime then goes on to afterReward()
    // and doesn't claim again.
    event->getAlreadyToday = true;
    Comm::instance()->userEventRewardCheckByType({"LOGIN"});
    const LoginReward* today = event->rewardOf(event->day);
    // The claim has been sent, but there is nothing to present.
    if (!today)
        afterReward();
    else if (today->isRandomReward)
        awaitDraw(*Stage::g_stage);
    else
        afterShow();
}

void afterShow()
{
    if (!open<LoginBonusPopup>(&Stage::openLoginEventPopup))
        afterReward();
}

void afterReward()
{
    if (!isComebackDue() || !open<ComebackLoginBonusUI>(&Stage::openComebackLoginEventUI))
        Stage::g_stage->animateDefaultZooming();
}

} // namespace loginChain
