// A building in which residents work, and which is the quicker for it.
#pragma once

#include "Buildings/Building.h"

// PENDING workers: WorkerBuilding
class WorkerBuilding : public Building
{
public:
    Kind kind() const override { return Kind::WorkerBuilding; }
};
