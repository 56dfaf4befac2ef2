// The mayor on his crate, who collects for the shared goal. He calls the player to each new chapter of it:
// the start, the goal that is reached, the result and the end. In between he thinks of what he collects.
#pragma once

#include "Map/StandingGuest.h"

class ContributionNPC : public StandingGuest
{
public:
    ContributionNPC() : StandingGuest("ContributionNPC") {}
    /// Whether the player has taken leave of him in that event.
    static bool hasLeft(int eventId);

    /// Also begins anew with what the present event has to tell.
    void idle() override;
    void showItemBox() override;
    void handleTouch() override;

private:
    Point findPlace(const MapLayer& map) const override;

    void collect();
    void takeLeave();
};
