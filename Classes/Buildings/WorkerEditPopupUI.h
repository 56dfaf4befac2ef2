// One worker: what he is good at, and the buttons that hire, change or release him.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class WorkerBuilding;

class WorkerEditPopupUI : public UILayerModal
{
public:
    static Ref<WorkerEditPopupUI> createFromUIFile(bool /*lock*/)
    {
        return PENDING("workers: WorkerEditPopupUI"), nullptr;
    }

    int m_residentId = 0;
    WorkerBuilding* m_building = nullptr;
    bool m_isLocked = false; ///< a building with a queue keeps its workers
};
