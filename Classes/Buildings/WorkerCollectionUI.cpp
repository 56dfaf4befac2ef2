/*
 * Lists the residents on the farm as candidates for one building and opens the hiring popup for
 * the one chosen. openFor stores the building, whose kind then decides the ranking in
 * listResidents and the badge in showBonus through the same efficiencyOf. choose passes the
 * building on to the popup, which does the hiring.
 */
#include "Buildings/WorkerCollectionUI.h"

#include "Base/ScreenLog.h"
#include "Buildings/WorkerBonusUI.h"
#include "Buildings/WorkerBuilding.h"
#include "Buildings/WorkerEditPopupUI.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Residents/ResidentMgr.h"

#include <algorithm>
#include <tuple>

Ref<WorkerCollectionUI> WorkerCollectionUI::createFromUIFile()
{
    const auto screen = readUI<WorkerCollectionUI>("resident_collection_working");
    if (!screen)
        logAssert("WorkerCollectionUI loading failed.");
    return screen;
}

void WorkerCollectionUI::openFor(int replacedId, WorkerBuilding* building)
{
    // Both are set before the screen is presented, since the ranking and the badges depend on the
    // building.
    m_replacedId = replacedId;
    m_building = building;
    Stage::g_stage->presentOnTop(this);
}

ResidentPicker::Cards WorkerCollectionUI::cards() const
{
    return {.classes = ClassTable().add<WorkerBonusUI>("ResidentBonusUI")};
}

std::vector<int> WorkerCollectionUI::listResidents()
{
    std::vector<std::tuple<int, int, int>> ranked;
    for (const int id : ResidentFacts::ownedOnFarm())
        ranked.emplace_back(efficiencyOf(id), DataMgr::instance()->getResidentInfo(id)->getRankToInt(), id);
    // Descending by efficiency, then rank, then id: (20, 3, 7) comes before (20, 3, 5), and both
    // before (15, 5, 9). inTutorialOrder has the last word.
    std::ranges::sort(ranked, std::greater());
    std::vector<int> ids;
    for (const auto& [efficiency, rank, id] : ranked)
        ids.push_back(id);
    return inTutorialOrder(std::move(ids));
}

int WorkerCollectionUI::efficiencyOf(int residentId) const
{
    const ResidentInfo* kind = DataMgr::instance()->getResidentInfo(residentId);
    if (!kind || !m_building)
        return 0;
    return WorkerBuilding::efficiencyOf(*kind, ResidentMgr::instance()->getResidentLevel(residentId),
                                        m_building->objectId());
}

void WorkerCollectionUI::showBonus(ResidentBonusUI& badge, const ResidentFacts& resident)
{
    const int efficiency = efficiencyOf(resident.id);
    badge.setVisible(efficiency != 0);
    badge.setIcon("balloon_clock.png");
    badge.setScore(efficiency);
}

void WorkerCollectionUI::choose(const ResidentFacts& resident)
{
    // A resident who is not free gets the locked form of the popup.
    if (const auto popup = WorkerEditPopupUI::createFromUIFile(!resident.isFree())) {
        popup->m_building = m_building;
        popup->openOverList(resident.id);
    }
}
