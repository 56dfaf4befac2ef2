// A cutscene over the fishing grounds.
#pragma once

#include "Tutorial/CutscenePlayer.h"

class TsuriTutorialCutscene : public CutscenePlayer
{
public:
    static Ref<TsuriTutorialCutscene> createFromUIFile(const std::string& file, TutSeqCutscene* step)
    {
        return read<TsuriTutorialCutscene>(file, step);
    }
};
