// The robot that is on the farm, and how long it stays. From here the player goes to his party.
#pragma once

#include "Battle/RobotSheet.h"

class BattleCombatOpenPopupUI : public RobotSheet
{
public:
    static Ref<BattleCombatOpenPopupUI> createFromUIFile();
    bool open() override;

private:
    void onUILoaded() override;
    void onBattle();

    Named<Label> m_timeLeft{this, "time_left"};
};
