// Every text that a player reads, by key or by number. The texts of the master data come first, those that
// are packaged with the game fill the gaps, and what neither has is empty. Texts may hold placeholders: fill
// them in with fillText(). Main thread only.
#pragma once

#include "Base/Singleton.h"

#include <json/value.h>

#include <string>
#include <string_view>

struct NamedText
{
    std::string name;
    std::string description;
};

class STR
{
public:
    /// The language of the game: "ko", "en", "ja", "zh-tw" …
    static inline std::string& g_locale = classWide<std::string>("ko");

    /// Reads the packaged texts of the language. False when the file is broken or missing.
    static bool setLocalLangInfo();
    /// Takes the whole language file of the master data. False when entries lack their id or name.
    static bool setLangInfo(const Json::Value& document);
    /// Forgets the texts of the master data.
    static void reset();

    // Texts stay where they are until the next reset() or setLangInfo().

    /// A key without a text is a fault: ask has() where that may be.
    static const std::string& get(std::string_view key);
    static bool has(std::string_view key);
    /// Numbers come from data, which need not have a text for each.
    static const std::string& get(int id);
    static const std::string& getDescription(std::string_view key);
    static const std::string& getDescription(int id);
    static const std::string& getNpcName(int id);
    static const std::string& getResidentTalk(int id);
    static const std::string& getMailName(int id);
    static const std::string& getMailDesc(int id);
    static const std::string& getPickupTicket(int id);
    static const std::string& getEventShareData(int id);
    static const NamedText& getAchieve(int id);
    static const NamedText& getDailyMission(int id);
    static const NamedText& getMastery(int id);

    /// For the error codes of the server. The description falls back to the general text of the code.
    static NamedText getError(int code);

    static const std::string& getTsuri(std::string_view key);
    static const std::string& getTsuri(int id);
    static const std::string& getTsuriDescription(std::string_view key);
    static const std::string& getTsuriDescription(int id);
    static const NamedText& getTsuriAchieve(int id);
    static const NamedText& getTsuriSpotQuest(int id);
    static const NamedText& getTsuriDailyMission(int id);
    static const NamedText& getTsuriSpot(int id);
    static const NamedText& getTsuriArea(int id);

    static const std::string& getHouse(std::string_view key);
    static const std::string& getHouse(int id);
    static const std::string& getHouseDescription(std::string_view key);
    static const std::string& getHouseDescription(int id);
    static const std::string& getHouseDecoSet(int id);
    static const NamedText& getHouseAchieve(int id);
    static const NamedText& getHouseDailyMission(int id);

    /// Ready-made messages of the guest book: "GREET_1", "GREET_2" … are two of the group "GREET".
    static const std::string& getGuestBookMsg(std::string_view key);
    static int getGuestBookMsgCount(std::string_view group);

    /// Any tip for a player of this level; empty when there is none.
    static std::string getTip(int level);
    static std::string getTsuriTip(int level);
    static std::string getHouseTip(int level);
};
