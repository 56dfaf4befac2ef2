// The party of residents that goes into the raid.
#pragma once

#include "Base/Singleton.h"

#include <string>

// PENDING raid: BattleCombatResidentMgr
class BattleCombatResidentMgr : public Singleton<BattleCombatResidentMgr>
{
public:
    // The choice that the player is making.
    bool m_isSupporterMode = false;
    std::string m_attribute; ///< of the robot
    int m_selectedSlot = 0;
};
