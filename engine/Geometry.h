// Points, sizes, rectangles, colours and the transform of a node. All lengths are design points, y upwards.
#pragma once

#include <cstdint>

namespace engine {

struct Point
{
    float x = 0;
    float y = 0;

    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend Point operator*(Point a, float f) { return {a.x * f, a.y * f}; }
    friend Point operator/(Point a, float f) { return {a.x / f, a.y / f}; }
    Point& operator+=(Point b) { return *this = *this + b; }
    Point& operator-=(Point b) { return *this = *this - b; }
    bool operator==(const Point&) const = default;

    float length() const;
    float distanceTo(Point other) const { return (other - *this).length(); }
};

struct Size
{
    float width = 0;
    float height = 0;

    bool operator==(const Size&) const = default;
    bool isEmpty() const { return width <= 0 || height <= 0; }
};

struct Rect
{
    Point origin;
    Size size;

    Rect() = default;
    Rect(Point origin, Size size) : origin(origin), size(size) {}
    Rect(float x, float y, float width, float height) : origin{x, y}, size{width, height} {}

    float minX() const { return origin.x; }
    float minY() const { return origin.y; }
    float maxX() const { return origin.x + size.width; }
    float maxY() const { return origin.y + size.height; }
    Point center() const { return {origin.x + size.width / 2, origin.y + size.height / 2}; }
    /// Edges included.
    bool contains(Point p) const { return p.x >= minX() && p.x <= maxX() && p.y >= minY() && p.y <= maxY(); }
    bool intersects(const Rect& r) const
    {
        return minX() <= r.maxX() && r.minX() <= maxX() && minY() <= r.maxY() && r.minY() <= maxY();
    }
    Rect unitedWith(const Rect& other) const;
    Rect intersectedWith(const Rect& other) const;
    bool operator==(const Rect&) const = default;
};

struct Color
{
    std::uint8_t r = 255;
    std::uint8_t g = 255;
    std::uint8_t b = 255;
    std::uint8_t a = 255;

    /// Multiplied by the other colour; the alpha stays.
    Color tinted(Color tint) const;
    Color faded(float opacity) const;
    bool operator==(const Color&) const = default;
};

/// Maps (x, y) to (a·x + c·y + tx, b·x + d·y + ty).
struct Transform
{
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// First this transform, then the outer one.
    Transform within(const Transform& outer) const
    {
        return {outer.a * a + outer.c * b,
                outer.b * a + outer.d * b,
                outer.a * c + outer.c * d,
                outer.b * c + outer.d * d,
                outer.a * tx + outer.c * ty + outer.tx,
                outer.b * tx + outer.d * ty + outer.ty};
    }
    /// A transform without area (a scale of 0) inverts to one that maps everything to (0, 0).
    Transform inverted() const;
    /// The smallest upright rectangle around the mapped one.
    Rect apply(const Rect& rect) const;
};

} // namespace engine
