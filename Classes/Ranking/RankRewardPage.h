// What the places of a ranking earn: one row for each range of places.
#pragma once

#include "Events/RankingInfo.h"
#include "Events/RewardSlots.h"

class RankRewardPageItem : public Layer
{
public:
    void setItemInfo(const RankingReward& tier);
    /// Null where there is none.
    const Reward* rewardAt(Point world) const { return m_rewards.at(world); }

private:
    Named<Label> m_rank{this, "label_rank"};
    RewardSlots<5> m_rewards{this};
};

class RankRewardPage : public Layer
{
public:
    void reload(bool fromTop);

    int eventId = 0;

private:
    void onUILoaded() override;

    Named<Layer> m_frame{this, "table_rank_reward"};
    Ref<ItemList<RankRewardPageItem>> m_list;
};
