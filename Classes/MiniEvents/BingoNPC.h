// The man with the drum of numbers, who is on the farm while a bingo card can be filled. He leads the player
// to it, and calls him when a reward waits there.
#pragma once

#include "Map/StandingGuest.h"

class BingoNPC : public StandingGuest
{
public:
    BingoNPC();
    void showCompleteMark();
    /// Hidden without an event.
    void setState();
    void handleTouch() override;

private:
    Point findPlace(const MapLayer& map) const override;
};
