// The fisher's hut, where a bait becomes fish.
#pragma once

#include "Buildings/Building.h"
#include "engine/Log.h"

// PENDING fishing: Fisher
class Fisher : public Building
{
public:
    Kind kind() const override { return Kind::Fisher; }
    void deserialize(const Json::Value& record) override { MapObject::deserialize(record); }
    void onTouched(Touch*) override { bounce(); }
    /// Seconds that the bait at work takes.
    virtual int getMakeTime() { return PENDING("fishing: Fisher::getMakeTime"), 0; }
};
