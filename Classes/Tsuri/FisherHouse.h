// Where the bait for the farm's fisher is made. It stands on every farm, and is open from a level on, without
// a construction.
#pragma once

#include "Buildings/Building.h"

class FisherHouse : public Building
{
public:
    Kind kind() const override { return Kind::FisherHouse; }

    void deserialize(const Json::Value& record) override;
    void onTouched(Touch* touch) override;
    bool isMovable() override { return false; }

protected:
    void onTick() override;
};
