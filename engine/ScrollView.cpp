/*
 * Lets a content node slide under a clipping view along one axis. While a finger is down, moves
 * are added to the content's position and remembered as a speed; when the last finger lifts,
 * scrollOn() runs each frame, either springing back from beyond the limits or letting the speed
 * run out. The position itself is the state, and later changes to it go through moveTo(), so
 * onScrolled() hears of them.
 */
#include "engine/ScrollView.h"

#include "engine/Clock.h"
#include "engine/Device.h"

#include <algorithm>

namespace engine {
namespace {

const std::string kScroll = "scroll";

constexpr std::int64_t kFlingNanoseconds = 81'000'000; // a finger that rests longer does not fling
constexpr float kFastestFling = 60;                    // points a frame
constexpr float kFlingLeft = 0.9f;                     // of the speed, after each frame
constexpr float kSlowestFling = 0.1f;
constexpr float kPullResistance = 0.5f;
constexpr float kSpringShare = 0.3f; // of the way back, in each frame
constexpr float kSpringEnd = 0.5f;

} // namespace

ScrollView::ScrollView(Size view) : m_content(make<Node>())
{
    // The size must stand before minOffset() is asked: with a view 100 high and no content yet,
    // the content's lower edge starts at 100, the upper edge of the view.
    m_clips = true;
    Node::setSize(view);
    addChild(m_content);
    m_content->setPosition(minOffset());
    enableTouch();
}

void ScrollView::setDirection(Direction direction)
{
    m_direction = direction;
    scrollToStart();
}

void ScrollView::setSize(Size size)
{
    // Measured before the size changes, because minOffset() depends on it. View 100, content 300,
    // offset -150: 50 from the start. With a view of 120 the start is -180, so the offset becomes
    // -130.
    const float fromStart = offset().y - minOffset().y;
    Layer::setSize(size);
    setOffset({offset().x, minOffset().y + fromStart});
}

void ScrollView::setContentSize(Size size)
{
    const float fromStart = offset().y - minOffset().y;
    m_content->setSize(size);
    setOffset({offset().x, minOffset().y + fromStart});
}

// --- The offset --------------------------------------------------------------------------------------------

Point ScrollView::minOffset() const
{
    if (isVertical())
        return {0, size().height - contentSize().height};
    return {std::min(0.0f, size().width - contentSize().width), 0};
}

Point ScrollView::maxOffset() const
{
    // For vertical content that fits, this equals minOffset(), which leaves a single place to rest
    // and keeps the lower bound from exceeding the upper one in nearestRest().
    return {0, isVertical() ? std::max(0.0f, minOffset().y) : 0};
}

void ScrollView::setOffset(Point offset)
{
    if (isVertical() && minOffset().y >= 0)
        offset.y = minOffset().y;
    moveTo(offset);
}

void ScrollView::moveTo(Point offset)
{
    if (offset == this->offset())
        return;
    m_content->setPosition(offset);
    onScrolled();
}

void ScrollView::scrollToStart()
{
    setOffset(isVertical() ? minOffset() : Point{});
}

Point ScrollView::nearestRest(Point offset) const
{
    const Point low = minOffset(), high = maxOffset();
    return {std::clamp(offset.x, low.x, high.x), std::clamp(offset.y, low.y, high.y)};
}

// --- Fingers -----------------------------------------------------------------------------------------------

bool ScrollView::onTouchBegan(Touch* touch, TouchEvent*)
{
    if (!hit(touch->location()))
        return false;
    touches().add(touch);
    // Further fingers are taken but change nothing: the first one goes on dragging.
    if (touches().count() > 1)
        return true;
    m_dragging = false;
    m_speed = {};
    m_fingerStart = touch->location(); // a menu may have had the touch before
    return true;
}

void ScrollView::onTouchMoved(Touch* touch, TouchEvent*)
{
    if (touch != touches().first())
        return;
    // The distance is from where the finger came down, so a slow drag of many tiny moves counts
    // too.
    if (touch->location().distanceTo(m_fingerStart) > Device::tapLimit())
        m_dragging = true;
    if (m_dragging)
        drag(toLocal(touch->location()) - toLocal(touch->previousLocation()));
}

void ScrollView::drag(Point way)
{
    (isVertical() ? way.x : way.y) = 0;
    // Caps the speed but not the drag: a move of 120 is scaled by 60 / 120 to a speed of 60. The
    // inner max avoids dividing by zero.
    m_speed = way * std::min(1.0f, kFastestFling / std::max(way.length(), 1.0f));
    m_lastMove = Clock::monotonicNanoseconds();
    const bool isPulled = nearestRest(offset()) != offset();
    moveTo(offset() + (isPulled ? way * kPullResistance : way));
}

void ScrollView::onTouchEnded(Touch* touch, TouchEvent*)
{
    touches().remove(touch);
    if (touches().count() > 0)
        return;
    m_dragging = false;
    if (Clock::monotonicNanoseconds() - m_lastMove >= kFlingNanoseconds)
        m_speed = {};
    // Needed without a fling as well, since the content may have been left beyond its limits.
    schedule(kScroll, everyFrame(), [this](float) { scrollOn(); });
}

void ScrollView::onTouchCancelled(Touch* touch, TouchEvent* event)
{
    ScrollView::onTouchEnded(touch, event);
}

// --- On its own --------------------------------------------------------------------------------------------

void ScrollView::scrollOn()
{
    if (touches().count() > 0)
        return;
    const Point rest = nearestRest(offset());
    const Point wayBack = rest - offset();
    // Beyond the limits the spring replaces the fling: 10 points off, the content moves 3, then
    // 2.1, and jumps the rest once less than half a point is left. Without that jump it would
    // creep on.
    if (wayBack != Point{}) {
        m_speed = {};
        return moveTo(wayBack.length() < kSpringEnd ? rest : offset() + wayBack * kSpringShare);
    }
    m_speed = m_speed * kFlingLeft;
    if (m_speed.length() < kSlowestFling)
        return unschedule(kScroll);
    moveTo(nearestRest(offset() + m_speed));
}

void ScrollView::stopScrolling()
{
    m_speed = {};
    // Leaves an offset alone that setOffset() put beyond the limits while nothing was moving.
    if (!isDragging() && !isScheduled(kScroll))
        return;
    unschedule(kScroll);
    moveTo(nearestRest(offset()));
}

void ScrollView::onExit()
{
    stopScrolling();
    Layer::onExit();
}

} // namespace engine
