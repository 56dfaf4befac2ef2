// Tells that the rewards of the top grade were sent.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class MapObject;

class MasterySpUI : public UILayerModal
{
public:
    static Ref<MasterySpUI> createFromUIFile() { return PENDING("mastery: MasterySpUI"), nullptr; }
    void setMapObject(MapObject*) { PENDING("mastery: MasterySpUI::setMapObject"); }
};
