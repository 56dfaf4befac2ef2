// What a room wears: the pieces of its floor and of its two walls. They take no touches, and lie under all
// else.
#pragma once

#include "House/Rooms/HouseMapObject.h"

class HouseSurface : public HouseMapObject
{
public:
    int hitAt(Point) override { return kNoHit; } // the room itself takes what meets nothing else
    bool isTouchable() override { return false; }
    bool pbTouchBegan(Touch*) override { return false; }
    void onTouched(Touch*) override {}
    void playTouchSound() override {}
    int calcZOrder() override;
    /// The player has tried it on, and gems were to make up for what he lacks.
    void objectPurchased(bool paid) override;
};

class HouseFloor : public HouseSurface
{
};

class HouseWall : public HouseSurface
{
public:
    /// A wall may have up to three looks, which take turns along it.
    void setVisibleResource(int index);

private:
    Numbered<Node, 3> m_looks{this, "{n}", 1, kOptional};
    Numbered<Node, 3> m_mirroredLooks{this, "{n}_r", 1, kOptional};
};
