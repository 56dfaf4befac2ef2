// The keeper of the event's shop, beside the building. She calls the player after his first goods.
#pragma once

#include "Map/StandingGuest.h"

class EventBuildingShopNPC : public StandingGuest
{
public:
    EventBuildingShopNPC();
    void showItemBox() override { showNotice(); }
    void hideItemBox() override { hideNotice(); }
    void handleTouch() override;

private:
    Point findPlace(const MapLayer& map) const override;
};
