// A cutscene over a room of the house. Banners wait until the talk is over: they would cover it.
#pragma once

#include "Tutorial/CutscenePlayer.h"

class HouseTutorialCutscene : public CutscenePlayer
{
public:
    static Ref<HouseTutorialCutscene> createFromUIFile(const std::string& file, TutSeqCutscene* step)
    {
        return read<HouseTutorialCutscene>(file, step);
    }
};
