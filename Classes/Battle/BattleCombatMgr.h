// The raid: its robot on the farm, and the fight against it.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

class UILayer;

class BattleCombatMgr : public Singleton<BattleCombatMgr>
{
public:
    void refreshEvent(bool /*request*/) { PENDING("raid: BattleCombatMgr::refreshEvent"); }
    void onUserEventGet() { PENDING("raid: BattleCombatMgr::onUserEventGet"); }
    void onCloseUI(UILayer*) { PENDING("raid: BattleCombatMgr::onCloseUI"); }
    void clear() { PENDING("raid: BattleCombatMgr::clear"); }
    void onBattleCombatEnd() { PENDING("raid: BattleCombatMgr::onBattleCombatEnd"); }
    void moveCamera(float /*seconds*/) { PENDING("raid: BattleCombatMgr::moveCamera"); }
    void openBattleCombatOpenPopupUI() { PENDING("raid: BattleCombatMgr::openBattleCombatOpenPopupUI"); }
};
