// The effects of the raid: UI files that play one sequence.
#pragma once

#include "Engine.h"

#include <string>

/// Null, and a line in the log, for a file that cannot be read. Nothing plays yet.
Ref<Node> getAnimationLayerFromUIFile(const std::string& file);
/// The effect leaves the scene by itself at the end.
void playOnce(Node* effect, const std::string& sequence);
/// Reads it, adds it to the holder and plays it once. Null without a holder or a file.
Node* playEffect(Node* holder, const std::string& file, const std::string& sequence, Point at = {});
