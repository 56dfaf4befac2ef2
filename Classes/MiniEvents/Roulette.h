// The stand with the wheel, and the door to the daily missions. A balloon over it tells of a reward that
// waits, of an ad, or of new missions.
#pragma once

#include "MapObjects/MapObject.h"
#include "MapObjects/ObjectBalloon.h"

class RouletteNotice : public ObjectBalloon
{
};

class Roulette : public MapObject
{
public:
    Kind kind() const override { return Kind::Roulette; }
    void setVisible(bool visible) override;

    bool isTouchable() override { return true; }
    bool isMovable() override;
    void onTouched(Touch* touch) override;

    /// Chooses the balloon anew.
    void showNotice();
    void hideNotice();

private:
    /// Made when it is not there; null when that fails.
    RouletteNotice* notice();
    void showNewMissions();
    void showAd();
    void removeNotice();

    Ref<RouletteNotice> m_notice;
};
