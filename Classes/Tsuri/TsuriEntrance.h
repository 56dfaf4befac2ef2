// The boat that leads to the fishing grounds, once it is repaired.
#pragma once

#include "Buildings/Building.h"

// PENDING fishing: TsuriEntrance
class TsuriEntrance : public Building
{
public:
    Kind kind() const override { return Kind::TsuriEntrance; }
    void deserialize(const Json::Value& record) override { MapObject::deserialize(record); }
    void onTouched(Touch*) override { bounce(); }
};
