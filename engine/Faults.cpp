#include "engine/Faults.h"

#include "engine/Log.h"

#include <mutex>
#include <utility>

namespace engine {
namespace {

constexpr std::size_t kMostKept = 100; // nobody takes them in the game

struct State
{
    std::mutex mutex;
    std::vector<std::string> lines;
};

State& state()
{
    static auto* state = new State; // threads still report while statics are destroyed
    return *state;
}

} // namespace

void Faults::report(std::string_view line)
{
    Log::write(line);
    std::lock_guard lock(state().mutex);
    if (state().lines.size() < kMostKept)
        state().lines.emplace_back(line);
}

std::vector<std::string> Faults::take()
{
    std::lock_guard lock(state().mutex);
    return std::exchange(state().lines, {});
}

} // namespace engine
