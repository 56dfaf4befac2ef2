#include "Buildings/WorkerEditPopupUI.h"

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

void WorkerEditPopupUI::onSelect()
{
    if (!m_building)
        return;
    ResidentMgr* residents = ResidentMgr::instance();
    m_building->dismiss(residents->getResidentFromId(Stage::g_stage->getWorkerCollectionUISlot()));
    m_building->hire(residents->getResidentFromId(m_residentId));
    residents->cleanNewFlag();
    Stage::g_stage->closeWorkerCollectionUI();
}

void WorkerEditPopupUI::onRelease()
{
    if (m_building)
        m_building->dismiss(ResidentMgr::instance()->getResidentFromId(m_residentId));
    Stage::g_stage->closeWorkerCollectionUI();
}

void WorkerEditPopupUI::onChange()
{
    Stage::g_stage->openWorkerCollectionUI(m_residentId, m_building.get());
}
