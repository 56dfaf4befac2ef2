/*
 * Registers the Java methods that the game calls under the activity's class name, loads the game
 * with JNI_OnLoad and unloads it again on destruction. Requests arrive as lambdas in the method
 * table. Some are answered by their return value, others by a later call into the game through
 * m_java. Permission requests, notices and the app link work the second way, and where the answer
 * is known at once it is posted to the main thread, so that the game's own call returns first. The
 * permission is kept in Defaults, unless the options prescribe an answer.
 */
#include "host/Activity.h"

#include "Base/STR.h"
#include "Base/make_guid.h"
#include "Shell/AppCallback.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/MainThread.h"
#include "host/Advert.h"
#include "host/Analytics.h"
#include "host/Community.h"
#include "host/PermissionQuestion.h"
#include "host/PhonePage.h"
#include "host/PlatformPlay.h"
#include "host/ProviderLogins.h"
#include "host/Store.h"
#include "koravel/StandIn.h"
#include "quarl/QuarlSdk.h"

#include <cstdlib>
#include <filesystem>

#include <unistd.h>

namespace host {

using namespace engine;

namespace {

constexpr const char* kClass = "com/velmorax/PTOVIANE/AppActivity";
constexpr const char* kVersion = "1.0.0";
constexpr const char* kPermissionKey = "FilePermission";
constexpr const char* kAdvertisingKey = "AdvertisingId";
constexpr const char* kClock = "/etc/localtime"; // leads to the file of the time zone
constexpr std::string_view kZoneFolder = "zoneinfo/";

// TZ wins if it is set. Otherwise the target of the link is cut after "zoneinfo/":
// /usr/share/zoneinfo/Europe/Berlin gives "Europe/Berlin". If the clock file is no link, the path
// read is empty and so is the result.
std::string timeZone()
{
    if (const char* name = std::getenv("TZ"))
        return name;
    std::error_code missing;
    const std::string file = std::filesystem::read_symlink(kClock, missing);
    const auto folder = file.find(kZoneFolder);
    return folder != std::string::npos ? file.substr(folder + kZoneFolder.size()) : "";
}

// Made on the first request and kept in Defaults, so later runs give the same one.
std::string advertisingId()
{
    std::string id = Defaults::get(kAdvertisingKey);
    if (id.empty()) {
        id = make_guid::getGuid();
        Defaults::set(kAdvertisingKey, id);
    }
    return id;
}

std::int64_t memory()
{
    // Widened before the multiplication: 4194304 pages of 4096 bytes are 17179869184 bytes, too
    // many for 32 bits.
    return std::int64_t{sysconf(_SC_PHYS_PAGES)} * sysconf(_SC_PAGESIZE);
}

void openHelp(const std::string& page, const std::string& category, const std::string& device)
{
    Device::openWebAddress(page + "?category=" + category + "&device=" + device);
}

} // namespace

Activity::Activity(const Options& options)
    : m_permission(options.permission), m_link(options.link), m_store(make<Store>(options))
{
    velmorax::koravel::StandIn::instance().setStore(m_store);
    std::vector<JavaMachine::Method> methods = {
        {"getTimeZone", timeZone},
        {"getAppActivity", [] { return JavaMachine::ObjectOf{kClass}; }},
        JavaMachine::ofObject({"showAdMobAD", [this](const std::string&) { Advert::show(m_java); }}),
        {"getADid", advertisingId},
        {"getVersionName", [] { return std::string(kVersion); }},
        {"get_max_memory", memory},
        {"requestPermission", [this] { requestPermission(); }},
        {"checkAppLinksData", [this] { deliverLink(); }},
        {"sendToPastBoard", [](const std::string& text) { Device::setClipboard(text); }},
        {"zunoCSCenter", openHelp},
        {"requestStartQuarlHome",
         [greets = options.events.find("notices") != std::string::npos] { Community::open(greets); }},
        {"setKoravelUserKey", [](const std::string&) {}}, // for help pages, and there are none
        {"showLanNotice", [this](const std::string& title, const std::string& text, const std::string& link,
                                 int, bool) { showNotice(title, text, link); }}};
    for (const auto& more : {providerLogins(m_java), analytics()})
        methods.insert(methods.end(), more.begin(), more.end());
    // The class must be complete before JNI_OnLoad hands the machine to the game, which may look
    // up its methods from then on.
    m_java.addClass(kClass, std::move(methods));
    connectPlatform(options);
    JNI_OnLoad(m_java.machine(), nullptr);
}

Activity::~Activity()
{
    JNI_OnUnload(m_java.machine(), nullptr);
    quarl::QuarlSdk::setQuarlListener(nullptr); // it goes with the game
}

void Activity::requestPermission()
{
    // An answer from the options goes before the stored one.
    const std::string known = m_permission.empty() ? Defaults::get(kPermissionKey) : m_permission;
    // Only a stored "never" leads to the settings page. One prescribed by the options is passed on
    // as it is by the next check.
    if (known == kNever && m_permission.empty())
        return showSettings();
    if (known == kGranted || known == kRefused || known == kNever)
        return MainThread::post([this, known] { answerPermission(known); });

    // Once the player has answered, the prescribed answer no longer counts. A refusal is stored as
    // an empty string, so the next request asks again; the other answers are kept.
    const bool isAsked = PermissionQuestion::ask([this](const std::string& answer) {
        m_permission.clear();
        Defaults::set(kPermissionKey, answer == kRefused ? "" : answer);
        answerPermission(answer);
    });
    // If the question cannot be put, the game still gets an answer, for it waits for one.
    if (!isAsked)
        MainThread::post([this] { answerPermission(kGranted); });
}

// The game sends who has said "never" to the settings of his phone. This phone opens them for him.
void Activity::showSettings()
{
    const PhoneText page{STR::get("PERMISSION_SETTINGS_TITLE"), STR::get("PERMISSION_SETTINGS"),
                         STR::get("PERMISSION_YES"), STR::get("PERMISSION_NOT_NOW")};
    // A "no" leaves the stored "never" in place, so the next request opens this page again.
    PhonePage::show(page, [this](bool allows) {
        if (allows)
            Defaults::set(kPermissionKey, kGranted);
        answerPermission(allows ? kGranted : kNever);
    });
}

void Activity::answerPermission(const std::string& answer)
{
    if (answer == kGranted)
        m_java.call(Java_com_velmorax_PTOVIANE_AppCallback_setPermissionAllGranted);
    else
        m_java.call(Java_com_velmorax_PTOVIANE_AppCallback_showPermissionNeed, answer == kNever);
}

void Activity::showNotice(const std::string& title, const std::string& text, const std::string& link)
{
    // Without a link the first button closes the page and there is no second. With one, the first
    // opens the link and the second closes.
    const PhoneText page{title, text, STR::get(link.empty() ? "PLATFORM_CLOSE" : "PLATFORM_MORE"),
                         link.empty() ? "" : STR::get("PLATFORM_CLOSE")};
    PhonePage::show(page, [this, link](bool wantsMore) {
        if (wantsMore && !link.empty())
            Device::openWebAddress(link);
        // Called whichever button was pressed, so the game learns that the notice is gone.
        m_java.call(Java_com_velmorax_PTOVIANE_Koravel3rdPartyLoginCallback_ShowLanNotice);
    });
}

void Activity::deliverLink()
{
    if (m_link.empty())
        return;
    // The exchange empties m_link before the post, so the link is delivered once, however often
    // the game checks.
    MainThread::post([this, link = std::exchange(m_link, "")] {
        m_java.call(Java_com_velmorax_PTOVIANE_AppCallback_onAppLinks, link);
    });
}

} // namespace host
