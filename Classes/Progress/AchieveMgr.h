// Counts what the player does for achievements, missions and events.
#pragma once

#include "engine/Log.h"

class AchieveMgr
{
public:
    static AchieveMgr* instance()
    {
        static AchieveMgr achievements;
        return &achievements;
    }

    /// Before another player's achievements come.
    void clear() { PENDING("achievements: an end to the list"); }
    void onOpenMysteryBox() { PENDING("achievements: opened mystery boxes"); }
};
