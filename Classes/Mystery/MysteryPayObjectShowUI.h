// A paid mystery object flies up from the beach and opens.
#pragma once

#include "Toolkit/UILayer.h"
#include "engine/Log.h"

class MysteryPayObjectShowUI : public UILayer
{
public:
    static Ref<MysteryPayObjectShowUI> createFromUIFile()
    {
        return PENDING("mystery: MysteryPayObjectShowUI"), nullptr;
    }
    void showReward() { PENDING("mystery: MysteryPayObjectShowUI::showReward"); }
    void clearRewards() { PENDING("mystery: MysteryPayObjectShowUI::clearRewards"); }

    Point m_startPos; ///< in the world
    int m_key = 0;
};
