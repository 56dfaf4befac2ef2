/*
 * Turns a tap on the comeback board into a single claim. The first tap marks the day as taken,
 * sends the request and, if the reward is already known, opens its reveal over the board.
 */
#include "Retention/ComebackLoginBonusUI.h"

#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Retention/LoginEvent.h"

Ref<ComebackLoginBonusUI> ComebackLoginBonusUI::createFromUIFile()
{
    auto board = readUI<ComebackLoginBonusUI>("comeback_login_bonus",
                                              ClassTable().add<LoginBonusItem>("LoginBonusItem"));
    if (!board)
        logAssert("ComebackLoginBonusUI loading failed.");
    return board;
}

const LoginDays* ComebackLoginBonusUI::event() const
{
    return EventMgr::instance()->getValidComebackLoginEvent();
}

/// The reply of the claim shows a reward that is drawn.
void ComebackLoginBonusUI::onTapped()
{
    ComebackLoginEvent* board = EventMgr::instance()->getValidComebackLoginEvent();
    // The exchange sets the flag and yields its old value. The first tap reads false and goes on
    // to claim; the next one reads true and just closes the board.
    if (!board || std::exchange(board->getAlreadyToday, true))
        return void(close());
    Comm::instance()->userEventRewardCheckByType({"COMEBACK_LOGIN_BONUS"});
    if (const LoginReward* today = board->rewardOf(board->day); today && !today->isRandomReward)
        Stage::g_stage->openComebackLoginBonusShowUI();
}

bool ComebackLoginBonusUI::close()
{
    if (!UILayerModal::close())
        return false;
    Stage::g_stage->animateDefaultZooming();
    return true;
}
