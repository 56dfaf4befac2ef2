/*
 * Holds the game's texts in static maps, one per subject, and finds them by id or key.
 * setLangInfo() empties the maps, loads the packaged file of the locale and then sorts each entry
 * of the document into a subject, the general map or a list of tips. Some getters fall back on the
 * packaged texts through nameOrPackaged(); those built on find() give an empty text instead.
 * Getters that return references point into the maps, so reset() or a new load makes such
 * references invalid.
 */
#include "Data/STR.h"

#include "Engine.h"
#include "Shell/ScreenLog.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Json.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

// Chooses the packaged file: "ko" leads to str_ko.json. A change takes effect with the next load.
std::string STR::g_locale = "ko";

namespace {

constexpr int kPackagedTips = 4;
constexpr int kPackagedTipLevel = 1;

/// The texts of one subject, by id. The first text of an id stays.
using Texts = std::map<std::string, NamedText, std::less<>>;
using Tips = std::vector<Tip>;

Texts general;
Texts achieves;
Texts dailyMissions;
Texts mails;
Texts npcs;
Texts residentTalks;
Texts masteries;
Texts errors;
Texts guestBookMessages;
Texts pickupTickets;
Texts eventShareData;
// Five types share this map, so an id must be unique among them: the second text of an id is
// dropped.
Texts tsuri;
Texts tsuriAchieves;
Texts tsuriSpotQuests;
Texts tsuriDailyMissions;
Texts tsuriSpots;
Texts tsuriAreas;
Texts house;
Texts houseDecoSets;
Texts houseDailyMissions;
Texts houseAchieves;

/// Where the texts of a type go. Any other type is general.
const std::map<std::string, Texts*, std::less<>> kTypes = {
    {"ACHIEVE", &achieves},
    {"DAILY_MISSION", &dailyMissions},
    {"MAIL", &mails},
    {"NPC", &npcs},
    {"RESIDENT_TALK", &residentTalks},
    {"RESIDENT_TALK_COMMON", &residentTalks},
    {"OBJECT_MASTERY", &masteries},
    {"ERROR", &errors},
    {"GUEST_BOOK", &guestBookMessages},
    {"PICKUP_TICKET", &pickupTickets},
    {"EVENT_SHARE_DATA", &eventShareData},
    {"TSURI_FISH", &tsuri},
    {"TSURI_BAIT", &tsuri},
    {"TSURI_ROD", &tsuri},
    {"TSURI_BOOST", &tsuri},
    {"TSURI_ACCESSORY", &tsuri},
    {"TSURI_ACHIEVE", &tsuriAchieves},
    {"TSURI_SPOT_QUEST", &tsuriSpotQuests},
    {"TSURI_DAILY_MISSION", &tsuriDailyMissions},
    {"TSURI_SPOT", &tsuriSpots},
    {"TSURI_AREA", &tsuriAreas},
    {"HOUSE_OBJECT", &house},
    {"HOUSE_RESIDENT", &house},
    {"HOUSE_SHARE_DATA", &house},
    {"HOUSE_DECO_SET", &houseDecoSets},
    {"HOUSE_DAILY_MISSION", &houseDailyMissions},
    {"HOUSE_ACHIEVE", &houseAchieves},
};

struct TipKind
{
    Tips tips;
    const char* packagedKey; ///< and a number from 1
    const char* mark;        ///< in the ids of the master data's tips
    const char* levelFormat; ///< where such an id has its level
};

// In the formats %*d skips the first number and %d reads the level: ROOM_TIP_MESSAGE_3_10 is for
// level 10.
TipKind houseTips = {{}, "ROOM_LOADING_TIP_", "ROOM_TIP_", "ROOM_TIP_MESSAGE_%*d_%d"};
TipKind tsuriTips = {{}, "TSURI_LOADING_TIP_", "TSURI_TIP_", "TSURI_TIP_MESSAGE_%*d_%d"};
TipKind farmTips = {{}, "LOADING_TIP_", "TIP_MESSAGE_", "TIP_MESSAGE_%*d_%d"};
/// The farm's mark is part of the others', so it comes last.
TipKind* const kTipKinds[] = {&houseTips, &tsuriTips, &farmTips};

// Names alone, no descriptions. reset() leaves these as they are; setLocalLangInfo() replaces
// them.
std::map<std::string, std::string, std::less<>> packaged;

const NamedText& find(const Texts& texts, std::string_view id)
{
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
    // A text that is found wins even when its name is empty; the packaged one counts only when the
    // id is missing.
    if (const auto found = texts.find(id); found != texts.end())
        return found->second.name;
    const auto found = packaged.find(id);
    return found != packaged.end() ? found->second : none;
}

void usePackagedTips()
{
    for (TipKind* kind : kTipKinds) {
        kind->tips.clear();
        // STR::get() looks in the general texts first, so these must be empty for the packaged
        // wording to show; setLangInfo() sees to that by calling reset() first.
        for (int i = 1; i <= kPackagedTips; ++i)
            kind->tips.push_back({STR::get(kind->packagedKey + std::to_string(i)), kPackagedTipLevel});
    }
}

bool takeTip(const std::string& id, const std::string& text)
{
    for (TipKind* kind : kTipKinds) {
        if (id.find(kind->mark) == std::string::npos)
            continue;
        // Stays 0 when the id does not fit the format, and such a tip then suits players of every
        // level.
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
    if (!id.isString() || !name.isString())
        return false;

    std::string key = id.asString();
    NamedText text = {name.asString(), json::text(entry, "description")};
    const auto type = kTypes.find(json::text(entry, "type"));
    // A known type goes to its own map even if the id looks like a tip. For a tip only the name is
    // kept, not the description.
    if (type == kTypes.end() && takeTip(key, text.name))
        return true;
    Texts& texts = type != kTypes.end() ? *type->second : general;
    // getError() looks for the plain number, so "0042" must be stored as "42". An id that does not
    // begin with a number ends up as "0".
    if (&texts == &errors)
        key = std::to_string(std::atoi(key.c_str()));
    // emplace() leaves an id that is there already as it is, and the entry still counts as taken.
    texts.emplace(std::move(key), std::move(text));
    return true;
}

std::string anyTip(const TipKind& kind, int level)
{
    // Level 0 counts as 1, otherwise the packaged tips, which are of level 1, would be left out.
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
    // Emptied before reading, so a file that fails leaves no texts of the former locale.
    packaged.clear();
    const std::string file = "str_" + g_locale + ".json";
    Json::Value texts;
    std::string fault;
    if (!json::parseRelaxed(Files::read(file), texts, &fault) || !texts.isObject()) {
        logAssert("str json is incorrect. " + file + ": " + fault);
        return false;
    }
    for (const std::string& key : texts.getMemberNames())
        packaged.emplace(key, json::text(texts, key));
    usePackagedTips();
    return true;
}

bool STR::setLangInfo(const Json::Value& document)
{
    reset();
    // Must come before the entries: on success it clears the lists of tips, to which takeEntry()
    // adds. A failure here does not change the result.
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
    // Not among kTypes, so it needs its own call. Maps that several types share are cleared again
    // below, which does nothing.
    general.clear();
    for (const auto& [type, texts] : kTypes)
        texts->clear();
}

// --- Farm --------------------------------------------------------------------------------------------------

const std::string& STR::get(std::string_view key)
{
    return nameOrPackaged(general, key);
}

const std::string& STR::get(int id)
{
    return get(std::to_string(id));
}

const std::string& STR::getDescription(std::string_view key)
{
    return find(general, key).description;
}

const std::string& STR::getDescription(int id)
{
    return find(general, id).description;
}

const std::string& STR::getNpcName(int id)
{
    return find(npcs, id).name;
}

const std::string& STR::getResidentTalk(int id)
{
    // The words of a talk are in the description, not in the name.
    return find(residentTalks, id).description;
}

const std::string& STR::getMailName(int id)
{
    return find(mails, id).name;
}

const std::string& STR::getMailDesc(int id)
{
    return find(mails, id).description;
}

const std::string& STR::getPickupTicket(int id)
{
    return nameOrPackaged(pickupTickets, std::to_string(id));
}

const std::string& STR::getEventShareData(int id)
{
    return nameOrPackaged(eventShareData, std::to_string(id));
}

const NamedText& STR::getAchieve(int id)
{
    return find(achieves, id);
}

const NamedText& STR::getDailyMission(int id)
{
    return find(dailyMissions, id);
}

const NamedText& STR::getMastery(int id)
{
    return find(masteries, id);
}

NamedText STR::getError(int code)
{
    // Not through find(), which could not tell a missing code from an empty text. The result is a
    // copy, since the fallback is put together here, with the general text as its description.
    const auto found = errors.find(std::to_string(code));
    return found != errors.end() ? found->second : NamedText{"", get(code)};
}

const std::string& STR::getGuestBookMsg(std::string_view key)
{
    return find(guestBookMessages, key).name;
}

int STR::getGuestBookMsgCount(std::string_view group)
{
    return static_cast<int>(
        std::count_if(guestBookMessages.begin(), guestBookMessages.end(), [&](const auto& message) {
            const std::string_view key = message.first;
            // The group is the part before the first underscore: with A_1, A_2 and B_1, the group
            // A counts 2. A key without one is a group by itself.
            return key.substr(0, key.find('_')) == group;
        }));
}

std::string STR::getTip(int level)
{
    return anyTip(farmTips, level);
}

// --- Fishing -----------------------------------------------------------------------------------------------

const std::string& STR::getTsuri(std::string_view key)
{
    return nameOrPackaged(tsuri, key);
}

const std::string& STR::getTsuri(int id)
{
    // Unlike the lookup by key, this one does not fall back on the packaged texts.
    return find(tsuri, id).name;
}

const std::string& STR::getTsuriDescription(std::string_view key)
{
    return find(tsuri, key).description;
}

const std::string& STR::getTsuriDescription(int id)
{
    return find(tsuri, id).description;
}

const NamedText& STR::getTsuriAchieve(int id)
{
    return find(tsuriAchieves, id);
}

const NamedText& STR::getTsuriSpotQuest(int id)
{
    return find(tsuriSpotQuests, id);
}

const NamedText& STR::getTsuriDailyMission(int id)
{
    return find(tsuriDailyMissions, id);
}

const NamedText& STR::getTsuriSpot(int id)
{
    return find(tsuriSpots, id);
}

const NamedText& STR::getTsuriArea(int id)
{
    return find(tsuriAreas, id);
}

std::string STR::getTsuriTip(int level)
{
    return anyTip(tsuriTips, level);
}

// --- House -------------------------------------------------------------------------------------------------

const std::string& STR::getHouse(std::string_view key)
{
    return nameOrPackaged(house, key);
}

const std::string& STR::getHouse(int id)
{
    // Here too the packaged texts are left out, so an unknown id gives an empty name.
    return find(house, id).name;
}

const std::string& STR::getHouseDescription(std::string_view key)
{
    return find(house, key).description;
}

const std::string& STR::getHouseDescription(int id)
{
    return find(house, id).description;
}

const std::string& STR::getHouseDecoSet(int id)
{
    return find(houseDecoSets, id).name;
}

const NamedText& STR::getHouseAchieve(int id)
{
    return find(houseAchieves, id);
}

const NamedText& STR::getHouseDailyMission(int id)
{
    return find(houseDailyMissions, id);
}

std::string STR::getHouseTip(int level)
{
    // The level rules are those of anyTip(): a player of level 5 can get tips of levels up to 5.
    return anyTip(houseTips, level);
}
