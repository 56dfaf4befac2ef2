// Reading what the entries of all types of event have in common. For the sources of the records.
#pragma once

#include "Base/readTime.h"
#include "Data/Reward.h"
#include "Engine.h"
#include "engine/Json.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

class EventInfo;

/// One element of "event_detail": what the event asks, and what it gives.
struct EventDetail
{
    const Json::Value& condition;
    const Json::Value& reward;
};

std::vector<EventDetail> detailsOf(const Json::Value& event);
/// Where a later detail replaces an earlier one. Both values are null when there is none.
EventDetail lastDetailOf(const Json::Value& event);

/// A member of an object whose names are ids or counts.
struct NumberedMember
{
    int number; ///< the leading digits of the name; 0 without any
    const Json::Value& value;
};

/// In the order of their names as texts. Empty for what is no object.
std::vector<NumberedMember> numberedMembers(const Json::Value& object, std::string_view key);

/// A list of {"type", "id", "value"}.
std::vector<Reward> readRewards(const Json::Value& list);
/// From "product_type", "product_id" and "product_value" of the entry, for the prefix "product".
Reward readReward(const Json::Value& entry, const std::string& prefix);
/// A text; a whole number gives its digits. Ids come in both forms.
std::string readWord(const Json::Value& value);
/// A text that names a file. Empty when it could lead out of the game's folders.
std::string readFileName(const Json::Value& object, std::string_view key);

/// Those of the same order stay as the master file has them.
template <class Entry>
void sortByOrder(std::vector<Entry>& entries)
{
    std::ranges::stable_sort(entries, {}, &Entry::orderSeq);
}

/// The first entry whose field has that value, or null.
template <class Entries, class Value, class Field>
auto* findEntry(Entries& entries, const Value& value, Field field)
{
    const auto found = std::ranges::find(entries, value, field);
    return found == std::ranges::end(entries) ? nullptr : &*found;
}

/// Null outside the list.
template <class Entry>
Entry* entryAt(std::vector<Entry>& entries, int index)
{
    return index >= 0 && index < std::ssize(entries) ? &entries[static_cast<std::size_t>(index)] : nullptr;
}

/// "head : {…}", while the log is shown.
void traceJson(const char* head, const Json::Value& value, char sign = ':');
/// Why an event is not offered: the time now, and its period.
void traceNotEnabled(const char* kind, const EventInfo& event);
