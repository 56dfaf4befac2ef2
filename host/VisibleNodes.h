// What the player can see of the running scene, for scripts and tests that find things as a player does: by
// their name or text, wherever they stand.
#pragma once

#include "engine/Label.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace host {

struct VisibleNode
{
    engine::Node* node;
    int depth;         ///< below the scene
    engine::Rect area; ///< of the screen, in points
    std::string text;  ///< of a label that has not faded away
};

/// From back to front.
std::vector<VisibleNode> visibleNodes();

struct DrawnNode
{
    const engine::Node* node;
    const engine::Label* label; ///< null for pictures, panels and areas of colour
    engine::Transform toWorld;
    engine::Rect area; ///< in the world; of a label that of its text
};

/// What has a look of its own and has not faded away, from back to front.
std::vector<DrawnNode> drawnNodes();
/// That node itself, or one below it.
bool isWithin(const engine::Node& node, const engine::Node* root);

/// The topmost one of that name, or else with that text. Line breaks in texts count as blanks. For
/// "object:CODE" see FarmView.h.
std::optional<VisibleNode> findVisible(std::string_view nameOrText);

/// Plays on while it comes in, but for no more than these seconds.
void waitUntilStill(std::string_view nameOrText, double seconds);

/// Whether a list above it hides that part of it.
bool isClippedAt(const engine::Node& node, engine::Point at);

/// Of a label, or of the first visible one below the node.
std::string textIn(const engine::Node& node);

/// One line for each visible node: class, name, place and text.
std::string describeScreen();

} // namespace host
