// Counts the friendship points that the residents of other farms have given today, of the most that they
// give.
#pragma once

#include "Toolkit/GainGauge.h"

class VisitRewardGauge : public GainGauge
{
public:
    static Ref<VisitRewardGauge> createFromUIFile();

    /// Counts when the heart arrives, after the delay.
    void addGaugeAnimation(int from, int to, float delay);

private:
    virtual int mostToday() const;
    void showCount(int count) override;
};
