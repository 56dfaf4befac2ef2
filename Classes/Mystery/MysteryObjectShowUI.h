// A free mystery object flies up from the beach and opens.
#pragma once

#include "Toolkit/UILayer.h"
#include "engine/Log.h"

class MysteryObjectShowUI : public UILayer
{
public:
    static Ref<MysteryObjectShowUI> createFromUIFile()
    {
        return PENDING("mystery: MysteryObjectShowUI"), nullptr;
    }
    void showReward() { PENDING("mystery: MysteryObjectShowUI::showReward"); }
    void clearRewards() { PENDING("mystery: MysteryObjectShowUI::clearRewards"); }

    Point m_startPos; ///< in the world
    int m_key = 0;
};
