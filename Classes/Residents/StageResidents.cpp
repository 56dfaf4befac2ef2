// The stage: residents and workers.
#include "Farm/Stage.h"

#include "Progress/Level.h"
#include "Residents/ResidentMgr.h"
#include "engine/Log.h"

void Stage::openResidentUI()
{
    PENDING("residents: Stage::openResidentUI");
}

void Stage::openResidentBookUI()
{
    PENDING("residents: Stage::openResidentBookUI");
}

void Stage::openResidentInfoUI(int)
{
    PENDING("residents: Stage::openResidentInfoUI");
}

void Stage::refreshResidentEditUI()
{
    PENDING("residents: Stage::refreshResidentEditUI");
}

void Stage::openResidentCollectionUI(int)
{
    PENDING("residents: Stage::openResidentCollectionUI");
}

void Stage::closeResidentCollectionUI()
{
    PENDING("residents: Stage::closeResidentCollectionUI");
}

void Stage::openResidentDetailUI(int, int, int, int)
{
    PENDING("residents: Stage::openResidentDetailUI");
}

void Stage::openResidentDetailUI(const Reward*, int)
{
    PENDING("residents: Stage::openResidentDetailUI");
}

void Stage::openResidentBuyPickDetailUI(int, int, int, int, bool)
{
    PENDING("residents: Stage::openResidentBuyPickDetailUI");
}

void Stage::openWorkerInfoUI(Resident*)
{
    PENDING("residents: Stage::openWorkerInfoUI");
}

void Stage::openWorkerCollectionUI(int, WorkerBuilding*)
{
    PENDING("residents: Stage::openWorkerCollectionUI");
}

int Stage::getWorkerCollectionUISlot() const
{
    PENDING("residents: Stage::getWorkerCollectionUISlot");
    return 0;
}

void Stage::closeWorkerCollectionUI()
{
    PENDING("residents: Stage::closeWorkerCollectionUI");
}

void Stage::refreshHouseResidentMark()
{
    PENDING("residents: Stage::refreshHouseResidentMark");
}

void Stage::setResidentCountMark()
{
    const ResidentMgr* residents = ResidentMgr::instance();
    if (m_level)
        m_level->setResidentCount(residents->getResidentCount() + residents->getUndisposedCount());
}
