// From the title to the scene of the mode, and every way back. The platform says who the player is, and then
// the game server lets him in. Whatever fails leads to the start screen, which says why.
#include "Base/DeveloperSettings.h"
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/DdrMgr.h"
#include "Data/FileMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "House/Rooms/StageHouse.h"
#include "Mail/MailMgr.h"
#include "Modes/ModeJourney.h"
#include "Options/MessageWishes.h"
#include "Platform/KoravelManager.h"
#include "Platform/PlumvexCaller.h"
#include "Progress/newLevels.h"
#include "Shell/ApiCaller.h"
#include "Shell/GameApp.h"
#include "Shell/Start.h"
#include "Shell/TitleAniLayer.h"
#include "Social/PortraitMgr.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Clock.h"
#include "engine/MainThread.h"
#include "engine/Scene.h"

namespace {

constexpr const char* kPlatformNotStarted = "init_error";
constexpr const char* kCountry = "KR"; // the only one that the game is sold in
constexpr int kMostLoginWaits = 4;
constexpr float kLoginWaitSeconds = 1;

// Needs the new stage, so it is called only after showStage() has returned true. The monotonic
// clock keeps the journey's start free of changes to the phone's clock.
void beginJourney()
{
    StageInterface::m_instance->stageState<ModeJourney>().beganAt = Clock::monotonicNanoseconds();
}

// Called before a scene is left or replaced, so that nothing queued on the old one fires into the
// next. It also drops a refreshLogin() that still waits there, as that wait is an action of the
// scene.
void stopAll(Scene& scene)
{
    scene.stopActions();
    scene.unscheduleAll();
}

} // namespace

// The step runs from the main thread's queue and not inside the caller, which may itself belong to
// the scene that the step takes down. The bare this means that the GameApp must outlive whatever
// it has posted.
void GameApp::soon(void (GameApp::*step)())
{
    MainThread::post([this, step] { (this->*step)(); });
}

// --- At the platform ---------------------------------------------------------------------------------------

void GameApp::login()
{
    // Only asks the platform. The answer comes back through loggedIn(), which goes on to launch()
    // and the game server.
    trace("GameApp::login called.");
    Scene* running = runningScene("login");
    if (!running)
        return;
    if (auto* title = running->firstChild<TitleAniLayer>())
        title->doLoginAnimation();

    KoravelManager* platform = KoravelManager::instance();
    const std::string token = platform->getAccessToken();
    if (token == kPlatformNotStarted)
        MsgBox::show(STR::get("NETWORK_UNAVAILABLE"), MsgBox::OK, [this] { showSplash(true); });
    const bool areNoticesRead = platform->isLanNotice();
    if (areNoticesRead) {
        PlumvexCaller::getInstance()->INFLOW_TRACE("SDK_LOGIN_S");
        // Stays set until loggedIn() clears it. Meanwhile refreshLogin() keeps waiting on it, and
        // going to the background or back skips all that needs a finished login.
        m_loggingIn = true;
    }
    // Without a token there is nothing to refresh, so the player has to choose a login on the
    // start screen.
    if (token.empty())
        showStart();
    else if (areNoticesRead)
        platform->koravelAuthRefresh();
}

// Expects a running scene. A start screen that is already there is used again, so its scene is not
// built a second time; otherwise the old scene is stopped and replaced.
void GameApp::showStart()
{
    Scene* running = Scene::running();
    if (auto* start = running->firstChild<Start>())
        return start->offerLogin();
    stopAll(*running);
    Scene::show(Start::scene(""));
}

void GameApp::loggedIn(const std::string& serverUrl, const std::string& cdnUrl, const std::string& userKey,
                       const std::string& senderName, const std::string&, const std::string& countryCode,
                       const std::string&)
{
    trace("GameApp::loggedIn called.");
    m_loggingIn = false;

    EnvMgr* session = EnvMgr::instance();
    const DeveloperSettings& developer = *DeveloperSettings::instance();
    // A server chosen in the developer settings goes before the one that the platform names.
    session->serverDomain = developer.chosenServer.empty() ? serverUrl : developer.chosenServer;
    session->cdnUrl = cdnUrl;
    FileMgr::instance()->setPlayer(userKey);
    // Here session->mid is still the key of the last player. This comparison and the next must
    // come before it is overwritten below, or every login would look like the same player coming
    // back.
    forgetToldLevels(session->mid == userKey);
    if (session->mid != userKey) {
        DataMgr::instance()->reset(); // what the last player has done is marked in it
        m_mode = Farm;                // he may have neither house nor boat
    }
    if (m_mode == House && !session->myHouseEnabled)
        m_mode = Farm; // he was only a visitor there
    EventMgr::instance()->clearUserData();
    MailMgr::instance()->forget(); // he could take again what the server has given out
    session->nextAdTime = 0;
    session->mid = userKey;
    Comm::instance()->endSession();
    session->senderName = senderName;
    // Cleared even when the same player returns, so no picture address outlives a login.
    session->myImageUrl.clear();
    session->profileImageUrl.clear();
    // The platform's own country is not used here; it is kept apart in platformCountryCode.
    session->countryCode = developer.chosenCountry.empty() ? kCountry : developer.chosenCountry;
    session->platformCountryCode = countryCode;
    session->justLoggedIn = true;
    KoravelManager::instance()->setMigrationLogin(false);

    // The session is complete by now. Without a running scene it stays filled in, but no launch
    // follows.
    if (!runningScene("loggedIn"))
        return;
    TutorialMgr::globalClear();
    soon(&GameApp::launch);
}

void GameApp::aosGenericLogin()
{
    KoravelManager::instance()->koravelAuth(KoravelManager::AUTH_GENERIC);
}

void GameApp::facebookLogin(const std::string& type, const std::string& providerType,
                            const std::string& providerToken)
{
    // Type and provider type serve only this trace, and the token is left out of it. The provider
    // passed on is the fixed name below, not providerType. The other providers' logins work the
    // same way.
    trace("Facebook login type = " + type + ", providerType = " + providerType);
    KoravelManager::instance()->receiveGnericAuth("FACEBOOK", providerToken);
}

void GameApp::facebookLoginCancel()
{
    // A cancelled login is no failure: loginFailed() is not called and no state changes.
    trace("Facebook login cancel");
}

void GameApp::facebookLoginError(const std::string& error)
{
    // The providers give only a text, so -1 stands in for the code in each of these error
    // handlers.
    KoravelManager::instance()->loginFailed(-1, error);
}

void GameApp::pelzoLogin(const std::string& type, const std::string& providerType,
                         const std::string& providerToken)
{
    trace("Pelzo login type = " + type + ", providerType = " + providerType);
    KoravelManager::instance()->receiveGnericAuth("PELZO", providerToken);
}

void GameApp::pelzoLoginError(const std::string& error)
{
    trace("Pelzo login error = " + error);
    KoravelManager::instance()->loginFailed(-1, error);
}

void GameApp::googleLogin(const std::string& type, const std::string& providerType,
                          const std::string& providerToken)
{
    trace("Google login type = " + type + ", providerType = " + providerType);
    KoravelManager::instance()->receiveGnericAuth("GOOGLE", providerToken);
}

void GameApp::googleLoginError(const std::string& error)
{
    trace("Google login error = " + error);
    KoravelManager::instance()->loginFailed(-1, error);
}

void GameApp::koravel3rdPartyLogout()
{
    trace("Koravel3rdPartyLogout success");
    KoravelManager::instance()->koravelLogout();
}

void GameApp::koravelShowLanNotice()
{
    trace("koravelShowLanNotice");
    KoravelManager::instance()->showLanNotice();
}

// --- At the game server ------------------------------------------------------------------------------------

void GameApp::launch()
{
    // Runs as a posted step after loggedIn(), which has settled m_mode and the session. The stage
    // goes up first, then the login request is sent, so there is a screen to wait on.
    trace("GameApp::launch called.");
    PortraitMgr::instance()->cleanUp();
    PortraitMgr::instance()->init();

    if (Scene* running = Scene::running())
        stopAll(*running);
    // No stage could be built, so no login is sent to the game server and the player is back at
    // the start screen.
    if (!showStage())
        return showStart();
    SoundMgr::instance()->setBgm(SoundMgr::instance()->isBgmOn(), true); // it may have been another mode's
    if (Stage::g_stage)
        Stage::g_stage->showLogo();
    else
        StageInterface::m_instance->showLoading(false);

    DataMgr::instance()->initialize(); // by the end of the login, it knows what the server has
    // A guest logs in at once; for any other provider the user's status is checked first.
    if (KoravelManager::instance()->getProviderID() == "GUEST")
        Comm::instance()->loginZuno();
    else
        Comm::instance()->loginUserStatusCheck();
}

bool GameApp::showStage()
{
    // m_mode must be set before the call. Whatever is neither Tsuri nor House gets the farm. When
    // the scene cannot be built, the running one stays and the result is false, and callers must
    // not touch the new stage then.
    const Ref<Scene> stage = m_mode == Tsuri   ? StageTsuri::scene()
                             : m_mode == House ? StageHouse::scene()
                                               : Stage::scene();
    if (stage)
        Scene::show(stage);
    return stage;
}

// --- Again -------------------------------------------------------------------------------------------------

void GameApp::relogin()
{
    trace("GameApp::relogin called.");
    Scene* running = runningScene("relogin");
    if (!running)
        return;
    // What is queued is flushed before the scene is stopped. showLoading() comes after stopAll(),
    // which would otherwise halt whatever it had started on the scene.
    Comm::instance()->flush();
    stopAll(*running);
    showLoading();
    soon(&GameApp::login);
}

void GameApp::reloginWithReplaceScene()
{
    // Replaces no scene itself and, unlike relogin(), neither flushes nor stops anything; login()
    // decides what is shown next.
    trace("reloginWithReplaceScene");
    if (runningScene("reloginWithReplaceScene"))
        soon(&GameApp::login);
}

void GameApp::refreshLogin()
{
    // Calls itself again after a second while the login is under way. The first four calls raise
    // the count to 1, 2, 3 and 4 and each waits; the fifth makes it 5, falls through and logs in
    // anew, about four seconds after the first.
    if (m_loggingIn && ++m_refreshLoginCount <= kMostLoginWaits) {
        if (Scene* running = runningScene("refreshLogin"))
            running->run(sequence({delay(kLoginWaitSeconds), call(this, &GameApp::refreshLogin)}));
        return;
    }
    // Reset both when the login has ended and when the waits are used up, so that the next round
    // has all its waits again.
    m_refreshLoginCount = 0;
    if (m_loggingIn)
        relogin();
}

void GameApp::restart()
{
    restartWithMsg("");
}

void GameApp::restartWithMsg(const std::string& message)
{
    // m_mode is left as it is, so the same player who logs in again returns to the mode he was in,
    // unless loggedIn() turns him away from a house. It also works before any scene runs.
    PlumvexCaller::getInstance()->forgetPlayer();
    DdrMgr::instance()->resetFlag();
    Comm::instance()->endSession();

    Scene* running = Scene::running();
    trace(running ? "restartWithMsg replaceScene." : "restartWithMsg runWithScene.");
    if (running)
        stopAll(*running);
    Scene::show(Start::scene(message));
}

void GameApp::asyncNotifyDisconnected()
{
    // The login starts again only when the player presses OK, and through asyncRestart(), so the
    // scene is not stopped from within the box's own handler.
    Comm::instance()->cleanQ(); // the server would only refuse it
    MsgBox::show(STR::get("LOGIN_FAILED"), MsgBox::OK, [this] { asyncRestart(); });
}

void GameApp::asyncRestart()
{
    soon(&GameApp::relogin);
}

void GameApp::leaveAccount()
{
    // Shows no other scene; that is left to the caller. The wishes go out first, while the session
    // they belong to is still open.
    MessageWishes::sendChanges();
    Comm::instance()->endSession(); // what waits is sent for the player who did it
    ApiCaller::getInstance()->logout();
    if (Stage::g_stage)
        Stage::g_stage->clearGlobalVariable();
    // The next account starts on the farm, whatever mode this one was in.
    m_mode = Farm;
    STR::reset();
    DataMgr::instance()->changeLang();
    EventMgr::instance()->clearUserData();
    setVoice();
}

// --- Modes -------------------------------------------------------------------------------------------------

void GameApp::gotoFarm()
{
    // Changes the mode within the same session, without a new login. The mode comes first because
    // showStage() reads it, and the old stage is emptied before the new one is built. gotoTsuri()
    // and gotoHouse() keep the same order.
    m_mode = Farm;
    resetScene();
    if (!showStage())
        return;
    beginJourney();
    SoundMgr::instance()->setBgm(SoundMgr::instance()->isBgmOn(), true);
    Stage::g_stage->onUserLoggedIn();
}

void GameApp::gotoTsuri()
{
    m_mode = Tsuri;
    resetScene();
    if (!showStage())
        return;
    beginJourney();
    StageTsuri::g_stageTsuri->hideLoading(true);
    StageTsuri::g_stageTsuri->showLoading(false);
}

void GameApp::gotoHouse()
{
    m_mode = House;
    resetScene();
    if (!showStage())
        return;
    beginJourney();
    StageHouse::g_stageHouse->hideLoading(true);
    StageHouse::g_stageHouse->showLoading(false);
}

void GameApp::resetScene()
{
    trace("GameApp::resetScene");
    // Stage and scene are checked apart, since either may be missing. The old scene keeps running,
    // emptied and stopped, until showStage() replaces it.
    if (StageInterface* stage = StageInterface::m_instance) {
        stage->clear();
        stage->removeAllChildren();
    }
    if (Scene* running = Scene::running())
        stopAll(*running);
}

void GameApp::setVoice()
{
    FileMgr::instance()->loadVoiceOption();
    DataMgr::instance()->setSearchPath();
}
