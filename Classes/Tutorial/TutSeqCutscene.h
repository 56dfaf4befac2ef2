// The step "cutscene": puts up, changes or takes down the cutscene screen of its script.
#pragma once

#include "Tutorial/CutscenePlayer.h"
#include "Tutorial/TutSeq.h"

class TutSeqCutscene : public TutSeq
{
public:
    bool load(const Json::Value& element) override;
    bool execute() override;
    /// The screen calls this as it leaves.
    void complete() override;

    CutsceneShot shot;
};
