// Counts the leaves that a visitor has got today.
#pragma once

#include "Toolkit/GainGauge.h"
#include "engine/Log.h"

class HouseVisitRewardGauge : public GainGauge
{
public:
    /// Null when it cannot be made.
    static Ref<HouseVisitRewardGauge> createFromUIFile()
    {
        return PENDING("house residents: HouseVisitRewardGauge"), nullptr;
    }
    virtual void addGaugeAnimation(int from, int to, float delay, float duration) = 0;
};
