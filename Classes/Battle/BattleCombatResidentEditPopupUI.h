// One resident as a member of the raid's party. Its buttons give him a place there, free it, or look for
// another to take it.
#pragma once

#include "Residents/ResidentEditPopupUI.h"

struct BattleResidentInfo;

class BattleCombatResidentEditPopupUI : public ResidentEditPopupUI
{
public:
    /// What the player came to do. It decides which buttons there are.
    enum OPEN_TYPE
    {
        CHOOSE = 1,    ///< he is not in the party
        EDIT_SLOT = 2, ///< his place was tapped in the lobby
        IN_PARTY = 3,  ///< he was tapped in the list, and has a place
        EXCHANGE = 4   ///< he may replace the one at the selected place
    };

    /// Over the lobby and the list. The place is the one that the player edits.
    static void openFor(const BattleResidentInfo& resident, int slot, OPEN_TYPE type);
    bool close() override { return ResidentSheet::close(); }

private:
    void show(const ResidentFacts& resident) override;
    const char* openingSequence(const ResidentFacts& resident) const override;
    void onSelect() override;
    void onRelease() override;
    void onChange() override;
    /// His place, or 0.
    int slotOfResident() const;

    OPEN_TYPE m_openType = CHOOSE;
    int m_slot = 0;
};
