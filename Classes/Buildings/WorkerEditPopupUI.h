// One resident as a worker of a building, with the buttons that hire, exchange or release him.
#pragma once

#include "Residents/ResidentEditPopupUI.h"

class Resident;
class WorkerBuilding;

class WorkerEditPopupUI : public ResidentEditPopupUI
{
public:
    static Ref<WorkerEditPopupUI> createFromUIFile(bool lock);
    /// As the current screen. A building with anything in its queue keeps its workers.
    void openFor(const Resident& worker);

    Weak<WorkerBuilding> m_building;

protected:
    void show(const ResidentFacts& resident) override;
    void onSelect() override;
    void onRelease() override;
    void onChange() override;
};
