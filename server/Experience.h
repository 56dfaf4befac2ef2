// The kinds of experience, as ids of the type "ETC".
#pragma once

namespace server {

inline constexpr int kFarmExperience = 1;
inline constexpr int kFishingExperience = 3;

} // namespace server
