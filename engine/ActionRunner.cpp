/*
 * Steps the running actions frame by frame. The lists own the entries and keep their order, while
 * a chain through each node finds those to stop or pause. A new action waits for the next step, or
 * still joins this one if another action's call started it and asked for that. An ended entry
 * first loses only its node and is deleted after the walk, so actions can be stopped while the
 * list is in use.
 */
#include "engine/ActionRunner.h"

#include <algorithm>
#include <deque>
#include <vector>

namespace engine {
namespace {

constexpr double kTolerance = 1e-6;
// Bounds the work of one frame when calls keep starting new actions; the next one after that waits
// for the next step.
constexpr int kMostChained = 20;

struct State
{
    std::vector<std::unique_ptr<ActionEntry>> running; // in the order of starting
    std::vector<std::unique_ptr<ActionEntry>> waiting; // join at the next step
    std::deque<std::unique_ptr<ActionEntry>> chained;  // go on in this one
    ActionEntry* current = nullptr;
    ActionId lastId = 0;
};

State& state()
{
    static auto* state = new State; // nodes in statics end their actions at exit
    return *state;
}

void join(std::unique_ptr<ActionEntry> entry)
{
    auto& running = state().running;
    auto place = running.end();
    // In front of the node's earliest entry, or at the end if it has none.
    if (entry->first)
        place = std::find_if(running.begin(), running.end(),
                             [&](const auto& other) { return other->node == entry->node; });
    running.insert(place, std::move(entry));
}

} // namespace

bool TimedRun::step(ActionEntry& entry, double& seconds)
{
    m_elapsed += seconds;
    // Ten frames of 0.1 add up to slightly less than 1; the tolerance still ends a length of 1 at
    // the tenth.
    if (m_elapsed + kTolerance < m_length) {
        seconds = 0;
        show(*entry.node, m_elapsed / m_length);
        return false;
    }
    // Two frames of 0.3 for a length of 0.5 leave 0.1. The bounds keep the rest from being
    // negative, or more than came in.
    seconds = std::min(seconds, std::max(m_elapsed - m_length, 0.0));
    show(*entry.node, 1);
    return true;
}

ActionId ActionRunner::start(Node* node, Action action, bool first, RunFrom from)
{
    if (!action)
        return 0;
    auto entry = std::make_unique<ActionEntry>();
    entry->node = node;
    entry->action = std::move(action);
    entry->id = ++state().lastId;
    entry->first = first;
    entry->nextOfNode = node->m_actions;
    node->m_actions = entry.get();

    // Kept, because the entry is moved away below.
    const ActionId id = entry->id;
    const ActionEntry* caller = state().current;
    // There is a caller only while an action is being stepped.
    if (from == RunFrom::ThisStep && caller && caller->chained < kMostChained && node->isRunning()) {
        entry->chained = caller->chained + 1;
        entry->secondsLeft = caller->secondsLeft;
        state().chained.push_back(std::move(entry));
    } else {
        state().waiting.push_back(std::move(entry));
    }
    return id;
}

void ActionRunner::finish(ActionEntry& entry)
{
    if (!entry.node)
        return;
    for (ActionEntry** link = &entry.node->m_actions; *link; link = &(*link)->nextOfNode) {
        if (*link == &entry) {
            *link = entry.nextOfNode;
            break;
        }
    }
    // Without a node the entry counts as over: step() skips it and deletes it later.
    entry.node = nullptr;
}

void ActionRunner::stopEntry(ActionEntry& entry)
{
    if (entry.removingSelf) {
        entry.cleaned = true;
        return;
    }
    entry.stopped = true;
    if (!entry.stepping) // the step still looks at its node
        finish(entry);
}

void ActionRunner::stop(Node* node, ActionId id)
{
    for (ActionEntry* entry = node->m_actions; entry; entry = entry->nextOfNode) {
        if (entry->id == id) {
            stopEntry(*entry);
            return;
        }
    }
}

void ActionRunner::stopAll(Node* node)
{
    for (ActionEntry* entry = node->m_actions; entry;) {
        ActionEntry* next = entry->nextOfNode;
        stopEntry(*entry);
        entry = next;
    }
}

void ActionRunner::setPaused(Node* node, bool paused)
{
    for (ActionEntry* entry = node->m_actions; entry; entry = entry->nextOfNode)
        entry->paused = paused;
}

bool ActionRunner::isRunningAny(const Node* node)
{
    for (const ActionEntry* entry = node->m_actions; entry; entry = entry->nextOfNode)
        if (!entry->stopped && !entry->cleaned)
            return true;
    return false;
}

void ActionRunner::advance(ActionEntry& entry, double seconds)
{
    ActionEntry* const outer = std::exchange(state().current, &entry);
    // Time from before the start must not count. A chained action instead gets what its caller had
    // left.
    if (std::exchange(entry.fresh, false) && entry.chained == 0)
        seconds = 0;
    entry.stepping = true;
    // Made at the first step, so the run reads the node as it is now and not as it was at start().
    if (!entry.run)
        entry.run = entry.action.kind()->start(*entry.node);
    const bool isOver = entry.run->step(entry, seconds);
    entry.stepping = false;
    if (isOver || entry.stopped || entry.cleaned)
        finish(entry);
    state().current = outer;
}

void ActionRunner::step(double seconds)
{
    State& actions = state();
    // Entries stopped while they waited have no node and are dropped here.
    for (auto& entry : std::exchange(actions.waiting, {}))
        if (entry->node)
            join(std::move(entry));

    // Whatever starts meanwhile waits or is chained, so the list stays as it is.
    for (auto& entry : actions.running) {
        if (!entry->node || entry->paused || !entry->node->isRunning())
            continue;
        entry->chained = 0;
        advance(*entry, seconds);
        // A chained action can chain others, so this goes on until none is left.
        while (!actions.chained.empty()) {
            auto next = std::move(actions.chained.front());
            actions.chained.pop_front();
            if (next->node && next->node->isRunning())
                advance(*next, next->secondsLeft);
            // Not over yet: it keeps its run and joins the list at the next step.
            if (next->node)
                actions.waiting.push_back(std::move(next));
        }
    }
    std::erase_if(actions.running, [](const auto& entry) { return !entry->node; });
}

void ActionRunner::clear()
{
    State& actions = state();
    for (auto* list : {&actions.running, &actions.waiting})
        for (auto& entry : *list)
            finish(*entry);
    actions.running.clear();
    actions.waiting.clear();
}

} // namespace engine
