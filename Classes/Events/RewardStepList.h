// Lists what an event gives at certain counts: one step a row, the highest on top. While a finger rests on a
// reward that stands on the farm or lives there, a balloon shows it.
//
//     m_steps = make<RewardStepList>(m_frame, ListLayout{.item = "event_board_season_reward"});
//     m_steps->show({{.goal = 10, .rewards = rewards, .state = RewardStep::Current}});
//     m_steps->scrollToTarget();
#pragma once

#include "Events/RewardSlots.h"

#include <string>
#include <vector>

struct RewardStep
{
    enum State
    {
        Ahead,
        Current, ///< the next that the player can reach
        Complete
    };
    int goal = 0;
    std::vector<Reward> rewards = {}; ///< the first three are shown
    State state = Ahead;
};

class RewardStepRow : public Layer
{
public:
    void show(const RewardStep& step);
    /// Null where there is none.
    const Reward* rewardAt(Point world) const { return m_rewards.at(world); }

private:
    Named<Label> m_goal{this, "label_score"};
    Named<Label> m_next{this, "label_next"};
    RewardSlots<3> m_rewards{this};
};

class RewardStepList : public ItemList<RewardStepRow>
{
public:
    RewardStepList(Node* frame, ListLayout rows);
    /// The lowest first.
    void show(std::vector<RewardStep> steps);
    /// The current step comes to the top, or the list to its end when all are complete.
    void scrollToTarget();

private:
    std::vector<RewardStep> m_steps; ///< as they are shown
};
