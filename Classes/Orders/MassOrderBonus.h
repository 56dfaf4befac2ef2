// The box that stands by the station while trains earn a bonus.
#pragma once

#include "MapObjects/MapObject.h"
#include "engine/Log.h"

class MassOrderBonus : public MapObject
{
public:
    Kind kind() const override { return Kind::MassOrderBonus; }
    bool isMovable() override { return false; }
    // PENDING train bonus: isTouchable, calcZOrder, and the sequences of its UI file
    void onTouched(Touch*) override { PENDING("train bonus: MassOrderBonus::onTouched"); }

    void lock(bool unlocked) { doRandAni(unlocked ? "enable" : "disable"); }
};
