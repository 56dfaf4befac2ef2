// The rewards in a row of a list: icon, amount, and a mark on what a balloon explains while a finger rests on
// it.
#pragma once

#include "Data/Reward.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/RewardLook.h"
#include "Toolkit/ItemList.h"

#include <string>
#include <vector>

/// A member of the row's class. More rewards than it has slots are not shown.
template <int kSlots>
class RewardSlots
{
public:
    explicit RewardSlots(Node* row)
        : m_slots(row, "s9s_bg_{n}"),
          m_icons(row, "sprite_item_{n}"),
          m_counts(row, "label_item_{n}"),
          m_details(row, "nod_detail_{n}")
    {
    }

    void show(const std::vector<Reward>& rewards)
    {
        m_rewards = rewards;
        for (int slot = 0; slot < kSlots; ++slot) {
            const Reward* reward = slot < std::ssize(m_rewards) ? &m_rewards[slot] : nullptr;
            (reward ? RewardLook::withFace(*reward) : RewardLook()).show(m_icons[slot]);
            m_counts[slot]->setString(reward ? "x" + std::to_string(reward->value) : "");
            m_slots[slot]->setVisible(reward);
            m_details[slot]->setVisible(reward && ItemInfoDeco::canShow(reward->type));
        }
    }

    /// Null where there is none.
    const Reward* at(Point world) const
    {
        for (int slot = 0; slot < kSlots && slot < std::ssize(m_rewards); ++slot)
            if (m_slots[slot]->hit(world))
                return &m_rewards[slot];
        return nullptr;
    }

private:
    Numbered<Panel, kSlots> m_slots;
    Numbered<Picture, kSlots> m_icons;
    Numbered<Label, kSlots> m_counts;
    Numbered<Node, kSlots> m_details;
    std::vector<Reward> m_rewards;
};

/// For a list whose rows answer rewardAt().
template <class Row>
void explainRewards(ItemList<Row>& list)
{
    list.onPress([&list](const Row& row, bool isDown) {
        ItemInfoDeco::explain(isDown ? row.rewardAt(list.lastTouch()) : nullptr, list.lastTouch());
    });
}
