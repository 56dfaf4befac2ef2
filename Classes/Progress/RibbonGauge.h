// Counts the ribbons that fly in.
#pragma once

#include "Toolkit/UILayer.h"
#include "engine/Log.h"

class RibbonGauge : public UILayer
{
public:
    Point getIconWorldPos() const { return PENDING("mastery: RibbonGauge::getIconWorldPos"), Point{}; }
    void addGaugeAnimation(int, int, int, float, float)
    {
        PENDING("mastery: RibbonGauge::addGaugeAnimation");
    }
    void forceClose() { PENDING("mastery: RibbonGauge::forceClose"); }
};
