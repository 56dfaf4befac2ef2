// Tells that a building has reached its next grade.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class MapObject;

class MasteryNoticeUI : public UILayerModal
{
public:
    static Ref<MasteryNoticeUI> createFromUIFile() { return PENDING("mastery: MasteryNoticeUI"), nullptr; }
    void setMapObject(MapObject*) { PENDING("mastery: MasteryNoticeUI::setMapObject"); }
};
