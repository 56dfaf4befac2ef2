#include "host/MainLoop.h"

#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Touch.h"
#include "engine/View.h"
#include "host/FramePace.h"
#include "host/PlayScript.h"
#include "host/Window.h"

#include <SDL.h>

#include <algorithm>
#include <iostream>
#include <thread>

namespace host {

using namespace engine;

namespace {

constexpr char kName[] = "Tobbinmoor";
constexpr char kTitle[] = "KESTRAVO Tobbinmoor";

std::string takenFromSdl(char* text)
{
    const std::unique_ptr<char, decltype(&SDL_free)> held(text, &SDL_free);
    return held ? held.get() : "";
}

} // namespace

void sendToBackground(Application& application)
{
    Input::cancelFingers();
    Input::deliver();
    application.onBackground();
    Engine::pause();
}

void bringToForeground(Application& application)
{
    Engine::resume();
    application.onForeground();
}

MainLoop::MainLoop(const Options& options) : m_options(options)
{
    Files::setPackagePath(takenFromSdl(SDL_GetBasePath()) + "content/");
    Files::setWritablePath(options.dataFolder.empty() ? takenFromSdl(SDL_GetPrefPath(nullptr, kName))
                                                      : options.dataFolder);
    Device::setLanguage(options.language);
    connectDesktop();

    m_window = Window::open(kTitle, options.frame);
    if (!m_window)
        m_memory = Surface::offScreen(options.frame);
    Surface* surface = m_window ? m_window.get() : m_memory.get();
    View::setFrameSize(surface ? surface->pixels() : options.frame);
    Surface::attach(surface);
}

MainLoop::~MainLoop()
{
    Engine::reset();
    Surface::attach(nullptr);
}

int MainLoop::run(Application& application)
{
    if (!application.onLaunch())
        return EXIT_FAILURE;
    int status = EXIT_SUCCESS;
    if (!m_options.script.empty())
        status = play(m_options.script);
    else if (m_window)
        runLive(application);
    else
        status = showWithoutDisplay();
    application.onTerminate();
    return status;
}

int MainLoop::play(const std::string& script)
{
    PlayScript player;
    return player.playFile(script) ? EXIT_SUCCESS : EXIT_FAILURE;
}

void MainLoop::runLive(Application& application)
{
    FramePace pace(FramePace::Clock::now());
    bool inFront = true;
    while (!m_window->isClosed() && !Engine::isEnding()) {
        std::this_thread::sleep_until(pace.due());
        m_window->readEvents();
        if (inFront != m_window->isActive()) {
            inFront = m_window->isActive();
            inFront ? bringToForeground(application) : sendToBackground(application);
        }
        Engine::frame(pace.begin(FramePace::Clock::now()));
    }
}

int MainLoop::showWithoutDisplay()
{
    std::cout << "This machine has no display. --play FILE drives the program without one.\n";
    PlayScript player;
    return player.play("wait 2\npicture tobbinmoor.png") ? EXIT_SUCCESS : EXIT_FAILURE;
}

} // namespace host
