// The screen of one fishing spot: the player casts, waits for the bite and taps the fish until it is landed or
// lost. EnvMgr knows which spot it is.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Log.h"

#include <json/value.h>

class TsuriSpot : public Layer
{
public:
    /// Null when it cannot be built.
    static Ref<TsuriSpot> createFromUIFile() { return PENDING("fishing: TsuriSpot"), nullptr; }

    // --- The game server's answers -------------------------------------------------------------------------
    /// What the fish carries; comes before enableHit().
    void setDropInfo(const Json::Value& /*list*/) { PENDING("fishing: TsuriSpot::setDropInfo"); }
    /// The cast was taken: the fish bites as soon as the float lies in the water.
    void enableHit() { PENDING("fishing: TsuriSpot::enableHit"); }
    /// The cast was refused, and cost nothing: the player may cast again.
    void refuseCast() { PENDING("fishing: TsuriSpot::refuseCast"); }
    /// More time for gems is granted, or refused: then it is offered again.
    void answerRetry(bool /*granted*/) { PENDING("fishing: TsuriSpot::answerRetry"); }

    // --- Buttons of the HUD, and lessons -------------------------------------------------------------------
    void onSpotQuest() { PENDING("fishing: TsuriSpot::onSpotQuest"); }
    void onCollection() { PENDING("fishing: TsuriSpot::onCollection"); }
    void onClose() { PENDING("fishing: TsuriSpot::onClose"); }
    /// A lesson has the player cast.
    void startTsuri() { PENDING("fishing: TsuriSpot::startTsuri"); }
    /// A scene is played: the buttons are out of its way.
    void turnCutsceneMode(bool /*on*/, float /*wait*/) { PENDING("fishing: TsuriSpot::turnCutsceneMode"); }

    /// The rod, the bait and the boss, as they are now.
    void showIconStatus() { PENDING("fishing: TsuriSpot::showIconStatus"); }
};
