/*
 * Raises a number in ticks as items arrive, then closes. addGaugeAnimation schedules addAnimation
 * for the landing, and the first arrival also starts updateFrame, which does the counting in every
 * frame. The number of arrivals on the way ties them together: it tells which one is first, and
 * the gauge stays open until it is back at 0 and the closing time has come.
 */
#include "Modes/FarmInventoryGauge.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Toolkit/readUI.h"

#include <algorithm>

namespace {

constexpr float kTickSeconds = 0.04f;
constexpr float kPopSeconds = 0.5f;
constexpr float kPopScale = 1.2f;
constexpr float kArrivalSeconds = 0.4f;
constexpr std::int64_t kLingerSeconds = 4;

} // namespace

Ref<FarmInventoryGauge> FarmInventoryGauge::createFromUIFile()
{
    return readUI<FarmInventoryGauge>("farm_inventory_gauge");
}

void FarmInventoryGauge::addGaugeAnimation(int from, int to, float delay, float duration)
{
    // Equal counts are turned away too, before anything is booked, since there is nothing to
    // count.
    if (from >= to) {
        logAssert("to count is lower than from.");
        return;
    }
    // True again when all earlier arrivals have landed, even if the gauge is still open; the
    // number then starts over from this one's count.
    const bool isFirst = m_onTheWay++ == 0;
    ScreenLog::instance()->log(kLogTrace, "FarmInventoryGauge addGaugeAnimation : %d, %d, %f, %s", from, to,
                               static_cast<double>(delay), isFirst ? "First" : "Not First");
    // Whole seconds: a delay of 1.8 at time 100 gives 100 + 1 + 4 = 105. An arrival with a short
    // delay never brings the closing forward.
    m_closeTime =
        std::max(m_closeTime, EnvMgr::instance()->serverNow() + static_cast<int>(delay) + kLingerSeconds);
    // A name for each arrival, so that several can be scheduled side by side.
    schedule("arrival" + std::to_string(++m_arrivals), after(delay + kArrivalSeconds),
             [=, this](float) { addAnimation(from, to, duration); });
    if (!isFirst)
        return;

    m_current = m_target = from;
    showCount();
    m_hold = delay;
    schedule("count", everyFrame(), [this](float seconds) { updateFrame(seconds); });
}

void FarmInventoryGauge::addAnimation(int from, int to, float duration)
{
    --m_onTheWay;
    m_current = from;
    m_target = to;
    const auto way = static_cast<float>(to - from);
    // What one tick adds: 130 in 1 second is 5.2, so 5. A way of 10 would give 0 and never end,
    // hence at least 1. The lower bound on the duration keeps a 0 out of the division.
    m_step = std::max(static_cast<int>(way * kTickSeconds / std::max(duration, kTickSeconds)), 1);
    showCount();
    m_icon->highlight();
}

void FarmInventoryGauge::updateFrame(float seconds)
{
    // Until the first delay has run out, neither the counting nor the check for closing is
    // reached.
    m_hold = std::max(m_hold - seconds, 0.0f);
    if (m_hold > 0)
        return;
    if (m_current < m_target) {
        m_untilTick -= seconds;
        if (m_untilTick > 0)
            return;
        m_untilTick = kTickSeconds;
        m_untilPopEnds = kPopSeconds;
        // The last step may be shorter, so the number never passes the target.
        m_current = std::min(m_current + m_step, m_target);
        showCount();
        m_count->setScale(kPopScale);
    } else {
        m_untilPopEnds -= seconds;
        if (m_untilPopEnds < 0)
            m_count->setScale(1);
    }
    if (m_onTheWay == 0 && EnvMgr::instance()->serverNow() >= m_closeTime)
        close();
}

void FarmInventoryGauge::showCount()
{
    m_count->setString(std::to_string(m_current));
}

bool FarmInventoryGauge::close()
{
    if (!UILayerModaless::close())
        return false;
    // unscheduleAll drops the landings that would have counted this down. Left above 0, it would
    // keep the next arrival from being the first and so from starting updateFrame.
    m_onTheWay = 0;
    unscheduleAll();
    stopActions();
    m_icon->stopActions();
    m_icon->revertScale();
    m_count->setScale(1);
    return true;
}

Point FarmInventoryGauge::getIconWorldPos() const
{
    return m_icon->parent()->toWorld(m_icon->position());
}
