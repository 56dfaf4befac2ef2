// Replies: logging in, the account, and what the server knows of the session.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Base/readTime.h"
#include "Comm/CommReply.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "GemShop/purchase.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/StageInterface.h"
#include "Platform/AdjustCaller.h"
#include "Platform/KoravelManager.h"
#include "Platform/PlumvexCaller.h"
#include "Progress/AchieveMgr.h"
#include "Progress/Level.h"
#include "Shell/ApiCaller.h"
#include "Shell/GameApp.h"
#include "Shell/UnlinkZunoPopup.h"
#include "Social/SocialMgr.h"
#include "Toolkit/MsgBox.h"
#include "engine/Json.h"
#include "engine/Scene.h"

#include <map>
#include <utility>

namespace {

constexpr int kLoginExpired = 400002;

/// As a text: both true and "true" are good.
bool isGood(const Json::Value& reply)
{
    const Json::Value& result = json::member(reply, "result");
    return result.isBool() ? result.asBool() : json::text(result) == "true";
}

/// Takes the session over from the reply; false when it is not one that the game could play.
bool beginSession(const Json::Value& reply, const std::string& failure)
{
    // Both checks come before EnvMgr takes anything, so a reply without a server time or a user id
    // leaves the former session data untouched. The caller must stop on false, because the restart
    // has been asked for already.
    if (readTime(reply, "server_time") < 1) {
        restartSession(failure + " : server_time", failure + " : server_time");
        return false;
    }
    if (json::integer(reply, "user_id") < 1) {
        logAssert("user id fault.");
        restartSession(failure + " : user_id", failure + " : user_id");
        return false;
    }
    EnvMgr::instance()->deserialize(reply);
    // The mid is read back from EnvMgr, which has just taken it from the reply, so this cannot
    // move above deserialize.
    PlumvexCaller::getInstance()->setPlayer(EnvMgr::instance()->mid);
    return true;
}

// The last step of each successful login. The stage goes on from here, so whatever it may need has
// to be set before.
void goOnLoading()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->onUserLoggedIn();
}

void reportRegistration()
{
    // Built at the first call and kept. A provider that is not in the table is not reported at
    // all.
    static const std::map<std::string, KoravelManager::KORAVEL_LOGIN_TYPE> kTypes{
        {"GUEST", KoravelManager::LOGIN_GUEST},
        {"GOOGLE", KoravelManager::LOGIN_GOOGLE},
        {"FACEBOOK", KoravelManager::LOGIN_FACEBOOK},
        {"PELZO", KoravelManager::LOGIN_PELZO},
        {"APPLE", KoravelManager::LOGIN_APPLE}};
    const auto type = kTypes.find(KoravelManager::instance()->getProviderID());
    if (type != kTypes.end())
        AdjustCaller::Instance()->sendRegistration(type->second);
}

constexpr int kQuestionZ = 100;

void signOut()
{
    KoravelManager::instance()->logOut();
}

} // namespace

// --- Login -------------------------------------------------------------------------------------------------

void Comm::processLogin(Json::Value& value)
{
    // The answer to a login by id and ticket. It does not touch the friends, the achievements or
    // the platform's country, which processLoginKoravel renews.
    traceReply(__func__, value);
    if (!isGood(value)) {
        const std::string text = make_string::format("Login Failure(%d)", json::number(value, "error_code"));
        return restartSession(text, text);
    }
    if (!beginSession(value, "Login Failure"))
        return;
    // Has to be known before the loading goes on.
    EnvMgr::instance()->cdnUrl = json::text(value, "cdn_url");
    goOnLoading();
}

// A guest's reply is handled like that of the platform, except that the end of the verification is
// not logged: loginZuno has not logged a start for a guest either.
void Comm::processLoginGuest(Json::Value& value)
{
    traceReply(__func__, value);
    processLoginKoravel(AUTH_TYPE::Guest, value);
}

void Comm::processLoginKoravel(Json::Value& value)
{
    traceReply(__func__, value);
    processLoginKoravel(AUTH_TYPE::Platform, value);
}

void Comm::processLoginKoravel(AUTH_TYPE type, const Json::Value& reply)
{
    // Traced for the expired code: the first refusal finds the flag false, sets it and signs in
    // again. A second one finds it true, falls through, clears it and restarts with a message.
    // Other codes never reach the exchange, since the comparison before it fails.
    if (!isGood(reply)) {
        const int code = json::number(reply, "error_code");
        // A fresh token helps once. A server that does not like that one either would be asked for ever.
        if (code == kLoginExpired && !std::exchange(m_isLoginRepeated, true))
            return GameApp::instance()->relogin();
        // Cleared here and after a success, so that the next login has its one repetition again.
        m_isLoginRepeated = false;
        const std::string text = make_string::format("ZUNO Login Failure(%d)", code);
        return restartSession(text, text);
    }
    m_isLoginRepeated = false;
    if (type == AUTH_TYPE::Platform) {
        ApiCaller* device = ApiCaller::getInstance();
        // The counterpart of the start that loginZuno logs. The uuid in both texts lets the two be
        // matched.
        device->sendTeskLog("Comm::processLoginKoravel",
                            make_string::format("%s. verify (server) end", device->getUuid().c_str()));
    }
    reportRegistration();
    if (!beginSession(reply, "ZUNO Login Failure"))
        return;
    EnvMgr::instance()->platformCountryCode = json::text(reply, "country_code");
    // Friends and achievements may be those of another account. They go after the session is
    // accepted and before the loading fills them again.
    SocialMgr::instance()->clear();
    AchieveMgr::instance()->clear();
    PlumvexCaller::getInstance()->INFLOW_TRACE("SDK_LOGIN_E");
    EventMgr::instance()->gameCenterEventActive = json::flag(reply, "wpq_event_is_active");
    goOnLoading();
}

// --- The account -------------------------------------------------------------------------------------------

void Comm::processLoginUserStatusCheck(Json::Value& value)
{
    // The answer to loginUserStatusCheck, which decides how the login goes on: straight to
    // loginZuno, by a question to the player about his pending withdrawal, or out of the account.
    traceReply(__func__, value);
    if (!json::flag(value, "result"))
        return restartSession("processLoginUserStatusCheck failure.", json::text(value, "message"));

    const std::string status = json::text(value, "status");
    if (status == "NONE" || status == "ACTIVATED" || status == "REACTIVATED") {
        loginZuno();
    } else if (status == "PENDING") {
        // Without a running scene or a popup the player cannot be asked, and he is signed out
        // rather than left waiting.
        const auto question = Scene::running() ? UnlinkZunoPopup::createFromUIFile() : nullptr;
        if (!question)
            return signOut();
        question->setContent(UnlinkZunoPopup::WITHDRAW_CHECK);
        Scene::running()->addChild(question, kQuestionZ);
    } else if (status == "DELETED") {
        // signOut runs from the button of the box. If no box could be shown, nobody would press
        // it, so it is called directly.
        if (!MsgBox::show(STR::get("WITHDRAW_ACCOUNT_TEXT"), MsgBox::OK, signOut))
            signOut();
    }
}

void Comm::processWithdrawal(Json::Value& value)
{
    if (!confirm(__func__, value))
        return;
    endWait();
    // Asked before leaveAccount, since the provider may no longer be known afterwards.
    const bool isGuest = KoravelManager::instance()->getProviderID() == "GUEST";
    GameApp::instance()->leaveAccount();
    if (isGuest)
        KoravelManager::instance()->koravelAuthSignout(); // the phone forgets him
}

void Comm::processWithdrawalCancel(Json::Value& value)
{
    traceReply(__func__, value);
    if (!json::flag(value, "result"))
        return restartSession("processWithdrawalCancel failure.", json::text(value, "message"));

    endWait();
    // The withdrawal is off for the two active states, and the login continues. Another state
    // signs the player out; an empty one changes nothing.
    const std::string status = json::text(value, "status");
    if (status == "ACTIVATED" || status == "REACTIVATED")
        loginZuno();
    else if (!status.empty())
        signOut();
}

void Comm::processKoravelVerifyAuth(Json::Value& value)
{
    if (!confirm(__func__, value))
        return;
    // The mark was set by koravelVerifyAuth when it was called for billing. A check without it
    // ends after the confirmation.
    if (json::flag(attachmentOf(value), "biiling"))
        purchase::readNotices();
}

// --- Reports -----------------------------------------------------------------------------------------------

void Comm::processGetUserStatus(Json::Value& value)
{
    traceReply(__func__, value);
    if (isAskedAgain(value, "user_status_list"))
        return;
    // Only an explicit false keeps a record out. One that has no result at all is taken, which
    // json::flag would not allow for.
    for (const Json::Value& status : json::list(value, "user_status_list"))
        if (json::member(status, "result") != false)
            InventoryMgr::instance()->setUserStatus(status);
    // Both displays read from the inventory, so they are refreshed after all records are in. The
    // level panel exists on the farm only.
    if (StageInterface* stage = StageInterface::m_instance)
        stage->refreshHUD(false);
    if (Level* panel = Stage::g_stage ? Stage::g_stage->levelPanel() : nullptr)
        panel->refresh();
}

// Changes nothing in the game: the outcome of each report is written to the log and that is all.
void Comm::processErrorWrite(Json::Value& value)
{
    traceReply(__func__, value);
    for (const Json::Value& entry : json::list(value, "result"))
        ScreenLog::instance()->log(kLogTrace, "error_write %s.",
                                   json::flag(json::member(entry, "data"), "result") ? "success" : "failure");
}

void Comm::processCheckPlayStart(Json::Value& value)
{
    traceReply(__func__, value);
    // The balances are read once, before the loop, and each accepted result reports these same
    // amounts. With 10 free gems and 200 coins, one result sends a report of 10 and another of
    // 200.
    const InventoryMgr* wallet = InventoryMgr::instance();
    const int gems = wallet->getFreeGem();
    const int coins = wallet->getCurrency(CURRENCY_COIN);
    const auto report = PlumvexCaller::MONEY_G_FIRST_USE_REWARD_FirstTimeGamePlayReward;
    for (const Json::Value& entry : json::list(value, "result_list")) {
        if (!json::flag(entry, "result"))
            continue;
        report(wallet->getLevel(), PlumvexCaller::TAG_GEM, "First Time get Gem reward in Tutorial", "", 0,
               wallet->getPaidGem(), gems, gems);
        report(wallet->getLevel(), PlumvexCaller::TAG_COIN, "First Time get Coin reward in Tutorial", "", 0,
               0, coins, coins);
    }
}
