/*
 * Keeps a list of pending timers and looks through it every frame while it holds any. addTimer()
 * turns the delay into a target time and starts the frame update; updateFrame() takes the due
 * timers out, calls them and stops itself once the list is empty.
 */
#include "Toolkit/SimpleTimer.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace {
const std::string kUpdate = "updateFrame";
}

SimpleTimer::SimpleTimer()
{
    setService(true);
}

std::shared_ptr<SimpleTimer::TimerData> SimpleTimer::find(const std::string& name) const
{
    // An empty name matches nothing, so timers without a name never replace or refresh one
    // another.
    const auto found = std::find_if(m_timers.begin(), m_timers.end(),
                                    [&](const auto& timer) { return !name.empty() && timer->name == name; });
    return found == m_timers.end() ? nullptr : *found;
}

void SimpleTimer::addTimer(Node* owner, float delay, std::function<void()> callback, const std::string& name)
{
    if (delay < 0)
        return;
    const std::int64_t now = EnvMgr::instance()->serverNow();
    // The fraction is cut off: 2.9 seconds from 100 gives 102, and a delay below 1 is due at the
    // next update.
    const std::int64_t target = now + static_cast<std::int64_t>(delay);
    if (const auto pending = find(name); pending && pending->owner == owner) {
        if (target < pending->target)
            ScreenLog::instance()->log(kLogTrace, "SimpleTimer Refresh : %lld + %.2f = %lld",
                                       static_cast<long long>(now), static_cast<double>(delay),
                                       static_cast<long long>(target));
        else
            ScreenLog::instance()->log(
                kLogTrace, "SimpleTimer Refresh not work : before target : %lld, new target : %lld",
                static_cast<long long>(pending->target), static_cast<long long>(target));
        // With 110 pending, a new target of 105 brings it forward, while 120 leaves it at 110. The
        // new callback is dropped either way.
        pending->target = std::min(pending->target, target);
        return;
    }
    // A timer still found under this name belongs to another owner and has to go, or the name
    // would stand twice in the list.
    removeTimer(name);
    m_timers.push_back(std::make_shared<TimerData>(TimerData{owner, target, std::move(callback), name}));
    if (!isScheduled(kUpdate))
        schedule(kUpdate, everyFrame(), [this](float seconds) { updateFrame(seconds); });
}

void SimpleTimer::removeTimer(const std::string& name)
{
    // For an unknown name find() gives null, which equals no entry, so nothing is erased.
    std::erase(m_timers, find(name));
}

void SimpleTimer::cleanUp()
{
    m_timers.clear();
    unschedule(kUpdate);
}

int SimpleTimer::countPending(std::string_view prefix) const
{
    return static_cast<int>(
        std::ranges::count_if(m_timers, [=](const auto& timer) { return timer->name.starts_with(prefix); }));
}

void SimpleTimer::updateFrame(float)
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    // Callbacks may add or remove timers, so the loop runs over its own list. Due timers are
    // called in the order they were added, not by target, and one added by a callback waits for
    // the next frame even with a delay of 0.
    std::vector<std::shared_ptr<TimerData>> due;
    std::copy_if(m_timers.begin(), m_timers.end(), std::back_inserter(due),
                 [=](const auto& timer) { return timer->target <= now; });
    for (const auto& timer : due) {
        // The timer leaves the list before its callback runs, so the callback can add the same
        // name afresh.
        if (std::erase(m_timers, timer) == 0)
            continue; // removed by the callback of another
        if (!timer->owner || timer->owner->holders() == 0)
            continue; // gone, or let go in this frame
        ScreenLog::instance()->log(kLogTrace, "SIMPLE_TIMER CALL : %s", timer->name.c_str());
        if (timer->callback)
            timer->callback();
    }
    if (m_timers.empty())
        unschedule(kUpdate);
}
