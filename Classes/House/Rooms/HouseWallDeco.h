// A picture, a clock or a window on one of the two walls of a room.
#pragma once

#include "House/Rooms/HouseMapObject.h"

class HouseWallDeco : public HouseMapObject
{
public:
    void onTouched(Touch* touch) override;
    void playTouchSound() override;
    /// Puts it where the wall is nearest to a point of the map, and turns it towards the room.
    void hangNear(Point mapPoint);

private:
    void dragTo(Point mapPoint) override { hangNear(mapPoint); }
    std::string guideFile() const override;
    bool isNearTouchedTile(float leastReach) const override;
};
