/*
 * Keeps the latest lines in one state that all threads share, and prints them to the standard
 * error output as two switches allow. Log::write() and warn() both end in add(), which holds the
 * mutex while it stores and prints.
 */
#include "engine/Log.h"

#include "engine/Warnings.h"

#include <cstdio>
#include <deque>
#include <mutex>

namespace engine {
namespace {

constexpr std::size_t kKeptLines = 2000;

struct State
{
    std::mutex mutex;
    std::deque<std::string> lines;
    bool echo = true;
    bool echoesOnlyWarnings = false;
};

State& state()
{
    static auto* state = new State; // threads still log while statics are destroyed
    return *state;
}

void add(std::string_view line, bool isWarning)
{
    State& log = state();
    std::lock_guard lock(log.mutex);
    if (log.lines.size() == kKeptLines)
        log.lines.pop_front();
    log.lines.emplace_back(line);
    // Without echo even warnings stay silent. The length is passed along because a string_view
    // need not end in a zero.
    if (log.echo && (isWarning || !log.echoesOnlyWarnings))
        std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
}

} // namespace

void warn(std::string_view line)
{
    add(line, true);
}

void echoOnlyWarnings(bool only)
{
    State& log = state();
    std::lock_guard lock(log.mutex);
    log.echoesOnlyWarnings = only;
}

void Log::write(std::string_view line)
{
    add(line, false);
}

std::vector<std::string> Log::lines()
{
    State& log = state();
    std::lock_guard lock(log.mutex);
    // Copied under the lock, so the caller's lines no longer change.
    return {log.lines.begin(), log.lines.end()};
}

void Log::clear()
{
    State& log = state();
    std::lock_guard lock(log.mutex);
    log.lines.clear();
}

void Log::setEcho(bool on)
{
    State& log = state();
    std::lock_guard lock(log.mutex);
    log.echo = on;
}

} // namespace engine
