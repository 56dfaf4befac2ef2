#include "host/PlatformPlay.h"

#include "Base/STR.h"
#include "host/PhonePage.h"
#include "koravel/StandIn.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <vector>

namespace host {

using namespace engine;
using namespace velmorax::koravel;

namespace {

constexpr std::int32_t kRefused = -1;

// Handed over as a function, so the texts are fetched when it is called and not when the platform
// is connected.
std::vector<NotificationInfo> sampleNotices()
{
    return {{QBNoticeServiceType::Maintenance, STR::get("PLATFORM_NOTICE_TITLE"), STR::get("PLATFORM_NOTICE"),
             ""},
            {QBNoticeServiceType::News, STR::get("PLATFORM_NEWS_TITLE"), STR::get("PLATFORM_NEWS"), ""}};
}

using Plays = std::map<std::string, void (*)(StandIn&)>;

const Plays& plays()
{
    static const Plays plays = {
        {"no-start", [](StandIn& platform) { platform.refuse(StandIn::Call::Start, errors::kNoNetwork); }},
        {"no-network",
         [](StandIn& platform) { platform.refuse(StandIn::Call::Refresh, errors::kNoNetwork); }},
        {"refused", [](StandIn& platform) { platform.refuse(StandIn::Call::SignIn, kRefused); }},
        {"no-prices", [](StandIn& platform) { platform.refuse(StandIn::Call::Prices, kRefused); }},
        {"expired", [](StandIn& platform) { platform.expireToken(); }},
        {"notices", [](StandIn& platform) { platform.setNotices(sampleNotices); }},
    };
    return plays;
}

// Words are taken as they stand, spaces included: "expired, refused" gives "expired" and "
// refused", and the second is no known word. An empty text gives no words.
std::vector<std::string> split(const std::string& text)
{
    std::vector<std::string> words;
    std::istringstream rest(text);
    for (std::string word; std::getline(rest, word, ',');)
        words.push_back(word);
    return words;
}

void showPage(StandIn::Page page, std::function<void(bool agreed)> answered)
{
    const PhoneText terms{STR::get("PLATFORM_TERMS_TITLE"), STR::get("PLATFORM_TERMS"),
                          STR::get("PLATFORM_AGREE"), STR::get("PLATFORM_REFUSE")};
    const PhoneText help{STR::get("PLATFORM_HELP_TITLE"), STR::get("PLATFORM_HELP"),
                         STR::get("PLATFORM_CLOSE"), ""};
    // Only the terms can be refused. The help page has an empty second answer, which leaves it one
    // button.
    PhonePage::show(page == StandIn::Page::Terms ? terms : help, std::move(answered));
}

} // namespace

std::string platformWords()
{
    std::string words;
    for (const auto& [word, play] : plays())
        words += (words.empty() ? "" : ", ") + word;
    return words;
}

bool arePlatformWords(const std::string& words)
{
    // An empty text passes, as there is no word in it to object to.
    return std::ranges::all_of(split(words), [](const std::string& word) { return plays().contains(word); });
}

void connectPlatform(const Options& options)
{
    StandIn& platform = StandIn::instance();
    platform.setServers(options.server, options.downloads());
    platform.setPageViewer(showPage);
    // at() throws for an unknown word, so the words have to pass arePlatformWords() before they
    // get here.
    for (const std::string& word : split(options.platform))
        plays().at(word)(platform);
}

} // namespace host
