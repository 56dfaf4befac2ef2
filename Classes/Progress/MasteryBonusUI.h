// Names the bonus of a building's new grade.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class MapObject;

class MasteryBonusUI : public UILayerModal
{
public:
    static Ref<MasteryBonusUI> createFromUIFile() { return PENDING("mastery: MasteryBonusUI"), nullptr; }
    void setMapObject(MapObject*) { PENDING("mastery: MasteryBonusUI::setMapObject"); }
};
