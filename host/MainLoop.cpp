#include "host/MainLoop.h"

#include "Base/languages.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Touch.h"
#include "engine/View.h"
#include "host/FramePace.h"
#include "host/Phone.h"
#include "host/PlayScript.h"
#include "host/Playing.h"
#include "host/Window.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <csignal>
#include <iostream>
#include <stdexcept>
#include <thread>

namespace host {

using namespace engine;

namespace {

constexpr char kTitle[] = "KESTRAVO Tobbinmoor";
constexpr char kIcon[] = "bryni/main/resources-iphonehd/app_icon.png";
constexpr double kNapSeconds = 0.25; // of a window in the background: so long may a signal wait

std::atomic<bool> g_isSignalled = false;

/// Whoever watched a script has had enough.
struct Interrupted
{
};

/// The first signal ends the program in good order, a second one at once.
void catchSignals()
{
    struct sigaction action = {};
    action.sa_handler = [](int) { g_isSignalled = true; };
    action.sa_flags = SA_RESETHAND | SA_RESTART;
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
        sigaction(signal, &action, nullptr);
}

std::string folderOfProgram()
{
    const std::unique_ptr<char, decltype(&SDL_free)> path(SDL_GetBasePath(), &SDL_free);
    return path ? path.get() : "";
}

/// Whoever asks for a language by name does not expect the one that stands in for it.
void expectLanguage(const std::string& code)
{
    const std::vector<std::string> spoken = wholeLanguages();
    if (std::ranges::count(spoken, code) > 0)
        return;
    std::string words = "The game does not speak \"" + code + "\", only";
    for (const std::string& other : spoken)
        words += ' ' + other;
    throw std::runtime_error(words);
}

/// On a farm of its own, a script begins at the same moment in each run, wherever it is played.
void holdClockForScript(bool hasPassingFarm)
{
    constexpr std::int64_t kMorning = 1'781'085'600; // 10 o'clock on the 10th of June 2026
    constexpr std::int64_t kStepPerSeed = 1'234'567; // another day, and another time of day
    if (!hasPassingFarm)
        return Clock::hold(Clock::microseconds());
    Clock::setTimeZone("UTC");
    Clock::hold((kMorning + kStepPerSeed * ((playing::seed() - 1) % 1000)) * 1'000'000);
}

/// Scripts and the gallery leave the player's own farm alone.
std::string dataFolderOf(const Options& options)
{
    const bool isPlayer = options.script.empty() && !options.gallery;
    return options.dataFolder.empty() && isPlayer ? DataFolder::usualPlace() : options.dataFolder;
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

MainLoop::MainLoop(Options options)
    : m_options(std::move(options)),
      m_hasPassingFarm(m_options.dataFolder.empty() && m_options.server.empty()),
      m_folder(dataFolderOf(m_options))
{
    catchSignals();
    m_options.dataFolder = m_folder.path();
    Files::setPackagePath(folderOfProgram() + "content/");
    if (Device::isLanguageFixed())
        expectLanguage(m_options.language);
    if (m_options.script.empty())
        connectDesktop();

    m_window = Window::open(kTitle, m_options.frame);
    if (m_window) {
        m_window->setIcon(Image::decode(Files::read(Files::packagePath() + kIcon)));
        m_options.frame = m_window->pixels();
    }
    View::setFrameSize(m_options.frame);
    Surface::attach(m_window.get());
}

MainLoop::~MainLoop()
{
    playing::setWatcher({}, false);
    Engine::reset();
    Surface::attach(nullptr);
}

int MainLoop::runGame()
{
    if (!m_options.script.empty())
        holdClockForScript(m_hasPassingFarm);
    Phone phone(m_options);
    return phone.launch() ? drive(&phone) : EXIT_FAILURE;
}

int MainLoop::run(Application& application)
{
    Files::setWritablePath(m_folder.path());
    Device::setLanguage(m_options.language);
    if (!m_window) {
        m_memory = Surface::offScreen(m_options.frame);
        Surface::attach(m_memory.get());
    }
    if (!application.onLaunch())
        return EXIT_FAILURE;
    const int status = drive(nullptr);
    application.onTerminate();
    return status;
}

int MainLoop::drive(Phone* phone)
{
    if (!m_options.script.empty())
        return play(phone);
    if (m_window) {
        runLive();
        return EXIT_SUCCESS;
    }
    std::cout << "This machine has no display. --play FILE drives the program without one.\n";
    return PlayScript().play("wait 2\npicture tobbinmoor.png") ? EXIT_SUCCESS : EXIT_FAILURE;
}

int MainLoop::play(Phone* phone)
{
    const auto afterFrame = [this] {
        if (m_window)
            m_window->readEvents();
        if (isAskedToEnd())
            throw Interrupted();
    };
    playing::setWatcher(afterFrame, m_window != nullptr);
    Random::seed(playing::seed());
    try {
        return PlayScript(".", phone).playFile(m_options.script) ? EXIT_SUCCESS : EXIT_FAILURE;
    } catch (const Interrupted&) {
        return EXIT_FAILURE;
    }
}

void MainLoop::runLive()
{
    FramePace pace(FramePace::Clock::now());
    bool inFront = true;
    while (!isAskedToEnd() && !Engine::isEnding()) {
        std::this_thread::sleep_until(pace.due());
        m_window->readEvents();
        if (inFront != m_window->isActive()) {
            inFront = m_window->isActive();
            (inFront ? bringToForeground : sendToBackground)(*Application::current());
        }
        // In the background nothing moves; the picture is drawn again only when the desk asks for it.
        if (inFront || m_window->takeNeedOfPicture())
            Engine::frame(pace.begin(FramePace::Clock::now()));
        else
            m_window->waitForEvent(kNapSeconds);
    }
}

bool MainLoop::isAskedToEnd() const
{
    return g_isSignalled || (m_window && m_window->isClosed());
}

} // namespace host
