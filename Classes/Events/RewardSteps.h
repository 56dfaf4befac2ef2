// Rewards that an event gives at certain counts, and how they are claimed.
#pragma once

#include "Data/Reward.h"

#include <string>
#include <string_view>

struct OrderCountReward
{
    Reward reward;
    int goal = 0;
    int level = 0; ///< that the player needs for it
    bool claimed = false;
};

/// Marks the steps up to that goal. None is ever taken back by this.
template <class Steps>
void markClaimedUpTo(Steps& steps, int goal)
{
    for (auto& step : steps)
        step.claimed = step.claimed || step.goal <= goal;
}

template <class Steps>
void markUnclaimed(Steps& steps)
{
    for (auto& step : steps)
        step.claimed = false;
}

/// A file of this name lies in the writable folder from a claim until the server confirms it, so that a claim
/// outlives the process.
struct ClaimMarker
{
    const char* eventType;
    const char* file;
};

inline constexpr ClaimMarker kClaimMarkers[] = {
    {"FRIEND_INVITE", "UserEventRewardCheckInvite"},
    {"ORDER_MASS_COUNT", "UserEventRewardCheckMassOrderEvent"},
    {"ORDER_COUNT", "UserEventRewardCheckOrderEvent"},
    {"RANKING_ORDER_MASS", "UserEventRewardCheckMassOrderRanking"},
    {"ORDER_EVERY_COUNT", "UserEventRewardCheckOrderEveryCount"},
    {"USER_CURRENCY_PUZZLE", "UserEventRewardCheckPuzzle"},
    {"BATTLE_RANKING", "user_event_reward_check_battle_combat_ranking"},
};

/// Null for a type whose claims leave none.
const char* claimMarkerOf(std::string_view eventType);
/// Leaves the marker and asks the server for all that is due in events of that type.
void claimEventReward(const std::string& eventType);
