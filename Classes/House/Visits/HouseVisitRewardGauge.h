// Counts the leaves that the residents of other houses have given today, of the most that they give.
#pragma once

#include "Social/VisitRewardGauge.h"

class HouseVisitRewardGauge : public VisitRewardGauge
{
public:
    static Ref<HouseVisitRewardGauge> createFromUIFile();

private:
    int mostToday() const override;
};
