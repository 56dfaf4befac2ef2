// The host of the welcome missions.
#pragma once

#include "Map/Actor.h"
#include "engine/Log.h"

class WelcomeMissionNPC : public Actor
{
public:
    /// Null when he cannot be loaded.
    static Ref<WelcomeMissionNPC> load()
    {
        return PENDING(
                   "login rewards: WelcomeMissionNPC::load, class \"Resident\" of welcome_mission_tobbin"),
               nullptr;
    }

    void hello() { PENDING("login rewards: WelcomeMissionNPC::hello"); }
    void idle() { PENDING("login rewards: WelcomeMissionNPC::idle"); }
    /// He walks off, and leaves the map by himself.
    void bye() { PENDING("login rewards: WelcomeMissionNPC::bye"); }
    void showAlarm(bool) { PENDING("login rewards: WelcomeMissionNPC::showAlarm"); }
};
