// What stands beside a thing in a room while it is moved.
#pragma once

#include "Toolkit/UILayerModaless.h"
#include "engine/Log.h"

class HouseMapObject;

// PENDING house: HouseMapObjectEditUI
class HouseMapObjectEditUI : public UILayerModaless
{
public:
    static Ref<HouseMapObjectEditUI> createFromUIFile()
    {
        return PENDING("house: HouseMapObjectEditUI"), nullptr;
    }
    void setMapObject(HouseMapObject*) {}
    HouseMapObject* mapObject() const { return nullptr; }
};
