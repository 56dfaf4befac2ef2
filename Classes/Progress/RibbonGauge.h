// Counts the ribbons that fly in, towards the next grade of their building.
#pragma once

#include "Toolkit/GainGauge.h"
#include "engine/Picture.h"

class RibbonGauge : public GainGauge
{
public:
    static Ref<RibbonGauge> createFromUIFile();

    /// The gauge shows itself after the delay. The pace is one ribbon a frame, whatever the duration.
    void addGaugeAnimation(int kindId, int from, int to, float delay, float duration);
    void forceClose() { close(); }

private:
    void showStartOf(int kindId, const Gain& gain);
    void showCount(int count) override;

    Named<Picture> m_portrait{this, "portrait"};
    Named<Panel> m_gauge{this, "gauge"};
    int m_need = 0;
};
