// The balances of the event currencies. Each lies in the record of the event that it belongs to, and is there
// only while that runs.
#pragma once

#include "Events/EventCurrency.h"

#include <cstdint>

namespace eventPurse {

std::int64_t held(EVENT_CURRENCY_TYPE type);
/// False when no running event counts it, or when there would be less than nothing.
bool add(EVENT_CURRENCY_TYPE type, int change);

} // namespace eventPurse
