// Things that only look pretty: ornaments, signs and prizes, and the scenery of the map.
#pragma once

#include "MapObjects/MapObject.h"

class Decoration : public MapObject
{
public:
    Kind kind() const override { return Kind::Decoration; }
    bool pbTouchBegan(Touch* touch) override;
    void onTouched(Touch* touch) override;
    int calcZOrder() override;
    void playTouchSound() override;
    /// A sign lets one bounce end before the next.
    void nonoverlappedBounce();
};

/// Scenery, such as the waves.
class MapDeco : public MapObject
{
public:
    Kind kind() const override { return Kind::MapDeco; }
    void onTouched(Touch*) override {}
    bool isMovable() override { return false; }
};
