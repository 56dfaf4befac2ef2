/*
 * Two clocks with one switch between real and held time, and one random generator for all callers.
 * Running, both clocks derive from the boot-time counter; held, they return stored values that
 * only advance moves.
 */
#include "engine/Clock.h"

#include <atomic>
#include <cstdlib>
#include <ctime>
#include <random>

namespace engine {
namespace {

constexpr std::int64_t kNanosecondsPerSecond = 1'000'000'000;

std::atomic<bool> g_held = false;
std::atomic<std::int64_t> g_heldWall = 0;      // microseconds
std::atomic<std::int64_t> g_heldMonotonic = 0; // nanoseconds

/// Nanoseconds. Unlike the steady_clock, CLOCK_BOOTTIME also counts while the device sleeps.
std::int64_t read(clockid_t clock)
{
    std::timespec time{};
    clock_gettime(clock, &time);
    return time.tv_sec * kNanosecondsPerSecond + time.tv_nsec;
}

std::mt19937& generator()
{
    static std::mt19937 engine{std::random_device{}()};
    return engine;
}

} // namespace

std::int64_t Clock::microseconds()
{
    // Read only once: when the device's clock is set, the game's goes on as before.
    static const std::int64_t start = read(CLOCK_REALTIME) - read(CLOCK_BOOTTIME);
    // Nanoseconds become microseconds here; the held value already is in microseconds.
    return g_held ? g_heldWall.load() : (start + read(CLOCK_BOOTTIME)) / 1000;
}

std::int64_t Clock::monotonicNanoseconds()
{
    return g_held ? g_heldMonotonic.load() : read(CLOCK_BOOTTIME);
}

void Clock::hold(std::int64_t wallMicroseconds)
{
    // Taken before the flag is set, so the monotonic clock stops where it stood. The flag goes
    // last: whoever sees it set finds both values in place.
    g_heldMonotonic = monotonicNanoseconds();
    g_heldWall = wallMicroseconds;
    g_held = true;
}

void Clock::advance(double seconds)
{
    if (!g_held)
        return;
    // Adding a half rounds to the nearest unit: 0.0166667 seconds give 16667 microseconds, not
    // 16666.
    g_heldWall += static_cast<std::int64_t>(seconds * 1e6 + 0.5);
    g_heldMonotonic += static_cast<std::int64_t>(seconds * 1e9 + 0.5);
}

void Clock::runFreely()
{
    g_held = false;
}

bool Clock::isHeld()
{
    return g_held;
}

void Clock::setTimeZone(const std::string& name)
{
    if (name.empty())
        return;
    setenv("TZ", name.c_str(), 1);
    tzset();
}

std::uint32_t Random::next()
{
    return static_cast<std::uint32_t>(generator()());
}

void Random::seed(std::uint32_t value)
{
    generator().seed(value);
}

} // namespace engine
