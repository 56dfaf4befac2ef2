/*
 * Builds a table of the game's texts in five languages and looks up English ones in it. The
 * constructor gathers packaged strings, master data and scene files, and add() sorts them into
 * fixed texts and phrases with values. translate() asks say() once for each language and keeps the
 * result. say() tries the whole text, then the phrases, then cuts the text in two, and calls
 * itself for values and remainders.
 */
#include "host/Phrasebook.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "server/MasterData.h"

#include <algorithm>
#include <filesystem>
#include <optional>
#include <regex>

namespace host {

using namespace engine;
namespace fs = std::filesystem;

namespace {

constexpr const char* kLanguages[] = {"en", "ko", "ja", "zh-tw", "th"};

using Values = std::vector<std::string>;

/// Splits it at "%d", "%s" and their like.
void split(const std::string& text, std::vector<std::string>& pieces, std::string& kinds)
{
    // There is one more piece than kinds, which valuesIn() and say() rely on: "%d of %s" gives the
    // pieces "", " of " and "" and the kinds "ds".
    pieces.assign(1, "");
    kinds.clear();
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '%') {
            pieces.back() += text[i];
            continue;
        }
        // Skips digits and 'l', so "%02d" and "%lld" both count as 'd'. A lone '%' at the end is
        // met again through the size() - 1 and stays a percent sign.
        i = std::min(text.find_first_not_of("0123456789l", i + 1), text.size() - 1);
        if (text[i] == '%') {
            pieces.back() += '%';
        } else {
            pieces.emplace_back();
            kinds += text[i];
        }
    }
}

/// Nothing when the text has another form.
std::optional<Values> valuesIn(const std::string& text, const std::vector<std::string>& pieces,
                               const std::string& kinds)
{
    if (!text.starts_with(pieces.front()) || !text.ends_with(pieces.back()))
        return {};
    Values values;
    std::size_t at = pieces.front().size();
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        const std::string& behind = pieces[i + 1];
        const bool isLast = i + 1 == kinds.size();
        // A value has at least one character, and the last one reaches to the closing piece.
        // "Level 12 of 30" against "Level %d of %d": the first value starts at 6, " of " is found
        // at 8, which gives "12"; the second runs from 12 to 14, which gives "30".
        const std::size_t end = isLast ? text.size() - behind.size() : text.find(behind, at + 1);
        // Also catches a short text in which the first and the last piece would overlap.
        if (end == text.npos || end <= at)
            return {};
        values.push_back(text.substr(at, end - at));
        // Keeps a phrase for numbers from swallowing words.
        if (kinds[i] != 's' && values.back().find_first_not_of("-0123456789 ") != text.npos)
            return {};
        at = end + behind.size();
    }
    return values;
}

void collectTexts(const Json::Value& value, std::vector<std::string>& texts)
{
    if (value.isString())
        texts.push_back(value.asString());
    else if (value.isArray() || value.isObject())
        for (const Json::Value& each : value)
            collectTexts(each, texts);
}

} // namespace

Phrasebook::Phrasebook(const server::MasterData& data)
{
    // Two maps, because an entry's name and its description share one key.
    std::map<std::string, Translations> names, descriptions; // by key
    for (const std::string language : kLanguages) {
        Json::Value packaged;
        json::parseRelaxed(Files::read("str_" + language + ".json"), packaged);
        for (const std::string& key : packaged.getMemberNames())
            names[key][language] = json::text(packaged, key);
        for (const std::string& section : data.sectionsIn("lang/" + language))
            for (const Json::Value& entry : data.section(section)) {
                const std::string key = json::text(entry, "type") + ' ' + json::text(entry, "id");
                names[key][language] = json::text(entry, "name");
                descriptions[key][language] = json::text(entry, "description");
            }
    }
    addScenes();
    // Texts that lack a language are left out, so at() with one of kLanguages finds its entry
    // later on.
    for (const auto& texts : {names, descriptions})
        for (const auto& [key, translations] : texts)
            if (translations.size() == std::size(kLanguages) && !translations.at("en").empty())
                add(translations);
}

void Phrasebook::addScenes()
{
    const std::string english = "_en.json";
    for (const auto& entry : fs::recursive_directory_iterator(Files::packagePath() + "bryni")) {
        const std::string path = entry.path();
        if (!path.ends_with(english))
            continue;
        // Texts are matched by their position alone, so a scene needs the same structure in each
        // language. One with fewer texts than the English makes said.at(i) throw.
        std::map<std::string, std::vector<std::string>> lines; // by language, in the same order
        for (const std::string language : kLanguages) {
            Json::Value scene;
            json::parse(Files::read(path.substr(0, path.size() - english.size()) + '_' + language + ".json"),
                        scene);
            collectTexts(scene, lines[language]);
        }
        for (std::size_t i = 0; i < lines["en"].size(); ++i) {
            Translations texts;
            // Placeholders between double percent signs become "%s", so that add() takes them for
            // values.
            for (const auto& [language, said] : lines)
                texts[language] = std::regex_replace(said.at(i), std::regex("%%[A-Z]+%%"), "%s");
            add(texts);
        }
    }
}

void Phrasebook::add(const Translations& texts)
{
    Phrase phrase{{}, {}, texts};
    split(texts.at("en"), phrase.pieces, phrase.kinds);
    // A phrase of values alone, such as "%s", would match nearly everything and is dropped.
    const bool saysSomething =
        std::ranges::any_of(phrase.pieces, [](const std::string& piece) { return !piece.empty(); });
    if (phrase.kinds.empty()) {
        // When the English text is there already, each language keeps whichever translation has
        // fewer bytes.
        Translations& known = m_texts.try_emplace(phrase.pieces.front(), texts).first->second;
        for (const auto& [language, text] : texts)
            if (text.size() < known[language].size())
                known[language] = text;
    } else if (saysSomething)
        m_phrases.push_back(std::move(phrase));
}

const Phrasebook::Translations& Phrasebook::translate(const std::string& english)
{
    // The reference handed out stays valid, as a std::map does not move its entries when others
    // are added.
    const auto [known, isNew] = m_known.try_emplace(english);
    if (isNew)
        for (const std::string language : kLanguages)
            known->second[language] = say(english, language);
    return known->second;
}

std::string Phrasebook::say(const std::string& english, const std::string& language) const
{
    if (const auto text = m_texts.find(english); text != m_texts.end())
        return text->second.at(language);

    // The first phrase that fits wins, in the order in which add() got them: scenes, then names,
    // then descriptions.
    for (const Phrase& phrase : m_phrases) {
        const auto values = valuesIn(english, phrase.pieces, phrase.kinds);
        if (!values)
            continue;
        std::vector<std::string> pieces;
        std::string kinds;
        split(phrase.translations.at(language), pieces, kinds);
        std::string text = pieces.front();
        // Values go in by position, each translated itself first. The smaller count keeps both
        // indexes in range when a translation has another number of placeholders.
        for (std::size_t i = 0; i < std::min(kinds.size(), values->size()); ++i)
            text += say(values->at(i), language) + pieces[i + 1];
        return text;
    }

    // Several texts in a row, such as "Time left:" and a time.
    for (std::size_t end = english.find_last_of(" \n/"); end != english.npos && end > 0;
         end = english.find_last_of(" \n/", end - 1))
        for (const std::size_t begin : {end, end + 1})
            if (const auto text = m_texts.find(english.substr(0, begin)); text != m_texts.end()) {
                // The longest known beginning is tried first, with and without its separator. It
                // counts only when the rest changes in translation or has no letters: if "Time
                // left:" is known, "Time left: 30" keeps " 30" as it is.
                const std::string rest = english.substr(begin);
                const std::string next = say(rest, language);
                if (next != rest ||
                    std::ranges::none_of(rest, [](unsigned char c) { return std::isalpha(c); }))
                    return text->second.at(language) + next;
            }
    return english;
}

} // namespace host
