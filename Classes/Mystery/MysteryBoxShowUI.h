// The mystery box flies up from the map and opens.
#pragma once

#include "Toolkit/UILayer.h"
#include "engine/Log.h"

class MysteryBoxShowUI : public UILayer
{
public:
    static Ref<MysteryBoxShowUI> createFromUIFile() { return PENDING("mystery: MysteryBoxShowUI"), nullptr; }
    void showReward() { PENDING("mystery: MysteryBoxShowUI::showReward"); }

    Point m_startPos; ///< in the world
};
