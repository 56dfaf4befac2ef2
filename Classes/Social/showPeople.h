// How the social screens show another player.
#pragma once

#include "Engine.h"

#include <cstdint>
#include <string>

/// The picture at his address, or without one that which goes with his id.
void showPortrait(Picture* picture, std::int64_t userId, const std::string& imgUrl);
/// A farm's name for the middle of a sentence: one line, cut like those of the lists.
std::string shortFarmName(const std::string& name);
