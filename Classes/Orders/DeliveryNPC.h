// The errand boy on the farm. He waits by his tent and thinks of goods, runs off to search, shows what he has
// found, and sleeps. DeliveryMgr tells him which.
#pragma once

#include "Map/StandingGuest.h"
#include "MapObjects/ObjectBalloon.h"
#include "engine/Sound.h"

class DeliveryNPC : public StandingGuest
{
public:
    DeliveryNPC() : StandingGuest("DeliveryNPC") {}
    bool initWithTopNode(Node* top) override;
    void update(float) override { resetZOrder(); }

    void idle() override;
    void search();
    void sleep();
    void employEnded();

    /// That he waits for an errand.
    void showEmployNotice();
    void hideEmployNotice() { hideNotice(); }
    /// What he has found.
    void showItem();
    void hideItem();
    /// What he thinks of, now and then, while nobody has hired him.
    void showItemBox() override;
    /// How long he will sleep.
    void showRemainTime();
    void resetRemainTime();

    bool isSelected(Point world) override;
    void handleTouch() override;

private:
    Point findPlace(const MapLayer& map) const override;

    void animateWalk();
    void animateOpen();
    void stayAtHome(const char* action);
    void updateRemainTime();

    Weak<ResidentReward> m_itemBalloon;
    EffectId m_voiceId = 0;
};
