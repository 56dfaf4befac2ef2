/*
 * Gathers what the screens show of a resident into one record, from the farm's data or from the
 * house's. Both ways look up the kind first and return nothing without it, let describe fill the
 * common part, and then add the name, the description and the figure. The lists of owned ids walk
 * the master data, so they follow its order and not that of winning.
 */
#include "Residents/ResidentFacts.h"

#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"

#include <algorithm>

namespace {

/// Null stands for one whom the player does not have.
ResidentFacts describe(int id, const DwellerInfo& kind, const Dweller* owned)
{
    ResidentFacts facts{
        .id = id, .uiFile = kind.uiFile, .rank = kind.getRankToInt(), .rewards = kind.autoGenRewards};
    // For a resident who is not owned, these fields keep the defaults of ResidentFacts.
    if (owned) {
        facts.isOwned = true;
        facts.level = owned->grade;
        facts.isMaxLevel = owned->grade >= kind.maxGrade;
        facts.exp = owned->levelUpExp;
        facts.expNeeded = kind.getLevelUpExp(owned->grade);
        facts.isPlaced = owned->slot != Dweller::kNoSlot;
        // The new mark belongs to the kind, yet it is passed on only for one who is owned.
        facts.isNew = kind.isNew;
    }
    return facts;
}

} // namespace

std::optional<ResidentFacts> ResidentFacts::ofFarm(int residentId)
{
    const ResidentInfo* kind = DataMgr::instance()->getResidentInfo(residentId);
    if (!kind)
        return std::nullopt;
    const Resident* resident = ResidentMgr::instance()->getResidentFromId(residentId);
    ResidentFacts facts = describe(residentId, *kind, resident);
    facts.name = STR::get(residentId);
    // Line breaks are removed, not replaced by a space, so the name fits on one line.
    std::erase(facts.name, '\n');
    facts.description = STR::getDescription(residentId);
    // Captures the master data entry and not the owned resident, so the figure can be shown for
    // one not yet won. The entry has to outlive the record.
    facts.showFigure = [kind](Node* holder, Point feet) { Resident::showIn(holder, *kind, feet); };
    // False also for one who is not owned; ofHouse does not set it.
    facts.isWorking = resident && resident->workerBuilding();
    return facts;
}

std::vector<int> ResidentFacts::ownedOnFarm()
{
    std::vector<int> ids;
    for (const auto& kind : DataMgr::instance()->m_residentInfos)
        if (ResidentMgr::instance()->getResidentFromId(kind->residentId))
            ids.push_back(kind->residentId);
    return ids;
}

std::optional<ResidentFacts> ResidentFacts::ofHouse(int residentId)
{
    const HouseResidentInfo* kind = HouseMgr::instance()->getHouseResidentInfo(residentId);
    if (!kind)
        return std::nullopt;
    ResidentFacts facts =
        describe(residentId, *kind, HouseResidentMgr::instance()->getHouseResidentFromId(residentId));
    facts.name = STR::getHouse(residentId);
    std::erase(facts.name, '\n');
    facts.description = STR::getHouseDescription(residentId);
    facts.showFigure = [kind](Node* holder, Point feet) { HouseResident::showIn(holder, *kind, feet); };
    return facts;
}

std::vector<int> ResidentFacts::ownedInHouse()
{
    std::vector<int> ids;
    for (const HouseResidentInfo& kind : HouseMgr::instance()->m_residents)
        if (HouseResidentMgr::instance()->getHouseResidentFromId(kind.houseResidentId))
            ids.push_back(kind.houseResidentId);
    return ids;
}

std::string rankStarsFile(int rank, bool dim)
{
    // Rank 3 gives "resident_edit_grade_star_3.png", or "resident_edit_grade_star_3_dim.png" when
    // dimmed. The rank is not checked against the pictures that exist.
    return "resident_edit_grade_star_" + std::to_string(rank) + (dim ? "_dim.png" : ".png");
}
