/*
 * Supplies the deeds that the step templates call with the current stage, for features that need
 * more than one call to a Stage method. They check what is on offer, then open a screen or send a
 * request.
 */
#include "Tutorial/TutSeqHandOver.h"

#include "Battle/BattleCombatMgr.h"
#include "Comm/Comm.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Orders/orderRequests.h"
#include "Retention/LoginEvent.h"

namespace handOver {

void unlockVisitors(Stage&)
{
    Comm::instance()->userUnlock("ORDER_NPC");
    requestVisitorOrders(InventoryMgr::instance()->getLevel()); // or they would wait for the next level
}

// Opens one screen at most. The daily event goes first; the comeback event gets its turn when
// there is no daily one or that has getAlreadyToday set.
void openLoginEvent(Stage& stage)
{
    const EventMgr* events = EventMgr::instance();
    const LoginEvent* daily = events->getValidLoginEvent();
    const ComebackLoginEvent* comeback = events->getValidComebackLoginEvent();
    if (daily && !daily->getAlreadyToday)
        stage.openLoginEventUI();
    else if (comeback && !comeback->getAlreadyToday && comeback->getTargetUser)
        stage.openComebackLoginEventUI();
}

void checkGemBonus(Stage&)
{
    const BeginningGemEvent* bonus = EventMgr::instance()->getValidBeginningGemEvent();
    if (bonus && !bonus->isUsedUp())
        Comm::instance()->userEventRewardCheckByType({"BEGINNING_GEM_BONUS"});
}

void openLimitedMissions(Stage& stage)
{
    stage.openLimitedShopUI(false);
}

void openRaid(Stage&)
{
    BattleCombatMgr::instance()->openBattleCombatOpenPopupUI();
}

} // namespace handOver
