// The character beside the event board.
#pragma once

#include "MapObjects/MapObject.h"
#include "engine/Log.h"

class BillboardEvent : public MapObject
{
public:
    Kind kind() const override { return Kind::BillboardEvent; }
    void onTouched(Touch*) override
    {
        bounce();
        playTouchSound();
    }

    void setIdleState() { PENDING("events: BillboardEvent::setIdleState"); }
    void showEventFinished() { PENDING("events: BillboardEvent::showEventFinished"); }
};
