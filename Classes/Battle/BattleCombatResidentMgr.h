// Who may fight the robot that is here, how strong each is, and who has which place in the party: 1 supports,
// 2 to 4 attack. The places themselves stand in the raid's record. Whoever changes one here tells the server.
#pragma once

#include "Base/Singleton.h"

#include <string>
#include <vector>

class ResidentInfo;

/// One who could join the party.
struct BattleResidentInfo
{
    /// Null once the master data has lost him.
    const ResidentInfo* info() const;

    int residentId = 0;
    int slot = 0; ///< his place in the party, or 0
};

class BattleCombatResidentMgr : public Singleton<BattleCombatResidentMgr>
{
public:
    static constexpr int kSupporterSlot = 1;
    static constexpr int kFirstAttackerSlot = 2;
    static constexpr int kLastSlot = 4;

    // --- Who could join ------------------------------------------------------------------------------------
    /// Looks anew who could, the strongest against this robot first.
    void setBattleResident();
    /// Reads their places from the record.
    void setSlot();
    const std::vector<BattleResidentInfo>& getResidentInfos() const { return m_attackers; }
    const std::vector<BattleResidentInfo>& getSupportResidentInfos() const { return m_supporters; }
    /// Of either kind; null for any other resident. Good until the next setBattleResident().
    const BattleResidentInfo* getBattleCombatResident(int residentId) const;
    /// True for the supporter's place when nobody could take it.
    bool isEmptyResidentList(int slot) const;

    /// Against this robot. 0 for a resident whom the player does not have.
    int getAttackPower(const ResidentInfo* resident) const;
    /// Percent that he adds to the party's power.
    int getSupportPower(int residentId) const;

    // --- The party -----------------------------------------------------------------------------------------
    /// The best of each kind.
    void setAutoSlotSetting();
    /// Nobody has two places.
    void addSlot(int slot, int residentId);
    void removeslot(int slot);
    bool isEmptySlot(int slot) const;
    /// The first for the kind that is being chosen; 0 when all are taken.
    int findEmptySlot() const;
    void sendSlotListApi();

    // The choice that the player is making.
    bool m_isSupporterMode = false;
    std::string m_attribute = "ROCK"; ///< of the robot
    int m_selectedSlot = 0;

private:
    std::vector<BattleResidentInfo> m_attackers;
    std::vector<BattleResidentInfo> m_supporters;
};
