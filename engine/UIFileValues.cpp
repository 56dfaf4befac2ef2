/*
 * Turns the JSON values of UI files into numbers, places, sizes, colours and curves, with an empty
 * optional for what cannot be read. Text is parsed by taking pieces off the front of a
 * string_view, and characters left over at the end refuse the value. A place stays relative when
 * it is read: Place::resolve() settles it once the size of the parent and the Box of the node are
 * known, so the same Place can be resolved again for another size.
 */
#include "engine/UIFileValues.h"

#include <charconv>
#include <cmath>

namespace engine::ui {
namespace {

// The share says where on the parent the edge lies, and Of says which part of the node is put
// there.
struct EdgeWord
{
    std::string_view word;
    bool isHorizontal, isVertical;
    Length::Of of;
    float share;
    float direction; // in which points lead away from the edge
};
constexpr EdgeWord kEdgeWords[] = {
    {"left", true, false, Length::Of::NearEdge, 0, 1},   {"right", true, false, Length::Of::FarEdge, 1, -1},
    {"bottom", false, true, Length::Of::NearEdge, 0, 1}, {"top", false, true, Length::Of::FarEdge, 1, -1},
    {"center", true, true, Length::Of::Middle, 0.5f, 1},
};

struct CurveName
{
    std::string_view name;
    Ease ease;
};
constexpr CurveName kCurveNames[] = {
    {"in", Ease::In},
    {"out", Ease::Out},
    {"in-out", Ease::InOut},
    {"back-in", Ease::BackIn},
    {"back-out", Ease::BackOut},
    {"back-in-out", Ease::BackInOut},
    {"bounce-in", Ease::BounceIn},
    {"bounce-out", Ease::BounceOut},
    {"bounce-in-out", Ease::BounceInOut},
    {"elastic-in", Ease::ElasticIn},
    {"elastic-out", Ease::ElasticOut},
    {"elastic-in-out", Ease::ElasticInOut},
};

void skipBlanks(std::string_view& text)
{
    // With nothing but blanks the search gives npos, which min() cuts down to the size, so the
    // text becomes empty.
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
}

/// Takes a number with an optional sign off the beginning.
std::optional<float> takeNumber(std::string_view& text)
{
    skipBlanks(text);
    std::string_view digits = text;
    // from_chars() takes a minus but refuses a plus, so the plus is skipped on a copy of the view.
    if (digits.starts_with('+'))
        digits.remove_prefix(1);
    float number = 0;
    const auto [end, fault] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    if (fault != std::errc())
        return {};
    // Measured from the start of text, not of digits, so that a skipped plus is removed too.
    text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    return number;
}

/// "50%", "100%-20", "12"
std::optional<Length> readShare(std::string_view text)
{
    std::optional<float> number = takeNumber(text);
    if (!number)
        return {};
    Length length;
    if (text.starts_with('%')) {
        text.remove_prefix(1);
        length.share = *number / 100;
        // The points after the percent sign may be absent: "50%" gives share 0.5 and points 0,
        // "100%-20" gives share 1 and points -20.
        number = text.empty() ? 0 : takeNumber(text);
        if (!number)
            return {};
    }
    length.points = *number;
    return text.empty() ? std::optional(length) : std::nullopt;
}

/// "left 12", "center-4", "top"
std::optional<Length> readEdge(std::string_view text, bool isHorizontal)
{
    for (const EdgeWord& edge : kEdgeWords) {
        // A word for the other axis is passed over, so "top" as an x ends in an empty result,
        // while "center" serves both axes.
        if (!text.starts_with(edge.word) || !(isHorizontal ? edge.isHorizontal : edge.isVertical))
            continue;
        text.remove_prefix(edge.word.size());
        const std::optional<float> gap = text.empty() ? 0 : takeNumber(text);
        if (!gap || !text.empty())
            return {};
        // "right 12" becomes share 1, points -12 and FarEdge: in a parent 320 wide the right edge
        // of the node stands at 308.
        return Length{edge.share, *gap * edge.direction, edge.of};
    }
    return {};
}

std::optional<Length> readLength(const Json::Value& value)
{
    if (value.isNumeric())
        return Length{0, value.asFloat()};
    return value.isString() ? readShare(value.asString()) : std::nullopt;
}

std::optional<Length> readCoordinate(const Json::Value& value, bool isHorizontal)
{
    // A number or share is tried first. It fails on an edge word, which does not begin with a
    // number, and only then is the text read as an edge.
    if (const std::optional<Length> length = readLength(value))
        return length;
    return value.isString() ? readEdge(value.asString(), isHorizontal) : std::nullopt;
}

// An array of another length is no pair. The readers then take it as a single value and refuse it,
// for it is neither a number nor a string.
bool isPair(const Json::Value& value)
{
    return value.isArray() && value.size() == 2;
}

// Gives the coordinate of the anchor, since that is what a node is positioned by. For "right 12"
// in a parent 320 wide, with an extent of 100 and an anchor of 0.5, the place is 308 and the
// result 308 - 0.5 * 100 = 258.
float resolved(const Length& length, float parent, float extent, float anchor)
{
    const float place = length.in(parent);
    switch (length.of) {
    case Length::Of::Anchor:
        return place;
    case Length::Of::NearEdge:
        return place + anchor * extent;
    case Length::Of::Middle:
        return place + (anchor - 0.5f) * extent;
    case Length::Of::FarEdge:
        return place - (1 - anchor) * extent;
    }
    return place;
}

std::optional<std::uint8_t> hexByte(std::string_view digits)
{
    std::uint8_t byte = 0;
    const auto [end, fault] = std::from_chars(digits.data(), digits.data() + digits.size(), byte, 16);
    // The end is compared as well, because from_chars() stops without a fault at the first
    // character that is no digit: "4x" would otherwise pass as 4.
    return fault == std::errc() && end == digits.data() + digits.size() ? std::optional(byte) : std::nullopt;
}

} // namespace

// A negative scale mirrors the node, so the size takes the absolute value and the anchor is
// counted from the other side: 0.25 becomes 0.75.
Box::Box(const Node& node)
    : size{node.size().width * std::abs(node.scaleX()), node.size().height * std::abs(node.scaleY())},
      anchor{node.scaleX() < 0 ? 1 - node.anchor().x : node.anchor().x,
             node.scaleY() < 0 ? 1 - node.anchor().y : node.anchor().y}
{
}

Point Place::resolve(Size parent, const Box& box) const
{
    return {resolved(x, parent.width, box.size.width, box.anchor.x),
            resolved(y, parent.height, box.size.height, box.anchor.y)};
}

std::optional<float> readNumber(const Json::Value& value)
{
    return value.isNumeric() ? std::optional(value.asFloat()) : std::nullopt;
}

std::optional<int> readInteger(const Json::Value& value)
{
    // A number with a fraction or outside the range of int is refused, not rounded.
    return value.isInt() ? std::optional(value.asInt()) : std::nullopt;
}

std::optional<bool> readFlag(const Json::Value& value)
{
    return value.isBool() ? std::optional(value.asBool()) : std::nullopt;
}

std::optional<std::string> readText(const Json::Value& value)
{
    return value.isString() ? std::optional(value.asString()) : std::nullopt;
}

std::optional<Point> readPair(const Json::Value& value)
{
    const bool hasBoth = isPair(value);
    const Json::Value& x = hasBoth ? value[0] : value;
    const Json::Value& y = hasBoth ? value[1] : value;
    return x.isNumeric() && y.isNumeric() ? std::optional(Point{x.asFloat(), y.asFloat()}) : std::nullopt;
}

std::optional<Place> readPlace(const Json::Value& value)
{
    const bool hasBoth = isPair(value);
    // A single value has to suit both axes: "center" or "50%" does, "left" alone does not, because
    // it is refused as a y.
    const std::optional<Length> x = readCoordinate(hasBoth ? value[0] : value, true);
    const std::optional<Length> y = readCoordinate(hasBoth ? value[1] : value, false);
    return x && y ? std::optional(Place{*x, *y}) : std::nullopt;
}

std::optional<Extent> readExtent(const Json::Value& value)
{
    const bool hasBoth = isPair(value);
    // Sizes go through readLength(), which knows no edge words.
    const std::optional<Length> width = readLength(hasBoth ? value[0] : value);
    const std::optional<Length> height = readLength(hasBoth ? value[1] : value);
    return width && height ? std::optional(Extent{*width, *height}) : std::nullopt;
}

std::optional<Color> readColor(const Json::Value& value, const Palette& palette)
{
    if (!value.isString())
        return {};
    const std::string text = value.asString();
    // The palette is asked first, so a name in it wins even if it looks like a hex colour.
    const auto named = palette.find(text);
    if (named != palette.end())
        return named->second;
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9))
        return {};
    // Alpha keeps 255 when only six digits are given.
    std::uint8_t bytes[4] = {0, 0, 0, 255};
    // Seven characters give three rounds and nine give four, so the index stays inside bytes.
    // "#ffd447" is read as 255, 212, 71 with alpha 255.
    for (std::size_t i = 0; 2 * i + 1 < text.size(); ++i) {
        const std::optional<std::uint8_t> byte = hexByte(std::string_view(text).substr(2 * i + 1, 2));
        if (!byte)
            return {};
        bytes[i] = *byte;
    }
    return Color{bytes[0], bytes[1], bytes[2], bytes[3]};
}

std::optional<Curve> readCurve(std::string_view text)
{
    if (text == "hold")
        return Curve{Curve::Way::Jump};
    // The name reaches to the first blank and is compared whole, so "in" does not match "in-out".
    // Without a blank, find() gives npos and substr() takes the entire text.
    const std::string_view name = text.substr(0, text.find(' '));
    for (const CurveName& known : kCurveNames) {
        if (known.name != name)
            continue;
        text.remove_prefix(name.size());
        // "out 3" has the rate 3; "out" alone gets 2, the same as the default in Curve.
        const std::optional<float> rate = text.empty() ? 2 : takeNumber(text);
        return rate && text.empty() ? std::optional(Curve{Curve::Way::Eased, known.ease, *rate})
                                    : std::nullopt;
    }
    return {};
}

} // namespace engine::ui
