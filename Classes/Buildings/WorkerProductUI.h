// The popup around a building in which residents work: recipes and queue, and a place for each worker.
#pragma once

#include "Buildings/ProductUI.h"
#include "engine/Log.h"

class WorkerProductUI : public ProductUI
{
public:
    /// The places of the workers.
    virtual void updateWSlot() { PENDING("workers: WorkerProductUI::updateWSlot"); }
};
