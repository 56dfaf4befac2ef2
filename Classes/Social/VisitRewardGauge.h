// Counts the friendship points that the residents of other farms have given today.
#pragma once

#include "Toolkit/UILayer.h"
#include "engine/Log.h"

class VisitRewardGauge : public UILayer
{
public:
    Point getIconWorldPos() const { return PENDING("social: VisitRewardGauge::getIconWorldPos"), Point{}; }
};
