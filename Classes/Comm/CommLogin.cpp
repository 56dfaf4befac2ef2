// Logging in at the game server.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Comm/CommSend.h"
#include "Farm/Stage.h"
#include "Platform/KoravelManager.h"
#include "Shell/ApiCaller.h"
#include "Shell/GameApp.h"
#include "Tutorial/TutorialMgr.h"

namespace {

constexpr const char* kPackageVersion = "PTOVIANE2016111101";
constexpr int kLastFirstStep = 59; ///< of the farm's tutorial

// Both entrances share this body but differ in the country: login passes the session's own country
// code, loginZuno the one that the last platform login's reply brought.
Json::Value loginBody(const std::string& countryCode)
{
    Json::Value body;
    body["client_version"] = ApiCaller::getInstance()->getVersionName();
    body["package_version"] = kPackageVersion;
    body["device_type"] = "android";
    body["country_code"] = countryCode;
    body["language_code"] = STR::g_locale;
    return body;
}

/// By which the server knows whom the platform has signed in.
Cookies platformCookies()
{
    return {{"user_token", ApiCaller::getInstance()->getAccessToken()}};
}

} // namespace

// An id below 1 or an empty ticket sends nothing and leaves the running session as it is, since
// the check comes before startSession.
bool Comm::login(std::int64_t loginId, const std::string& ticket)
{
    if (loginId < 1 || ticket.empty()) {
        ScreenLog::instance()->log(kLogTrace, "param is empty");
        return false;
    }
    startSession({{"user_id", std::to_string(loginId)}, {"user_ticket", ticket}});
    Json::Value body = loginBody(EnvMgr::instance()->countryCode);
    request(zunoDefaults::ZUNOCURL_LOGIN_URL(), body, true);
    return true;
}

// First half of the platform's login. The reply goes to processLoginUserStatusCheck, which calls
// loginZuno when the account may play. False means that no request was made: without a user key a
// new sign-in is begun instead.
bool Comm::loginUserStatusCheck()
{
    const std::string key = KoravelManager::instance()->getUserKey();
    if (key.empty()) {
        GameApp::instance()->relogin();
        return false;
    }
    startSession(platformCookies());
    Json::Value body;
    body["mid"] = key;
    request(zunoDefaults::ZUNOCURL_ACCOUNT_CHECK_URL(), body, true);
    return true;
}

// The guest mid chooses the way: if there is one, it joins the body and the guest address is
// asked; if it is empty, the platform's address is asked and the start of the verification is
// logged.
bool Comm::loginZuno()
{
    ApiCaller* device = ApiCaller::getInstance();
    const std::string guestMid = device->getGuestMid();
    Json::Value body = loginBody(EnvMgr::instance()->platformCountryCode);
    if (!guestMid.empty())
        body["guest_mid"] = guestMid;
    body["login_type"] = KoravelManager::instance()->getProviderID();

    startSession(platformCookies());
    if (guestMid.empty()) {
        device->sendTeskLog("Comm::loginZuno",
                            make_string::format("%s. verify (server) start", device->getUuid().c_str()));
        request(zunoDefaults::ZUNOCURL_LOGIN_ZUNO_URL(), body, true);
    } else {
        request(zunoDefaults::ZUNOCURL_LOGIN_GUEST_URL(), body, true);
    }
    return true;
}

// True only when the request has been made. A missing provider ends it silently, while a missing
// token tells the player and restarts, provided that a stage is there to do so.
bool Comm::koravelVerifyAuth(bool billing)
{
    if (KoravelManager::instance()->getProviderID().empty())
        return false;
    StageInterface* stage = StageInterface::m_instance;
    const std::string token = ApiCaller::getInstance()->getAccessToken();
    if (token.empty()) {
        if (stage)
            stage->msgAndRestart(STR::get("PLEASE_RELOGIN_2"), "koravelVerifyAuth Empty.");
        return false;
    }
    Json::Value body;
    body["name"] = "verify_auth";
    body["data"]["koravel_token"] = token;
    // processKoravelVerifyAuth looks for this very key in the reply's attachment before it reads
    // the purchase notices, so both places must spell it alike.
    if (billing) {
        body["attachment"]["biiling"] = true;
        if (stage)
            stage->showPacketLoading();
    }
    request(zunoDefaults::ZUNOCURL_ACTION_URL(), body, false);
    return true;
}

// The stage is tested first, so nothing is sent outside the farm. Step 59 still sends, step 60
// does not.
bool Comm::checkPlayStart()
{
    return Stage::g_stage && TutorialMgr::g_tutorialStepMap["STAGE"] <= kLastFirstStep &&
           sendFarmAction("check_play_start", listOf("user_list", EnvMgr::instance()->userId), false);
}
