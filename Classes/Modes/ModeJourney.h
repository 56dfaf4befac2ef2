// The way from one mode to another, kept by the stage that it leads to. Its loading screen has been seen for
// a while when the place stands, and that time counts.
#pragma once

#include <cstdint>

struct ModeJourney
{
    std::int64_t beganAt = 0; ///< nanoseconds; 0: the player came another way, or has arrived
};
