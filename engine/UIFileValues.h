// The values that UI files are made of: places relative to a parent, colours with names, curves.
#pragma once

#include "engine/Action.h"
#include "engine/Node.h"

#include <json/value.h>

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace engine::ui {

/// One side of a place or size: a share of the parent and some points.
struct Length
{
    /// What of the node stands there. Edges count from the lower left.
    enum class Of : std::uint8_t
    {
        Anchor,
        NearEdge,
        Middle,
        FarEdge
    };

    float share = 0;
    float points = 0;
    Of of = Of::Anchor;

    float in(float parent) const { return share * parent + points; }
};

/// What of a node decides where its edges are.
struct Box
{
    explicit Box(const Node& node);

    Size size;    ///< scaled
    Point anchor; ///< from its lower left, also when it is mirrored
};

struct Place
{
    Length x, y;

    /// The position of a node with this box.
    Point resolve(Size parent, const Box& box) const;
};

struct Extent
{
    Length width, height;

    Size resolve(Size parent) const { return {width.in(parent.width), height.in(parent.height)}; }
};

/// How a key is reached.
struct Curve
{
    enum class Way : std::uint8_t
    {
        Evenly,
        Eased,
        Jump
    };

    Way way = Way::Evenly;
    Ease ease = Ease::In;
    float rate = 2;

    float at(float t) const { return way == Way::Eased ? eased(ease, t, rate) : way == Way::Jump ? 0 : t; }
};

using Palette = std::map<std::string, Color, std::less<>>;

// Each is empty for a value that it cannot take.
std::optional<float> readNumber(const Json::Value& value);
std::optional<int> readInteger(const Json::Value& value);
std::optional<bool> readFlag(const Json::Value& value);
std::optional<std::string> readText(const Json::Value& value);
/// [x, y], or one number for both.
std::optional<Point> readPair(const Json::Value& value);
std::optional<Place> readPlace(const Json::Value& value);
std::optional<Extent> readExtent(const Json::Value& value);
std::optional<Color> readColor(const Json::Value& value, const Palette& palette);
std::optional<Curve> readCurve(std::string_view text);

} // namespace engine::ui
