/*
 * Gives the reveal the reward of the comeback event's current day. Once the layer has really
 * closed, it shows the new mail and closes the board underneath.
 */
#include "Retention/ComebackLoginBonusShowUI.h"

#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Retention/LoginEvent.h"

const Reward* ComebackLoginBonusShowUI::reward() const
{
    const ComebackLoginEvent* event = EventMgr::instance()->getValidComebackLoginEvent();
    return event ? event->rewardOf(event->day) : nullptr;
}

bool ComebackLoginBonusShowUI::close()
{
    if (!UILayerModal::close())
        return false;
    Stage::g_stage->showMailNew(true);
    Stage::g_stage->closeComebackLoginEventUI();
    return true;
}
