/*
 * Checks the texts of the game, which come from two sources: master data handed to
 * STR::setLangInfo() and a packaged file for the language in STR::g_locale. The first tests use a
 * tiny package and a few entries to settle which source wins, how subjects are kept apart and what
 * broken input does. The last three read the real sample and packaged texts and compare languages
 * with each other and with the game's sources. STR keeps its texts in static state, so the fixture
 * resets them after each test.
 */
#include "Base/STR.h"

#include "tests/EngineTest.h"
#include "tests/SampleData.h"
#include "tests/TestFolder.h"

#include <array>
#include <functional>
#include <map>
#include <regex>

class STRTest : public EngineTest
{
protected:
    STRTest()
    {
        STR::g_locale = "en";
        // The ids here overlap with those the tests load on purpose, so that it shows which source
        // an answer came from.
        folder.put("str_en.json", R"({ // comments are welcome
            "OK": "Fine", "12": "Hay", "7": "Packaged", "1410": "Too large",
            "LOADING_TIP_1": "Sow.", "TSURI_LOADING_TIP_1": "Wait.", "ROOM_LOADING_TIP_1": "Sit." })");
    }
    // Texts left in STR would otherwise answer in the next test.
    ~STRTest() override { STR::reset(); }

    /// Each entry has type, id, name and description.
    static bool load(const std::vector<std::array<std::string, 4>>& entries)
    {
        // Without entries the document stays null and has no "langinfo" at all; setLangInfo() has
        // to accept that as well.
        Json::Value document;
        for (const auto& [type, id, name, description] : entries) {
            Json::Value& entry = document["langinfo"].append(Json::objectValue);
            entry["type"] = type;
            entry["id"] = id;
            entry["name"] = name;
            entry["description"] = description;
        }
        return STR::setLangInfo(document);
    }

    /// All tips that a player of the level may see.
    static std::set<std::string> tips(std::string (*get)(int), int level)
    {
        // The tip is picked at random, so many draws are needed to see them all. A tip that is not
        // open yet must be missing from all 200.
        std::set<std::string> seen;
        for (int i = 0; i < 200; ++i)
            seen.insert(get(level));
        seen.erase(""); // the file above lacks most of the packaged ones
        return seen;
    }

    TestFolder folder;
};

TEST_F(STRTest, MasterDataComesFirstAndThePackageFillsTheGaps)
{
    // Id 12 is in both sources and must come from the master data; "OK" is just in the package.
    ASSERT_TRUE(load({{"ITEM", "12", "Wheat", "Golden."}, {"BUTTON", "BUY", "Buy", ""}}));
    EXPECT_EQ(STR::get(12), "Wheat");
    EXPECT_EQ(STR::getDescription(12), "Golden.");
    EXPECT_EQ(STR::get("BUY"), "Buy");
    EXPECT_EQ(STR::get("OK"), "Fine");
    EXPECT_EQ(STR::get("NOWHERE"), "");
    EXPECT_EQ(STR::get(-5), "");

    // New master data replaces the old as a whole, so an empty set uncovers the packaged text
    // again.
    ASSERT_TRUE(load({}));
    EXPECT_EQ(STR::get(12), "Hay") << "the packaged text did not come back";
    EXPECT_EQ(STR::getDescription(12), "");
}

TEST_F(STRTest, EachSubjectKeepsItsOwnTexts)
{
    const auto both = [](const NamedText& text) { return text.name + "|" + text.description; };
    // How each subject is read back. Where it has a getter for just one half, the other half is
    // filled in by hand, so that one expectation fits them all.
    const std::map<std::string, std::function<std::string()>> subjects = {
        {"ACHIEVE", [&] { return both(STR::getAchieve(7)); }},
        {"DAILY_MISSION", [&] { return both(STR::getDailyMission(7)); }},
        {"OBJECT_MASTERY", [&] { return both(STR::getMastery(7)); }},
        {"MAIL", [] { return STR::getMailName(7) + "|" + STR::getMailDesc(7); }},
        {"NPC", [] { return STR::getNpcName(7) + "|description"; }},
        {"RESIDENT_TALK", [] { return "name|" + STR::getResidentTalk(7); }},
        {"RESIDENT_TALK_COMMON", [] { return "name|" + STR::getResidentTalk(7); }},
        {"ERROR", [&] { return both(STR::getError(7)); }},
        {"GUEST_BOOK", [] { return STR::getGuestBookMsg("7") + "|description"; }},
        {"PICKUP_TICKET", [] { return STR::getPickupTicket(7) + "|description"; }},
        {"EVENT_SHARE_DATA", [] { return STR::getEventShareData(7) + "|description"; }},
        {"TSURI_FISH", [] { return STR::getTsuri(7) + "|" + STR::getTsuriDescription(7); }},
        {"TSURI_BAIT", [] { return STR::getTsuri("7") + "|" + STR::getTsuriDescription("7"); }},
        {"TSURI_ROD", [] { return STR::getTsuri(7) + "|" + STR::getTsuriDescription(7); }},
        {"TSURI_BOOST", [] { return STR::getTsuri(7) + "|" + STR::getTsuriDescription(7); }},
        {"TSURI_ACCESSORY", [] { return STR::getTsuri(7) + "|" + STR::getTsuriDescription(7); }},
        {"TSURI_ACHIEVE", [&] { return both(STR::getTsuriAchieve(7)); }},
        {"TSURI_SPOT_QUEST", [&] { return both(STR::getTsuriSpotQuest(7)); }},
        {"TSURI_DAILY_MISSION", [&] { return both(STR::getTsuriDailyMission(7)); }},
        {"TSURI_SPOT", [&] { return both(STR::getTsuriSpot(7)); }},
        {"TSURI_AREA", [&] { return both(STR::getTsuriArea(7)); }},
        {"HOUSE_OBJECT", [] { return STR::getHouse(7) + "|" + STR::getHouseDescription(7); }},
        {"HOUSE_RESIDENT", [] { return STR::getHouse("7") + "|" + STR::getHouseDescription("7"); }},
        {"HOUSE_SHARE_DATA", [] { return STR::getHouse(7) + "|" + STR::getHouseDescription(7); }},
        {"HOUSE_DECO_SET", [] { return STR::getHouseDecoSet(7) + "|description"; }},
        {"HOUSE_ACHIEVE", [&] { return both(STR::getHouseAchieve(7)); }},
        {"HOUSE_DAILY_MISSION", [&] { return both(STR::getHouseDailyMission(7)); }},
    };
    for (const auto& [type, read] : subjects) {
        SCOPED_TRACE(type);
        // The same id is given twice, and the first entry has to win.
        ASSERT_TRUE(load({{type, "7", "name", "description"}, {type, "7", "later", "later"}}));
        EXPECT_EQ(read(), "name|description");
        EXPECT_EQ(STR::get(7), "Packaged") << "it leaked into the general texts";
        STR::reset();
        // Some subjects fall back to the package after a reset, so the text need not be empty,
        // just no longer this one.
        EXPECT_NE(read(), "name|description") << "it outlived the reset";
    }
}

TEST_F(STRTest, SomeSubjectsFallBackToThePackage)
{
    ASSERT_TRUE(load({{"ERROR", "1602", "Closed", "for today"}, {"ERROR", "abc", "Odd", ""}}));
    // Subjects without an entry of their own may use the packaged text of the same id. For
    // getTsuri() and getHouse() this holds when the id is a text, but not when it is a number, as
    // the empty answers below show.
    EXPECT_EQ(STR::getPickupTicket(7), "Packaged");
    EXPECT_EQ(STR::getEventShareData(7), "Packaged");
    EXPECT_EQ(STR::getTsuri("7"), "Packaged");
    EXPECT_EQ(STR::getHouse("7"), "Packaged");
    EXPECT_EQ(STR::getTsuri(7), "");
    EXPECT_EQ(STR::getHouse(7), "");
    EXPECT_EQ(STR::getError(1602).description, "for today");
    // An error whose id is no number is filed under 0.
    EXPECT_EQ(STR::getError(0).name, "Odd");
    EXPECT_EQ(STR::getError(1410).name, "");
    // A packaged error has a single text, and it serves as the description, leaving the name
    // empty.
    EXPECT_EQ(STR::getError(1410).description, "Too large");
}

TEST_F(STRTest, GuestBookMessagesCountByGroup)
{
    ASSERT_TRUE(load({{"GUEST_BOOK", "greet_1", "Hi", ""},
                      {"GUEST_BOOK", "greet_2", "Hello", ""},
                      {"GUEST_BOOK", "bye", "See you", ""}}));
    // The group is the id without its number: "greet_1" and "greet_2" make two for "greet". An id
    // without a number is a group of one, and a full id is not a group.
    EXPECT_EQ(STR::getGuestBookMsgCount("greet"), 2);
    EXPECT_EQ(STR::getGuestBookMsgCount("bye"), 1);
    EXPECT_EQ(STR::getGuestBookMsgCount("greet_1"), 0);
    EXPECT_EQ(STR::getGuestBookMsg("greet_2"), "Hello");
}

TEST_F(STRTest, TipsJoinFromTheirLevel)
{
    // The last part of the id is the level from which a tip is shown, so "TIP_MESSAGE_1_5" joins
    // at 5. Where it is no number, as in "MY_ROOM_TIP_X", the tip is open from 0. The words before
    // it decide whether farm, fishing or house shows it.
    ASSERT_TRUE(load({{"TIP", "TIP_MESSAGE_1_5", "Farm 5", ""},
                      {"TIP", "TSURI_TIP_MESSAGE_1_7", "Fishing 7", ""},
                      {"TIP", "ROOM_TIP_MESSAGE_2_3", "House 3", ""},
                      {"TIP", "MY_ROOM_TIP_X", "House 0", ""}}));
    using Set = std::set<std::string>;
    EXPECT_EQ(tips(STR::getTip, 4), Set({"Sow."}));
    EXPECT_EQ(tips(STR::getTip, 5), Set({"Sow.", "Farm 5"}));
    EXPECT_EQ(tips(STR::getTip, 0), Set({"Sow."}));
    EXPECT_EQ(tips(STR::getTsuriTip, 9), Set({"Wait.", "Fishing 7"}));
    EXPECT_EQ(tips(STR::getHouseTip, 2), Set({"Sit.", "House 0"}));
    EXPECT_EQ(tips(STR::getHouseTip, 3), Set({"Sit.", "House 0", "House 3"}));
    // Tips are kept apart and cannot be asked for by their id.
    EXPECT_EQ(STR::get("TIP_MESSAGE_1_5"), "");
}

TEST_F(STRTest, BrokenTextsAreReportedAndTheRestCounts)
{
    Json::Value document;
    ASSERT_TRUE(json::parse(R"({"langinfo": [{"type": "NPC", "id": "1"}, {"name": "No id"}, 5,
        {"type": "NPC", "id": "2", "name": ""}, {"type": "NPC", "id": "3", "name": "Olga"}]})",
                            document));
    // False means that something was dropped, not that nothing was loaded: Olga comes last, after
    // the broken entries, and is still there.
    EXPECT_FALSE(STR::setLangInfo(document));
    EXPECT_EQ(linesWith("langinfo item is empty."), 3);
    EXPECT_EQ(STR::getNpcName(3), "Olga");

    STR::g_locale = "th";
    EXPECT_TRUE(STR::setLocalLangInfo());
    EXPECT_EQ(STR::get("OK"), "Fine") << "a language without texts should show English";

    // A file that is cut off differs from one that is missing: loading fails and names the file,
    // and English does not step in.
    folder.put("str_ja.json", "{ \"OK\": ");
    STR::g_locale = "ja";
    EXPECT_FALSE(STR::setLocalLangInfo());
    EXPECT_EQ(linesWith("str_ja.json"), 1);
    EXPECT_EQ(STR::get("OK"), "");
}

namespace {

// A new language has to be added here, or the tests below do not look at it.
constexpr const char* kTranslations[] = {"ko", "ja", "zh-tw", "th"};

std::string placeholders(const std::string& text)
{
    // The marks are joined in the order in which they stand, so "%d of %s" gives "%d%s".
    // Formatting fills them by position, and a translation that swaps them would get a number
    // where it expects a text.
    static const std::regex placeholder("%[ds]");
    std::string found;
    for (std::sregex_iterator i(text.begin(), text.end(), placeholder), end; i != end; ++i)
        found += i->str();
    return found;
}

/// By type and id, what a translation has to keep: the first of two texts would win without a word.
std::map<std::string, std::string> sampleTextsOnce(const std::string& language)
{
    std::map<std::string, std::string> kept;
    const Json::Value texts = sampleTexts(language)["langinfo"];
    for (const Json::Value& entry : texts) {
        const std::string key = json::text(entry, "type") + " " + json::text(entry, "id");
        // The bar keeps name and description apart, so a mark that moved from one to the other is
        // noticed.
        const std::string form =
            placeholders(json::text(entry, "name")) + "|" + placeholders(json::text(entry, "description"));
        // emplace() leaves the first entry in place and returns false for a second one with the
        // same key.
        EXPECT_TRUE(kept.emplace(key, form).second) << key << " stands twice in lang/" << language;
    }
    return kept;
}

} // namespace

TEST_F(STRTest, SampleLanguagesSayTheSameOnce)
{
    const auto english = sampleTextsOnce("en");
    // Comparing whole maps finds missing and surplus texts as well as differing marks.
    for (const char* language : kTranslations)
        EXPECT_EQ(sampleTextsOnce(language), english) << language;
}

TEST_F(STRTest, PackagedLanguagesSayTheSame)
{
    const Json::Value english = sampleFile("../bryni/str_en.json");
    for (const char* language : kTranslations) {
        const Json::Value texts = sampleFile(std::string("../bryni/str_") + language + ".json");
        EXPECT_EQ(english.getMemberNames(), texts.getMemberNames()) << language;
        for (const std::string& key : english.getMemberNames()) {
            // An empty translation is a fault just where English has words; a text may be empty in
            // both.
            EXPECT_FALSE(json::text(texts, key).empty() && !json::text(english, key).empty())
                << language << " " << key;
            EXPECT_EQ(placeholders(json::text(english, key)), placeholders(json::text(texts, key)))
                << language << " " << key;
        }
    }
}

/// A server sends the words of its own data. It cannot know those that only our screens ask for.
TEST_F(STRTest, WhatTheGameItselfSaysIsPackaged)
{
    std::string sources;
    // Code and packaged JSON are joined into one long text, to be searched for the ids below. The
    // packaged str files are part of it, so a text that stands both there and in the sample is
    // reported too.
    for (const char* part : {"/../Classes", "/bryni"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(resourcesFolder() + part))
            if (const auto kind = file.path().extension(); kind == ".cpp" || kind == ".json")
                sources += Files::read(file.path().string());
    const Json::Value texts = sampleTexts("en")["langinfo"];
    for (const Json::Value& text : texts) {
        const std::string id = json::text(text, "id");
        if (json::text(text, "type") != "UI" || !json::text(text, "description").empty())
            continue; // the package holds no descriptions
        // An id counts as used where it stands whole between quotes, with or without an @ in
        // front. The closing quote keeps "BUY" from matching a longer id such as "BUY_ALL".
        for (const char* mark : {"\"", "\"@"})
            EXPECT_EQ(sources.find(mark + id + '"'), std::string::npos)
                << id << " belongs into bryni/str_*.json";
    }
}
