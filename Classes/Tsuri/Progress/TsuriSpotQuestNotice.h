// Tells in passing that a quest of the spot is done.
#pragma once

#include "engine/Log.h"

class TsuriSpotQuestNotice
{
public:
    static void showSpotQuestNotice(int /*questId*/)
    {
        PENDING("fishing achievements: TsuriSpotQuestNotice::showSpotQuestNotice");
    }
};
