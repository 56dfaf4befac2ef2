#include "Options/NoticeInfo.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Events/EventFields.h"
#include "Inventory/InventoryMgr.h"

#include <cctype>
#include <charconv>
#include <ctime>

namespace {

constexpr std::string_view kWeekdays[] = {"SUN", "MON", "TUE", "WED", "THU", "FRI", "SAT"};
constexpr std::pair<std::string_view, char> kEntities[] = {{"&amp;", '&'},  {"&lt;", '<'},   {"&gt;", '>'},
                                                           {"&quot;", '"'}, {"&#39;", '\''}, {"&nbsp;", ' '}};
constexpr std::string_view kLineEnds[] = {"br", "/p", "/div", "/li", "/h1", "/h2", "/h3"};
constexpr std::string_view kUnseen[] = {"title", "script", "style"};

std::int64_t now()
{
    return EnvMgr::instance()->serverNow();
}

std::tm onThePhone(std::int64_t time)
{
    const std::time_t seconds = time;
    std::tm local{};
    localtime_r(&seconds, &local);
    return local;
}

/// By the calendar: a day may have 23 or 25 hours.
std::int64_t midnightAfter(std::int64_t time)
{
    std::tm day = onThePhone(time);
    ++day.tm_mday;
    day.tm_hour = day.tm_min = day.tm_sec = 0;
    day.tm_isdst = -1;
    return std::mktime(&day);
}

bool isSameDay(std::int64_t one, std::int64_t other)
{
    const std::tm first = onThePhone(one), second = onThePhone(other);
    return first.tm_year == second.tm_year && first.tm_yday == second.tm_yday;
}

bool names(const Json::Value& list, std::string_view word)
{
    return std::any_of(list.begin(), list.end(),
                       [=](const Json::Value& entry) { return json::text(entry) == word; });
}

/// A text of digits; a negative one is no bound.
int readLevel(const Json::Value& condition, const char* key)
{
    const std::string text = readWord(json::member(condition, key));
    int level = 0;
    if (text.find('-') == std::string::npos)
        std::from_chars(text.data(), text.data() + text.size(), level);
    return level;
}

/// Of what follows a "<", in small letters: "p", "/p".
std::string tagName(std::string_view tag)
{
    std::string name(tag.substr(0, tag.find_first_of(" \t\r\n/>", 1)));
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return name;
}

/// Takes one character or entity off the page. All white space is a blank.
char takeCharacter(std::string_view& page)
{
    for (const auto& [entity, character] : kEntities)
        if (page.starts_with(entity))
            return page.remove_prefix(entity.size()), character;
    const char first = page.front();
    page.remove_prefix(1);
    return first == '\n' || first == '\r' || first == '\t' ? ' ' : first;
}

} // namespace

void NoticeInfo::init(const Json::Value& element)
{
    *this = {};
    traceJson("notice info", element, '=');
    readContents(json::member(element, "contents"));
    noticeId = json::number(element, "notice_id");
    noticeType = json::text(element, "notice_type");
    countryCode = json::text(element, "country_code");
    order = json::number(element, "order_seq");
    isForAndroid = names(json::list(element, "device_type"), "ANDROID");
    isForIPhone = names(json::list(element, "device_type"), "IPHONE");
    for (std::size_t day = 0; day < weekdays.size(); ++day)
        weekdays[day] = names(json::list(element, "repeat_day"), kWeekdays[day]);
    isOnlyAtLaunch = json::text(element, "repeat_type") == "LAUNCH_GAME";
    if (const Json::Value& target = json::member(element, "target_condition");
        json::text(target, "type") == "LEVEL") {
        startLevel = readLevel(json::member(target, "condition"), "start_level");
        endLevel = readLevel(json::member(target, "condition"), "end_level");
    }
    link_url = json::text(element, "link_url");
    startTime = readTime(element, "start_time");
    endTime = readTime(element, "end_time");
    isActive = json::flag(element, "is_active");
}

void NoticeInfo::readContents(const Json::Value& source)
{
    contentsType = json::text(source, "type");
    const std::string given = json::text(source, "contents");
    if (isPicture()) {
        contents = given.starts_with("http") ? given : EnvMgr::instance()->cdnUrl + "/images/" + given;
    } else if (contentsType.starts_with("HTML")) {
        contents = given;
    } else if (contentsType == "JSON") {
        Json::Value inner;
        json::parse(given, inner);
        eventId = json::number(inner, "event_id");
    } else {
        ScreenLog::instance()->trace("Notice Type Unknown!");
    }
}

std::string NoticeInfo::words() const
{
    std::string text, gap, unseenUntil;
    for (std::string_view page = isPicture() ? std::string_view() : contents; !page.empty();) {
        if (page.starts_with('<')) {
            const std::string tag = tagName(page.substr(1));
            page.remove_prefix(std::min(page.find('>'), page.size() - 1) + 1);
            if (tag == unseenUntil)
                unseenUntil.clear();
            else if (std::ranges::count(kUnseen, tag) > 0)
                unseenUntil = "/" + tag;
            else if (std::ranges::count(kLineEnds, tag) > 0)
                gap = "\n";
        } else if (const char next = takeCharacter(page); next == ' ') {
            gap = gap.empty() ? " " : gap;
        } else if (unseenUntil.empty()) {
            text += (text.empty() ? "" : gap) + next;
            gap.clear();
        }
    }
    return text;
}

bool NoticeInfo::needToShow() const
{
    const std::int64_t time = now();
    if (!isActive || !isForAndroid || time < startTime || time > endTime ||
        !weekdays[onThePhone(time).tm_wday])
        return false;
    const int level = InventoryMgr::instance()->getLevel();
    if ((startLevel != 0 && level < startLevel) || (endLevel != 0 && level > endLevel))
        return false;
    return dismissedAt == 0 || !isSameDay(dismissedAt, time);
}

std::int64_t NoticeInfo::getTimeToEnable() const
{
    const std::int64_t time = now();
    if (startTime <= time)
        return 0;
    return (weekdays[onThePhone(startTime).tm_wday] ? startTime : midnightAfter(startTime)) - time;
}

std::int64_t NoticeInfo::getTimeToDisable() const
{
    const std::int64_t time = now();
    return endTime <= time ? 0 : std::min(endTime, midnightAfter(time)) - time;
}
