// Lists what an event gives at certain counts: one step a row, the highest on top. While a finger rests on a
// reward that stands on the farm or lives there, a balloon shows it.
//
//     m_steps = make<RewardStepList>(m_frame, "event_board_season_reward");
//     m_steps->show({{.goal = 10, .rewards = rewards, .state = RewardStep::Current}});
//     m_steps->scrollToTarget();
#pragma once

#include "Data/Reward.h"
#include "Toolkit/ItemList.h"
#include "engine/Label.h"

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
    const Reward* rewardAt(Point world) const;

private:
    static constexpr int kRewards = 3;

    Named<Label> m_goal{this, "label_score"};
    Named<Label> m_next{this, "label_next"};
    Numbered<Panel, kRewards> m_slots{this, "s9s_bg_{n}"};
    Numbered<Picture, kRewards> m_icons{this, "sprite_item_{n}"};
    Numbered<Label, kRewards> m_counts{this, "label_item_{n}"};
    Numbered<Node, kRewards> m_details{this, "nod_detail_{n}"};
    std::vector<Reward> m_rewards;
};

class RewardStepList : public ItemList<RewardStepRow>
{
public:
    RewardStepList(Node* frame, const std::string& rowFile);
    /// The lowest first.
    void show(std::vector<RewardStep> steps);
    /// The current step comes to the top, or the list to its end when all are complete.
    void scrollToTarget();

private:
    std::vector<RewardStep> m_steps; ///< as they are shown
};
