/*
 * Shows one resident and changes his place in the raid's party. The open type and the party's
 * state choose the opening sequence, and the buttons then act on BattleCombatResidentMgr. After a
 * change the lobby is refreshed and the list is closed or refreshed, so that both agree with the
 * party.
 */
#include "Battle/BattleCombatResidentEditPopupUI.h"

#include "Battle/BattleCombatMgr.h"
#include "Battle/BattleCombatResidentMgr.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"

namespace {

constexpr int kOverTheList = stageZ::kDialog + 1;

BattleCombatResidentMgr& party()
{
    return *BattleCombatResidentMgr::instance();
}

} // namespace

void BattleCombatResidentEditPopupUI::openFor(const BattleResidentInfo& resident, int slot, OPEN_TYPE type)
{
    const auto popup =
        read<BattleCombatResidentEditPopupUI, ResidentBonusUI>(false, "raid_resident_edit_popup");
    if (!popup)
        return;
    // Place and type are set before opening, because the opening sequence depends on the type.
    popup->m_slot = slot;
    popup->m_openType = type;
    popup->openOverList(resident.residentId, kOverTheList);
}

void BattleCombatResidentEditPopupUI::show(const ResidentFacts& resident)
{
    ResidentSheet::show(resident);
    showBonusRewards(resident.level);
    m_bonus->setVisible(false);
    m_bonusNote->setVisible(false);
}

const char* BattleCombatResidentEditPopupUI::openingSequence(const ResidentFacts&) const
{
    if (m_openType == EDIT_SLOT)
        return "open_2";
    if (slotOfResident() > 0)
        return "open_3";
    // Without an exchange he needs a free place of the kind findEmptySlot() looks for; a full
    // party leads to open_0.
    return m_openType == EXCHANGE || party().findEmptySlot() > 0 ? "open_1" : "open_0";
}

int BattleCombatResidentEditPopupUI::slotOfResident() const
{
    const BattleResidentInfo* resident = party().getBattleCombatResident(m_residentId);
    return resident ? resident->slot : 0;
}

void BattleCombatResidentEditPopupUI::onSelect()
{
    // An exchange takes the selected place even if it is occupied. Otherwise that place is used
    // only when free: with 2 selected but taken and 3 free, he goes to 3. A result of 0 adds
    // nobody, but the screens still close.
    const bool takesSelected = m_openType == EXCHANGE || party().isEmptySlot(party().m_selectedSlot);
    if (const int slot = takesSelected ? party().m_selectedSlot : party().findEmptySlot())
        party().addSlot(slot, m_residentId);
    BattleCombatMgr::instance()->refreshBattleCombatLobbyUI();
    Stage::g_stage->closeBattleCombatCollectionUI();
    close();
}

void BattleCombatResidentEditPopupUI::onRelease()
{
    party().removeslot(slotOfResident());
    BattleCombatMgr::instance()->refreshBattleCombatLobbyUI();
    Stage::g_stage->refreshBattleCombatCollection();
    close();
}

void BattleCombatResidentEditPopupUI::onChange()
{
    // Passes on the place the popup was opened for, so the list looks for a replacement there.
    Stage::g_stage->openBattleCombatCollectionUI(m_slot, party().m_attribute, EXCHANGE);
    close();
}
