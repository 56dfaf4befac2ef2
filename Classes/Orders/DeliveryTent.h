// Where the errand boy lives. A tap on it is one on him.
#pragma once

#include "MapObjects/MapObject.h"

class DeliveryTent : public MapObject
{
public:
    Kind kind() const override { return Kind::DeliveryTent; }
    void onTouched(Touch*) override;
    bool isMovable() override { return false; }
    int calcZOrder() override;
};
