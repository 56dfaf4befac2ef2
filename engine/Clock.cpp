#include "engine/Clock.h"

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <ctime>
#include <random>

namespace engine {
namespace {

std::atomic<bool> g_held = false;
std::atomic<std::int64_t> g_heldWall = 0;      // microseconds
std::atomic<std::int64_t> g_heldMonotonic = 0; // nanoseconds

template <class Unit, class AnyClock>
std::int64_t now()
{
    return std::chrono::duration_cast<Unit>(AnyClock::now().time_since_epoch()).count();
}

std::mt19937& generator()
{
    static std::mt19937 engine{std::random_device{}()};
    return engine;
}

} // namespace

std::int64_t Clock::microseconds()
{
    return g_held ? g_heldWall.load() : now<std::chrono::microseconds, std::chrono::system_clock>();
}

std::int64_t Clock::monotonicNanoseconds()
{
    return g_held ? g_heldMonotonic.load() : now<std::chrono::nanoseconds, std::chrono::steady_clock>();
}

void Clock::hold(std::int64_t wallMicroseconds)
{
    g_heldMonotonic = monotonicNanoseconds();
    g_heldWall = wallMicroseconds;
    g_held = true;
}

void Clock::advance(double seconds)
{
    if (!g_held)
        return;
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
