// The server keeps the master data in six files. The game keeps a copy of each and uses it only while the
// server announces the version that it has; otherwise it fetches the file again.
#include "Data/DataMgr.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/FileMgr.h"
#include "Events/EventMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "Mail/GuestBookMgr.h"
#include "Modes/StageInterface.h"
#include "Net/BackgroundTask.h"
#include "Net/zunoDefaults.h"
#include "Options/NoticeMgr.h"
#include "Orders/OrderMgr.h"
#include "Progress/AchieveMgr.h"
#include "Progress/DailyMissionMgr.h"
#include "Shell/GameApp.h"
#include "Social/SocialMgr.h"
#include "Toolkit/ScreenHost.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "engine/Files.h"
#include "engine/Json.h"

#include <algorithm>

// Describes one file of the master data: how to ask for it, where its copy lies and what makes
// that copy usable. The request and the copy's name go through filledIn before use, so each
// language or country has a copy of its own.
struct InfoFile
{
    DataMgr::INFO_FILE file;
    std::string name;    ///< in messages, and with "_version" in the file itself
    std::string request; ///< LANGUAGE and COUNTRY stand for those of the player
    std::string copy;    ///< name of the game's own copy
    // After the last try an optional file is skipped, whereas any other stops the loading and asks
    // for a restart.
    bool isOptional = false;
    std::vector<const char*> sections = {}; ///< a copy that lacks one is damaged
};

namespace {

// Counted per file; the fourth time without a usable copy gives up.
constexpr int kMostTries = 3;
constexpr const char* kLocalData = "import_from_local.json";

/// In the order of loading.
const InfoFile kInfoFiles[] = {
    {DataMgr::LANG_INFO,
     "langinfo",
     "getLangInfo/LANGUAGE",
     "lang_from_db_LANGUAGE.json",
     false,
     {"langinfo"}},
    {DataMgr::BASE_INFO,
     "baseinfo",
     "getBaseInfo/",
     "import_from_db.json",
     false,
     {"exp", "object", "item", "factor_list"}},
    {DataMgr::NOTICE_INFO, "noticeinfo", "getNoticeInfo/LANGUAGE/COUNTRY",
     "notice_from_db_LANGUAGE_COUNTRY.json", true},
    {DataMgr::EVENT_INFO, "eventinfo", "getEventInfo/COUNTRY", "event_from_db_COUNTRY.json", true},
    {DataMgr::TSURI_INFO, "tsuriinfo", "getTsuriInfo/", "tsuri_from_db.json"},
    {DataMgr::HOUSE_INFO, "houseinfo", "getHouseInfo/", "house_from_db.json"},
};

// Makes a plain function out of a DataMgr setter, so that setters, price readers and captureless
// lambdas all fit the one pointer type in BaseSection.
template <auto setter>
void take(DataMgr& data, const Json::Value& section)
{
    (data.*setter)(section);
}

// Both price sections have the same form and end in one setter, told apart by this flag.
template <bool forDeleting>
void takePrices(DataMgr& data, const Json::Value& section)
{
    data.setObjectPrices(section, forDeleting);
}

struct BaseSection
{
    const char* name;
    void (*read)(DataMgr& data, const Json::Value& section);
};

/// In the order of reading: later ones look up records of earlier ones.
constexpr BaseSection kBaseSections[] = {
    {"exp", take<&DataMgr::setLevels>},
    {"object", take<&DataMgr::setObjects>},
    {"object_price_make", takePrices<false>},
    {"object_price_delete", takePrices<true>},
    {"object_price_slot", take<&DataMgr::setObjectPriceSlot>},
    {"item", take<&DataMgr::setItems>},
    {"item_ingredient", take<&DataMgr::setItemIngredients>},
    {"house_list", take<&DataMgr::setHouseInfo>},
    {"unlock_user_level", take<&DataMgr::setUnlockInfo>},
    {"resident_list", take<&DataMgr::setResidents>},
    {"factor_list", take<&DataMgr::setFactors>},
    {"json_factor_list", take<&DataMgr::setJsonFactors>},
    {"reward_user_level", take<&DataMgr::setLevelRewards>},
    {"inventory_item", take<&DataMgr::setInventoryExpandInfo>},
    {"gacha_list", take<&DataMgr::setGachaList>},
    {"mastery", take<&DataMgr::setMasteryTemplate>},
    {"achieve_list", [](DataMgr&, const Json::Value& list) { AchieveMgr::instance()->setAchieveInfo(list); }},
    {"set_category", take<&DataMgr::setDecoCategoryInfo>},
    {"daily_mission",
     [](DataMgr&, const Json::Value& list) { DailyMissionMgr::instance()->setMissionInfo(list); }},
    {"sticker_list",
     [](DataMgr&, const Json::Value& list) { GuestBookMgr::instance()->setGuestBookIconInfo(list); }},
    {"building_private_resident_list", take<&DataMgr::setAdminResidents>},
    {"building_private_resident_efficiency", take<&DataMgr::setExpertWorkerInfos>},
    {"building_public_resident_efficiency", take<&DataMgr::setNormalWorkerInfos>},
    {"building_resident_slot_list", take<&DataMgr::setBuildingResidentSlotPrices>},
    {"gacha_ticket_list", take<&DataMgr::setGachaTicketListInfo>},
    {"sign_object_list", take<&DataMgr::setSignObjectListInfo>},
    {"rewarded_ad_list", take<&DataMgr::setADRewardInfo>},
};

/// False: the file is of no use, and the next start tries it again.
bool read(DataMgr& data, DataMgr::INFO_FILE file, const Json::Value& document)
{
    switch (file) {
    case DataMgr::BASE_INFO:
        // A section that is absent is still passed on, as whatever json::member gives for it. Only
        // those listed in the InfoFile are checked beforehand, by readCopy.
        for (const BaseSection& section : kBaseSections)
            section.read(data, json::member(document, section.name));
        return true;
    case DataMgr::EVENT_INFO:
        if (!EventMgr::instance()->initInfo(document))
            return false;
        // The second stage runs only after initInfo has accepted the document.
        EventMgr::instance()->postInitInfo();
        return true;
    case DataMgr::LANG_INFO:
        return STR::setLangInfo(document);
    case DataMgr::NOTICE_INFO:
        return NoticeMgr::instance()->initInfo(document);
    case DataMgr::TSURI_INFO:
        return TsuriMgr::instance()->initInfo(document);
    case DataMgr::HOUSE_INFO:
        return HouseMgr::instance()->initInfo(document);
    default:
        return false;
    }
}

void trace(const std::string& line)
{
    ScreenLog::instance()->log(kLogTrace, "%s", line.c_str());
}

std::string filledIn(std::string text)
{
    const std::pair<std::string, std::string> words[] = {{"LANGUAGE", STR::g_locale},
                                                         {"COUNTRY", EnvMgr::instance()->countryCode}};
    // Replaces the first occurrence of each word. With locale "en" and country "US",
    // "getNoticeInfo/LANGUAGE/COUNTRY" becomes "getNoticeInfo/en/US"; a text without the words
    // comes back unchanged.
    for (const auto& [word, value] : words)
        if (const std::size_t at = text.find(word); at != std::string::npos)
            text.replace(at, word.size(), value);
    return text;
}

std::string copyOf(const InfoFile& info)
{
    return Files::writablePath() + filledIn(info.copy);
}

int versionOf(const InfoFile& info, const Json::Value& document)
{
    return json::number(document, info.name + "_version");
}

/// The first version of a server may be 0.
bool hasVersion(const InfoFile& info, const Json::Value& document)
{
    return !json::member(document, info.name + "_version").empty();
}

/// Null when there is no copy that could be used.
Json::Value readCopy(const InfoFile& info)
{
    // The tests go from cheap to specific, and each failure leaves its own line in the log.
    // Whichever fails, the result is null, and initialize treats the file as one that has to be
    // fetched.
    const std::string text = Files::read(copyOf(info));
    Json::Value document;
    if (text.empty())
        trace(info.name + " none.");
    else if (!json::parse(text, document))
        logError(info.name + " parse error.");
    else if (!hasVersion(info, document))
        logError(info.name + " version none.");
    else if (!std::ranges::all_of(info.sections, [&](const char* name) { return document.isMember(name); }))
        logError(info.name + " lacks a section.");
    else
        return document;
    return {};
}

// Compares for equality and not for order, so a server that goes back to a lower version also
// causes a new download. Without an announced version the answer is false, even though the copy
// itself may be good.
bool isAsAnnounced(const InfoFile& info, const Json::Value& copy, const Json::Value& announced)
{
    if (!hasVersion(info, announced))
        logError(info.name + "_version failure.");
    else if (versionOf(info, copy) == versionOf(info, announced))
        return true;
    else
        trace(info.name + " version older.");
    return false;
}

bool isOpen(const InfoFile& info)
{
    // These flags come from the base file, which therefore has to stand before the two in
    // kInfoFiles. A closed feature is passed over and does not hold up the loading.
    const Factors& factors = DataMgr::factors();
    return (info.file != DataMgr::TSURI_INFO || factors.tsuriOpenFlagKr != 0) &&
           (info.file != DataMgr::HOUSE_INFO || factors.houseingOpenFlagKr != 0);
}

} // namespace

// --- The chain ---------------------------------------------------------------------------------------------

bool DataMgr::initialize()
{
    if (m_fetchTask->isRunning())
        return false;
    // Empty means that no answer has been collected in this pass, as at the very first call. A
    // null value inside means that the task ran but brought no versions.
    const std::optional<Json::Value> announced = m_fetchTask->take();
    for (const InfoFile& info : kInfoFiles) {
        InfoLoadState& state = m_infos[info.file];
        if (state.loadedVersion != kNoVersion || !isOpen(info))
            continue;
        const bool hasCopy = FileMgr::instance()->isExist("", filledIn(info.copy));
        // Asking for the versions alone does not count as a try.
        if (hasCopy && !announced) // first, so that the copy is parsed only once
            return fetch(nullptr), false;
        const Json::Value copy = readCopy(info);
        // The null test must come first: without a copy the code gets here with announced possibly
        // empty, and it may not be dereferenced then. The same holds for isUnknown below.
        if (!copy.isNull() && isAsAnnounced(info, copy, *announced)) {
            apply(info, copy);
            continue;
        }
        // Tries 1 to 3 start a fetch and the fourth falls through. The count is not reset for a
        // skipped optional file, so later passes skip it again without a download.
        if (++state.tryCount <= kMostTries) {
            // A copy that could not be compared is kept, and only the versions are asked for
            // again. Downloading would replace a file that may well be current.
            const bool isUnknown = !copy.isNull() && announced->isNull(); // the server did not answer
            fetch(isUnknown ? nullptr : &info);
            return false;
        }
        if (!info.isOptional) {
            logError(info.name + " fault.");
            logError("Please check your network environment(" + info.name + " failure).");
            shutDown();
            return false;
        }
        trace("no " + info.name + ".");
    }
    // Reached only when no file is waiting any more. The characters come from a local file and
    // have no version.
    setCharacters(json::member(getLocalData(), "character"));
    return true;
}

// With a file it downloads that file and then asks for the versions; with null it asks for the
// versions only. Either way initialize finds the outcome in m_fetchTask.
void DataMgr::fetch(const InfoFile* info)
{
    const std::string api = zunoDefaults::ZUNOCURL_BASE_URL() + "/farm_vlumo/api/";
    // The addresses are put together before the task starts, and the lambda copies the strings, as
    // they must outlive this call.
    const std::string url = info ? api + filledIn(info->request) : "";
    const std::string copy = info ? copyOf(*info) : "";
    if (info)
        trace(info->name + " url : " + url);
    m_fetchTask->start([=](zunoCurl& client, const std::stop_token&) {
        Json::Value versions;
        // An empty url skips the download. If the download fails, the versions are not requested
        // and stay null, so the next pass finds no copy and counts another try.
        if (!url.empty() && !client.performDownload(url, copy))
            std::remove(copy.c_str()); // it was outdated or damaged
        else if (client.performFetch(api + "version"))
            json::parse(client.getLastWebResponse(), versions);
        return versions;
    });
}

void DataMgr::apply(const InfoFile& info, const Json::Value& document)
{
    const int version = versionOf(info, document);
    trace("new " + info.name + " version : " + std::to_string(version));
    // The tries count fetches without a matching copy, so they start anew here, even if read then
    // refuses the document. In that case loadedVersion stays kNoVersion and the loading goes on
    // without the file.
    m_infos[info.file].tryCount = 0;
    if (!read(*this, info.file, document))
        return;

    // Set only after a successful read, because initialize takes any other value than kNoVersion
    // as loaded.
    m_infos[info.file].loadedVersion = version;
    if (info.file == BASE_INFO)
        EnvMgr::instance()->baseInfoVersion = version;
    if (info.file == LANG_INFO)
        EnvMgr::instance()->langInfoVersion = version;
}

Json::Value DataMgr::getLocalData() const
{
    const std::string text = Files::read(kLocalData);
    Json::Value data;
    if (text.empty())
        logError(std::string("empty file : ") + kLocalData + ",");
    else if (!json::parse(text, data))
        logError("Local data is incorrect.");
    return data;
}

// --- Starting again ----------------------------------------------------------------------------------------

void DataMgr::forget(INFO_FILE file)
{
    // Gives the file its full number of tries again. The data already read stays in use until the
    // file is next applied.
    m_infos[file].tryCount = 0;
    m_infos[file].loadedVersion = kNoVersion;
}

void DataMgr::reset()
{
    for (const InfoFile& info : kInfoFiles)
        forget(info.file);
}

void DataMgr::shutDown()
{
    // Comes before the message, so that the restart loads each file anew with fresh tries.
    reset();
    if (ScreenHost* stage = ScreenHost::current())
        stage->msgAndRestart(FileMgr::instance()->explainFailedDownload("SERVER_UNAVAILABLE_RESTART"), "");
}

void DataMgr::changeLang()
{
    // Only these two have the language in their request and copy name, so the other files stay
    // loaded.
    forget(LANG_INFO);
    forget(NOTICE_INFO);
    SocialMgr::instance()->resetAll();
    OrderMgr::instance()->clear();
    // The language may also be changed where no stage exists.
    if (StageInterface* stage = StageInterface::m_instance) {
        stage->clear();
        stage->holdPacketLoading();
    }
    setSearchPath();
    // The new login comes last, after the old state is cleared and the search path is set.
    if (GameApp* game = GameApp::instance())
        game->reloginWithReplaceScene();
}
