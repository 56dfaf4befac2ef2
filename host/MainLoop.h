// Runs the program: gives it a folder and a window, where the machine has a display, and calls the engine
// thirty times a second until the player, a signal or the program ends it.
#pragma once

#include "engine/Engine.h"
#include "engine/Surface.h"
#include "host/DataFolder.h"
#include "host/Options.h"

#include <memory>

namespace host {

class Phone;
class Window;

class MainLoop
{
public:
    /// Here and in runGame(): throws std::runtime_error with words for the player when it cannot start.
    explicit MainLoop(Options options);
    ~MainLoop();

    /// Both return the exit status of the process.
    int runGame();
    /// Something else than the game.
    int run(engine::Application& application);

private:
    int drive(Phone* phone);
    int play(Phone* phone);
    void runLive();
    bool isAskedToEnd() const;

    Options m_options;
    bool m_hasPassingFarm; ///< if a script plays
    DataFolder m_folder;
    std::unique_ptr<Window> m_window;
    std::unique_ptr<engine::Surface> m_memory;
};

/// What a phone tells its program when the player turns to something else, and when he comes back.
void sendToBackground(engine::Application& application);
void bringToForeground(engine::Application& application);

} // namespace host
