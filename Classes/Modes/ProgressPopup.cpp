/*
 * Shows the time that is left as text and as a gauge that fills. startShowing stores the total and
 * schedules updateFrame, which has showTimeLeft draw both and calls onTimeUp at 0. Once the popup
 * is hidden, updateFrame takes itself off the schedule, so each new showing has to begin with
 * startShowing.
 */
#include "Modes/ProgressPopup.h"

#include "Toolkit/TimeUtil.h"
#include "engine/Player.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* kRefresh = "updateFrame";
constexpr float kRefreshSeconds = 0.03f;

constexpr float kEmptyGauge = 4;
constexpr float kFullGauge = 95;
constexpr float kNarrowestPanel = 12; // below it the round ends are squeezed

} // namespace

void ProgressPopup::startShowing(const std::string& name, std::int64_t total)
{
    m_name->setString(name);
    m_total = total;
    schedule(kRefresh, every(kRefreshSeconds), [this](float) { updateFrame(); });
    // A hidden popup is only drawn here, since updateFrame would end the schedule just made. For
    // the same reason open has to follow before the next tick.
    if (isVisible())
        updateFrame();
    else
        showTimeLeft();
}

bool ProgressPopup::open()
{
    if (!UILayerModaless::open())
        return false;
    player()->run("open");
    return true;
}

void ProgressPopup::updateFrame()
{
    if (!isVisible())
        unschedule(kRefresh);
    else if (showTimeLeft() == 0)
        onTimeUp();
}

std::int64_t ProgressPopup::showTimeLeft()
{
    const std::int64_t left = std::max<std::int64_t>(remainingSeconds(), 0);
    m_time->setString(left == 0 ? "0" : TimeUtil::toString(static_cast<int>(left)));
    // With 50 of 200 seconds left the fraction is 0.75, and setGauge makes it 4 + 0.75 * 91 =
    // 72.25 wide.
    setGauge(m_total < 1 ? 1 : 1 - static_cast<float>(left) / static_cast<float>(m_total));
    return left;
}

void ProgressPopup::setGauge(float fraction)
{
    const float width = std::lerp(kEmptyGauge, kFullGauge, std::clamp(fraction, 0.f, 1.f));
    m_gauge->setVisible(true);
    // Below 12 the panel keeps that width and is scaled instead: an empty gauge of 4 is a panel of
    // 12 at a third of its size.
    m_gauge->setWidth(std::max(width, kNarrowestPanel));
    m_gauge->setScale(std::min(width / kNarrowestPanel, 1.f), 1);
}

bool ProgressPopup::pbTouchBegan(Touch* touch)
{
    if (isOnSubject(touch->location()))
        return true;
    close();
    return false;
}

bool ProgressPopup::pbTouchMoved(Touch*)
{
    close();
    return false;
}
