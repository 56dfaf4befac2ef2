// A cutscene over the farm.
#pragma once

#include "Tutorial/CutscenePlayer.h"

class TutorialCutscene : public CutscenePlayer
{
public:
    static Ref<TutorialCutscene> createFromUIFile(const std::string& file, TutSeqCutscene* step);

private:
    void onUILoaded() override;
};
