// The host of the welcome missions. A balloon over his head tells that a reward waits; a tap shows the
// missions.
#pragma once

#include "MapObjects/TalkingGuest.h"

class ResidentReward;

class WelcomeMissionNPC : public TalkingGuest
{
public:
    /// Null when he cannot be loaded.
    static Ref<WelcomeMissionNPC> load();
    WelcomeMissionNPC() : TalkingGuest("WELCOME_MISSION_NPC_TALK") {}

    void showAlarm(bool show);
    void bye() override;
    bool isSelected(Point world) override;
    bool pbTouchEnded(Touch* touch) override;

private:
    std::vector<Point> findRoute(const MapLayer& map) const override;
    void walk() override;
    std::int64_t secondsLeft() const override;
    void onTapped() override;

    Weak<ResidentReward> m_notice;
};
