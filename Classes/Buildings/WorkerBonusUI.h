// The badge of a worker: the time that he saves, or the ranking bonus that he gives up.
#pragma once

#include "Residents/ResidentBonusUI.h"

class WorkerBonusUI : public ResidentBonusUI
{
    const char* sign() const override { return "-"; }
};
