#include "Shell/GameApp.h"

#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Shell/ScreenLog.h"
#include "engine/Log.h"

// --- Sign-in -----------------------------------------------------------------------------------------------

void GameApp::login()
{
    PENDING("login: sign in, or show the start screen");
}

void GameApp::loggedIn(const std::string&, const std::string&, const std::string&, const std::string&,
                       const std::string&, const std::string&, const std::string&)
{
    PENDING("login: enter the game");
}

void GameApp::launch()
{
    PENDING("login: the scene of the mode");
}

void GameApp::relogin()
{
    PENDING("login: again");
}

void GameApp::refreshLogin()
{
    PENDING("login: again, once the pending one is over");
}

void GameApp::reloginWithReplaceScene()
{
    PENDING("login: again, from the start screen");
}

void GameApp::restart()
{
    restartWithMsg("");
}

void GameApp::restartWithMsg(const std::string&)
{
    PENDING("login: back to the start screen");
}

void GameApp::asyncRestart()
{
    PENDING("login: again, from the farm");
}

void GameApp::asyncNotifyDisconnected()
{
    PENDING("login: tell the player that it has ended");
}

void GameApp::quit()
{
    Engine::end();
}

// --- What signing in with somebody else brought ------------------------------------------------------------

void GameApp::aosGenericLogin()
{
    PENDING("login: with somebody else");
}

void GameApp::facebookLogin(const std::string&, const std::string&, const std::string&)
{
    PENDING("login: with Facebook");
}

void GameApp::facebookLoginCancel()
{
    ScreenLog::instance()->log(kLogTrace, "Facebook login cancel");
}

void GameApp::facebookLoginError(const std::string&)
{
    PENDING("login: Facebook refused");
}

void GameApp::pelzoLogin(const std::string&, const std::string&, const std::string&)
{
    PENDING("login: with Pelzo");
}

void GameApp::pelzoLoginError(const std::string&)
{
    PENDING("login: Pelzo refused");
}

void GameApp::googleLogin(const std::string&, const std::string&, const std::string&)
{
    PENDING("login: with Google");
}

void GameApp::googleLoginError(const std::string&)
{
    PENDING("login: Google refused");
}

void GameApp::koravel3rdPartyLogout()
{
    PENDING("login: signed out there");
}

void GameApp::koravelShowLanNotice()
{
    PENDING("login: the notice was read");
}

// --- Modes -------------------------------------------------------------------------------------------------

void GameApp::gotoFarm()
{
    PENDING("modes: farm");
}

void GameApp::gotoTsuri()
{
    PENDING("modes: fishing");
}

void GameApp::gotoHouse()
{
    PENDING("modes: house");
}

void GameApp::resetScene()
{
    PENDING("modes: leave the present one");
}

void GameApp::setVoice()
{
    FileMgr::instance()->loadVoiceOption();
    DataMgr::instance()->setSearchPath();
}

// --- The game server's view of the player ------------------------------------------------------------------

bool GameApp::enableZunoPush()
{
    return PENDING("background: the game server's notice"), true;
}

bool GameApp::syncServerTime()
{
    return PENDING("background: the game server's clock"), true;
}

// --- The activity ------------------------------------------------------------------------------------------

void GameApp::shopProductList()
{
    PENDING("store: prices arrived");
}

void GameApp::shopProductPurchased(bool, const std::string&)
{
    PENDING("store: a purchase ended");
}

void GameApp::msgFromNative(const std::string&, bool)
{
    PENDING("activity: a message");
}

void GameApp::logFromNative(const std::string& text)
{
    ScreenLog::instance()->log(kLogTrace, "%s", text.c_str());
}

void GameApp::showLoading()
{
    PENDING("stage: waiting overlay");
}

void GameApp::hideLoading()
{
    PENDING("stage: waiting overlay");
}
