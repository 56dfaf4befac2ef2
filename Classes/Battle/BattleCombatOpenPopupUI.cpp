/*
 * Shows the robot that is on the farm with the time it has left, and leads on to the lobby. open()
 * refuses when no raid runs or the robot cannot be shown; the battle button checks the raid again,
 * since its time may run out while the popup is open.
 */
#include "Battle/BattleCombatOpenPopupUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleCombatMgr.h"
#include "Battle/BattleCombatResidentMgr.h"
#include "Events/EventMgr.h"
#include "Toolkit/TimeUtil.h"

Ref<BattleCombatOpenPopupUI> BattleCombatOpenPopupUI::createFromUIFile()
{
    return readUI<BattleCombatOpenPopupUI>("raid_monster_info_popup");
}

void BattleCombatOpenPopupUI::onUILoaded()
{
    RobotSheet::onUILoaded();
    on("battle", [this] { onBattle(); });
    on("cancel", [this] { close(); });
    on("close", [this] { close(); });
}

bool BattleCombatOpenPopupUI::open()
{
    const BattleCombatEvent* raid = EventMgr::instance()->getValidBattleCombatEvent();
    if (!raid || !showRobot(*raid) || !RobotSheet::open())
        return false;
    // Worked out once, at opening; the text does not count down here.
    const auto left = static_cast<int>(raid->appearance.disappearTime - EnvMgr::instance()->serverNow());
    m_timeLeft->setString(STR::get("ROBOT_CRASH_ATTACK_TIME") + TimeUtil::toLimitStringDetail(left));
    player()->run("open");
    return true;
}

void BattleCombatOpenPopupUI::onBattle()
{
    BattleCombatMgr* flow = BattleCombatMgr::instance();
    if (!flow->checkEvent(this))
        return;
    // Comes before the lobby, so that the candidates and their places are fresh when it opens.
    BattleCombatResidentMgr::instance()->setBattleResident();
    flow->openBattleCombatLobbyUI();
}
