/*
 * Passes the game's requests on to the platform: those about the device go to the activity by
 * method name, those about the account and the store to KoravelManager. Its own state is small:
 * the delegate, without which no language is set, and a flag that is up only during a greeting.
 * Some calls return their answer at once, while others only start something.
 */
#include "Shell/ApiCaller.h"

#include "Net/zunoDefaults.h"
#include "Platform/AppActivity.h"
#include "Platform/KoravelManager.h"
#include "engine/Log.h"

namespace {

constexpr const char* kContactPage = "/contact";

KoravelManager* platform()
{
    return KoravelManager::instance();
}

} // namespace

// --- The device --------------------------------------------------------------------------------------------

std::string ApiCaller::getTimeZone()
{
    return AppActivity::text("getTimeZone");
}

bool ApiCaller::osVersionGreaterThan(long, long)
{
    Log::write("osVersionGreaterThan is not implemented.");
    return true;
}

void ApiCaller::requestPermission()
{
    AppActivity::call("requestPermission");
}

void ApiCaller::checkAppLinks()
{
    AppActivity::call("checkAppLinksData");
}

void ApiCaller::checkUpdate()
{
    AppActivity::call("requestCheckUpdate");
}

std::string ApiCaller::getVersionName()
{
    return AppActivity::text("getVersionName");
}

std::string ApiCaller::getADId()
{
    return AppActivity::text("getADid");
}

bool ApiCaller::sendToPasteBoard(const std::string& text)
{
    // The method is named by a string that the compiler can't check. It must match the activity's
    // own spelling, "sendToPastBoard", and not the name of this function.
    return AppActivity::call("sendToPastBoard", {text});
}

void ApiCaller::showCSCenter(const std::string& category)
{
    // The activity gets these by position: the address of the page, the category, then the
    // player's uuid.
    AppActivity::call("zunoCSCenter",
                      {zunoDefaults::ZUNOCURL_BASE_URL() + kContactPage, category, getUuid()});
}

void ApiCaller::startQuarlHome()
{
    AppActivity::call("requestStartQuarlHome");
}

void ApiCaller::greetFromQuarl()
{
    // The flag marks this one call as a greeting. It is up only while startQuarlHome() runs, so
    // isQuarlToGreet() has to be asked during that call; a later start by the player's own wish
    // finds it down.
    m_isQuarlToGreet = true;
    startQuarlHome();
    m_isQuarlToGreet = false;
}

// --- The account -------------------------------------------------------------------------------------------

void ApiCaller::logout()
{
    platform()->koravelAuth(KoravelManager::AUTH_LOGOUT);
}

void ApiCaller::setUILanguage(const std::string& code)
{
    // Does nothing until initialize() has been given a delegate.
    if (m_delegate)
        platform()->koravelSetUILanguageByString(code);
}

std::string ApiCaller::getGuestMid()
{
    return platform()->getUserKey(KoravelManager::GUEST_KEY);
}

std::string ApiCaller::getMid()
{
    return platform()->getUserKey(KoravelManager::USER_KEY);
}

std::string ApiCaller::getAccessToken()
{
    return platform()->getAccessToken();
}

std::string ApiCaller::getDeviceToken()
{
    return platform()->getDeviceToken();
}

std::string ApiCaller::getVerifyToken()
{
    return AppActivity::text("getVerifyToken");
}

std::string ApiCaller::getUuid()
{
    return platform()->getUuid();
}

bool ApiCaller::sendTeskLog(const std::string&, const std::string& text)
{
    // Only the text is passed on; the first argument is ignored.
    return platform()->koravelTeskSendLog(0, "", "", text, "");
}

// --- The store ---------------------------------------------------------------------------------------------

bool ApiCaller::getProducts(const std::vector<std::string>& productIds)
{
    // Gathered into one string, a line for each id, so that the log gets a single entry.
    std::string list;
    for (const std::string& id : productIds)
        list += "getProductInfo productId : " + id + "\n";
    Log::write(list);
    return platform()->koravelBillingGetProductInfo(productIds);
}

const BillingProductInfo* ApiCaller::getProductInfo(int index)
{
    const auto& products = platform()->productInfoList();
    // A negative index turns into a huge unsigned number, so the one comparison below rejects it
    // as well: with 3 products, both -1 and 3 give null.
    const auto place = static_cast<std::size_t>(index);
    return place < products.size() ? &products[place] : nullptr;
}
