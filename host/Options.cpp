/*
 * Turns the command line into an Options, driven by one table that holds each option's name,
 * expected value, help text and the function that takes the value. Options::read finds the row for
 * an option, lets its taker store and judge the value, and gives up at the first fault. Rules and
 * defaults that depend on several options wait until the last word is read, so the order of the
 * options does not matter to them. Options::usage prints the same table.
 */
#include "host/Options.h"

#include "Base/plainNames.h"
#include "engine/Device.h"
#include "host/PermissionQuestion.h"
#include "host/PlatformPlay.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <cstring>
#include <functional>
#include <iomanip>
#include <sstream>
#include <string_view>

namespace host {
namespace {

constexpr int kSmallestSide = 64;
constexpr int kLargestSide = 8192;
constexpr const char* kSpareLanguage = "en";

/// "ko_KR.UTF-8" is "ko-kr".
std::string languageOfMachine()
{
    // The first variable that is set and not empty decides. LANGUAGE may hold a list, so the cut
    // at ':' keeps its first entry: "de_AT:en" gives "de-at".
    for (const char* variable : {"LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* locale = std::getenv(variable);
        if (!locale || !*locale)
            continue;
        std::string code(locale, std::strcspn(locale, ".@:"));
        std::ranges::transform(code, code.begin(),
                               [](char c) { return c == '_' ? '-' : static_cast<char>(std::tolower(c)); });
        return code;
    }
    return kSpareLanguage;
}

using Taker = std::function<bool(Options&, const std::string& value)>;

// An empty value counts as missing: the taker returns false, and read then drops the whole
// Options.
Taker into(std::string Options::*field)
{
    return [field](Options& options, const std::string& value) {
        options.*field = value;
        return !value.empty();
    };
}

bool takeFrame(Options& options, const std::string& value)
{
    int width = 0, height = 0;
    const char* end = value.data() + value.size();
    // In "1280x720" the first number stops at the 'x' and the second has to reach the very end, so
    // "1280x720p" fails. from_chars accepts a minus sign, but a negative side is then below the
    // smallest one.
    const auto [cross, widthFault] = std::from_chars(value.data(), end, width);
    if (widthFault != std::errc{} || cross == end || *cross != 'x')
        return false;
    const auto [rest, heightFault] = std::from_chars(cross + 1, end, height);
    if (heightFault != std::errc{} || rest != end || std::min(width, height) < kSmallestSide ||
        std::max(width, height) > kLargestSide)
        return false;
    options.frame = {static_cast<float>(width), static_cast<float>(height)};
    return true;
}

bool takeLanguage(Options& options, const std::string& value)
{
    options.language = value;
    engine::Device::fixLanguage(true); // the phone's setting, for as long as the program runs
    return isPlainFileName(value);
}

bool takeGallery(Options& options, const std::string& page)
{
    options.gallery = true;
    options.galleryPage = page;
    return true;
}

bool takePermission(Options& options, const std::string& answer)
{
    options.permission = answer;
    return answer == "ask" || answer == kGranted || answer == kRefused || answer == kNever;
}

bool takePlatform(Options& options, const std::string& words)
{
    options.platform = words;
    return arePlatformWords(words);
}

Taker turnsOn(bool Options::*field)
{
    return [field](Options& options, const std::string&) { return options.*field = true; };
}

// Whether value is empty tells read if a word may follow. The brackets are only for whoever reads
// the help; it is the taker that accepts a missing value.
struct Entry
{
    std::string_view name;
    std::string_view value; ///< empty: none; in brackets: may be left out
    std::string meaning;
    Taker take;
};

const Entry kEntries[] = {
    {"--play", "FILE", "play this script, on a passing farm unless --data is given", into(&Options::script)},
    {"--size", "WxH", "size of the picture in pixels (1280x720)", takeFrame},
    {"--lang", "CODE", "language, whatever was chosen in the game (that of this machine)", takeLanguage},
    {"--farm", "NAME", "what a new account starts with: new, settled (level 8) or grown",
     into(&Options::farm)},
    {"--events", "WHICH", "calendar,notices; none (as for a script); or types: LOGIN,ORDER_COUNT",
     into(&Options::events)},
    {"--data", "DIR", "folder for what the program keeps", into(&Options::dataFolder)},
    {"--server", "URL", "address of a game server, in place of its own", into(&Options::server)},
    {"--cdn", "URL", "address of the downloads; else the server", into(&Options::cdn)},
    {"--ca", "FILE", "certificate authorities to trust", into(&Options::authorities)},
    {"--permission", "WORD", "whether it may keep files: granted (as usual), refused, never, or ask",
     takePermission},
    {"--link", "URL", "start as if this link had been followed", into(&Options::link)},
    {"--platform", "WORDS", "what to meet while signing in: " + platformWords(), takePlatform},
    {"--gallery", "[PAGE]", "show the developer's gallery", takeGallery},
    {"--log", "", "show the whole log, not only what is wrong", turnsOn(&Options::log)},
    {"--help", "", "show this list", turnsOn(&Options::help)},
};

const Entry* find(std::string_view name)
{
    for (const Entry& entry : kEntries)
        if (entry.name == name)
            return &entry;
    return nullptr;
}

} // namespace

std::optional<Options> Options::read(int count, const char* const* words, std::string& fault)
{
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string name = words[i];
        const Entry* entry = find(name);
        if (!entry) {
            fault = "unknown option " + name;
            return {};
        }
        // A word that starts with "--" is not taken as a value, so "--play --log" leaves --play
        // with an empty one, which its taker refuses. In "--log x" the x is not consumed, but
        // looked up as an option and found unknown.
        const bool valueFollows = i + 1 < count && !std::string_view(words[i + 1]).starts_with("--");
        const std::string value = !entry->value.empty() && valueFollows ? words[++i] : "";
        if (!entry->take(options, value)) {
            fault = name + " needs " + std::string(entry->value);
            return {};
        }
    }
    if (!options.farm.empty() && !options.server.empty()) {
        fault = "--farm is for the game's own server; another one is told so when it starts";
        return {};
    }
    if (!options.events.empty() && !options.server.empty()) {
        fault = "--events is for the game's own server";
        return {};
    }
    // The server is still empty here when the game is to run its own, as Phone fills in the
    // address later.
    if (options.events.empty() && options.script.empty() && options.server.empty())
        options.events = "calendar,notices";
    if (options.language.empty()) // a script means the same on every machine
        options.language = options.script.empty() ? languageOfMachine() : kSpareLanguage;
    return options;
}

std::string Options::usage()
{
    std::ostringstream text;
    // The width holds for one output only, so each row sets it anew, and it pads without cutting.
    // The longest head, "--permission WORD", has 17 characters, which leaves one space before the
    // meaning.
    for (const Entry& entry : kEntries)
        text << "  " << std::left << std::setw(18) << std::string(entry.name) + ' ' + std::string(entry.value)
             << entry.meaning << '\n';
    return text.str();
}

} // namespace host
