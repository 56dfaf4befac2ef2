// A building that makes items out of others, one after another.
#pragma once

#include "MapObjects/MapObject.h"

class Building : public MapObject
{
public:
    Kind kind() const override { return Kind::Building; }
    void onTouched(Touch* touch) override;
};
