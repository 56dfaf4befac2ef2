// The battle against a robot: every tap hits it, taps charge a skill, and time runs. BattleRules knows what
// happens; this screen shows it, and tells the server how it went.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class BattleCombatUI : public UILayerModal
{
public:
    static Ref<BattleCombatUI> createFromUIFile() { return PENDING("raid: BattleCombatUI"), nullptr; }
    /// Whether it started. BattleCombatMgr::useSkill() calls this for the skill's button.
    bool useSkill() { return PENDING("raid: BattleCombatUI::useSkill"), false; }
};
