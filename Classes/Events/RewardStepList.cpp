/*
 * Shows the steps of an event as rows, turned round so that the highest goal is on top.
 */
#include "Events/RewardStepList.h"

#include "Base/STR.h"

#include <algorithm>

namespace {

// Indexed by RewardStep::State, so the order must be that of the enum.
constexpr const char* kLooks[] = {"normal", "current", "complete"};

} // namespace

void RewardStepRow::show(const RewardStep& step)
{
    m_goal->setString(std::to_string(step.goal));
    m_next->setString(STR::get("RANK_NEXT_REWARD"));
    m_rewards.show(step.rewards);
    Player::of(this)->run(kLooks[step.state]);
}

RewardStepList::RewardStepList(Node* frame, ListLayout rows) : ItemList<RewardStepRow>(frame, std::move(rows))
{
    explainRewards(*this);
}

void RewardStepList::show(std::vector<RewardStep> steps)
{
    m_steps = std::move(steps);
    std::ranges::reverse(m_steps);
    // The rows read m_steps by their index, so it is filled and reversed before they are shown.
    ItemList::show(m_steps.size(), [this](RewardStepRow& row, int index) {
        row.show(m_steps[static_cast<std::size_t>(index)]);
    });
}

void RewardStepList::scrollToTarget()
{
    const auto target = std::ranges::find(m_steps, RewardStep::Current, &RewardStep::state);
    // With no current step the search ends past the last: of five steps it yields 5, which is cut
    // to 4, the last row.
    scrollTo(static_cast<int>(std::min<std::ptrdiff_t>(target - m_steps.begin(), count() - 1)));
}
