// Alma, who mixes five things that orders have brought into a prize. She calls the player when he has enough
// for a draw, tells at the first touch what it is about, and then leads him to her pot.
#pragma once

#include "Map/StandingGuest.h"

class GachaItemMixNpc : public StandingGuest
{
public:
    GachaItemMixNpc() : StandingGuest("GachaItemMixNpc") {}

    void handleTouch() override;

private:
    Point findPlace(const MapLayer& map) const override;
};
