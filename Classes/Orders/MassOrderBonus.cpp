/*
 * Answers taps on the bonus box, with the help while no reward is ready and by asking the stage
 * for the prize otherwise.
 */
#include "Orders/MassOrderBonus.h"

#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Farm/Stage.h"
#include "Orders/MassOrderBonusHelpUI.h"
#include "Orders/Train.h"

int MassOrderBonus::calcZOrder()
{
    return Train::kZOrder - 1;
}

void MassOrderBonus::onTouched(Touch*)
{
    if (m_isOpening)
        return;
    const MassOrderBonusEvent* event = EventMgr::instance()->getValidMassOrderBonusEvent();
    if (!event || !event->rewardable)
        return MassOrderBonusHelpUI::present();
    Stage::g_stage->readyMassOrderBonusShowUI();
    // rewardable is read anew after the call above. lock() clears m_isOpening, so the flag is set
    // last.
    lock(event->rewardable);
    m_isOpening = !event->rewardable;
}

void MassOrderBonus::lock(bool unlocked)
{
    m_isOpening = false;
    doRandAni(unlocked ? "enable" : "disable");
}
