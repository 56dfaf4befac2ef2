// The game's way to the publisher's platform: who the player is, what he must read and agree to before he may
// go on, and which language he reads. Main thread only.
//
// A login runs: isLanNotice() until the notices are read; koravelAuthRefresh() for a player whom the platform
// still knows, or showTermview() for a choice on the start screen; then the game is told through
// GameApp::loggedIn(). Before the platform has started, questions get neutral answers.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "engine/Ref.h"
#include "koravel/KoravelSDK.h"

#include <deque>
#include <functional>
#include <string>
#include <vector>

using BillingProductInfo = velmorax::koravel::BillingProductInfo;

class KoravelManager : public RefCounted, public Singleton<KoravelManager>
{
public:
    enum KORAVEL_AUTH
    {
        AUTH_GUEST = 1,
        AUTH_GENERIC,
        AUTH_REFRESH,
        AUTH_LOGOUT
    };
    enum KORAVEL_AUTH_MODE
    {
        GUEST_KEY = 1, ///< empty for everybody but guests
        USER_KEY
    };
    enum KORAVEL_LOGIN_TYPE
    {
        LOGIN_GUEST = 1,
        LOGIN_GOOGLE,
        LOGIN_FACEBOOK,
        LOGIN_PELZO,
        LOGIN_APPLE
    };

    // --- The platform --------------------------------------------------------------------------------------
    /// Starts it, unless it has started.
    void koravelInitialize();
    /// 0 unless the last start failed.
    int initErrorCode() const { return m_initErrorCode; }
    std::string koravelGetUILanguageCode() const;
    bool koravelSetUILanguageByString(const std::string& code);
    bool koravelIsWhiteListUser() const;
    std::string getUuid() const;

    // --- Signing in ----------------------------------------------------------------------------------------
    /// Whether all notices have been read. If not, they are fetched and shown, and then GameApp::login()
    /// follows.
    bool isLanNotice();
    void koravelAuth(KORAVEL_AUTH kind);
    void koravelAuthRefresh();
    /// Signs in as chosen once the player has agreed to the terms.
    void showTermview(KORAVEL_LOGIN_TYPE type);
    // What another provider answered.
    void receiveGnericAuth(const std::string& providerId, const std::string& providerToken);
    void loginFailed(int code, const std::string& message);

    // --- The player ----------------------------------------------------------------------------------------
    /// Empty when he must sign in, "init_error" when the platform has not started.
    std::string getAccessToken();
    std::string getUserKey(KORAVEL_AUTH_MODE mode = USER_KEY) const;
    std::string getProviderID() const;
    /// Leaves the other provider, whose answer leads to koravelLogout(). Guests stay.
    void logOut();
    void koravelLogout();
    /// Also of a guest, who cannot come back.
    void koravelAuthSignout();

    // --- Joining another account ---------------------------------------------------------------------------
    /// While the player links his account, a sign-in that fails leaves him in the game.
    void setMigrationLogin(bool on) { m_migrationLogin = on; }
    /// Whether to load the data of the account found there; without, nothing changes.
    void migrationLogin(bool load);

    // --- Notices and messages ------------------------------------------------------------------------------
    /// Shows the next notice. After the last one goes on what waited for them.
    void showLanNotice();
    /// Before the player pays: true once there is nothing more to read, false when he cannot pay now. Without
    /// a connection nothing follows, for the game starts anew.
    void koravelNoticeGetInfo(std::function<void(bool mayPay)> purchase);
    void showHelpBoard();
    // These answer false when the platform does not offer it.
    /// Notices that the player has read do not come back.
    bool koravelMarkNotification(std::int64_t id, bool isRead);
    /// Notices may lead to their pages too.
    bool koravelNoticeSetValidHosts(const std::vector<std::string>& hosts);
    bool koravelViewTerms();
    /// Lets the player decide anew, and shows him the terms.
    bool koravelSetupTerms();
    std::string getDeviceToken() const;
    void koravelPushSetStatus(bool on);
    bool koravelPushSetNightStatus(bool on);
    /// Takes over into the options whether the player wants messages.
    bool koravelPushSetStatusInit();
    bool koravelPushGetExtendedStatus(std::function<void(bool on, bool atNight)> received);
    bool koravelTeskSendLog(int type, const std::string& first, const std::string& second,
                            const std::string& text, const std::string& last);

    // --- The store -----------------------------------------------------------------------------------------
    // These answer false when the platform has not started, the last two also without a store.
    /// The gem shop gets the prices, and is refreshed.
    bool koravelBillingGetProductInfo(const std::vector<std::string>& productIds);
    /// Lets the player pay for the gem shop's purchase; false when there is none.
    bool koravelBillingDoPurchase();
    /// Has the orders confirmed that were paid, but never finished.
    bool koravelBillingInitialize();
    /// The game server has credited the order.
    void koravelBillingFinish(const std::string& orderId);
    const std::vector<BillingProductInfo>& productInfoList() const { return m_productInfoList; }

private:
    using Notices = std::vector<velmorax::koravel::NotificationInfo>;

    /// Lets the platform finish first. A step that waits already does not double.
    void soon(const std::string& step, void (KoravelManager::*method)());
    void login();
    void relogin();
    /// Hands the player over to the game.
    void onGameLogin();
    void onCredentialsChanged(bool signedIn, velmorax::koravel::AuthProvider provider);
    void showLoginFailedMessage();
    void showNetworkMessage(std::function<void()> next);

    void koravelAuthGuestLogin();
    void koravelAuthGenericLogin();
    void startLogin(KORAVEL_LOGIN_TYPE type);
    void repeatProviderLogin();
    void migrationErrorPopup();
    void koravelPushRegister();

    void showNotices(const Notices& notices, std::function<void()> next);
    /// Tells the player, and starts anew.
    bool lacksNetwork(const velmorax::koravel::Error& error);

    void takePrices(const std::vector<BillingProductInfo>& products);
    void refreshGemShop();

    int m_initErrorCode = 0;

    velmorax::koravel::GenericAuthReply m_genericAuthReply;
    bool m_genericAuthAnswered = false;
    bool m_refreshDone = false; ///< and the game has not been told yet
    velmorax::koravel::MigrationReply m_migrationReply;
    bool m_migrationLogin = false;

    std::deque<velmorax::koravel::NotificationInfo> m_lanNotic; ///< still to be shown
    bool m_fetchingNotices = false;
    bool m_noticesFetched = false; ///< for this login
    bool m_lanNoticeShown = false;
    std::function<void()> m_afterNotices;
    std::function<void(bool mayPay)> m_purchase;

    std::vector<BillingProductInfo> m_productInfoList;
};
