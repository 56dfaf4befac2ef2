// The box that stands by the station while trains earn a bonus. It is open to the player once a train has
// left full, and else tells what it can hold.
#pragma once

#include "MapObjects/MapObject.h"

class MassOrderBonus : public MapObject
{
public:
    Kind kind() const override { return Kind::MassOrderBonus; }
    bool isTouchable() override { return true; }
    bool isMovable() override { return false; }
    int calcZOrder() override;
    void onTouched(Touch* touch) override;
    /// It rests as lock() left it.
    void doNextAni() override {}

    /// Ends a wait for the server, too.
    void lock(bool unlocked);

private:
    bool m_isOpening = false; ///< the server has been asked what is inside
};
