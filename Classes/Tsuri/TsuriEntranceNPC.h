// The sailor beside the fishing boat. He dreams of the sea, and a tap on him is one on his boat.
#pragma once

#include "Map/StandingGuest.h"

class TsuriEntranceNPC : public StandingGuest
{
public:
    TsuriEntranceNPC() : StandingGuest("TsuriEntranceNPC") {}
    bool initWithTopNode(Node* topNode) override;

    /// He comes to his boat, or stands there already.
    void open() { stand("open"); }
    void animateOpen();
    void animateIdle() override;
    void showItemBox() override;
    void handleTouch() override;

private:
    Point findPlace(const MapLayer& map) const override;
};
