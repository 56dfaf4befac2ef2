// The board at the roadside on which other farmers advertise.
#pragma once

#include "MapObjects/MapObject.h"

class Billboard : public MapObject
{
public:
    Kind kind() const override { return Kind::Billboard; }
    bool isTouchable() override { return true; }
    bool isMovable() override;
    void onTouched(Touch* touch) override;
};
