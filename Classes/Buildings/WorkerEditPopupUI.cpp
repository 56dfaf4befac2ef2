/*
 * Shows one resident as a worker and carries out the hiring, exchange or release that the player
 * picks. The changes themselves go through dismiss and hire of the building, and without a
 * building the buttons do nothing. An exchange takes two steps: onChange opens the list, and
 * onSelect in the popup of the chosen resident completes it.
 */
#include "Buildings/WorkerEditPopupUI.h"

#include "Base/STR.h"
#include "Buildings/WorkerBonusUI.h"
#include "Buildings/WorkerBuilding.h"
#include "Farm/Stage.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"

Ref<WorkerEditPopupUI> WorkerEditPopupUI::createFromUIFile(bool lock)
{
    return read<WorkerEditPopupUI, WorkerBonusUI>(lock);
}

void WorkerEditPopupUI::openFor(const Resident& worker)
{
    m_residentId = worker.residentId();
    m_building = worker.workerBuilding();
    m_isViewOnly = m_building && !m_building->queue().empty();
    Stage::g_stage->present(this);
}

void WorkerEditPopupUI::show(const ResidentFacts& resident)
{
    ResidentEditPopupUI::show(resident);
    // Only those who have a place in the house count for a ranking, hence the minus.
    m_bonusNote->setString(STR::get("WORKER_RANKING_NOTE"));
}

void WorkerEditPopupUI::onSelect()
{
    if (!m_building)
        return;
    ResidentMgr* residents = ResidentMgr::instance();
    // The old worker goes first, because hire refuses when no place is open, as with two workers
    // in two places. With nobody to replace, dismiss just answers false.
    m_building->dismiss(residents->getResidentFromId(Stage::g_stage->getWorkerCollectionUISlot()));
    m_building->hire(residents->getResidentFromId(m_residentId));
    residents->cleanNewFlag();
    Stage::g_stage->closeWorkerCollectionUI();
    close();
}

void WorkerEditPopupUI::onRelease()
{
    if (!m_building)
        return;
    m_building->dismiss(ResidentMgr::instance()->getResidentFromId(m_residentId));
    Stage::g_stage->closeWorkerCollectionUI();
    close();
}

void WorkerEditPopupUI::onChange()
{
    if (!m_building)
        return;
    // Nobody is dismissed yet, so leaving the list without a choice keeps this worker.
    Stage::g_stage->openWorkerCollectionUI(m_residentId, m_building.get());
    close();
}
