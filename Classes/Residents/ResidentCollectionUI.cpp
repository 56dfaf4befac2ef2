/*
 * Lists the residents owned on the farm and opens an edit popup for the one chosen. The sort mode
 * lives in DataMgr and not in this screen, so it outlasts it. Both opening and the sort button
 * first sort there, then fill the list and set the label from the stored mode.
 */
#include "Residents/ResidentCollectionUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Residents/ResidentEditPopupUI.h"

Ref<ResidentCollectionUI> ResidentCollectionUI::createFromUIFile()
{
    const auto screen = readUI<ResidentCollectionUI>("resident_collection");
    if (!screen)
        logAssert("ResidentCollectionUI loading failed.");
    return screen;
}

void ResidentCollectionUI::onUILoaded()
{
    ResidentPicker::onUILoaded();
    on("onSort", [this] { onSort(); });
}

bool ResidentCollectionUI::open()
{
    if (isOpen())
        return false;
    DataMgr* data = DataMgr::instance();
    // Sorted before the base opens, so that the list is built in the current order.
    data->sortResidents(data->m_residentSortMode, true);
    setSortTypeLabel();
    return ResidentPicker::open();
}

std::vector<int> ResidentCollectionUI::listResidents()
{
    return inTutorialOrder(ResidentFacts::ownedOnFarm());
}

void ResidentCollectionUI::showBonus(ResidentBonusUI& badge, const ResidentFacts& resident)
{
    badge.showRankingBonus(resident.id, resident.level);
}

void ResidentCollectionUI::choose(const ResidentFacts& resident)
{
    if (const auto popup = ResidentEditPopupUI::createFromUIFile(!resident.isFree()))
        popup->openOverList(resident.id);
}

void ResidentCollectionUI::onSort()
{
    DataMgr* data = DataMgr::instance();
    const int mode = data->m_residentSortMode;
    // Steps through the modes from 1 to SORT_SCORE_BONUS and wraps to 1, since n % n + 1 is 1.
    // SORT_NONE is left as it is, so the button does not start a cycle from it.
    const int next = mode == DataMgr::SORT_NONE ? mode : mode % DataMgr::SORT_SCORE_BONUS + 1;
    data->sortResidents(static_cast<DataMgr::RESIDENT_SORT_MODE>(next), true);
    reloadAllTableData();
    setSortTypeLabel();
}

void ResidentCollectionUI::setSortTypeLabel()
{
    const auto mode = DataMgr::instance()->m_residentSortMode;
    // Every mode but the two named, SORT_NONE included, gets the rank label.
    m_sortType->setString(STR::get(mode == DataMgr::SORT_NEW           ? "RESIDENT_SORT_NEW"
                                   : mode == DataMgr::SORT_SCORE_BONUS ? "RESIDENT_SORT_SCORE_BONUS"
                                                                       : "RESIDENT_SORT_RANK"));
}
