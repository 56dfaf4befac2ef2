// The clocks and the random numbers of the whole program. Read them anew at each use; a test can set them.
#pragma once

#include <cstdint>
#include <string>

namespace engine {

class Clock
{
public:
    /// Wall clock since 1970.
    static std::int64_t seconds() { return microseconds() / 1'000'000; }
    static std::int64_t microseconds();
    /// Only for differences; never goes back.
    static std::int64_t monotonicNanoseconds();

    /// Stops both clocks at this wall time; from then on they go on only through advance().
    static void hold(std::int64_t wallMicroseconds);
    /// Does nothing while the clocks run by themselves.
    static void advance(double seconds);
    static void runFreely();
    static bool isHeld();

    /// The time zone for local times, such as "Asia/Seoul". An empty name changes nothing.
    static void setTimeZone(const std::string& name);
};

class Random
{
public:
    static std::uint32_t next();
    /// 0 to count − 1; 0 for a count of 0.
    static std::uint32_t below(std::uint32_t count) { return count == 0 ? 0 : next() % count; }
    static void seed(std::uint32_t value);
};

} // namespace engine
