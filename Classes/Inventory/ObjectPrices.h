// How a thing is priced, whether it stands on the farm or in a room.
#pragma once

#include "Data/Object.h"

/// What one copy costs: each row may hold for a range of copies, or grow with every one that is owned. The
/// caller is named in the log when the rule is unknown.
PriceList priceOfCopy(Object::PRICE_RULE rule, const PriceList& rows, int copy, int owned,
                      const char* caller);
