// How long ago something was, in days of the calendar that the player looks at.
#pragma once

#include <cstdint>
#include <string>

/// Below 0 when it is still to come.
std::int64_t daysAgo(std::int64_t serverTime);
/// "Today", "Yesterday" or the number of days. What is still to come is a fault.
std::string daysAgoText(std::int64_t days);
