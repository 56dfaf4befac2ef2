// One resident as a worker of the event's building, with the buttons that hire, exchange or release him.
#pragma once

#include "Buildings/WorkerEditPopupUI.h"

class EventBuildingEditPopupUI : public WorkerEditPopupUI
{
public:
    static Ref<EventBuildingEditPopupUI> createFromUIFile(bool viewOnly);
    bool open() override;

private:
    void onChange() override;
};
