/*
 * Feeds the raid's candidates into the resident picker. The party manager's mode decides which ids
 * are listed, and whether a card shows attack figures or a support badge. A tap hands the
 * candidate to the edit popup together with the slot selected in the manager, so mode and slot
 * have to be set before the list is used.
 */
#include "Battle/BattleCombatCollectionUI.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleCombatResidentEditPopupUI.h"
#include "Battle/BattleCombatResidentMgr.h"
#include "Battle/RobotSheet.h"
#include "Events/EventMgr.h"

namespace {

BattleCombatResidentMgr& party()
{
    return *BattleCombatResidentMgr::instance();
}

} // namespace

void BattleCombatCollectionItem::setResidentInfo(const ResidentFacts& resident)
{
    ResidentTableItem::setResidentInfo(resident);
    const BattleResidentInfo* candidate = party().getBattleCombatResident(resident.id);
    const ResidentInfo* kind = candidate ? candidate->info() : nullptr;
    // Supporters add a percentage instead of hitting, so their cards go without power, attribute
    // and arrow.
    m_battleNode->setVisible(kind && !party().m_isSupporterMode);
    if (!kind || party().m_isSupporterMode)
        return;
    m_type->swapPicture(attributeFile(kind->attributeType));
    m_power->setString(make_string::formatNumber(party().getAttackPower(kind)));
    const BattleCombatEvent* raid = EventMgr::instance()->getValidBattleCombatEvent();
    // No raid counts like a draw: −1 hides the arrow, 1 points it up and 0 down.
    const int result =
        raid ? BattleCombatEvent::getResultAttribute(kind->attributeType, raid->appearance.robotAttributeType)
             : -1;
    m_arrow->setVisible(result >= 0);
    if (result >= 0)
        Player::of(m_arrow)->run(result > 0 ? "up" : "down");
}

Ref<BattleCombatCollectionUI> BattleCombatCollectionUI::createFromUIFile()
{
    const auto screen = readUI<BattleCombatCollectionUI>("raid_resident_collection");
    if (!screen)
        logAssert("BattleCombatCollectionUI loading failed.");
    return screen;
}

ResidentPicker::Cards BattleCombatCollectionUI::cards() const
{
    Cards cards{.file = "raid_resident_collection_slot_row"};
    cards.card = loaderFor<BattleCombatCollectionItem>();
    return cards;
}

std::vector<int> BattleCombatCollectionUI::listResidents()
{
    std::vector<int> ids;
    for (const BattleResidentInfo& candidate :
         party().m_isSupporterMode ? party().getSupportResidentInfos() : party().getResidentInfos())
        ids.push_back(candidate.residentId);
    return ids;
}

/// His place is that in the party, whatever he does at home.
std::optional<ResidentFacts> BattleCombatCollectionUI::factsOf(int id) const
{
    const BattleResidentInfo* candidate = party().getBattleCombatResident(id);
    // A resident needs both a candidate entry and a record on the farm; lacking either, he yields
    // no facts.
    auto resident = candidate ? ResidentFacts::ofFarm(id) : std::nullopt;
    if (resident) {
        // Slot 0 stands for a candidate outside the party.
        resident->isPlaced = candidate->slot > 0;
        resident->isWorking = false;
        resident->isNew = false; // his mark belongs to the list of residents
    }
    return resident;
}

void BattleCombatCollectionUI::showBonus(ResidentBonusUI& badge, const ResidentFacts& resident)
{
    // Attackers get 0 here, which hides the badge below.
    const int power = party().m_isSupporterMode ? party().getSupportPower(resident.id) : 0;
    badge.setScore(power);
    badge.setVisible(power > 0);
}

void BattleCombatCollectionUI::choose(const ResidentFacts& resident)
{
    using Popup = BattleCombatResidentEditPopupUI;
    const BattleResidentInfo* candidate = party().getBattleCombatResident(resident.id);
    if (!candidate)
        return;
    // Replacing somebody comes before the candidate's own slot. One in slot 3 opens as EXCHANGE if
    // the list was opened for that, otherwise as IN_PARTY; with slot 0 he opens as CHOOSE.
    const auto type = m_openType == Popup::EXCHANGE ? Popup::EXCHANGE
                      : candidate->slot > 0         ? Popup::IN_PARTY
                                                    : Popup::CHOOSE;
    Popup::openFor(*candidate, party().m_selectedSlot, type);
}
