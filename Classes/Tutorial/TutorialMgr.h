// Leads new players through the game, step by step.
#pragma once

#include "engine/Log.h"

/// What a step may wait for. A report has only what happened.
struct TutSeqCondition
{
    int itemId = 0;
    int itemAddCount = 0;
    int objectId = 0;
    int objectAddCount = 0;
    int userLevel = -1;
};

class TutorialMgr
{
public:
    /// Reports to all tutorials what happened.
    static void checkTutorialConditions(const TutSeqCondition&) { PENDING("tutorials: conditions"); }
};
