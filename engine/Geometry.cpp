/*
 * Does the arithmetic of rectangles, colours and affine transforms. Each operation returns a new
 * value and leaves its operands as they are. Rectangles are computed from their outer edges and
 * then turned back into an origin and a size.
 */
#include "engine/Geometry.h"

#include <algorithm>
#include <cmath>

namespace engine {

float Point::length() const
{
    return std::hypot(x, y);
}

Rect Rect::unitedWith(const Rect& other) const
{
    const float left = std::min(minX(), other.minX());
    const float bottom = std::min(minY(), other.minY());
    return {left, bottom, std::max(maxX(), other.maxX()) - left, std::max(maxY(), other.maxY()) - bottom};
}

Rect Rect::intersectedWith(const Rect& other) const
{
    const float left = std::max(minX(), other.minX());
    const float bottom = std::max(minY(), other.minY());
    // Rectangles that lie apart get a size of 0, never a negative one: 0 to 10 and 20 to 30 give a
    // left edge of 20 and a width of max(0, 10 - 20) = 0.
    return {left, bottom, std::max(0.0f, std::min(maxX(), other.maxX()) - left),
            std::max(0.0f, std::min(maxY(), other.maxY()) - bottom)};
}

Color Color::tinted(Color tint) const
{
    const auto mix = [](int a, int b) { return static_cast<std::uint8_t>(a * b / 255); };
    return {mix(r, tint.r), mix(g, tint.g), mix(b, tint.b), a};
}

Color Color::faded(float opacity) const
{
    if (opacity == 1)
        return *this;
    // Half of 255 is 127.5 and rounds to 128. The opacity must lie within 0 to 1, or the product
    // may not fit the byte.
    return {r, g, b, static_cast<std::uint8_t>(std::lround(static_cast<float>(a) * opacity))};
}

Transform Transform::inverted() const
{
    const float determinant = a * d - b * c;
    if (determinant == 0)
        return {0, 0, 0, 0, 0, 0};
    const float f = 1 / determinant;
    return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
}

Rect Transform::apply(const Rect& rect) const
{
    // All four corners are mapped, because after a turn any of them may be the outermost.
    const Point corners[] = {apply(rect.origin), apply(Point{rect.maxX(), rect.minY()}),
                             apply(Point{rect.minX(), rect.maxY()}), apply(Point{rect.maxX(), rect.maxY()})};
    float left = corners[0].x, right = left, bottom = corners[0].y, top = bottom;
    for (const Point& p : corners) {
        left = std::min(left, p.x);
        right = std::max(right, p.x);
        bottom = std::min(bottom, p.y);
        top = std::max(top, p.y);
    }
    return {left, bottom, right - left, top - bottom};
}

} // namespace engine
