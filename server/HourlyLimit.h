// Keeps one caller from filling the store.
#pragma once

#include "server/Fields.h"
#include "server/Refusal.h"

namespace server {

/// One more within the hour that began with the first. The tally is the caller's own; it is null at first.
inline void countAgainst(Json::Value& tally, Time now, int mostPerHour)
{
    if (now - json::integer(tally, "since") >= kHour)
        tally = record({{"since", now}, {"count", 0}});
    require(json::number(tally, "count") < mostPerHour, kNotNow, "That is enough for this hour.");
    tally["count"] = json::number(tally, "count") + 1;
}

} // namespace server
