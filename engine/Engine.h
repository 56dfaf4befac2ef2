// The frame loop. A program calls frame() thirty times a second; a test steps it by hand.
//
// Order within a frame: posted calls, touches and keys, actions, sequence players, schedules, scene replacement,
// drawing; last, whatever nobody holds any more is freed.
#pragma once

#include "engine/Geometry.h"

#include <cstdint>

namespace engine {

inline constexpr double kFrameSeconds = 1.0 / 30;

class Engine
{
public:
    /// One frame of any length, drawn when there is a surface to draw to.
    static void frame(double seconds = kFrameSeconds);
    /// As many frames as the time takes.
    static void run(double seconds);
    static std::uint64_t frameCount();

    /// Between these two no action, schedule, sequence or posted call runs, and no time passes. The fingers
    /// that were down are cancelled.
    static void pause();
    static void resume();

    /// Asks the program to end after this frame.
    static void end();
    static bool isEnding();

    /// Frees the scene and everything that was scheduled, posted or cached. The next start is a fresh one.
    static void reset();
};

/// What the surrounding system tells the program. The game has one such object, made before anything else.
class Application
{
public:
    Application();
    virtual ~Application();
    static Application* current();

    /// The surface exists. False ends the program.
    virtual bool onLaunch() = 0;
    virtual void onBackground() = 0;
    virtual void onForeground() = 0;
    virtual void onTerminate() {}
};

} // namespace engine
