// The sign beside a building that shows how far its kind is mastered.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"

class MasterySign : public Layer
{
public:
    static Ref<MasterySign> createFromUIFile();
    void setGrade(int grade);
};
