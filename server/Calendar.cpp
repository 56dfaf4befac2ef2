/*
 * Works out which timed events there are from two sources: those a developer chose, stored in the
 * Plan with their times and ids, and the series of the calendar, whose turns are computed from day
 * numbers whenever somebody asks. No turn is stored; its id holds the series and the turn, from
 * which event() builds it again. The private listed() gathers both kinds, running() narrows them
 * to one moment, and file() turns them into what the game downloads. version() condenses what the
 * file depends on into one number.
 */
#include "server/Calendar.h"

#include "server/Refusal.h"
#include "server/World.h"

#include <zlib.h>

#include <climits>
#include <cstdio>
#include <sstream>

namespace server {
namespace {

/// The file is made anew for each period, and reaches so many further ones ahead.
constexpr Time kPeriod = 28 * kDay;
constexpr int kPeriodsAhead = 2;
/// An id tells the series and which of its turns. Those of chosen events lie below the first series.
constexpr int kIdsPerSeries = 1'000'000;
// Chosen events begin this many seconds in the past, so that they run at once.
constexpr Time kChosenSince = 60;
constexpr Time kChosenFor = 30 * kDay;

/// A line of the calendar: an event that comes back.
struct Series
{
    int number = 0;
    std::string type;
    int everyDays = 0;
    int fromDay = 0; ///< of its first turn, since 1970
    int days = 0;
    const Json::Value* details = nullptr; ///< in place of those of the sample

    void fields(auto&& field)
    {
        field("number", number);
        field("type", type);
        field("every_days", everyDays);
        field("from_day", fromDay);
        field("days", days);
    }
};

struct Chosen
{
    int id = 0;
    std::string type;
    Time start = 0;
    Time end = 0;

    void fields(auto&& field)
    {
        field("event_id", id);
        field("type", type);
        field("start_time", start);
        field("end_time", end);
    }
};

struct Plan
{
    static constexpr const char* kTopic = "event_plan";

    bool followsCalendar = false;
    bool showsNotices = false;
    std::vector<Chosen> chosen;
    // Survives each new choice, so that no id is given twice and an event chosen again counts as
    // another one.
    int lastId = 0;

    void fields(auto&& field)
    {
        field("follows_calendar", followsCalendar);
        field("shows_notices", showsNotices);
        field("chosen", chosen);
        field("last_id", lastId);
    }
};

const Json::Value& sampleOf(const World& world, const std::string& type)
{
    return json::member(world.data().section("event/" + type), "event");
}

/// Of one type, or of all. A line that makes no sense harms no other.
std::vector<Series> seriesOf(const World& world, std::string_view type = {})
{
    std::vector<Series> all;
    const auto read = [&](const Json::Value& row) {
        auto series = fromJson<Series>(row);
        // The upper bound keeps ids within an int: the highest number allowed is 2146, and 2146 *
        // 1,000,000 + 999,999 still fits.
        if (series.number < 1 || series.number >= INT_MAX / kIdsPerSeries || series.everyDays < 1 ||
            !sampleOf(world, series.type).isObject())
            return;
        // Points into the master data without a copy, so it lasts only as long as that does.
        if (const Json::Value& details = json::member(row, "event_detail"); details.isArray())
            series.details = &details;
        all.push_back(std::move(series));
    };
    if (!type.empty())
        std::ranges::for_each(world.data().rows("calendar", "type", std::string(type)), read);
    else
        for (const Json::Value& row : world.data().section("calendar"))
            read(row);
    return all;
}

Event eventOf(const World& world, const Chosen& chosen)
{
    return {chosen.id, chosen.type, chosen.start, chosen.end,
            &json::list(sampleOf(world, chosen.type), "event_detail")};
}

Event turnOf(const World& world, const Series& series, std::int64_t turn)
{
    // For series 5 from day 100, every 7 days for 3 days, turn 2 starts with day 114, ends as day
    // 117 begins, and has the id 5000002.
    const Time start = (series.fromDay + turn * series.everyDays) * kDay;
    const auto id = static_cast<int>(series.number * kIdsPerSeries + turn % kIdsPerSeries);
    Event event = eventOf(world, {id, series.type, start, start + series.days * kDay});
    if (series.details)
        event.offer = series.details;
    return event;
}

Chosen readChoice(World& world, const std::string& word)
{
    const std::size_t at = word.find('@');
    const std::string type = word.substr(0, at);
    if (!sampleOf(world, type).isObject())
        throw std::runtime_error("there is no sample of an event of the type \"" + type + '"');
    int from = -kChosenSince, until = kChosenFor;
    char more = 0;
    // Exactly two values must be read: a third means that something follows the second number. The
    // width of 9 keeps each number within an int.
    if (at != word.npos &&
        (std::sscanf(&word[at], "@%9d..%9d%c", &from, &until, &more) != 2 || from >= until))
        throw std::runtime_error("\"" + word + "\" must end as in " + type + "@60..600");
    const Time now = world.now();
    // The id of 0 only holds the place until choose() gives the real one.
    return {0, type, now + from, now + until};
}

} // namespace

void Calendar::choose(const std::string& choice) const
{
    Plan& plan = m_world.state<Plan>();
    // Forgets both switches and all earlier choices; only the counter of ids is carried over.
    plan = {.chosen = {}, .lastId = plan.lastId};
    std::istringstream words(choice);
    for (std::string word; std::getline(words, word, ',');) {
        if (word == "calendar")
            plan.followsCalendar = true;
        else if (word == "notices")
            plan.showsNotices = true;
        else if (word != "none")
            plan.chosen.emplace_back(readChoice(m_world, word)).id = ++plan.lastId;
    }
}

bool Calendar::showsNotices() const
{
    return m_world.state<Plan>().showsNotices;
}

// --- Finding events ----------------------------------------------------------------------------------------

std::vector<Event> Calendar::listed(Time from, Time until, std::string_view type) const
{
    std::vector<Event> events;
    const Plan& plan = m_world.state<Plan>();
    for (const Chosen& chosen : plan.chosen)
        if (type.empty() || chosen.type == type)
            events.push_back(eventOf(m_world, chosen));
    if (!plan.followsCalendar)
        return events;
    for (const Series& series : seriesOf(m_world, type)) {
        // The number of turns that have ended by the day of "from", which is also the first turn
        // that may still run. From day 100, every 7 days for 3 days: on day 116 it is 20 / 7 = 2,
        // the turn of days 114 to 116; on day 117 it is 21 / 7 = 3. Before the series begins it
        // can be negative, hence the lower bound of 0.
        const std::int64_t turnsOver =
            (from / kDay - series.fromDay - series.days + series.everyDays) / series.everyDays;
        for (auto turn = std::max<std::int64_t>(turnsOver, 0);
             (series.fromDay + turn * series.everyDays) * kDay <= until; ++turn)
            events.push_back(turnOf(m_world, series, turn));
    }
    return events;
}

std::vector<Event> Calendar::listed(std::string_view type) const
{
    // Rounded down to a whole period, so that the list stays the same for 28 days. It covers the
    // period before, this one and two more; the last second is left out because "until" is
    // inclusive.
    const Time period = m_world.now() / kPeriod * kPeriod;
    return listed(period - kPeriod, period + (1 + kPeriodsAhead) * kPeriod - 1, type);
}

std::vector<Event> Calendar::running(std::string_view type, std::optional<Time> at) const
{
    const Time time = at.value_or(m_world.now());
    std::vector<Event> events = listed(time, time, type);
    // Needed above all for chosen events, which listed() returns whatever their times are. The end
    // itself no longer belongs to the event.
    std::erase_if(events, [=](const Event& event) { return time < event.start || event.end <= time; });
    return events;
}

Event Calendar::event(std::int64_t id) const
{
    const Plan& plan = m_world.state<Plan>();
    for (const Chosen& chosen : plan.chosen)
        if (chosen.id == id)
            return eventOf(m_world, chosen);
    // Chosen ids count up from 1, and an id below a million gives the series 0, which no series
    // has. 5000002 leads to series 5, turn 2.
    if (plan.followsCalendar)
        for (const Series& series : seriesOf(m_world))
            if (series.number == id / kIdsPerSeries)
                return turnOf(m_world, series, id % kIdsPerSeries);
    throw Refusal{kUnknown, "There is no event " + std::to_string(id) + "."};
}

// --- The file ----------------------------------------------------------------------------------------------

Json::Value Calendar::file() const
{
    Json::Value byType(Json::objectValue);
    for (const Event& event : listed()) {
        // The entry starts as a copy of the sample, and the lines below replace whatever id, times
        // and details that has.
        Json::Value& entry = byType[event.type].append(sampleOf(m_world, event.type));
        entry["event_id"] = event.id;
        entry["event_type"] = event.type;
        entry["start_time"] = event.start;
        entry["end_time"] = entry["end_purchase_time"] = event.end;
        entry["event_detail"] = event.details();
        if (!entry.isMember("device_type"))
            entry["device_type"].append("ANDROID");
    }
    return byType;
}

int Calendar::versionOf(std::int64_t period) const
{
    const Plan& plan = m_world.state<Plan>();
    // The period counts only while the calendar is followed; otherwise -1 keeps the version
    // unchanged as time goes on. The last chosen id stands for the whole choice, since ids are not
    // used again.
    const std::int64_t facts[] = {m_world.data().version("event"), m_world.data().version("calendar"),
                                  plan.followsCalendar ? period : -1,
                                  plan.chosen.empty() ? 0 : plan.chosen.back().id};
    // The result lies between 1 and 1,000,000,000, so it fits an int and is never 0.
    return static_cast<int>(crc32(0, reinterpret_cast<const Bytef*>(facts), sizeof facts) % 1'000'000'000) +
           1;
}

int Calendar::version() const
{
    return versionOf(m_world.now() / kPeriod);
}

bool Calendar::isRecent(std::int64_t version) const
{
    const std::int64_t period = m_world.now() / kPeriod;
    // A file reaches two periods beyond its own, so those made in this period or in either of the
    // two before it still cover the present.
    for (int age = 0; age <= kPeriodsAhead; ++age)
        if (version == versionOf(period - age))
            return true;
    return false;
}

} // namespace server
