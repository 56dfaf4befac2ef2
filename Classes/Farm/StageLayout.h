// What else stands over what on the farm's stage, and the tags of more of its children.
#pragma once

#include "Modes/StageLayout.h"

namespace stageZ {
inline constexpr int kShop = 2; ///< under the money, which stays in use
inline constexpr int kResidentEdit = 3;
inline constexpr int kMoney = 4;
inline constexpr int kSocialList = 5;
inline constexpr int kFlyingItem = 8;
inline constexpr int kFlyingReward = 9;
inline constexpr int kProductPopup = 10;
inline constexpr int kInventory = 13;
inline constexpr int kCutscene = 14;
inline constexpr int kLevelUp = 15;
} // namespace stageZ

namespace stageTag {
inline constexpr int kMysteryBoxShow = 1;
inline constexpr int kMysteryObjectShow = 2;
inline constexpr int kMysteryPayObjectShow = 3;
inline constexpr int kMassOrderBonusShow = 4;
inline constexpr int kLogo = 5;
inline constexpr int kGachaShop = 10001;
inline constexpr int kMap = 10005;
inline constexpr int kLevel = 10006;
inline constexpr int kMoney = 10007;
inline constexpr int kInvite = 10009;
inline constexpr int kInviteCheck = 10010;
} // namespace stageTag
