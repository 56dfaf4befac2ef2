#include "Retention/loginChain.h"

#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Retention/ComebackLoginBonusUI.h"
#include "Retention/LoginBonusPopup.h"
#include "Retention/LoginBonusShowUI.h"
#include "Retention/LoginBonusUI.h"
#include "Retention/LoginEvent.h"

namespace loginChain {
namespace {

constexpr const char* kDrawWatch = "awaitLoginDraw";

bool isDue(const LoginDays* board, int fromLevel)
{
    return board && !board->getAlreadyToday && InventoryMgr::instance()->getLevel() >= fromLevel;
}

/// False when the screen cannot be made: then nothing will close and lead on.
template <class Screen>
bool open(void (Stage::*opener)())
{
    (Stage::g_stage->*opener)();
    return Stage::g_stage->shown<Screen>();
}

/// The reply opens the show. Any other outcome of the claim is known by the show's absence.
void awaitDraw(Stage& stage)
{
    stage.schedule(kDrawWatch, everyFrame(), [&stage](float) {
        const bool isShown = stage.shown<LoginBonusShowUI>();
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
    const bool hasBonus =
        isDue(EventMgr::instance()->getValidLoginEvent(), DataMgr::factors().eventLoginEventStartLevel);
    if (!hasBonus || !open<LoginBonusUI>(&Stage::openLoginEventUI))
        afterReward();
}

void afterBoard()
{
    LoginEvent* event = EventMgr::instance()->getValidLoginEvent();
    if (!event || event->getAlreadyToday)
        return afterReward();

    event->getAlreadyToday = true;
    Comm::instance()->userEventRewardCheckByType({"LOGIN"});
    const LoginReward* today = event->rewardOf(event->day);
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
    const ComebackLoginEvent* comeback = EventMgr::instance()->getValidComebackLoginEvent();
    const bool isBack =
        isDue(comeback, DataMgr::factors().eventComebackLoginStartLevel) && comeback->getTargetUser;
    if (!isBack || !open<ComebackLoginBonusUI>(&Stage::openComebackLoginEventUI))
        Stage::g_stage->animateDefaultZooming();
}

} // namespace loginChain
