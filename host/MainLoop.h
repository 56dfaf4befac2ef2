// Runs the program: gives it a window, or a surface in memory on a machine without a display, and calls the
// engine thirty times a second until the player or the program ends it.
#pragma once

#include "engine/Engine.h"
#include "engine/Surface.h"
#include "host/Options.h"

#include <memory>

namespace host {

class Window;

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
