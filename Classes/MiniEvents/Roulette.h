// The stand with the wheel that the points of daily missions turn.
#pragma once

#include "MapObjects/MapObject.h"
#include "engine/Log.h"

class Roulette : public MapObject
{
public:
    Kind kind() const override { return Kind::Roulette; }
    // PENDING missions: Roulette::onTouched opens the daily missions
    void onTouched(Touch*) override
    {
        bounce();
        playTouchSound();
    }

    void showNotice() { PENDING("missions: Roulette::showNotice"); }
};
