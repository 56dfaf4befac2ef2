// What stands over what on the stage of every mode, and the tags by which some of its children are found. A
// mode adds its own.
#pragma once

namespace stageZ {
inline constexpr int kMap = -2;
inline constexpr int kHud = 1;
inline constexpr int kScreen = 6;
inline constexpr int kGauge = 7;
inline constexpr int kDialog = 11;
inline constexpr int kEventNotice = 16;
inline constexpr int kOverlay = 99;
} // namespace stageZ

namespace stageTag {
inline constexpr int kQuitQuestion = 0;
inline constexpr int kHoldRing = 1001;
/// All popups and gauges that are built with the HUD and wait hidden.
inline constexpr int kPopup = 10020;
inline constexpr int kGauge = 10021;
} // namespace stageTag
