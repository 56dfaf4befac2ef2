// The sequences of one part of a UI file, as all its players share them.
#pragma once

#include "engine/Node.h"
#include "engine/Player.h"
#include "engine/UIFileValues.h"

#include <array>
#include <memory>
#include <variant>

namespace engine {

enum class Animated : std::uint8_t
{
    Position,
    Scale,
    Rotation,
    Opacity,
    Color,
    Size,
    Visible,
    File
};

/// From the laid-out place, scale or angle.
struct Change
{
    Point by;
};

/// As many numbers as a property has.
using Numbers = std::array<float, 4>;

inline Numbers numbersOf(Color color)
{
    return {float(color.r), float(color.g), float(color.b), float(color.a)};
}

struct SequenceKey
{
    float time = 0;
    std::variant<Numbers, ui::Place, ui::Extent, Change, bool, std::string> value;
    ui::Curve curve;
};

/// A property that some sequence animates.
struct Track
{
    int node; ///< number in the part's list of names, or kRoot
    Animated property;

    bool operator==(const Track&) const = default;
};
inline constexpr int kRoot = -1;

struct Channel
{
    int track;
    std::vector<SequenceKey> keys; ///< by time, at least one
};

struct SequenceSound
{
    float time;
    std::string file;
    float pitch, pan, gain;
};

struct SequenceCall
{
    float time;
    int selector; ///< number in SequenceData::selectors
};

struct Sequence
{
    std::string name;
    float length = 0;
    std::string next;
    std::vector<Channel> channels;
    std::vector<SequenceSound> sounds; ///< by time
    std::vector<SequenceCall> calls;   ///< by time
    std::vector<int> resting;          ///< tracks that others animate and this one does not
};

struct SequenceData
{
    std::vector<Sequence> sequences; ///< by name
    std::vector<SequenceInfo> infos; ///< of the same
    std::vector<Track> tracks;
    std::vector<std::string> selectors;
    std::vector<std::string> pictures;
    std::string autoPlay;

    const Sequence* find(std::string_view name) const;
};

/// What the reader hands to a player.
struct PlayerPart
{
    std::shared_ptr<const SequenceData> data;
    Node* root = nullptr;
    std::vector<Node*> named;           ///< null where a node could not be read
    std::vector<PressHandler> handlers; ///< of the selectors
};

} // namespace engine
