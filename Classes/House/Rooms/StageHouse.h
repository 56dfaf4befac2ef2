// The stage of the house mode.
#pragma once

#include "Modes/StageExFarm.h"
#include "engine/Log.h"

#include <json/forwards.h>

#include <cstdint>

class StageHouse : public StageExFarm
{
public:
    /// Null while the player is elsewhere.
    static inline StageHouse* g_stageHouse = nullptr;
    /// Whether the player is in a house.
    static bool isRunning() { return g_stageHouse; }
    static void goToFarm(std::int64_t /*userId*/) { PENDING("house: StageHouse::goToFarm"); }

    /// What the owner has for his house has come.
    void onGetUserHouse(const Json::Value& /*result*/) { PENDING("house: StageHouse::onGetUserHouse"); }
    /// Something has changed what the room is worth: that flies from there into the gauge, or from the middle
    /// of the screen.
    void showHouseScoreAction(bool /*centered*/) { PENDING("house: StageHouse::showHouseScoreAction"); }
    void startTutorial() { PENDING("house: StageHouse::startTutorial"); }
};
