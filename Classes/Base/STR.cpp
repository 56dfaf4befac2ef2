/*
 * Keeps two layers of texts: a packaged JSON file for the language, and master data sorted by type
 * into one map per subject. setLangInfo() rebuilds both: it empties the maps, reads the packaged
 * file with its tips, then adds the entries one by one. Lookups go to the subject's map, and some
 * of them fall back to the packaged texts; a miss ends in a shared empty text, so there is
 * something to refer to. Tips are kept apart in lists by kind, with the player level from which
 * each is shown. All of this is static state used without locks.
 */
#include "Base/STR.h"

#include "Base/ScreenLog.h"
#include "Engine.h"
#include "engine/Clock.h"
#include "engine/Faults.h"
#include "engine/Files.h"
#include "engine/Font.h"
#include "engine/Json.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

namespace {

constexpr const char* kStandardFile = "str_en.json"; // for languages without a file of their own
constexpr int kPackagedTips = 4;
constexpr int kPackagedTipLevel = 1;

/// The texts of one subject, by id. The first text of an id stays.
using Texts = std::map<std::string, NamedText, std::less<>>;

// These references must be defined above kTypes, which takes their addresses while the file's
// statics are initialised. g_strMap isn't in that table: it takes entries of unlisted types and
// has to be cleared on its own.
Texts& g_strMap = classWide<Texts>();
Texts& g_achieveMap = classWide<Texts>();
Texts& g_dailyMissionMap = classWide<Texts>();
Texts& g_mailMap = classWide<Texts>();
Texts& g_npcMap = classWide<Texts>();
Texts& g_residentTalk = classWide<Texts>();
Texts& g_mastery = classWide<Texts>();
Texts& g_errorMap = classWide<Texts>();
Texts& g_guestBookMsg = classWide<Texts>();
Texts& g_pickupTicketMap = classWide<Texts>();
Texts& g_eventShareDataMap = classWide<Texts>();
Texts& g_tsuriStrMap = classWide<Texts>();
Texts& g_tsuriAchieveMap = classWide<Texts>();
Texts& g_tsuriSpotQuestMap = classWide<Texts>();
Texts& g_tsuriDailyMissionMap = classWide<Texts>();
Texts& g_tsuriSpotMap = classWide<Texts>();
Texts& g_tsuriAreaMap = classWide<Texts>();
Texts& g_houseStrMap = classWide<Texts>();
Texts& g_houseDecoSetMap = classWide<Texts>();
Texts& g_houseDailyMissionMap = classWide<Texts>();
Texts& g_houseAchieveMap = classWide<Texts>();

/// Where the texts of a type go. Those of any other type are tips, or else general.
const std::map<std::string, Texts*, std::less<>> kTypes = {
    {"ACHIEVE", &g_achieveMap},
    {"DAILY_MISSION", &g_dailyMissionMap},
    {"MAIL", &g_mailMap},
    {"NPC", &g_npcMap},
    {"RESIDENT_TALK", &g_residentTalk},
    {"RESIDENT_TALK_COMMON", &g_residentTalk},
    {"OBJECT_MASTERY", &g_mastery},
    {"ERROR", &g_errorMap},
    {"GUEST_BOOK", &g_guestBookMsg},
    {"PICKUP_TICKET", &g_pickupTicketMap},
    {"EVENT_SHARE_DATA", &g_eventShareDataMap},
    {"TSURI_FISH", &g_tsuriStrMap},
    {"TSURI_BAIT", &g_tsuriStrMap},
    {"TSURI_ROD", &g_tsuriStrMap},
    {"TSURI_BOOST", &g_tsuriStrMap},
    {"TSURI_ACCESSORY", &g_tsuriStrMap},
    {"TSURI_ACHIEVE", &g_tsuriAchieveMap},
    {"TSURI_SPOT_QUEST", &g_tsuriSpotQuestMap},
    {"TSURI_DAILY_MISSION", &g_tsuriDailyMissionMap},
    {"TSURI_SPOT", &g_tsuriSpotMap},
    {"TSURI_AREA", &g_tsuriAreaMap},
    {"HOUSE_OBJECT", &g_houseStrMap},
    {"HOUSE_RESIDENT", &g_houseStrMap},
    {"HOUSE_SHARE_DATA", &g_houseStrMap},
    {"HOUSE_DECO_SET", &g_houseDecoSetMap},
    {"HOUSE_DAILY_MISSION", &g_houseDailyMissionMap},
    {"HOUSE_ACHIEVE", &g_houseAchieveMap},
};

struct Tip
{
    std::string text;
    int level; ///< shown from this player level
};

struct TipKind
{
    std::vector<Tip> tips;
    const char* packagedKey; ///< and a number from 1
    const char* mark;        ///< in the ids of the master data's tips
    const char* levelFormat; ///< where such an id has its level
};

TipKind& g_houseTip = classWide(TipKind{{}, "ROOM_LOADING_TIP_", "ROOM_TIP_", "ROOM_TIP_MESSAGE_%*d_%d"});
TipKind& g_tsuriTip = classWide(TipKind{{}, "TSURI_LOADING_TIP_", "TSURI_TIP_", "TSURI_TIP_MESSAGE_%*d_%d"});
TipKind& g_tip = classWide(TipKind{{}, "LOADING_TIP_", "TIP_MESSAGE_", "TIP_MESSAGE_%*d_%d"});
/// The farm's mark is part of the others', so it comes last.
TipKind* const kTipKinds[] = {&g_houseTip, &g_tsuriTip, &g_tip};

/// The packaged texts.
auto& g_strJson = classWide<std::map<std::string, std::string, std::less<>>>();

const NamedText& find(const Texts& texts, std::string_view id)
{
    // Static, so that the returned reference outlives the call.
    static const NamedText none;
    const auto found = texts.find(id);
    return found != texts.end() ? found->second : none;
}

const NamedText& find(const Texts& texts, int id)
{
    return find(texts, std::to_string(id));
}

const std::string& nameOrPackaged(const Texts& texts, std::string_view id)
{
    static const std::string none;
    // An entry found here wins even when its name is empty; the packaged text is used only when
    // the id is absent.
    if (const auto found = texts.find(id); found != texts.end())
        return found->second.name;
    const auto found = g_strJson.find(id);
    return found != g_strJson.end() ? found->second : none;
}

void setLocalTip()
{
    // Clears each list first, so tips of the master data have to be added afterwards. The keys run
    // from 1 to 4, such as "LOADING_TIP_1" to "LOADING_TIP_4", and a text in g_strMap goes before
    // the packaged one.
    for (TipKind* kind : kTipKinds) {
        kind->tips.clear();
        for (int i = 1; i <= kPackagedTips; ++i)
            kind->tips.push_back(
                {nameOrPackaged(g_strMap, kind->packagedKey + std::to_string(i)), kPackagedTipLevel});
    }
}

bool takeTip(const std::string& id, const std::string& text)
{
    for (TipKind* kind : kTipKinds) {
        if (id.find(kind->mark) == std::string::npos)
            continue;
        // An id that doesn't fit the format leaves the level at 0, which lets players from level 1
        // on see the tip. For "TIP_MESSAGE_3_10" the format skips the 3 and reads level 10.
        int level = 0;
        std::sscanf(id.c_str(), kind->levelFormat, &level);
        kind->tips.push_back({text, level});
        return true;
    }
    return false;
}

bool takeEntry(const Json::Value& entry)
{
    const Json::Value& id = json::member(entry, "id");
    const Json::Value& name = json::member(entry, "name");
    // Both must be strings, so a numeric id is refused; a description may be missing.
    if (!id.isString() || !name.isString())
        return false;

    std::string key = id.asString();
    NamedText text = {name.asString(), json::text(entry, "description")};
    const auto type = kTypes.find(json::text(entry, "type"));
    // Only entries of an unlisted type are tried as tips; an id without a tip's mark goes to the
    // general texts. A tip keeps just the name, its description is dropped.
    if (type == kTypes.end() && takeTip(key, text.name))
        return true;
    Texts& texts = type != kTypes.end() ? *type->second : g_strMap;
    // getError() looks up by plain decimal number, so "0012" has to be stored as "12".
    if (&texts == &g_errorMap)
        key = std::to_string(std::atoi(key.c_str()));
    // emplace() leaves an existing id alone, and a repeated entry still counts as taken.
    texts.emplace(std::move(key), std::move(text));
    return true;
}

std::string anyTip(const TipKind& kind, int level)
{
    // Level 0 is treated as 1. For level 5, tips of levels 0, 1 and 5 can be drawn, one of level 6
    // can't.
    const int playerLevel = level == 0 ? 1 : level;
    std::vector<const Tip*> tips;
    for (const Tip& tip : kind.tips)
        if (tip.level <= playerLevel)
            tips.push_back(&tip);
    return tips.empty() ? std::string() : tips[Random::below(static_cast<std::uint32_t>(tips.size()))]->text;
}

} // namespace

// --- Loading -----------------------------------------------------------------------------------------------

bool STR::setLocalLangInfo()
{
    // Emptied first, so a file that can't be read leaves no packaged texts of the former language.
    // References to packaged texts end here.
    g_strJson.clear();
    Font::setLanguage(g_locale);
    std::string file = "str_" + g_locale + ".json";
    // With g_locale "ko" the file is "str_ko.json". A language without one gets the English texts,
    // while the font language stays the chosen one.
    if (!Files::exists(file))
        file = kStandardFile;
    Json::Value texts;
    std::string fault;
    if (!json::parseRelaxed(Files::read(file), texts, &fault) || !texts.isObject()) {
        logAssert("str json is incorrect. " + file + ": " + fault);
        return false;
    }
    for (const std::string& key : texts.getMemberNames())
        g_strJson.emplace(key, json::text(texts, key));
    setLocalTip();
    return true;
}

bool STR::setLangInfo(const Json::Value& document)
{
    // The order matters: reset() first, so the packaged tips aren't taken from old master data;
    // then the packaged file, which clears the tip lists; the entries last, as they add to those
    // lists.
    reset();
    setLocalLangInfo();
    bool isWhole = true;
    for (const Json::Value& entry : json::list(document, "langinfo")) {
        if (takeEntry(entry))
            continue;
        logError("langinfo item is empty.");
        isWhole = false;
    }
    return isWhole;
}

void STR::reset()
{
    // Types that share a map clear it more than once, which does no harm.
    g_strMap.clear();
    for (const auto& [type, texts] : kTypes)
        texts->clear();
}

// --- Farm --------------------------------------------------------------------------------------------------

const std::string& STR::get(std::string_view key)
{
    // The check looks in both layers, as the lookup below does. A miss is reported but still
    // answered with the empty text.
    if (!g_strJson.empty() && !has(key)) // before a language is read there is nothing to miss
        Faults::report("No text \"" + std::string(key) + "\"");
    return nameOrPackaged(g_strMap, key);
}

bool STR::has(std::string_view key)
{
    return g_strMap.contains(key) || g_strJson.contains(key);
}

const std::string& STR::get(int id)
{
    return nameOrPackaged(g_strMap, std::to_string(id));
}

const std::string& STR::getDescription(std::string_view key)
{
    return find(g_strMap, key).description;
}

const std::string& STR::getDescription(int id)
{
    return find(g_strMap, id).description;
}

const std::string& STR::getNpcName(int id)
{
    return find(g_npcMap, id).name;
}

const std::string& STR::getResidentTalk(int id)
{
    return find(g_residentTalk, id).description;
}

const std::string& STR::getMailName(int id)
{
    return find(g_mailMap, id).name;
}

const std::string& STR::getMailDesc(int id)
{
    return find(g_mailMap, id).description;
}

const std::string& STR::getPickupTicket(int id)
{
    return nameOrPackaged(g_pickupTicketMap, std::to_string(id));
}

const std::string& STR::getEventShareData(int id)
{
    return nameOrPackaged(g_eventShareDataMap, std::to_string(id));
}

const NamedText& STR::getAchieve(int id)
{
    return find(g_achieveMap, id);
}

const NamedText& STR::getDailyMission(int id)
{
    return find(g_dailyMissionMap, id);
}

const NamedText& STR::getMastery(int id)
{
    return find(g_mastery, id);
}

NamedText STR::getError(int code)
{
    // Returned by value, since the fallback is put together here: an empty name, and as
    // description the general text of the code, or else the packaged one.
    const auto found = g_errorMap.find(std::to_string(code));
    return found != g_errorMap.end() ? found->second : NamedText{"", get(code)};
}

const std::string& STR::getGuestBookMsg(std::string_view key)
{
    return find(g_guestBookMsg, key).name;
}

int STR::getGuestBookMsgCount(std::string_view group)
{
    return static_cast<int>(
        std::count_if(g_guestBookMsg.begin(), g_guestBookMsg.end(), [&](const auto& message) {
            // In "GREET_1" the part before the first underscore is "GREET". A key without an
            // underscore is its own group, and a group name that contains one never matches.
            const std::string_view key = message.first;
            return key.substr(0, key.find('_')) == group;
        }));
}

std::string STR::getTip(int level)
{
    return anyTip(g_tip, level);
}

// --- Fishing -----------------------------------------------------------------------------------------------

const std::string& STR::getTsuri(std::string_view key)
{
    // By key, the packaged texts fill a gap; the overload with a number looks only in the map.
    return nameOrPackaged(g_tsuriStrMap, key);
}

const std::string& STR::getTsuri(int id)
{
    return find(g_tsuriStrMap, id).name;
}

const std::string& STR::getTsuriDescription(std::string_view key)
{
    return find(g_tsuriStrMap, key).description;
}

const std::string& STR::getTsuriDescription(int id)
{
    return find(g_tsuriStrMap, id).description;
}

const NamedText& STR::getTsuriAchieve(int id)
{
    return find(g_tsuriAchieveMap, id);
}

const NamedText& STR::getTsuriSpotQuest(int id)
{
    return find(g_tsuriSpotQuestMap, id);
}

const NamedText& STR::getTsuriDailyMission(int id)
{
    return find(g_tsuriDailyMissionMap, id);
}

const NamedText& STR::getTsuriSpot(int id)
{
    return find(g_tsuriSpotMap, id);
}

const NamedText& STR::getTsuriArea(int id)
{
    return find(g_tsuriAreaMap, id);
}

std::string STR::getTsuriTip(int level)
{
    return anyTip(g_tsuriTip, level);
}

// --- House -------------------------------------------------------------------------------------------------

const std::string& STR::getHouse(std::string_view key)
{
    // Falls back to the packaged texts, unlike the lookup by number.
    return nameOrPackaged(g_houseStrMap, key);
}

const std::string& STR::getHouse(int id)
{
    return find(g_houseStrMap, id).name;
}

const std::string& STR::getHouseDescription(std::string_view key)
{
    return find(g_houseStrMap, key).description;
}

const std::string& STR::getHouseDescription(int id)
{
    return find(g_houseStrMap, id).description;
}

const std::string& STR::getHouseDecoSet(int id)
{
    return find(g_houseDecoSetMap, id).name;
}

const NamedText& STR::getHouseAchieve(int id)
{
    return find(g_houseAchieveMap, id);
}

const NamedText& STR::getHouseDailyMission(int id)
{
    return find(g_houseDailyMissionMap, id);
}

std::string STR::getHouseTip(int level)
{
    // Draws anew on each call, so two calls can give different tips.
    return anyTip(g_houseTip, level);
}
