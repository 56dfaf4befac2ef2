#include "Residents/ResidentFacts.h"

#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"

#include <algorithm>

std::optional<ResidentFacts> ResidentFacts::ofFarm(int residentId)
{
    const ResidentInfo* kind = DataMgr::instance()->getResidentInfo(residentId);
    if (!kind)
        return std::nullopt;
    ResidentFacts facts{
        .id = residentId,
        .name = STR::get(residentId),
        .description = STR::getDescription(residentId),
        .uiFile = kind->uiFile,
        .rank = kind->getRankToInt(),
        .rewards = kind->autoGenRewards,
        .showFigure = [kind](Node* holder, Point feet) { Resident::showIn(holder, *kind, feet); }};
    std::erase(facts.name, '\n');

    if (const Resident* resident = ResidentMgr::instance()->getResidentFromId(residentId)) {
        facts.isOwned = true;
        facts.level = resident->grade;
        facts.isMaxLevel = resident->grade >= kind->maxGrade;
        facts.exp = resident->levelUpExp;
        facts.expNeeded = kind->getLevelUpExp(resident->grade);
        facts.isPlaced = resident->slot != Resident::kNoSlot;
        facts.isWorking = resident->workerBuilding() != nullptr;
        facts.isNew = resident->isNew;
    }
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
    ResidentFacts facts{
        .id = residentId,
        .name = STR::getHouse(residentId),
        .description = STR::getHouseDescription(residentId),
        .uiFile = kind->uiFile,
        .rank = kind->getRankToInt(),
        .rewards = kind->autoGenRewards,
        .showFigure = [kind](Node* holder, Point feet) { HouseResident::showIn(holder, *kind, feet); }};
    std::erase(facts.name, '\n');

    if (const HouseResident* lodger = HouseResidentMgr::instance()->getHouseResidentFromId(residentId)) {
        facts.isOwned = true;
        facts.level = lodger->grade;
        facts.isMaxLevel = lodger->grade >= kind->maxGrade;
        facts.exp = lodger->levelUpExp;
        const auto level = static_cast<std::size_t>(std::max(lodger->grade, 1));
        facts.expNeeded = level <= kind->levelUpExps.size() ? kind->levelUpExps[level - 1] : 0;
        facts.isPlaced = lodger->slot != HouseResident::kNoSlot;
        facts.isNew = lodger->isNew;
    }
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
    return "resident_edit_grade_star_" + std::to_string(rank) + (dim ? "_dim.png" : ".png");
}
