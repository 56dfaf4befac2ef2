// The badge of a worker: it counts down, for he saves time.
#pragma once

#include "Residents/ResidentBonusUI.h"

class WorkerBonusUI : public ResidentBonusUI
{
    const char* sign() const override { return "-"; }
};
