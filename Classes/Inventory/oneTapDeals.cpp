/*
 * Keeps one deadline on the monotonic clock for all deals: rest() sets it 0.4 seconds ahead, and
 * areResting() compares the present with it.
 */
#include "Inventory/oneTapDeals.h"

#include "Base/Singleton.h"
#include "engine/Clock.h"

#include <cstdint>

namespace {

constexpr std::int64_t kRestNanoseconds = 400'000'000;
auto& g_restsUntil = classWide<std::int64_t>();

} // namespace

void oneTapDeals::rest()
{
    g_restsUntil = engine::Clock::monotonicNanoseconds() + kRestNanoseconds;
}

bool oneTapDeals::areResting()
{
    return engine::Clock::monotonicNanoseconds() < g_restsUntil;
}
