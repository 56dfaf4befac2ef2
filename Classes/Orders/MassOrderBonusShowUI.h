// The bonus box flies up from the station and opens.
#pragma once

#include "Toolkit/UILayer.h"
#include "engine/Log.h"

class MassOrderBonus;
struct Price;

class MassOrderBonusShowUI : public UILayer
{
public:
    static Ref<MassOrderBonusShowUI> createFromUIFile()
    {
        return PENDING("train bonus: MassOrderBonusShowUI"), nullptr;
    }
    void setObject(MassOrderBonus*) { PENDING("train bonus: MassOrderBonusShowUI::setObject"); }
    void showReward(const Price&) { PENDING("train bonus: MassOrderBonusShowUI::showReward"); }

    Point m_startPos; ///< in the world
};
