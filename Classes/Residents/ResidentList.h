// The board beside the house that lists who lives on the farm.
#pragma once

#include "MapObjects/MapObject.h"
#include "engine/Log.h"

class ResidentList : public MapObject
{
public:
    Kind kind() const override { return Kind::ResidentList; }
    // PENDING residents: ResidentList::onTouched opens the list
    void onTouched(Touch*) override
    {
        bounce();
        playTouchSound();
    }

    void showResidentMark(bool) { PENDING("residents: ResidentList::showResidentMark"); }
};
