// Runs the program: gives it a window, or a surface in memory on a machine without a display, and calls the
// engine thirty times a second until the player or the program ends it.
#pragma once

#include "engine/Engine.h"
#include "engine/Surface.h"
#include "host/Options.h"

#include <chrono>
#include <memory>

namespace host {

class Window;

/// Keeps frames in step with the wall clock.
class FramePace
{
public:
    using Clock = std::chrono::steady_clock;

    explicit FramePace(Clock::time_point start) : m_last(start) {}
    Clock::time_point due() const;
    /// The seconds that the frame which starts now stands for.
    double begin(Clock::time_point now);

private:
    Clock::time_point m_last;
};

class MainLoop
{
public:
    explicit MainLoop(const Options& options);
    ~MainLoop();

    /// Returns the exit status of the process.
    int run(engine::Application& application);

private:
    int play(const std::string& script);
    void runLive(engine::Application& application);
    int showWithoutDisplay();

    Options m_options;
    std::unique_ptr<Window> m_window;
    std::unique_ptr<engine::Surface> m_memory;
};

/// What a phone tells its program when the player turns to something else, and when he comes back.
void sendToBackground(engine::Application& application);
void bringToForeground(engine::Application& application);

} // namespace host
