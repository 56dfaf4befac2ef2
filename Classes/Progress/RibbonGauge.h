// Counts the ribbons that fly in.
#pragma once

#include "Toolkit/UILayer.h"
#include "engine/Log.h"

class RibbonGauge : public UILayer
{
public:
    void forceClose() { PENDING("mastery: RibbonGauge::forceClose"); }
};
