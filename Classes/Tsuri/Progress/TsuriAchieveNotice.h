// Tells in passing that a step of an achievement is reached.
#pragma once

#include "engine/Log.h"

class TsuriAchieveNotice
{
public:
    static void showAchieveNotice(int /*achieveId*/, int /*step*/)
    {
        PENDING("fishing achievements: TsuriAchieveNotice::showAchieveNotice");
    }
};
