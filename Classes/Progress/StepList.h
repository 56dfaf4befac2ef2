// What achievements and quests have in common, in every mode: goals that count one kind of deed each, and pay
// step by step. The game counts for itself; the server keeps the books, and its figures replace those of the
// game whenever they come. A reward is claimed there.
//
// New master data replace the goals: whoever may outlive them keeps an id, not a pointer.
#pragma once

#include "Data/Reward.h"

#include <algorithm>
#include <limits>
#include <string>
#include <utility>
#include <vector>

struct StepReward : Reward
{
    int step = 0; ///< from 1
};

struct StepGoal
{
    bool isCompleted() const { return reward_step >= std::ssize(steps); }
    bool isClaimable() const { return !isCompleted() && value >= steps[reward_step]; }
    /// Of the step that the player works on; in the end, of the last.
    int getTarget() const
    {
        return steps.empty() ? 0 : steps[std::min<std::size_t>(reward_step, steps.size() - 1)];
    }
    /// More steps than there are count as all of them.
    void setProgress(int count, int claimedSteps)
    {
        value = count;
        reward_step = std::clamp(claimedSteps, 0, static_cast<int>(steps.size()));
    }

    int id = 0;
    std::string type; ///< what is counted, such as "FISHING_COUNT"
    int order_seq = 0;
    std::vector<int> steps; ///< how many deeds each needs in all
    std::vector<StepReward> rewards;
    int value = 0;       ///< goes on beyond the last step
    int reward_step = 0; ///< the steps that are claimed
};

template <class Goal>
class StepList
{
public:
    virtual ~StepList() = default;

    void clear() { m_goals.clear(); }
    /// In the order in which they are shown.
    const std::vector<Goal>& goals() const { return m_goals; }
    bool existRewardable() const { return std::ranges::any_of(m_goals, &Goal::isClaimable); }

    /// A step that was announced may be none again: the server has refused the deed.
    bool hasReached(int id, int step) const
    {
        const auto goal = std::ranges::find(m_goals, id, &Goal::id);
        return goal != m_goals.end() && step <= std::ssize(goal->steps) &&
               goal->value >= goal->steps[step - 1];
    }

    /// Announces the step that the count has just reached. One that it has jumped over is only found in the
    /// list.
    void checkRewardable(const Goal& goal)
    {
        for (int step = goal.reward_step + 1; step <= std::ssize(goal.steps); ++step)
            if (goal.value == goal.steps[step - 1])
                announce(goal, step);
    }

protected:
    /// The player has reached a step.
    virtual void announce(const Goal& goal, int step) = 0;
    /// Whether a step is also announced when the count jumps over it.
    virtual bool announcesEachStep() const { return false; }

    void setGoals(std::vector<Goal> goals)
    {
        std::ranges::stable_sort(goals, {}, &Goal::order_seq);
        m_goals = std::move(goals);
    }
    /// Null for an unknown id.
    Goal* find(int id)
    {
        const auto found = std::ranges::find(m_goals, id, &Goal::id);
        return found == m_goals.end() ? nullptr : &*found;
    }

    /// Adds to each goal that fits.
    template <class Fits>
    void countWhere(Fits fits, int amount)
    {
        constexpr std::int64_t kMost = std::numeric_limits<int>::max();
        for (Goal& goal : m_goals)
            if (fits(goal))
                setValue(goal, static_cast<int>(std::min(std::int64_t{goal.value} + amount, kMost)));
    }
    void setValue(Goal& goal, int value)
    {
        const int before = std::exchange(goal.value, value);
        if (!announcesEachStep())
            return checkRewardable(goal);
        for (int step = goal.reward_step + 1; step <= std::ssize(goal.steps); ++step)
            if (before < goal.steps[step - 1] && goal.steps[step - 1] <= value)
                announce(goal, step);
    }

    std::vector<Goal> m_goals;
};
