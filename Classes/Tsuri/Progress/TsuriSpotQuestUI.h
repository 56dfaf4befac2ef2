// The quests of a spot, and how many of them are claimed. What they bring comes by mail.
#pragma once

#include "Progress/AchieveScreens.h"
#include "Toolkit/ItemList.h"

struct TsuriSpotQuestInfo;

std::string iconOfQuest(int questId);

class TsuriSpotQuestCell : public Layer
{
public:
    void setInfo(const TsuriSpotQuestInfo& quest);

private:
    void onUILoaded() override;
    /// Goods show their name, and stand alone. Money and the like stand side by side.
    void showRewards(const TsuriSpotQuestInfo& quest);
    void onRewardBtn();

    Named<Picture> m_icon{this, "quest_icon"};
    Named<Label> m_title{this, "title"};
    Named<Label> m_description{this, "description"};
    Named<Label> m_accrue{this, "accrue"};
    Named<Panel> m_gauge{this, "gauge"};
    Numbered<Picture, 2> m_rewardIcons{this, "reward{n}_icon"};
    Numbered<Label, 2> m_rewards{this, "reward{n}"};
    Named<Picture> m_itemIcon{this, "reward_item_icon"};
    Named<Label> m_itemName{this, "reward_item_name"};
    Named<Label> m_itemCount{this, "reward_item"};
    int m_questId = 0;
};

class TsuriSpotQuestUI : public AchieveListScreen
{
public:
    static Ref<TsuriSpotQuestUI> createFromUIFile(int spotId);

    void refresh() override;
    bool close() override;

private:
    void showSpot(int spotId);

    Ref<ItemList<TsuriSpotQuestCell>> m_rows;
    int m_spotId = 0;
};
