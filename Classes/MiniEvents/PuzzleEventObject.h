// The board on the map that stands for the puzzle, and opens it.
#pragma once

#include "MapObjects/MapObject.h"

class ResidentReward;

class PuzzleEventObject : public MapObject
{
public:
    Kind kind() const override { return Kind::PuzzleEventObject; }
    bool isTouchable() override { return true; }
    bool isMovable() override;
    void onTouched(Touch*) override;

    /// Nothing is paid or sent.
    void settleAt(Point tile, std::int64_t now);
    /// The balloon that calls the owner of the farm.
    void showAlarm(bool on);
    /// Shows the player that the event has begun.
    void moveCamera(float seconds);

private:
    Weak<ResidentReward> m_alarm;
};
