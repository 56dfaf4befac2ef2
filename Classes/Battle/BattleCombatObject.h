// The robot of the raid, as it roams the player's farm. A tap leads to the fight.
#pragma once

#include "Map/StrollingGuest.h"

class ResidentReward;

class BattleCombatObject : public StrollingGuest
{
public:
    BattleCombatObject();

    /// The balloon that calls the player. It stays while he can enter a battle.
    void showAlarm(bool show);
    /// Shows the robot to a player who has not seen it yet.
    void moveCamera(float seconds);

    void bye() override;
    bool isSelected(Point world) override;
    bool pbTouchEnded(Touch* touch) override;

    int m_landing = 0; ///< which of its landings this is

private:
    std::vector<Point> findRoute(const MapLayer& map) const override;

    Weak<ResidentReward> m_alarm;
};
