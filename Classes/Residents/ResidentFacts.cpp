#include "Residents/ResidentFacts.h"

#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"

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

std::string rankStarsFile(int rank, bool dim)
{
    return "resident_edit_grade_star_" + std::to_string(rank) + (dim ? "_dim.png" : ".png");
}
