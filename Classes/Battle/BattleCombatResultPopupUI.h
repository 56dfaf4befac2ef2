// How a battle went: the robot, the damage, and the boxes that were won.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class BattleCombatEvent;

class BattleCombatResultPopupUI : public UILayerModal
{
public:
    /// Success: the robot fell.
    static Ref<BattleCombatResultPopupUI> createFromUIFile(bool /*success*/)
    {
        return PENDING("raid: BattleCombatResultPopupUI"), nullptr;
    }
    /// It keeps a copy: the next reply brings another robot.
    void setEvent(const BattleCombatEvent* /*record*/)
    {
        PENDING("raid: BattleCombatResultPopupUI::setEvent");
    }
};
