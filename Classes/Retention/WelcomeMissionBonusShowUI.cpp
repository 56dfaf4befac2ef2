/*
 * Reveals the reward for completing all missions, sends it flying to the mailbox and turns off the
 * event's alarm. The start of the flight is read before closing; if the event is over by then,
 * only the flight is left out.
 */
#include "Retention/WelcomeMissionBonusShowUI.h"

#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/award.h"
#include "Retention/WelcomeMissionEvent.h"

const Reward* WelcomeMissionBonusShowUI::reward() const
{
    const WelcomeMissionEvent* event = EventMgr::instance()->getValidWelcomeMissionEvent();
    return event ? &event->allCompleteReward : nullptr;
}

bool WelcomeMissionBonusShowUI::close()
{
    const Point from = rewardPosition();
    if (!UILayerModal::close())
        return false;
    if (const Reward* bonus = reward())
        letFlyToMailbox(from, *bonus);
    Stage::g_stage->showWelcomeMissionEventAlarm(false);
    return true;
}
