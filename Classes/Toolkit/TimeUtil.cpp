/*
 * Turns lengths of time into texts: the thresholds from day downwards pick the units, style and
 * units make up a key, and the numbers are filled into the text that STR has for it. The stopwatch
 * has a single start time shared by all callers, so a second tick() before tock() starts the
 * measurement anew.
 */
#include "Toolkit/TimeUtil.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "engine/Clock.h"
#include "engine/Durations.h"

#include <ctime>

namespace {

std::string written(const std::string& style, const std::string& unit, std::int64_t count)
{
    return fillText(STR::get(style + unit), {count});
}

/// The smaller unit only counts when there is at least one of it.
std::string written(const std::string& style, const std::string& unit, std::int64_t count,
                    const std::string& smallerUnit, std::int64_t smallerCount)
{
    // 7200 seconds are 2 hours and 0 minutes, and take the key TIME_STYLE_H; 7500 take
    // TIME_STYLE_H_M with 2 and 5.
    if (smallerCount < 1)
        return written(style, unit, count);
    return fillText(STR::get(style + unit + "_" + smallerUnit), {count, smallerCount});
}

} // namespace

std::string TimeUtil::toString(int seconds)
{
    const std::string style = "TIME_STYLE_";
    // The remainder after whole days is cut to whole hours: 93000 seconds give 1 day and 1 hour,
    // and the 50 minutes left are dropped.
    if (seconds >= kDay)
        return written(style, "D", seconds / kDay, "H", seconds % kDay / kHour);
    if (seconds >= kHour)
        return written(style, "H", seconds / kHour, "M", seconds % kHour / kMinute);
    if (seconds >= kMinute)
        return written(style, "M", seconds / kMinute, "S", seconds % kMinute);
    return written(style, "S", seconds % kMinute);
}

// Rounds down to the one unit: 7199 seconds give 1 hour, and anything below a minute gives 0
// minutes.
std::string TimeUtil::toLimitString(int seconds)
{
    const std::string style = "LEFT_TIME_STYLE_";
    if (seconds >= kDay)
        return written(style, "D", seconds / kDay);
    if (seconds >= kHour)
        return written(style, "H", seconds / kHour);
    return written(style, "M", seconds / kMinute);
}

// Only hours bring a second unit with them. Days and minutes stand alone, so 125 seconds give 2
// minutes.
std::string TimeUtil::toLimitStringDetail(int seconds)
{
    const std::string style = "LEFT_TIME_STYLE_";
    if (seconds >= kDay)
        return written(style, "D", seconds / kDay);
    if (seconds >= kHour)
        return written(style, "H", seconds / kHour, "M", seconds % kHour / kMinute);
    if (seconds >= kMinute)
        return written(style, "M", seconds / kMinute);
    return written(style, "S", seconds);
}

std::string TimeUtil::toTimeString(std::int64_t time)
{
    const std::time_t seconds = time;
    std::tm local{};
    // Fills the caller's own struct, unlike localtime(), whose shared buffer another call could
    // overwrite. Its years count from 1900 and its months from 0, hence the additions below.
    localtime_r(&seconds, &local);
    return make_string::format("%d/%d/%d %02d:%02d:%02d", local.tm_year + 1900, local.tm_mon + 1,
                               local.tm_mday, local.tm_hour, local.tm_min, local.tm_sec);
}

std::int64_t TimeUtil::nowInMillisecond()
{
    return Clock::seconds();
}

void TimeUtil::tick()
{
    tickTime = Clock::microseconds();
}

double TimeUtil::tock()
{
    // The cast comes before the division, or the fraction would be lost: 1500000 microseconds give
    // 1.5.
    const double elapsed = static_cast<double>(Clock::microseconds() - tickTime) / 1'000'000;
    ScreenLog::instance()->log(kLogTrace, "%f elapsed.", elapsed);
    return elapsed;
}
