/*
 * Draws a straight line between two world points as a thin white box, stretched to their distance
 * and turned about the middle of its left edge.
 */
#include "Tsuri/Core/TsuriWire.h"

#include "engine/View.h"

#include <cmath>
#include <numbers>

namespace {
constexpr float kThickness = 1.2f;
}

TsuriWire::TsuriWire() : ColorLayer({255, 255, 255, 230}, {0, kThickness})
{
    setAnchor({0, 0.5f});
    setVisibleFlag(false);
}

void TsuriWire::reset()
{
    setVisible(false);
}

void TsuriWire::setEnds(Point start, Point end)
{
    const Point from = parent()->toLocal(start);
    const Point way = parent()->toLocal(end) - from;
    setPosition(from);
    setSize({way.length(), kThickness});
    // atan2 counts counter-clockwise, hence the minus: a way of (10, 10) gives -45 degrees.
    setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
}
