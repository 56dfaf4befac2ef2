// The residents who could work in a building.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class WorkerBuilding;

class WorkerCollectionUI : public UILayerModal
{
public:
    static Ref<WorkerCollectionUI> createFromUIFile()
    {
        return PENDING("workers: WorkerCollectionUI"), nullptr;
    }

    int m_replacedId = 0; ///< of the resident who makes room; 0 for an empty place
    WorkerBuilding* m_building = nullptr;
};
