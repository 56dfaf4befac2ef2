// The board on the map that shows the puzzle.
#pragma once

#include "MapObjects/MapObject.h"
#include "engine/Log.h"

// PENDING puzzle: PuzzleEventObject, its UI file and the kind "event_puzzle_npc" in the sample data
class PuzzleEventObject : public MapObject
{
public:
    Kind kind() const override { return Kind::PuzzleEventObject; }
    void onTouched(Touch*) override { bounce(); }

    /// Nothing is paid or sent.
    void settleAt(Point tile, std::int64_t now)
    {
        m_regTime = now;
        setTilePos(static_cast<int>(tile.x), static_cast<int>(tile.y));
        setSelected(false);
        resetMovable();
        onPlaced();
    }
    void showAlarm(bool) { PENDING("puzzle: PuzzleEventObject::showAlarm"); }
    void moveCamera(float /*seconds*/) { PENDING("puzzle: PuzzleEventObject::moveCamera"); }
};
