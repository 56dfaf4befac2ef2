/*
 * Stands between the game and the platform's SDK: sign-in, terms, account migration, notices, push
 * messages and the store. koravelInitialize comes first; until it has succeeded, service() gives
 * null and the methods do nothing or return an empty or failing answer. Answers that touch the
 * game are posted to the main thread. A sign-in runs from showTermview through startLogin to the
 * guest login or the activity, and its success arrives in onCredentialsChanged, which schedules
 * onGameLogin. Questions from the platform are kept as reply members, each taken out before it is
 * answered so that it is used once.
 */
#include "Platform/KoravelManager.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_guid.h"
#include "GemShop/GemShopMgr.h"
#include "GemShop/GemShopUI.h"
#include "GemShop/purchase.h"
#include "Modes/StageInterface.h"
#include "Platform/Koravel3rdPartyCaller.h"
#include "Platform/PlatformSettings.h"
#include "Platform/PlumvexCaller.h"
#include "Shell/GameApp.h"
#include "Shell/MigrationPopup.h"
#include "Toolkit/MsgBox.h"
#include "engine/Device.h"
#include "engine/Log.h"
#include "engine/MainThread.h"

#include <utility>

using namespace velmorax::koravel;

namespace {

constexpr const char* kAppId = "PTOVIANE";
constexpr const char* kLogProject = "QUSTEL";
constexpr int kLogPort = 443;
constexpr const char* kCountry = "KR";
constexpr const char* kGuest = "GUEST";
constexpr const char* kStoreZone = "TOVIAN_GG";
constexpr const char* kNotStarted = "init_error";

// The delay of soon().
constexpr float kPause = 0.1f;
constexpr float kRetryPause = 5; // for a message that cannot be shown

constexpr int kHelpCategory = 1;
constexpr const char* kHelpId = "1";
constexpr const char* kHelpTitle = "HELP";

KoravelSDK* sdk()
{
    return KoravelSDK::getInstance();
}

AuthManager* players()
{
    return AuthManager::getInstance();
}

Koravel3rdPartyCaller* activity()
{
    return Koravel3rdPartyCaller::getInstance();
}

void trace(const char* operation)
{
    ScreenLog::instance()->trace("KoravelManager::%s()", operation);
}

void logFailure(const char* operation, const Error& error)
{
    ScreenLog::instance()->trace("%s failed: %s, %d", operation, error.message.c_str(), error.code);
}

/// Null when the platform does not offer it, or has not started.
template <class Service>
Service* service()
{
    return sdk()->isInitialized() ? getService<Service>() : nullptr;
}

KoravelConfiguration configuration()
{
    const PlatformSettings settings = PlatformSettings::read();
    // Designated initialisers must keep the order in which KoravelConfiguration declares its
    // fields.
    return {.appId = kAppId,
            .uiLanguage = STR::g_locale,
            .phase = Phase::Release,
            .logProject = kLogProject,
            .logHost = settings.logHost,
            .logPort = kLogPort,
            .validUserHosts = {settings.webSite},
            .pushSenderId = settings.pushSender};
}

// For prices that could not be fetched: an open shop is closed with a message, otherwise only the
// stage's shop display is refreshed.
void closeGemShop()
{
    StageInterface* stage = StageInterface::m_instance;
    if (!stage)
        return;
    if (GemShopUI* shop = stage->shown<GemShopUI>(); shop && shop->isOpen()) {
        MsgBox::show(STR::get("SHOP_ITEM_CHANGED"));
        shop->close();
    } else {
        stage->refreshGemShopUI(false); // the pedlar's offer may be waiting for its price
    }
}

/// The platform answers on a thread of its own.
template <class Handler>
auto onMainThread(Handler handler)
{
    // The inner lambda copies the values, since the references may end when the platform's
    // callback returns, before the main thread gets to run the handler.
    return [handler](const auto&... values) { MainThread::post([=] { handler(values...); }); };
}

} // namespace

// --- The platform ------------------------------------------------------------------------------------------

void KoravelManager::koravelInitialize()
{
    trace(__func__);
    // A second call during or after the start would register the handlers and initialise again.
    if (sdk()->isInitializing() || sdk()->isInitialized())
        return;

    const auto credentialsChanged = [this](bool signedIn, AuthProvider provider) {
        onCredentialsChanged(signedIn, provider);
    };
    // The reply is kept until migrationLogin gives the player's choice.
    const auto migrationQuestion = [this](const MigrationReply& reply) {
        m_migrationReply = reply;
        soon("migration", &KoravelManager::migrationErrorPopup);
    };
    // The platform wants the provider's token. The reply waits in m_genericAuthReply while the
    // activity is asked, and receiveGnericAuth uses it.
    const auto genericAuthWanted = [this](const GenericAuthReply& reply) {
        m_genericAuthReply = reply;
        repeatProviderLogin();
    };
    const auto initialized = [this](bool success, const Error& error) {
        m_initErrorCode = success ? 0 : error.code;
        if (!success)
            logFailure("koravelInitialize", error);
    };
    // All handlers are set before initialize, so that no question or report can come ahead of its
    // handler.
    players()->setCredentialsChangedCallback(onMainThread(credentialsChanged));
    players()->setAuthUserDataMigrationOptionHandler(onMainThread(migrationQuestion));
    players()->setGenericAuthInfoHandler(onMainThread(genericAuthWanted));
    sdk()->initialize(configuration(), onMainThread(initialized));
}

std::string KoravelManager::koravelGetUILanguageCode() const
{
    // Before the start only the device can tell a language.
    return sdk()->isInitialized() ? sdk()->getUILanguageByCode() : Device::language();
}

bool KoravelManager::koravelSetUILanguageByString(const std::string& code)
{
    trace(__func__);
    if (!sdk()->isInitialized())
        return false;
    sdk()->setUILanguage(code);
    return true;
}

bool KoravelManager::koravelIsWhiteListUser() const
{
    return sdk()->isInitialized() && sdk()->isWhiteListUser();
}

std::string KoravelManager::getUuid() const
{
    return sdk()->isInitialized() ? sdk()->getUUID() : "";
}

// --- Steps that follow an answer ---------------------------------------------------------------------------

void KoravelManager::soon(const std::string& step, void (KoravelManager::*method)())
{
    // The step's name is also the key for calling it off, as onCredentialsChanged does with "game
    // login".
    Scheduler::schedule(this, step, after(kPause), [this, method](float) { (this->*method)(); });
}

void KoravelManager::login()
{
    if (GameApp* game = GameApp::instance())
        game->login();
}

void KoravelManager::relogin()
{
    if (GameApp* game = GameApp::instance())
        game->relogin();
}

void KoravelManager::onGameLogin()
{
    trace(__func__);
    // A notice is still on the screen. The login takes the place of whatever was to follow the
    // notices, and showLanNotice runs it after the last one. It clears m_lanNoticeShown before
    // that, so the second run gets past this point.
    if (m_lanNoticeShown) {
        m_afterNotices = [this] { onGameLogin(); };
        return;
    }
    // Both flags serve one login: the next refresh asks the platform again, and the next
    // isLanNotice fetches again.
    m_refreshDone = false;
    m_noticesFetched = false;
    koravelPushRegister();

    const std::string userKey = getUserKey();
    activity()->setUserKey(userKey);
    EnvMgr::instance()->providerId = getProviderID();
    PlumvexCaller::getInstance()->updatePlumvexAfterLogin(userKey, getProviderID());
    if (GameApp* game = GameApp::instance())
        game->loggedIn(sdk()->getGameServerUrl(), sdk()->getCdnServerUrl(), userKey, "", "", kCountry,
                       koravelGetUILanguageCode());
}

void KoravelManager::showLoginFailedMessage()
{
    trace(__func__);
    MsgBox::show(STR::get("ZUNO_LOGIN_FAILED"));
}

// The next step is never lost: it follows the OK button or, when the box cannot be shown, a timer
// of 5 seconds.
void KoravelManager::showNetworkMessage(std::function<void()> next)
{
    if (!MsgBox::show(STR::get("NETWORK_UNAVAILABLE"), MsgBox::OK, next))
        Scheduler::schedule(this, "retry", after(kRetryPause), [next](float) { next(); });
}

// --- Signing in --------------------------------------------------------------------------------------------

void KoravelManager::onCredentialsChanged(bool signedIn, AuthProvider provider)
{
    // Whatever changed, the last provider answer is used up, and receiveGnericAuth may accept
    // another.
    m_genericAuthAnswered = false;
    if (signedIn) {
        soon("game login", &KoravelManager::onGameLogin);
        // A guest has no provider, so a session that the activity may still hold is ended.
        if (provider == AuthProvider::Guest)
            activity()->Koravel3rdPartyLogout();
        return;
    }
    // A sign-out within the 0.1 second pause must stop the login that is already scheduled, or the
    // game would enter without a player.
    Scheduler::unschedule(this, "game login");
    m_refreshDone = false;
    PlumvexCaller::getInstance()->forgetPlayer();
    // While m_migrationLogin is set, a sign-out does not send the player back to the login.
    if (!m_migrationLogin)
        relogin();
}

void KoravelManager::koravelAuth(KORAVEL_AUTH kind)
{
    trace(__func__);
    if (!sdk()->isInitialized())
        return;
    switch (kind) {
    case AUTH_GUEST:
        return koravelAuthGuestLogin();
    case AUTH_GENERIC:
        return koravelAuthGenericLogin();
    case AUTH_REFRESH:
        return koravelAuthRefresh();
    case AUTH_LOGOUT:
        return logOut();
    }
}

void KoravelManager::koravelAuthRefresh()
{
    trace(__func__);
    if (!sdk()->isInitialized())
        return;
    // The refresh has already succeeded and no game login has used it yet, so only the login is
    // scheduled again.
    if (m_refreshDone)
        return soon("game login", &KoravelManager::onGameLogin);

    const auto done = [this](bool success, const Error& error) {
        m_refreshDone = success;
        // Nothing more to do here, since the game login is scheduled from onCredentialsChanged.
        if (success)
            return;
        logFailure("koravelAuthRefresh", error);
        // Without a network the player is told first and relogin follows the message. Being signed
        // in already is as good as success. Any other error leads straight to relogin.
        if (error.code == errors::kNoNetwork)
            showNetworkMessage([this] { relogin(); });
        else if (error.code == errors::kAlreadySignedIn)
            onGameLogin();
        else
            relogin();
    };
    players()->refresh(onMainThread(done));
}

void KoravelManager::koravelAuthGuestLogin()
{
    trace(__func__);
    const auto done = [this](bool success, const Error& error) {
        if (success)
            return;
        logFailure("koravelAuthGuestLogin", error);
        if (error.code == errors::kAlreadySignedIn)
            return onGameLogin();
        // The pause lets relogin, called next, run before the message appears.
        soon("message", &KoravelManager::showLoginFailedMessage);
        relogin();
    };
    players()->signIn(AuthProvider::Guest, onMainThread(done));
}

void KoravelManager::koravelAuthGenericLogin()
{
    trace(__func__);
    const auto done = [this](bool success, const Error& error) {
        if (success)
            return;
        logFailure("koravelAuthGenericLogin", error);
        // The token given for this attempt has failed, so receiveGnericAuth must let a new one
        // through.
        m_genericAuthAnswered = false;
        // The activity is asked for the provider's word again instead of treating this as a
        // failure.
        if (error.code == errors::kAlreadySignedIn)
            return repeatProviderLogin();
        if (!m_migrationLogin)
            logOut();
        // A player who cancelled knows it and gets no message.
        if (error.code != errors::kCancelled)
            soon("message", &KoravelManager::showLoginFailedMessage);
    };
    players()->signIn(AuthProvider::Generic, onMainThread(done));
}

void KoravelManager::repeatProviderLogin()
{
    // False means that no provider session is there to repeat, so the player has to choose again,
    // except during a migration login. Otherwise the token comes later, through receiveGnericAuth.
    if (!activity()->Login3rdParty() && !m_migrationLogin)
        relogin();
}

void KoravelManager::receiveGnericAuth(const std::string& providerId, const std::string& providerToken)
{
    // One token is enough for each sign-in. The flag is cleared by a failure, a sign-out, a
    // cancelled migration or a change of credentials.
    if (!sdk()->isInitialized() || m_genericAuthAnswered)
        return;
    // The player has signed in with the provider before the platform asked: it will ask once more.
    if (!m_genericAuthReply)
        return koravelAuthGenericLogin();
    // A first sign-in passes here twice. The first token finds no reply and starts
    // koravelAuthGenericLogin; the platform then asks, repeatProviderLogin makes the activity
    // report again, and the second token is handed over here.
    m_genericAuthAnswered = true;
    std::exchange(m_genericAuthReply, {})(GenericAuthInfo{providerId, providerToken}, {});
}

void KoravelManager::loginFailed(int code, const std::string& message)
{
    // If the platform is waiting for the token, it gets the error instead, and the provider's
    // session is ended. The message is shown in either case.
    if (m_genericAuthReply) {
        std::exchange(m_genericAuthReply, {})({}, {code, message});
        logOut();
    }
    soon("message", &KoravelManager::showLoginFailedMessage);
}

// --- Terms -------------------------------------------------------------------------------------------------

void KoravelManager::showTermview(KORAVEL_LOGIN_TYPE type)
{
    trace(__func__);
    auto* terms = service<TermViewService>();
    if (!terms)
        return soon("message", &KoravelManager::showLoginFailedMessage);
    // A provider's token has already been handed over, so a second login must not start beside it.
    if (m_genericAuthAnswered)
        return;
    // A player who does not agree stays where he is; nothing is called.
    terms->checkUserAgreement(onMainThread([this, type](bool agreed) {
        if (agreed)
            startLogin(type);
    }));
}

bool KoravelManager::koravelViewTerms()
{
    trace(__func__);
    auto* terms = service<TermViewService>();
    if (terms)
        terms->viewTerms(onMainThread([] { ScreenLog::instance()->trace("View Terms finished."); }));
    return terms != nullptr;
}

bool KoravelManager::koravelSetupTerms()
{
    trace(__func__);
    auto* terms = service<TermViewService>();
    // The terms are shown once the setup has finished. The result only tells whether the service
    // is there.
    if (terms)
        terms->setupTerms(onMainThread([this] { koravelViewTerms(); }));
    return terms != nullptr;
}

// A guest goes straight to the platform. The others sign in through the activity first, and the
// platform follows when receiveGnericAuth gets their token.
void KoravelManager::startLogin(KORAVEL_LOGIN_TYPE type)
{
    switch (type) {
    case LOGIN_GUEST:
        return koravelAuth(AUTH_GUEST);
    case LOGIN_GOOGLE:
        return activity()->GoogleLogin();
    case LOGIN_FACEBOOK:
        return activity()->FaceBookLogin();
    case LOGIN_PELZO:
        return activity()->PelzoLogin();
    case LOGIN_APPLE:
        return; // not on this kind of device
    }
}

// --- The player --------------------------------------------------------------------------------------------

std::string KoravelManager::getAccessToken()
{
    trace(__func__);
    // Three kinds of answer: this fixed text before the start, the token, or an empty text after
    // logging out.
    if (!sdk()->isInitialized())
        return kNotStarted;
    const bool isGuest = getProviderID() == kGuest;
    // Measured by the server's clock, so a wrong clock on the device does not matter. A token that
    // expires at this very second is no longer valid.
    const bool isValid = EnvMgr::instance()->serverNow() < players()->getAccessTokenExpireTime();
    // A guest needs only the platform's token; the others must still hold the provider's as well.
    if (isValid && (isGuest || activity()->is3rdPartyAccessToken()))
        return players()->getAccessToken();
    logOut();
    return {};
}

std::string KoravelManager::getUserKey(KORAVEL_AUTH_MODE mode) const
{
    // In a mode other than USER_KEY only a guest's key is given, and others get an empty text.
    const bool isAsked = mode == USER_KEY || getProviderID() == kGuest;
    return sdk()->isInitialized() && isAsked ? players()->getUserKey() : "";
}

std::string KoravelManager::getProviderID() const
{
    return sdk()->isInitialized() ? players()->getProviderName() : "";
}

// Ends only the provider's session in the activity; koravelAuthSignout is what signs out of the
// platform. A guest has no such session and stays as he is. Before the start the provider's name
// is empty, so the activity is called then too.
void KoravelManager::logOut()
{
    trace(__func__);
    if (getProviderID() != kGuest)
        activity()->Koravel3rdPartyLogout();
}

// Leaves a guest signed in. To sign out whoever is there, koravelAuthSignout is called directly.
void KoravelManager::koravelLogout()
{
    trace(__func__);
    if (getProviderID() != kGuest)
        koravelAuthSignout();
}

void KoravelManager::koravelAuthSignout()
{
    trace(__func__);
    if (!sdk()->isInitialized())
        return;
    m_genericAuthAnswered = false;
    players()->signOut();
}

// --- Joining another account -------------------------------------------------------------------------------

void KoravelManager::migrationErrorPopup()
{
    trace(__func__);
    StageInterface* stage = StageInterface::m_instance;
    const auto popup = stage ? MigrationPopup::createFromUIFile() : nullptr;
    // Without a stage or popup nobody could choose, so the platform gets a cancel rather than
    // being left to wait.
    if (!popup)
        return migrationLogin(false);
    stage->hidePacketLoading();
    stage->addChild(popup, stageZ::kOverlay);
}

void KoravelManager::migrationLogin(bool load)
{
    trace(__func__);
    // Taken out first, so a second choice for the same question finds no reply and does nothing.
    const auto reply = std::exchange(m_migrationReply, {});
    if (!reply)
        return;
    reply(load ? AuthUserDataMigrationOption::LoadExisting : AuthUserDataMigrationOption::Cancel);
    if (load)
        return;
    // After a cancel the provider's session is ended and its token forgotten, so that the player
    // can sign in another way.
    activity()->Koravel3rdPartyLogout();
    m_genericAuthAnswered = false;
}

// --- Notices -----------------------------------------------------------------------------------------------

bool KoravelManager::isLanNotice()
{
    trace(__func__);
    auto* board = service<QBNoticeService>();
    // True means that nothing is left to wait for: the notices have come, or there is no service
    // to ask.
    if (m_noticesFetched || !board)
        return true;
    // Only one request runs at a time; calls made meanwhile are just told to wait.
    if (std::exchange(m_fetchingNotices, true))
        return false;

    PlumvexCaller::getInstance()->INFLOW_TRACE("SDK_NOTICE_S");
    const auto received = [this](bool, const Notices& notices, const Error& error) {
        PlumvexCaller::getInstance()->INFLOW_TRACE("SDK_NOTICE_E");
        m_fetchingNotices = false;
        // m_noticesFetched stays false, so a later call asks again.
        if (lacksNetwork(error))
            return;
        // From here on the answer is true, until onGameLogin clears the flag.
        m_noticesFetched = true;
        showNotices(notices, [this] { soon("login", &KoravelManager::login); });
    };
    board->getNotice({}, onMainThread(received));
    return false;
}

void KoravelManager::koravelNoticeGetInfo(std::function<void(bool mayPay)> purchase)
{
    trace(__func__);
    auto* board = service<QBNoticeService>();
    // Without notices to check, paying depends only on whether the platform has started.
    if (!board)
        return purchase(sdk()->isInitialized());

    m_purchase = std::move(purchase); // not into the answer, for that crosses threads
    const auto received = [this](bool success, const Notices& notices, const Error& error) {
        // Two quick requests share one place: the second purchase replaces the first, the first
        // answer runs it, and the second answer finds nothing and stops.
        const auto purchase = std::exchange(m_purchase, {});
        if (!purchase || lacksNetwork(error))
            return;
        // The player sees the notices before the purchase goes on. Without any, showNotices goes
        // on at once.
        if (success)
            showNotices(notices, [purchase] { purchase(true); });
        else
            purchase(false);
    };
    board->getNotice({QBNoticeServiceType::Maintenance, QBNoticeServiceType::Billing},
                     onMainThread(received));
}

bool KoravelManager::lacksNetwork(const Error& error)
{
    // Other errors are only logged, and the caller carries on with what it got.
    if (error.code != 0)
        logFailure("getNotice", error);
    if (error.code != errors::kNoNetworkForNotices)
        return false;
    showNetworkMessage([] {
        if (GameApp* game = GameApp::instance())
            game->showSplash(true);
    });
    return true;
}

void KoravelManager::showNotices(const Notices& notices, std::function<void()> next)
{
    // Replaces notices still waiting from an earlier fetch, along with the step that was to follow
    // them.
    m_lanNotic.assign(notices.begin(), notices.end());
    m_afterNotices = std::move(next);
    // If one is on the screen, the new list waits for the next call of showLanNotice.
    if (!m_lanNoticeShown)
        showLanNotice();
}

void KoravelManager::showLanNotice()
{
    trace(__func__);
    m_lanNoticeShown = false;
    // Shows one notice for each call and drops those that cannot be shown. With three notices of
    // which the second fails, the first call shows the first, the next call skips to the third,
    // and the call after that runs m_afterNotices.
    while (!m_lanNotic.empty() && !m_lanNoticeShown) {
        m_lanNoticeShown = activity()->showLanNotice(m_lanNotic.front());
        m_lanNotic.pop_front();
    }
    // Emptied before it runs, because the step may set a new one, as onGameLogin does.
    if (!m_lanNoticeShown && m_afterNotices)
        std::exchange(m_afterNotices, {})();
}

void KoravelManager::showHelpBoard()
{
    trace(__func__);
    if (auto* board = service<QBNoticeService>())
        board->showBoard(kHelpCategory, kHelpId, kHelpTitle);
}

// The result tells only that the service is there, not that the mark was made. The bool methods
// for hosts and push settings answer in the same way.
bool KoravelManager::koravelMarkNotification(std::int64_t id, bool isRead)
{
    trace(__func__);
    auto* board = service<QBNoticeService>();
    if (board)
        board->markNotificationRead(id, isRead);
    return board != nullptr;
}

bool KoravelManager::koravelNoticeSetValidHosts(const std::vector<std::string>& hosts)
{
    trace(__func__);
    auto* board = service<QBNoticeService>();
    if (board)
        board->addValidUserHosts(hosts);
    return board != nullptr;
}

// --- Messages ----------------------------------------------------------------------------------------------

void KoravelManager::koravelPushRegister()
{
    trace(__func__);
    const auto done = [](bool success, const Error& error) {
        if (!success)
            logFailure("koravelPushRegister", error);
    };
    if (auto* push = service<PushService>())
        push->registerDeviceToken(onMainThread(done));
}

void KoravelManager::koravelPushSetStatus(bool on)
{
    trace(__func__);
    // The platform's answer is ignored, so a failed change goes unnoticed here.
    if (auto* push = service<PushService>())
        push->setPushStatus(on ? PushStatus::On : PushStatus::Off, [](bool, const Error&) {});
}

bool KoravelManager::koravelPushSetNightStatus(bool on)
{
    trace(__func__);
    auto* push = service<PushService>();
    if (push)
        push->setPushNightStatus(on ? PushStatus::On : PushStatus::Off, [](bool, const Error&) {});
    return push != nullptr;
}

bool KoravelManager::koravelPushSetStatusInit()
{
    trace(__func__);
    const auto received = [](bool success, PushStatus status, const Error& error) {
        if (!success)
            logFailure("koravelPushSetStatusInit", error);
        // A failed query counts as off.
        EnvMgr::instance()->pushActivate = success && status == PushStatus::On;
    };
    auto* push = service<PushService>();
    if (push)
        push->getPushStatus(onMainThread(received));
    return push != nullptr;
}

bool KoravelManager::koravelPushGetExtendedStatus(std::function<void(bool on, bool atNight)> received)
{
    trace(__func__);
    const auto answered = [received = std::move(received)](bool success, PushStatus status,
                                                           PushStatus atNight, const Error&) {
        // After a failure the caller hears nothing, even though the method has returned true.
        if (success)
            received(status == PushStatus::On, atNight == PushStatus::On);
    };
    auto* push = service<PushService>();
    if (push)
        push->getPushExtendedStatus(onMainThread(answered));
    return push != nullptr;
}

std::string KoravelManager::getDeviceToken() const
{
    auto* push = service<PushService>();
    return push ? push->getDeviceToken() : "";
}

bool KoravelManager::koravelTeskSendLog(int type, const std::string& first, const std::string& second,
                                        const std::string& text, const std::string& last)
{
    auto* collection = service<TeskService>();
    if (collection)
        collection->sendTeskLog(type, first, second, text, last);
    return collection != nullptr;
}

// --- The store ---------------------------------------------------------------------------------------------

bool KoravelManager::koravelBillingGetProductInfo(const std::vector<std::string>& productIds)
{
    trace(__func__);
    // False only before the start. Without a store the method still returns true and refreshes the
    // shop, whose prices then stay as they were.
    if (!sdk()->isInitialized())
        return false;
    const auto received = [this](bool success, const std::vector<BillingProductInfo>& products,
                                 const Error& error) {
        if (success)
            return takePrices(products);
        logFailure("koravelBillingGetProductInfo", error);
        closeGemShop();
    };
    if (auto* store = service<BillingService>())
        store->getProductInfo(productIds, onMainThread(received));
    else
        soon("refreshGemShop", &KoravelManager::refreshGemShop);
    return true;
}

void KoravelManager::takePrices(const std::vector<BillingProductInfo>& products)
{
    ScreenLog::instance()->trace("koravelBillingGetProductInfo Success");
    m_productInfoList = products;
    // The names are bound by position, so they must follow the order and number of the fields in
    // BillingProductInfo.
    for (const auto& [id, currency, price, displayPrice, location] : products) {
        ScreenLog::instance()->trace(
            "{\n\tProductId: %s,\n\tCurrency: %s,\n\tPrice: %s,\n\tDisplayPrice: %s,\n\tStoreLocation: %s\n}",
            id.c_str(), currency.c_str(), price.c_str(), displayPrice.c_str(), location.c_str());
        GemShopMgr::instance()->updateGemShopItemPrice(id, price, currency, displayPrice);
    }
    // Scheduled once, after all prices have been entered.
    soon("refreshGemShop", &KoravelManager::refreshGemShop);
}

void KoravelManager::refreshGemShop()
{
    if (GameApp* game = GameApp::instance())
        game->shopProductList();
}

bool KoravelManager::koravelBillingDoPurchase()
{
    trace(__func__);
    auto* store = service<BillingService>();
    const GemPurchaseInfo& wanted = GemShopMgr::instance()->m_purchaseInfo;
    // Fails without a store or when no item has been chosen. The result says that the purchase has
    // begun, not how it ends.
    if (!store || !wanted.m_item)
        return false;
    // The item is copied, since m_purchaseInfo may hold another one by the time the store answers.
    const auto ended = [item = *wanted.m_item](bool success, const std::string&, const std::string& orderId,
                                               const Error& error) {
        ScreenLog::instance()->trace("doPurchase result - isSuccess: %s", success ? "true" : "false");
        if (success)
            return purchase::confirm(orderId, &item);
        logFailure("billingService->doPurchase", error);
        // Cancelling is the player's own choice and is handled apart from a real failure.
        if (error.code == errors::kPurchaseCancelled)
            purchase::giveUp();
        else
            purchase::fail();
    };
    store->doPurchase(wanted.m_item->product_id, kStoreZone, wanted.getServiceURL(), onMainThread(ended),
                      make_guid::getGuid(), wanted.m_extra);
    return true;
}

bool KoravelManager::koravelBillingInitialize()
{
    trace(__func__);
    // Receives purchases that an earlier run left open. Which item was chosen is no longer known,
    // so confirm gets null and has only the order to go by.
    const auto pending = [](bool success, const std::string&, const std::string& orderId, const Error&) {
        ScreenLog::instance()->trace("Billing pended transaction result - isSuccess: %s",
                                     success ? "true" : "false");
        if (success)
            purchase::confirm(orderId, nullptr);
    };
    auto* store = service<BillingService>();
    if (store)
        store->initialize(onMainThread(pending));
    return store != nullptr;
}

void KoravelManager::koravelBillingFinish(const std::string& orderId)
{
    // Without a store nothing is finished, and the caller is not told.
    if (auto* store = service<BillingService>())
        store->finishPurchase(orderId);
}
