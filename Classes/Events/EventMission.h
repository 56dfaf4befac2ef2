// A deed that an event counts and rewards, with how far the player has come. The limited shop and the welcome
// missions have lists of them.
#pragma once

#include "Data/Reward.h"

#include <string>
#include <vector>

struct EventMission
{
    /// From one element of "mission_list".
    void setInfo(const Json::Value& entry);
    /// From the player's state of the event. One that the state does not name stays as it is.
    void setData(const Json::Value& state);
    /// Until the server tells what he has done.
    void userDataReset();
    bool isRewardWaiting() const { return progress >= missionCount && !allClaimed; }

    /// Whether it counts such a deed, which is about that. One that is about nothing suits any mission.
    bool counts(std::string_view deed, const std::string& about = {}) const;
    /// True when this reaches the goal: the player is to be told, once for each reward.
    bool add(int amount);
    /// One reward. The last one ends the mission; before that, what is too much goes towards the next.
    void claim();

    int missionId = 0;
    std::string missionGrade;
    std::string missionName; ///< key of its text
    std::string missionNameCondition;
    std::string missionType;                   ///< the deed, such as "ORDER_DELIVER_COUNT"
    std::vector<std::string> missionCondition; ///< what the deed must be about: any one of these
    int missionCount = 0;                      ///< the goal
    int maxRepeat = 0;                         ///< rewards at most; 0 for no end
    int missionRewardCount = 0;
    int missionStep = 0;
    int orderSeq = 0;
    Reward reward;

    int progress = 0;
    int claimedCount = 0;
    bool allClaimed = false;
    bool goalReached = false; ///< and the player has been told so
};
