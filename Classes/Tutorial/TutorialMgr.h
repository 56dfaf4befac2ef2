// Leads new players through the game, step by step.
#pragma once

#include "engine/Log.h"

#include <map>
#include <string>

/// What a step may wait for. A report has only what happened.
struct TutSeqCondition
{
    int itemId = 0;
    int itemAddCount = 0;
    int itemReadyCount = 0;
    int objectId = 0;
    int objectAddCount = 0;
    int userLevel = -1;
};

class TutorialMgr
{
public:
    /// Reports to all tutorials what happened.
    static void checkTutorialConditions(const TutSeqCondition&) { PENDING("tutorials: conditions"); }
    /// Forgets all that runs.
    static void globalClear() { PENDING("tutorials: an end to all that run"); }

    /// How far each tutorial has come, by its name.
    static inline std::map<std::string, int> g_tutorialStepMap;
};
