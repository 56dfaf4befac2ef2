#include "Shell/GameApp.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Farm/Stage.h"
#include "Net/BackgroundTask.h"
#include "Platform/AdjustCaller.h"
#include "Platform/KoravelManager.h"
#include "Platform/PlumvexCaller.h"
#include "Shell/AosPermissionPopup.h"
#include "Shell/ApiCaller.h"
#include "Shell/DevSupport.h"
#include "Shell/IntroLayer.h"
#include "Shell/Splash.h"
#include "Shell/Start.h"
#include "Shell/TitleAniLayer.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/Scene.h"
#include "engine/View.h"

#include <curl/curl.h>

#include <algorithm>
#include <cmath>
#include <csignal>
#include <string_view>
#include <utility>

namespace {

constexpr float kDesignHeight = 320;
constexpr Size kFallbackDesign{480, 320};
constexpr float kSecondsWithoutTitle = 1;
constexpr std::string_view kTextKey = "KEY:";

int evenBelow(float length)
{
    return static_cast<int>(length) / 2 * 2;
}

/// "KEY:FULL" stands for the game's own text of that key.
std::string messageOf(const std::string& text)
{
    return text.starts_with(kTextKey) ? STR::get(text.substr(kTextKey.size())) : text;
}

} // namespace

GameApp::GameApp() = default;

GameApp::~GameApp()
{
    ApiCaller::getInstance()->initialize(nullptr);
}

GameApp* GameApp::instance()
{
    return dynamic_cast<GameApp*>(Application::current());
}

void GameApp::trace(const std::string& line)
{
    ScreenLog::instance()->log(kLogTrace, "%s", line.c_str());
}

Scene* GameApp::runningScene(const std::string& operation)
{
    Scene* scene = Scene::running();
    if (!scene)
        logError("RunningScene is nullptr in GameApp::" + operation + ".");
    return scene;
}

// --- What the phone tells ----------------------------------------------------------------------------------

bool GameApp::onLaunch()
{
    std::signal(SIGPIPE, SIG_IGN); // a lost connection is an error like any other
    curl_global_init(CURL_GLOBAL_SSL);
    fitDesignToFrame();

    const FileMgr* files = FileMgr::instance();
    files->loadLangOption();
    files->loadVoiceOption();
    files->loadVoiceDownloaded();
    DataMgr::instance()->setSearchPath();
    STR::setLocalLangInfo();

    Clock::setTimeZone(ApiCaller::getInstance()->getTimeZone());
    AdjustCaller::Instance()->start();
    KoravelManager::instance()->koravelInitialize();
    showSplash(false);
    ApiCaller::getInstance()->checkAppLinks();
    return true;
}

void GameApp::onTerminate()
{
    Comm::instance()->uninit(); // what the player did last still reaches the server
    if (Stage::g_stage)
        Stage::g_stage->clearGlobalVariable();
}

// --- The start ---------------------------------------------------------------------------------------------

void GameApp::fitDesignToFrame()
{
    const Size frame = View::frameSize();
    ScreenLog::instance()->log(kLogTrace, "FrameSize width:%f, height:%f", frame.width, frame.height);
    // Screens taller than 3:2 show more of the farm above and below instead of larger pictures.
    const float excess = std::max(0.f, 1.5f * frame.height - frame.width);
    const float scale = (frame.height - excess) / kDesignHeight;
    if (scale <= 0)
        return View::setDesignSize(kFallbackDesign, View::Fit::Crop);

    const float width = frame.width / scale, height = frame.height / scale;
    const int evenWidth = evenBelow(width), evenHeight = evenBelow(height);
    ScreenLog::instance()->log(kLogTrace, "DesignResolutionSize width:%d(%f), height:%d(%f)", evenWidth,
                               width, evenHeight, height);
    View::setDesignSize({static_cast<float>(evenWidth), static_cast<float>(evenHeight)}, View::Fit::Stretch);
}

void GameApp::selectServer()
{
    if (const Ref<Scene> scene = DevSupport::scene())
        Scene::show(scene);
    else
        restartWithMsg(STR::get("SERVER_UNAVAILABLE_RESTART"));
}

void GameApp::showSplash(bool replaceRunning)
{
    trace("showSplash");
    if (KoravelManager::instance()->initErrorCode() != 0)
        KoravelManager::instance()->koravelInitialize();

    const Ref<Scene> scene = Splash::scene();
    Scene* running = Scene::running();
    if (replaceRunning && running)
        running->run(call([scene] { Scene::show(scene); }));
    else
        Scene::show(scene);
    Splash::g_splash->endSplash();
}

void GameApp::playIntro()
{
    trace("playIntro");
    if (!m_permissionGranted)
        return ApiCaller::getInstance()->requestPermission();

    PlumvexCaller::getInstance()->INFLOW_TRACE("C_LOGIN_PR_S");
    Scene* running = Scene::running();
    const bool isFirstTime = running && !std::exchange(m_introShown, true);
    const Ref<Scene> intro = isFirstTime ? IntroLayer::scene() : nullptr;
    if (!intro)
        return showTitle();
    running->run(call([intro] { Scene::show(intro); }));
}

void GameApp::showTitle()
{
    trace("showTitle");
    PlumvexCaller::getInstance()->INFLOW_TRACE("C_LOGIN_PR_E");
    FileMgr::instance()->loadSoundOption();
    FileMgr::instance()->loadTutorialAutoRunOption();

    Scene* running = runningScene("showTitle");
    if (!running)
        return;
    if (auto* old = running->firstChild<TitleAniLayer>())
        old->removeFromParent();

    float seconds = kSecondsWithoutTitle;
    if (const auto title = TitleAniLayer::createFromUIFile()) {
        running->addChild(title);
        seconds = title->doTitleAnimation();
    } else {
        logAssert("Failed to create TitleAniLayer.");
    }
    running->run(sequence({delay(seconds), call(this, &GameApp::initialize)}));
}

void GameApp::initialize()
{
    trace("GameApp::initialize");
    ApiCaller::getInstance()->initialize(this);
    STR::g_locale = KoravelManager::instance()->koravelGetUILanguageCode();
    ApiCaller::getInstance()->setUILanguage(STR::g_locale);

    Scene* running = runningScene("initialize");
    if (!running)
        return;
    if (auto* title = running->firstChild<TitleAniLayer>())
        title->doLoginAnimation();
    running->run(call(this, &GameApp::login));
}

// --- Permissions and links ---------------------------------------------------------------------------------

void GameApp::setPermissionAllGranted()
{
    m_permissionGranted = true;
    if (Scene* running = Scene::running())
        running->run(call(this, &GameApp::playIntro));
    else
        logAssert("running scene is none.");
}

void GameApp::showPermissionNeed(bool permanent)
{
    if (Scene* running = runningScene("showPermissionNeed"))
        running->run(call([this, permanent] { showPermissionNeedPost(permanent); }));
}

void GameApp::showPermissionNeedPost(bool permanent)
{
    const Scene* running = Scene::running();
    Node* screen = running->firstChild<Splash>();
    if (!screen)
        screen = running->firstChild<TitleAniLayer>();
    if (auto* start = running->firstChild<Start>()) {
        start->hidePacketLoading();
        screen = start;
    }
    if (!screen)
        return ApiCaller::getInstance()->requestPermission();

    const auto popup = AosPermissionPopup::createWithFormat(permanent ? AosPermissionPopup::OK
                                                                      : AosPermissionPopup::OK_CANCEL);
    if (!popup)
        return quit();
    const auto again = [this] { playIntro(); };
    const auto leave = [this] { quit(); };
    if (permanent)
        popup->setSelector(leave, {});
    else
        popup->setSelector(again, leave);
    screen->addChild(popup);
}

void GameApp::appLinks(const std::string& url)
{
    Defaults::set(kLinkKey, url);
    if (Stage::g_stage)
        Stage::g_stage->processAppLinks(false);
}

// --- What the activity asks for ----------------------------------------------------------------------------

void GameApp::showLoading()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->holdPacketLoading();
}

void GameApp::hideLoading()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->hidePacketLoading();
}

void GameApp::msgFromNative(const std::string& text, bool restart)
{
    trace("msgFromNative called.");
    if (!runningScene("msgFromNative"))
        return;
    if (restart)
        MainThread::post([this, message = messageOf(text)] { restartWithMsg(message); });
    else if (text.empty())
        hideLoading();
}

void GameApp::logFromNative(const std::string& text)
{
    trace(text);
}

void GameApp::quit()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->shutDown();
    else
        Engine::end();
}
