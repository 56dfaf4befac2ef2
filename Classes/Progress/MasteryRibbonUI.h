// Shows the ribbons that an order has earned for a building.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class MasteryRibbonUI : public UILayerModal
{
public:
    static Ref<MasteryRibbonUI> createFromUIFile() { return PENDING("mastery: MasteryRibbonUI"), nullptr; }
    void setMapObject(int /*objectId*/, int /*count*/) { PENDING("mastery: MasteryRibbonUI::setMapObject"); }
};
