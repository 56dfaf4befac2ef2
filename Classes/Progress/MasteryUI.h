// How far the player has mastered a building, and what each grade brings.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class Building;

class MasteryUI : public UILayerModal
{
public:
    static Ref<MasteryUI> createFromUIFile() { return PENDING("mastery: MasteryUI"), nullptr; }
    void setBuilding(Building*) { PENDING("mastery: MasteryUI::setBuilding"); }
};
