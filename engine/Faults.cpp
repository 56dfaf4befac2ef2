#include "engine/Faults.h"

#include "engine/Warnings.h"

#include <mutex>
#include <utility>

namespace engine {
namespace {

constexpr std::size_t kMostKept = 1000; // while a person plays, nobody takes them

struct Kept
{
    std::mutex mutex;
    std::vector<std::string> lines;
};

Kept& kept()
{
    static auto* kept = new Kept; // statics may report while they are destroyed
    return *kept;
}

} // namespace

void Faults::report(std::string_view line)
{
    warn(line);
    std::lock_guard lock(kept().mutex);
    if (kept().lines.size() < kMostKept)
        kept().lines.emplace_back(line);
}

std::vector<std::string> Faults::take()
{
    std::lock_guard lock(kept().mutex);
    return std::exchange(kept().lines, {});
}

} // namespace engine
