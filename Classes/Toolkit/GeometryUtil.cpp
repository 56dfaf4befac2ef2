/*
 * Static helpers that turn nodes, build a curved move, measure finger movement and compare
 * rectangles, without keeping anything between calls.
 */
#include "Toolkit/GeometryUtil.h"

#include "engine/Device.h"
#include "engine/Node.h"
#include "engine/View.h"

#include <cmath>
#include <numbers>

void RotateUtil::rotateAroundPoint(Node* node, Point pivot, float degrees)
{
    // The formula turns anticlockwise where y points up, hence the minus: at 90 degrees an arm of
    // (10, 0) becomes (0, -10).
    const float angle = -degrees * std::numbers::pi_v<float> / 180;
    const Point arm = node->position() - pivot;
    node->setPosition(pivot + Point{std::cos(angle) * arm.x - std::sin(angle) * arm.y,
                                    std::sin(angle) * arm.x + std::cos(angle) * arm.y});
    node->setRotation(degrees);
}

Action BezierUtil::accelBezierTo(Node* node, float seconds, Point target, float rate)
{
    const float x = node->position().x;
    const float way = target.x - x;
    // Going from x 0 to 100, the control points lie at 60 and 80, both at the target's height, so
    // the path ends level.
    return ease(Ease::In, rate,
                curveTo(seconds, {x + 0.6f * way, target.y}, {x + 0.8f * way, target.y}, target));
}

float MeasureUtil::convertDistanceFromPointToInch(float points)
{
    const Point scale = View::pixelsPerPoint();
    // With scales of 2 and 3 at 250 dpi, 100 points are 250 pixels, or 1 inch.
    return points * (scale.x + scale.y) / 2 / static_cast<float>(Device::dpi());
}

bool MeasureUtil::isDrag(Point start, Point now)
{
    constexpr float kInchesPerDpi = 0.04375f / 160;
    return convertDistanceFromPointToInch(start.distanceTo(now)) >=
           static_cast<float>(Device::dpi()) * kInchesPerDpi;
}

void RectUtil::unionRect(Rect& a, const Rect& b)
{
    a = a.unitedWith(b);
}

bool RectUtil::containsRect(const Rect& outer, const Rect& inner)
{
    return outer.minX() <= inner.minX() && outer.maxX() >= inner.maxX() && outer.minY() <= inner.minY() &&
           outer.maxY() >= inner.maxY();
}
