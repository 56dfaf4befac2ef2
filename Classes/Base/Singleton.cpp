#include "Base/Singleton.h"

#include <vector>

namespace {

struct Registry
{
    std::vector<void (*)()> destroyers;
    std::vector<std::function<void()>> restorers;
};

Registry& registry()
{
    static auto* registry = new Registry; // class-wide variables come before main() and stay after it
    return *registry;
}

} // namespace

void resetSingletons()
{
    for (const auto& restore : registry().restorers)
        restore();
    engine::ReleasePool::drain();

    // A destructor may call a manager that is gone already, and so make it anew: it then goes next.
    auto& destroyers = registry().destroyers;
    while (!destroyers.empty()) {
        const auto destroy = destroyers.back();
        destroyers.pop_back();
        destroy();
        engine::ReleasePool::drain();
    }
}

void singletons::destroyAtReset(void (*destroy)())
{
    registry().destroyers.push_back(destroy);
}

void singletons::restoreAtReset(std::function<void()> restore)
{
    registry().restorers.push_back(std::move(restore));
}
