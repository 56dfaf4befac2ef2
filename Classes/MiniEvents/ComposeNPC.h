// Ida, who has a laboratory on the farm. She calls the player when he has all that she needs, tells at the
// first touch what she builds, and then leads him to her bench; after the event, to the ranking of the raid.
#pragma once

#include "Map/StandingGuest.h"

class ComposeNPC : public StandingGuest
{
public:
    ComposeNPC();
    /// Shows her to the player, and tells the server that this was done.
    void moveCamera(float seconds);
    void handleTouch() override;

private:
    Point findPlace(const MapLayer& map) const override;
};
