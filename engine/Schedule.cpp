/*
 * Calls named functions of their owners at intervals, driven by step(). New entries wait in a list
 * of their own and are sorted in by priority at the start of a step. Stopping an entry only clears
 * its owner, and step() erases such entries after its loop, so functions may schedule and stop
 * others, or themselves, while the loop runs.
 */
#include "engine/Schedule.h"

#include "engine/Node.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

namespace engine {
namespace {

constexpr double kTolerance = 1e-6;

struct Entry
{
    Weak<RefCounted> owner; // null when stopped, or when the owner is gone
    const Node* node;       // null for owners outside the scene
    std::string name;
    Timing timing;
    std::shared_ptr<TickFunction> function; // held during its own call, which may replace it
    double waited = 0;                      // towards the next call
    double sinceLastCall = 0;
    bool called = false;

    double wait() const { return !called && timing.first >= 0 ? timing.first : timing.interval; }
    bool belongsTo(const RefCounted* object) const { return owner.get() == object; }
};

struct State
{
    std::vector<std::unique_ptr<Entry>> entries; // by priority, then age
    std::vector<std::unique_ptr<Entry>> added;   // join at the next step
};

State& state()
{
    static auto* state = new State; // statics of the game still stop schedules at exit
    return *state;
}

Entry* find(const RefCounted* owner, const std::string& name)
{
    for (auto* list : {&state().entries, &state().added})
        for (const auto& entry : *list)
            if (entry->belongsTo(owner) && entry->name == name)
                return entry.get();
    return nullptr;
}

void tick(Entry& entry, double seconds)
{
    entry.waited += seconds;
    entry.sinceLastCall += seconds;
    const double wait = entry.wait();
    if (entry.waited + kTolerance < wait)
        return;

    // With an interval of 0.5 and 1.3 seconds waited, 0.8 are left over and fmod() keeps 0.3: one
    // call, not two. A rest that rounding leaves just below the interval counts as 0, or it would
    // bring the next call too early.
    const double interval = entry.timing.interval;
    // At most one call a frame; less than an interval carries over.
    entry.waited = interval > 0 ? std::fmod(std::max(entry.waited - wait, 0.0), interval) : 0;
    if (entry.waited + kTolerance >= interval)
        entry.waited = 0;
    entry.called = true;
    const auto sinceLastCall = static_cast<float>(std::exchange(entry.sinceLastCall, 0));
    // Stopped before the call, so the function can schedule the same name again and gets a new
    // entry.
    if (entry.timing.once)
        entry.owner = nullptr;
    const auto function = entry.function;
    (*function)(sinceLastCall);
}

} // namespace

void Scheduler::schedule(RefCounted* owner, const std::string& name, Timing timing, TickFunction function)
{
    if (Entry* known = find(owner, name)) {
        const bool keepsPlace = known->timing.priority == timing.priority;
        // The entry keeps its place and the time it has waited. Once it has been called, the new
        // timing.first has no effect. Another priority needs another place, so the old entry is
        // stopped and a new one joins.
        if (keepsPlace) {
            known->timing = timing;
            known->function = std::make_shared<TickFunction>(std::move(function));
            return;
        }
        known->owner = nullptr;
    }
    auto entry = std::make_unique<Entry>();
    entry->owner = owner;
    entry->node = dynamic_cast<Node*>(owner);
    entry->name = name;
    entry->timing = timing;
    entry->function = std::make_shared<TickFunction>(std::move(function));
    state().added.push_back(std::move(entry));
}

bool Scheduler::isScheduled(const RefCounted* owner, const std::string& name)
{
    return find(owner, name) != nullptr;
}

void Scheduler::unschedule(const RefCounted* owner, const std::string& name)
{
    if (Entry* entry = find(owner, name))
        entry->owner = nullptr;
}

void Scheduler::unscheduleAll(const RefCounted* owner)
{
    for (auto* list : {&state().entries, &state().added})
        for (const auto& entry : *list)
            if (entry->belongsTo(owner))
                entry->owner = nullptr;
}

void Scheduler::step(double seconds)
{
    State& schedules = state();
    for (auto& entry : std::exchange(schedules.added, {})) {
        // upper_bound() finds the place behind equal priorities, which keeps the older entry
        // first.
        const auto place = std::upper_bound(
            schedules.entries.begin(), schedules.entries.end(), entry,
            [](const auto& a, const auto& b) { return a->timing.priority < b->timing.priority; });
        schedules.entries.insert(place, std::move(entry));
    }
    for (const auto& entry : schedules.entries) {
        // The owner is asked first, because node is a plain pointer that is good only while the
        // owner lives. A node that is not running gathers no time.
        if (entry->owner && (!entry->node || entry->node->isRunning()))
            tick(*entry, seconds);
    }
    std::erase_if(schedules.entries, [](const auto& entry) { return !entry->owner; });
}

void Scheduler::clear()
{
    for (auto* list : {&state().entries, &state().added})
        for (const auto& entry : *list)
            entry->owner = nullptr;
}

} // namespace engine
