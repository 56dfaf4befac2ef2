// The achievements of a mode that has a list of its own beside the farm's. Its manager adds the deeds that it
// knows, and tells of what is reached.
#pragma once

#include "Progress/StepList.h"

#include <string_view>

struct AchieveStepInfo : StepGoal
{
    int condition_value = 0; ///< an id, for the types that need one
};

class AchieveStepList : public StepList<AchieveStepInfo>
{
public:
    void setAchieveInfo(const Json::Value& list);
    /// Takes the server's counts. What they have reached is not announced.
    void updateAchieveInfo(const Json::Value& list);

    /// Null for an unknown id.
    AchieveStepInfo* getAchieveInfo(int achieveId) { return find(achieveId); }
    const AchieveStepInfo& getAchieveInfoByIndex(std::size_t index) const { return m_goals[index]; }
    /// Of steps: all, and those that are claimed.
    int getAchieveCount() const;
    int getCompletedCount() const;
    /// Of the first achievement with something to claim; 0 without one.
    int getFirstAchieveIndex() const;

    void onAchieve(std::string_view type, int amount);

protected:
    /// For deeds that are about something, such as a fish.
    void onAchieve(std::string_view type, int amount, int about);
    /// For what is reached rather than added up, such as a level.
    void reach(std::string_view type, int value);
    /// Brings the mark that tells of rewards up to date.
    virtual void showNews() = 0;
};
