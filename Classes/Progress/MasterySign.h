// The sign beside a building that shows how far its kind is mastered.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Log.h"

class MasterySign : public Layer
{
public:
    static Ref<MasterySign> createFromUIFile()
    {
        return PENDING("mastery: MasterySign::createFromUIFile"), nullptr;
    }
    void setGrade(int) { PENDING("mastery: MasterySign::setGrade"); }
};
