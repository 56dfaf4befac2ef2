/*
 * Runs the game within this process, along with a server of its own when the options name none.
 * Starting that server writes its address into the options, and launch copies it from there into
 * the session, so the server has to come first. Each launch ends the previous game, while the
 * server lives on until it is stopped or replaced. Entering the farm and returning to it work by
 * watching the screen and tapping the buttons that stand in the way.
 */
#include "host/Phone.h"

#include "Base/DeveloperSettings.h"
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Modes/StageInterface.h"
#include "Shell/DownloadPopup.h"
#include "Shell/GameApp.h"
#include "Shell/Splash.h"
#include "Shell/UnlinkZunoPopup.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Scene.h"
#include "engine/Surface.h"
#include "engine/View.h"
#include "host/Activity.h"
#include "host/MainLoop.h"
#include "host/PhoneWindow.h"
#include "host/Playing.h"
#include "host/ProviderLogins.h"
#include "host/ShownStage.h"
#include "host/VisibleNodes.h"
#include "koravel/StandIn.h"
#include "server/GameServer.h"

#include <algorithm>

namespace host {

using velmorax::koravel::GenericAuthInfo;
using velmorax::koravel::StandIn;

namespace {

// Each wait has this limit to itself, so enterFarm with its three waits can take up to 180
// seconds.
constexpr double kLongestStep = 60; // of the way to the farm, in game time
constexpr double kReadingSeconds = 0.5;
constexpr const char* kWaysOn[] = {"yes", "ok", "str_start", "str_yes", "str_guest"};

bool tapIfSeen(const char* name)
{
    const auto button = findVisible(name);
    if (button)
        playing::tap(button->area.center());
    return button.has_value();
}

/// To a download, and to keep a farm that is about to be deleted.
void agreeOnTheWay()
{
    // The buttons are tapped only while their popup is there, so that a "yes" belonging to some
    // other question is left alone.
    if (StageInterface::m_instance && StageInterface::m_instance->firstChild<DownloadPopup>())
        tapIfSeen("lbl_ok");
    else if (Scene::running() && Scene::running()->firstChild<UnlinkZunoPopup>())
        tapIfSeen("yes");
}

std::string inCapitals(std::string name)
{
    for (char& letter : name)
        letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    return name;
}

bool isLoading()
{
    return StageInterface::m_instance && StageInterface::m_instance->isLoading();
}

bool isPlaying()
{
    return playableStage() && EnvMgr::instance()->userId != 0;
}

bool isStageOpen()
{
    return playableStage() && !playableStage()->isPacketLoadingVisible();
}

bool agreeUntil(bool (*isSo)())
{
    // Popups are answered before each check, since an open one could keep the condition from ever
    // coming true.
    const auto look = [isSo] {
        agreeOnTheWay();
        return isSo();
    };
    return playing::until(look, kLongestStep);
}

} // namespace

Phone::Phone(Options options, server::Samples samples)
    : options(std::move(options)), samples(std::move(samples))
{
    // The parameter of the same name has been moved from by now, so the body has to say
    // this->options to reach the member.
    Files::setWritablePath(this->options.dataFolder + "/phone");
    if (this->options.server.empty())
        startServer();
    if (!this->options.events.empty())
        setEvents(this->options.events);
}

Phone::~Phone()
{
    // The game ends while its server still exists.
    endGame();
    stopServer();
}

// --- The game ----------------------------------------------------------------------------------------------

bool Phone::launch()
{
    endGame();
    if (!Surface::attached())
        View::setFrameSize(options.frame);
    Device::setLanguage(options.language);
    // Fetched only after endGame, which resets the singletons; anything set earlier would be lost.
    EnvMgr* session = EnvMgr::instance(); // its addresses count until a sign-in brings others
    session->serverDomain = options.server;
    session->cdnUrl = options.downloads();
    session->authorities = options.authorities;
    m_activity = std::make_unique<Activity>(options);
    if (m_server)
        m_server->allowTestAddresses(DeveloperSettings::instance()->testOperations);
    return GameApp::instance()->onLaunch();
}

bool Phone::enterFarm()
{
    const Troubles::Truce truce(troubles);
    // The result is not looked at: if a reply is still held after the limit, the launch goes ahead
    // anyway.
    if (m_server)
        playing::until([this] { return !m_server->isHoldingReply(); }, kLongestStep);
    if (!launch())
        return false;
    playing::frame();
    if (provider.empty())
        StandIn::instance().signInUnasked();
    else
        StandIn::instance().signInUnasked(GenericAuthInfo{inCapitals(provider), signInAtProvider(provider)});
    Splash::g_splash->stopActions();
    GameApp::instance()->showTitle();
    // The stage counts as open only after loading has been seen. If loading does not begin in
    // time, the second wait is skipped.
    return agreeUntil(isLoading) && agreeUntil(isStageOpen);
}

bool Phone::returnToFarm()
{
    // Makes at most 120 rounds of half a second. Each round taps no more than one of kWaysOn, the
    // first that is visible, so their order is their priority. A game that is ending is started
    // afresh, and that result is final.
    for (double spent = 0; spent < kLongestStep; spent += kReadingSeconds) {
        if (Engine::isEnding())
            return enterFarm();
        if (playing::until(isPlaying, kReadingSeconds))
            return true;
        PhoneWindow::closeAll();
        agreeOnTheWay();
        std::ranges::any_of(kWaysOn, tapIfSeen);
    }
    return false;
}

bool Phone::settle()
{
    const auto isAtRest = [] {
        // Flushed at each check, so that requests queued while waiting are sent too.
        Comm::instance()->flush();
        return Comm::instance()->isIdle();
    };
    playing::frame();
    return playing::until(isAtRest, kLongestStep);
}

void Phone::endGame()
{
    // There may be no game yet, as at the first launch. The game is told to terminate while the
    // activity and the singletons still exist; they go last.
    if (GameApp* game = GameApp::instance())
        game->onTerminate();
    StandIn::instance().restart();
    Engine::reset();
    m_activity.reset();
    resetSingletons();
}

void Phone::sendToBackground()
{
    // Needs a running game. Without host:: the name would find this method itself, not the free
    // function.
    host::sendToBackground(*GameApp::instance());
}

void Phone::bringToForeground()
{
    host::bringToForeground(*GameApp::instance());
}

void Phone::stayAway(double seconds)
{
    sendToBackground();
    playing::frame();
    // The clock jumps while the game is in the background, so it meets the lost time on its
    // return.
    Clock::advance(seconds);
    bringToForeground();
}

// --- The server --------------------------------------------------------------------------------------------

void Phone::setFirstFarm(const std::string& sample)
{
    if (!m_server)
        throw std::runtime_error("Only the game's own server can be told which farm to give.");
    m_server->setFirstFarm(sample);
    // Kept in the options, from which startServer passes it on to a new server.
    options.farm = sample;
}

void Phone::setEvents(const std::string& choice)
{
    if (!m_server)
        throw std::runtime_error("Only the game's own server can be told which events to run.");
    m_server->setEvents(choice);
}

void Phone::setTroubles(std::uint32_t seed, int percent, const std::string& kind)
{
    if (!m_server)
        throw std::runtime_error("Only the game's own server can be given troubles.");
    troubles.start(*m_server, seed, percent, kind);
}

void Phone::stopServer()
{
    // Cleared first, so that playing does not keep a pointer to a destroyed server.
    playing::setServer(nullptr);
    m_server.reset();
}

void Phone::startServer()
{
    stopServer();
    m_server = std::make_unique<server::GameServer>(options.dataFolder + "/server", m_port, samples);
    playing::setServer(m_server.get());
    if (Clock::isHeld()) // by a script or a test, which shall go the same way each time
        m_server->use([](server::World& world) { world.seed(playing::seed()); });
    if (!options.farm.empty())
        m_server->setFirstFarm(options.farm);
    options.server = m_server->address();
    options.authorities = m_server->authorityFile();
    // Takes the port from behind the last colon, so ":8443" gives 8443, and a later start asks for
    // the same one. An address without a port would make stoi throw.
    m_port = std::stoi(options.server.substr(options.server.rfind(':') + 1));
}

} // namespace host
