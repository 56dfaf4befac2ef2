/*
 * Turns notches of the wheel into fingers for the engine. turn() puts them down at the first notch
 * and afterwards only moves their goal; step() brings them closer in each frame and cancels them
 * after a rest. Whether one finger drags or two pinch is settled at the first notch and holds
 * until letGo().
 */
#include "host/Wheel.h"

#include "engine/ScrollView.h"
#include "engine/Touch.h"
#include "host/VisibleNodes.h"

#include <cmath>
#include <ranges>

namespace host {

using namespace engine;

namespace {

constexpr int kFirstFinger = -7;
constexpr float kPointsOfNotch = 40;
constexpr float kZoomOfNotch = 1.15f;
constexpr float kHalfGap = 40;
constexpr float kGlide = 0.5f;   // of what is left, in each frame
constexpr int kFramesToRest = 8; // so that a list is not flung

// The topmost list under the pointer decides; without one the result is zero, which fingers()
// takes for a pinch.
Point wayOfNotchAt(Point at)
{
    const auto nodes = visibleNodes();
    for (const VisibleNode& seen : nodes | std::views::reverse)
        if (const auto* list = dynamic_cast<ScrollView*>(seen.node); list && seen.area.contains(at))
            return list->direction() == ScrollView::Direction::Vertical ? Point{0, -kPointsOfNotch}
                                                                        : Point{kPointsOfNotch, 0};
    return {};
}

void report(void (*input)(int, Point), const std::vector<Point>& fingers)
{
    int finger = kFirstFinger;
    for (const Point& place : fingers)
        input(finger++, place);
}

} // namespace

void Wheel::turn(Point at, float notches)
{
    if (!m_isDown) {
        *this = {};
        m_isDown = true;
        m_start = at;
        m_wayOfNotch = wayOfNotchAt(at);
        report(Input::fingerDown, fingers());
    }
    m_wanted += notches;
    m_framesAtRest = 0;
}

void Wheel::step()
{
    if (!m_isDown)
        return;
    // Every notch sets the count back to 0, so the ninth step after the last one lets go.
    if (++m_framesAtRest > kFramesToRest)
        return letGo();
    // One notch is shown as 0.5, 0.75, 0.875 and so on; a vertical list is dragged by 20, 30, then
    // 35 points.
    m_shown = std::lerp(m_shown, m_wanted, kGlide);
    report(Input::fingerMove, fingers());
}

void Wheel::letGo()
{
    // Cancelling names no finger, so it is done only while the wheel's own are down.
    if (std::exchange(m_isDown, false))
        Input::cancelFingers();
}

std::vector<Point> Wheel::fingers() const
{
    if (m_wayOfNotch != Point{})
        return {m_start + m_wayOfNotch * m_shown};
    // At 0 notches the fingers are 80 points apart, after one 92.
    const Point half{kHalfGap * std::pow(kZoomOfNotch, m_shown), 0};
    return {m_start - half, m_start + half};
}

} // namespace host
