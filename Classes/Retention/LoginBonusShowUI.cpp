/*
 * Gives the reveal the reward of the everyday event's current day, and goes on to
 * loginChain::afterShow() once the layer has closed.
 */
#include "Retention/LoginBonusShowUI.h"

#include "Events/EventMgr.h"
#include "Retention/LoginEvent.h"
#include "Retention/loginChain.h"

const Reward* LoginBonusShowUI::reward() const
{
    const LoginEvent* event = EventMgr::instance()->getValidLoginEvent();
    return event ? event->rewardOf(event->day) : nullptr;
}

bool LoginBonusShowUI::close()
{
    if (!UILayerModal::close())
        return false;
    loginChain::afterShow();
    return true;
}
