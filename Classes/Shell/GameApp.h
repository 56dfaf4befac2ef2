// The game as the phone sees it: started, sent to the background, brought back. It leads the player from the
// splash over permissions, intro film and title to the sign-in, and then into the farm, the fishing or the
// house mode. Each step of the start calls the next; a picture, film or screen that is missing is passed
// over.
//
// What the activity calls may come in the middle of anything, so such work waits for the next frame.
#pragma once

#include "Engine.h"
#include "Shell/ApiDelegate.h"
#include "engine/Engine.h"

#include <cstdint>
#include <memory>
#include <string>

template <class Result>
class BackgroundTask;

class GameApp : public Application, public ApiDelegate
{
public:
    /// Among the defaults: the link that opened the game, until it has been followed.
    static constexpr const char* kLinkKey = "AppLinkUrl";

    GameApp();
    ~GameApp() override;
    /// Null while the game is not loaded.
    static GameApp* instance();

    bool onLaunch() override;
    void onBackground() override;
    void onForeground() override;
    void onTerminate() override;

    bool isTsuriMode() const { return m_mode == Tsuri; }
    bool isHouseMode() const { return m_mode == House; }

    // --- The start, in its order ---------------------------------------------------------------------------
    /// Lays the design area over the frame, so that every device shows the same game in points.
    static void fitDesignToFrame();
    virtual void showSplash(bool replaceRunning);
    /// For developers: the start begins anew at the server that they choose.
    void selectServer();
    /// Asks for permissions first. The film plays once.
    void playIntro();
    void showTitle();
    void initialize();

    void setPermissionAllGranted();
    /// Permanent: the player does not want to be asked again.
    void showPermissionNeed(bool permanent);
    /// Keeps a link that led into the game until the farm can follow it.
    void appLinks(const std::string& url);

    // --- Sign-in -------------------------------------------------------------------------------------------
    virtual void login();
    void loggedIn(const std::string& serverUrl, const std::string& cdnUrl, const std::string& userKey,
                  const std::string& senderName, const std::string& extraText, const std::string& countryCode,
                  const std::string& uiLanguage) override;
    /// Opens the scene of the mode and signs in at the game server.
    void launch();
    void relogin() override;
    void refreshLogin() override;
    void reloginWithReplaceScene();
    void restart() override;
    void restartWithMsg(const std::string& message);
    /// Tells the player that his login has ended, and logs in again.
    void asyncNotifyDisconnected();
    void asyncRestart();
    /// Signs the player out, and loads what follows the language anew.
    void leaveAccount();
    void quit() override;

    // --- What signing in with somebody else brought --------------------------------------------------------
    void aosGenericLogin();
    void facebookLogin(const std::string& type, const std::string& providerType,
                       const std::string& providerToken);
    void facebookLoginCancel();
    void facebookLoginError(const std::string& error);
    void pelzoLogin(const std::string& type, const std::string& providerType,
                    const std::string& providerToken);
    void pelzoLoginError(const std::string& error);
    void googleLogin(const std::string& type, const std::string& providerType,
                     const std::string& providerToken);
    void googleLoginError(const std::string& error);
    void koravel3rdPartyLogout();
    void koravelShowLanNotice();

    // --- Modes ---------------------------------------------------------------------------------------------
    void gotoFarm();
    void gotoTsuri();
    void gotoHouse();
    /// The next login leads to the farm, not back to where the player is.
    void startAtFarm() { m_mode = Farm; }
    void resetScene();
    /// Takes up a changed language of the voices.
    void setVoice();

    // --- The game server's view of the player --------------------------------------------------------------
    /// Tells it that he is away, so that it may send him messages.
    void enableZunoPush();
    /// Takes over its clock, in the background.
    void syncServerTime();

    /// Notes for the analytics what the player has as he comes to his farm, or back to it.
    static void reportConnection();

    // --- The activity --------------------------------------------------------------------------------------
    void shopProductList() override;
    void shopProductPurchased(bool success, const std::string& productId) override;
    void msgFromNative(const std::string& text, bool restart) override;
    void logFromNative(const std::string& text) override;
    void showLoading() override;
    void hideLoading() override;

private:
    enum Mode
    {
        Farm,
        Tsuri,
        House
    };

    static void trace(const std::string& line);
    /// Null, and a line in the log, when there is none.
    static Scene* runningScene(const std::string& operation);
    /// In the next frame, whichever scene runs then.
    void soon(void (GameApp::*step)());

    void showPermissionNeedPost(bool permanent);
    void showStart();
    /// That of the mode; false when it cannot be built.
    bool showStage();
    /// With the server, before the farm is touched again.
    void catchUp(double secondsAway);

    Mode m_mode = Farm;
    bool m_permissionGranted = false;
    bool m_introShown = false;
    /// The platform has not yet answered a sign-in.
    bool m_loggingIn = true;
    int m_refreshLoginCount = 0;

    bool m_inBackground = false;
    std::int64_t m_backgroundTime = 0; ///< microseconds
    std::unique_ptr<BackgroundTask<bool>> m_awayNotice;
};
