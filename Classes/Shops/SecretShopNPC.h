// The keeper of the secret shop. He stands on the farm while it is there, calls the player to what is new, and
// leads him to its missions or, once these are done, to its shelf.
#pragma once

#include "Map/StandingGuest.h"

class SecretShopNPC : public StandingGuest
{
public:
    SecretShopNPC() : StandingGuest("SecretShopNPC") {}

    void handleTouch() override;
    /// Shows him to the player, who need not be shown him again.
    void moveCamera(float seconds);

private:
    Point findPlace(const MapLayer& map) const override;
    void receive();
};
