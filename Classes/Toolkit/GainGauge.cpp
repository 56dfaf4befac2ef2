/*
 * Runs a gauge from its first gain until it closes. expect() takes in each gain, and when that
 * arrives, the callback given with it sets a new target, towards which updateFrame() moves the
 * shown count in steps. The frame schedule doubles as the sign that the gauge is counting. close()
 * ends it, together with the gains still on the way.
 */
#include "Toolkit/GainGauge.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"

#include <algorithm>

namespace {

constexpr std::int64_t kLingerSeconds = 4;
constexpr float kStepSeconds = 0.04f;
constexpr const char* kCounting = "count";

} // namespace

bool GainGauge::expect(const Gain& gain, std::function<void()> arrived)
{
    if (gain.from == gain.to || (gain.from > gain.to && !m_countsDown)) {
        logAssert("to count is lower than from.");
        if (!isCounting())
            close(); // nothing else would
        return false;
    }
    const bool isFirst = m_onTheWay++ == 0;
    // A later gain can only put the closing off. At server time 100, a delay of 2.5 loses its
    // fraction and gives 100 + 2 + 4 = 106.
    m_closeTime = std::max(m_closeTime,
                           EnvMgr::instance()->serverNow() + static_cast<int>(gain.delay) + kLingerSeconds);
    ScreenLog::instance()->trace("%s addGaugeAnimation : %d, %d, %f, %s", className(*this).c_str(), gain.from,
                                 gain.to, static_cast<double>(gain.delay), isFirst ? "First" : "Not First");
    run(sequence({delay(gain.arrival), call([this, arrived = std::move(arrived)] {
                      --m_onTheWay;
                      arrived();
                      m_icon->highlight();
                  })}));
    if (!isFirst)
        return false;

    m_hold = gain.isAwaited ? 0 : gain.delay;
    if (m_hold > 0 || !isCounting())
        m_top->setVisible(false);
    if (m_hold <= 0)
        showGauge();
    schedule(kCounting, everyFrame(), [this](float seconds) { updateFrame(seconds); });
    return true;
}

void GainGauge::standAt(int count)
{
    m_shown = m_target = count;
    showCount(count);
}

void GainGauge::countTo(int target, float seconds)
{
    m_target = target;
    const auto way = static_cast<float>(std::abs(target - m_shown));
    // A way of 120 in 2 seconds gives 2.4, cut to 2 a step. Without the minimum of 1, a short way
    // would never move.
    m_step = std::max(static_cast<int>(way * kStepSeconds / seconds), 1);
    m_stepSeconds = kStepSeconds;
    m_untilStep = 0;
}

bool GainGauge::isCounting() const
{
    return isScheduled(kCounting);
}

void GainGauge::updateFrame(float seconds)
{
    if (m_hold > 0) {
        m_hold -= seconds;
        if (m_hold <= 0)
            showGauge();
        return;
    }
    m_untilStep -= seconds;
    if (m_shown != m_target && m_untilStep <= 0) {
        m_untilStep += m_stepSeconds;
        // The last step is cut to land on the target: from 98 to 100 with a step of 5, it adds 2.
        m_shown += std::clamp(m_target - m_shown, -m_step, m_step);
        showCount(m_shown);
    }
    if (m_onTheWay == 0 && EnvMgr::instance()->serverNow() >= m_closeTime)
        close();
}

void GainGauge::showGauge()
{
    if (m_top->isVisible())
        return;
    m_top->setVisible(true);
    player()->run("Default Timeline");
}

bool GainGauge::close()
{
    if (!UILayerModaless::close())
        return false;
    m_onTheWay = 0;
    unschedule(kCounting);
    stopActions();
    m_icon->stopActions();
    m_icon->revertScale();
    return true;
}

Point GainGauge::getIconWorldPos() const
{
    return m_icon->parent()->toWorld(m_icon->position());
}
