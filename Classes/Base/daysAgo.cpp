/*
 * Compares calendar days in the device's time zone, not spans of 24 hours: from 23:59 to 00:01 is
 * one day. daysAgo() gives the difference that daysAgoText() puts into words.
 */
#include "Base/daysAgo.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "engine/Durations.h"

#include <ctime>

namespace {

std::int64_t dayOf(std::time_t time)
{
    std::tm local{};
    localtime_r(&time, &local);
    std::tm midnight{};
    midnight.tm_year = local.tm_year;
    midnight.tm_mon = local.tm_mon;
    // The local date is read as if it were UTC, where no day is lengthened or shortened by a clock
    // change.
    midnight.tm_mday = local.tm_mday;
    return timegm(&midnight) / kDay;
}

} // namespace

std::int64_t daysAgo(std::int64_t serverTime)
{
    return dayOf(EnvMgr::instance()->serverNow()) - dayOf(serverTime);
}

std::string daysAgoText(std::int64_t days)
{
    if (days < 0)
        return logAssert("Invalid mail's date"), STR::get("UNKNOWN");
    if (days < 2)
        return STR::get(days == 0 ? "TODAY" : "YESTERDAY");
    return fillText(STR::get("MAIL_DAYS_AGO"), {static_cast<int>(days)});
}
