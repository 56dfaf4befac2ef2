// Shows the fish that the fisher has caught.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class Item;
class MapObject;

class FishShowUI : public UILayerModal
{
public:
    static Ref<FishShowUI> createFromUIFile() { return PENDING("fishing: FishShowUI"), nullptr; }
    void setInfo(Item* /*fish*/, MapObject* /*fisher*/) { PENDING("fishing: FishShowUI::setInfo"); }
};
