// How the screens of all orders show what an event adds to a reward.
#pragma once

#include "Engine.h"
#include "engine/Geometry.h"

#include <string>
#include <string_view>

namespace rewardStyle {

/// Pink with an outline, or plain.
void apply(Label* label, bool isBoosted);
/// In an event's colour with the outline; plain for null.
void apply(Label* label, const Color* eventColor);
/// Black stands for the usual pink.
const Color* unlessBlack(const Color* eventColor);

/// Up to six digits, without trailing zeros: "37.5", "40".
std::string floatText(float value);

/// Fills and shows the holder while the item earns a bonus in that kind of order ("ORDER" …), else hides it.
void showProductGlow(Node* holder, std::string_view orderKind, int itemId);

} // namespace rewardStyle
