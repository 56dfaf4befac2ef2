#include "Events/RewardStepList.h"

#include "Base/STR.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/RewardLook.h"
#include "engine/Picture.h"

#include <algorithm>

namespace {

constexpr const char* kLooks[] = {"normal", "current", "complete"};

} // namespace

void RewardStepRow::show(const RewardStep& step)
{
    m_rewards = step.rewards;
    m_goal->setString(std::to_string(step.goal));
    m_next->setString(STR::get("RANK_NEXT_REWARD"));
    for (int slot = 0; slot < kRewards; ++slot) {
        const Reward* reward = slot < std::ssize(m_rewards) ? &m_rewards[slot] : nullptr;
        (reward ? RewardLook::withFace(*reward) : RewardLook()).show(m_icons[slot]);
        m_counts[slot]->setString(reward ? "x" + std::to_string(reward->value) : "");
        m_slots[slot]->setVisible(reward);
        m_details[slot]->setVisible(reward && ItemInfoDeco::canShow(reward->type));
    }
    Player::of(this)->run(kLooks[step.state]);
}

const Reward* RewardStepRow::rewardAt(Point world) const
{
    for (int slot = 0; slot < kRewards && slot < std::ssize(m_rewards); ++slot)
        if (m_slots[slot]->hit(world))
            return &m_rewards[slot];
    return nullptr;
}

RewardStepList::RewardStepList(Node* frame, const std::string& rowFile)
    : ItemList<RewardStepRow>(frame, ListLayout{.item = rowFile})
{
    onPress([this](const RewardStepRow& row, bool isDown) {
        if (const Reward* reward = isDown ? row.rewardAt(lastTouch()) : nullptr)
            ItemInfoDeco::showAbove(parent(), lastTouch(), reward->type, static_cast<int>(reward->id));
        else
            ItemInfo::hide(parent());
    });
}

void RewardStepList::show(std::vector<RewardStep> steps)
{
    m_steps = std::move(steps);
    std::ranges::reverse(m_steps);
    ItemList::show(m_steps.size(), [this](RewardStepRow& row, int index) {
        row.show(m_steps[static_cast<std::size_t>(index)]);
    });
}

void RewardStepList::scrollToTarget()
{
    const auto target = std::ranges::find(m_steps, RewardStep::Current, &RewardStep::state);
    scrollTo(static_cast<int>(std::min<std::ptrdiff_t>(target - m_steps.begin(), count() - 1)));
}
