#pragma once

#include <algorithm>

/// The first record with this id; null without one.
template <class Records, class Field, class Id>
auto findById(Records& records, Field field, Id id) -> decltype(&*records.begin())
{
    const auto found = std::ranges::find(records, id, field);
    return found == records.end() ? nullptr : &*found;
}
