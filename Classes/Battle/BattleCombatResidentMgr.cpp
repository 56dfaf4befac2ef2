/*
 * Sorts the player's residents into supporters and attackers for the running raid, and edits the
 * party. The event's partySlots hold the party itself; the slot in each candidate is only a copy
 * that setSlot() derives from them. So a change writes partySlots first, then calls setSlot(),
 * then sends the party. setBattleResident() has to run before the lists are used, as it fills
 * them.
 */
#include "Battle/BattleCombatResidentMgr.h"

#include "Battle/BattleCombatEvent.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/EventFields.h"
#include "Events/EventMgr.h"
#include "Residents/ResidentFacts.h"
#include "Residents/ResidentMgr.h"

#include <algorithm>
#include <ranges>

namespace {

// A resident with any other attribute cannot attack.
constexpr std::string_view kAttributes[] = {"ROCK", "SCISSORS", "PAPER"};

BattleCombatEvent* runningRaid()
{
    return EventMgr::instance()->getValidBattleCombatEvent();
}

bool mayAttack(const BattleCombatEvent& raid, const ResidentInfo& resident)
{
    return std::ranges::count(raid.collaboTypes, resident.collaboType) > 0 &&
           std::ranges::count(kAttributes, resident.attributeType) > 0;
}

bool isPartySlot(int slot)
{
    return slot >= BattleCombatResidentMgr::kSupporterSlot && slot <= BattleCombatResidentMgr::kLastSlot;
}

// at() throws for an index outside the array, so callers stay within the party's range or test it
// with isPartySlot() first.
int& placeIn(BattleCombatEvent& raid, int slot)
{
    return raid.partySlots.at(static_cast<std::size_t>(slot));
}

} // namespace

const ResidentInfo* BattleResidentInfo::info() const
{
    return DataMgr::instance()->getResidentInfo(residentId);
}

// --- Who could join ----------------------------------------------------------------------------------------

void BattleCombatResidentMgr::setBattleResident()
{
    const BattleCombatEvent* raid = runningRaid();
    if (!raid)
        return;
    m_attribute = raid->appearance.robotAttributeType;
    m_attackers.clear();
    m_supporters.clear();
    // Walked backwards, and the sorts below are stable, so residents of equal power stay in the
    // reverse of the order in which they are listed.
    for (const int id : ResidentFacts::ownedOnFarm() | std::views::reverse) {
        // Asked first: whoever can support is never listed as an attacker, even if his type and
        // attribute would allow it.
        if (raid->getSupportResident(id))
            m_supporters.push_back({.residentId = id});
        else if (mayAttack(*raid, *DataMgr::instance()->getResidentInfo(id)))
            m_attackers.push_back({.residentId = id});
    }
    // Strongest first, in both lists. setAutoSlotSetting() relies on it and simply takes from the
    // front.
    std::ranges::stable_sort(m_supporters, std::greater{}, [this](const BattleResidentInfo& resident) {
        return getSupportPower(resident.residentId);
    });
    std::ranges::stable_sort(m_attackers, std::greater{}, [this](const BattleResidentInfo& resident) {
        return getAttackPower(resident.info());
    });
    setSlot();
}

void BattleCombatResidentMgr::setSlot()
{
    BattleCombatEvent* raid = runningRaid();
    if (!raid)
        return;
    // All marks are cleared first, or someone who lost his place would still seem to have it.
    for (auto* candidates : {&m_supporters, &m_attackers})
        for (BattleResidentInfo& resident : *candidates)
            resident.slot = 0;
    for (int slot = kSupporterSlot; slot <= kLastSlot; ++slot) {
        auto& candidates = slot == kSupporterSlot ? m_supporters : m_attackers;
        // A place whose resident is not among the candidates marks nobody.
        if (auto* resident = findEntry(candidates, placeIn(*raid, slot), &BattleResidentInfo::residentId))
            resident->slot = slot;
    }
}

// Null if he is in neither list. The result points into the lists, so do not keep it across
// setBattleResident(), which rebuilds them.
const BattleResidentInfo* BattleCombatResidentMgr::getBattleCombatResident(int residentId) const
{
    const auto* supporter = findEntry(m_supporters, residentId, &BattleResidentInfo::residentId);
    return supporter ? supporter : findEntry(m_attackers, residentId, &BattleResidentInfo::residentId);
}

bool BattleCombatResidentMgr::isEmptyResidentList(int slot) const
{
    return slot == kSupporterSlot && m_supporters.empty();
}

// Zero without a raid, for a null resident, or for one without a level. Otherwise the power also
// depends on how his attribute meets the robot's.
int BattleCombatResidentMgr::getAttackPower(const ResidentInfo* resident) const
{
    const BattleCombatEvent* raid = runningRaid();
    const int level = resident ? ResidentMgr::instance()->getResidentLevel(resident->residentId) : 0;
    return raid && level > 0
               ? raid->getResidentPower(resident->residentId, resident->rank, level, resident->attributeType,
                                        raid->appearance.robotAttributeType)
               : 0;
}

int BattleCombatResidentMgr::getSupportPower(int residentId) const
{
    const BattleCombatEvent* raid = runningRaid();
    const SupportResident* supporter = raid ? raid->getSupportResident(residentId) : nullptr;
    return supporter ? supporter->attackPlusRate : 0;
}

// --- The party ---------------------------------------------------------------------------------------------

void BattleCombatResidentMgr::setAutoSlotSetting()
{
    BattleCombatEvent* raid = runningRaid();
    if (!raid)
        return;
    // Kept to compare at the end, so that a party that comes out the same is not sent again.
    const auto before = raid->partySlots;
    raid->partySlots = {};
    if (!m_supporters.empty())
        placeIn(*raid, kSupporterSlot) = m_supporters.front().residentId;
    int slot = kFirstAttackerSlot;
    // All places after the supporter's are for attackers, so their number is the difference: a
    // supporter at 1 and a last place of 4 leave 3. With fewer attackers the rest stay 0.
    for (const BattleResidentInfo& attacker : m_attackers | std::views::take(kLastSlot - kSupporterSlot))
        placeIn(*raid, slot++) = attacker.residentId;
    setSlot();
    if (raid->partySlots != before)
        sendSlotListApi();
}

void BattleCombatResidentMgr::addSlot(int slot, int residentId)
{
    BattleCombatEvent* raid = runningRaid();
    if (!raid || !isPartySlot(slot))
        return;
    // Clears his old place before he gets the new one, so nobody stands twice. From 7, 9, 0,
    // putting 9 in the third place gives 7, 0, 9. The other way round, the new place would be
    // cleared too. Whoever stood there before drops out; he is not moved.
    std::ranges::replace(raid->partySlots, residentId, 0);
    placeIn(*raid, slot) = residentId;
    setSlot();
    sendSlotListApi();
}

void BattleCombatResidentMgr::removeslot(int slot)
{
    BattleCombatEvent* raid = runningRaid();
    if (!raid || !isPartySlot(slot))
        return;
    // Remembers which kind of place was freed, so that findEmptySlot() looks for the same kind.
    m_isSupporterMode = slot == kSupporterSlot;
    placeIn(*raid, slot) = 0;
    setSlot();
    sendSlotListApi();
}

bool BattleCombatResidentMgr::isEmptySlot(int slot) const
{
    BattleCombatEvent* raid = runningRaid();
    // A number outside the party counts as empty, but without a raid nothing does.
    return raid && (!isPartySlot(slot) || placeIn(*raid, slot) <= 0);
}

int BattleCombatResidentMgr::findEmptySlot() const
{
    // In supporter mode only that one place is looked at, otherwise only the attackers' places,
    // from the first on. The 0 below means that none is free.
    const int first = m_isSupporterMode ? kSupporterSlot : kFirstAttackerSlot;
    const int last = m_isSupporterMode ? kSupporterSlot : kLastSlot;
    for (int slot = first; slot <= last; ++slot)
        if (isEmptySlot(slot))
            return slot;
    return 0;
}

void BattleCombatResidentMgr::sendSlotListApi()
{
    // Passes no places along, so partySlots must be final before this is called.
    Comm::instance()->battleCombatResidentSet();
}
