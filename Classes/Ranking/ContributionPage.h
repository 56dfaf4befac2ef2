// The goal of all players: how far they have come, what everybody gets when it is reached, and what this
// player hands in next.
#pragma once

#include "Ranking/ContributionNumberFx.h"
#include "Toolkit/JellButton.h"
#include "engine/Picture.h"

class ContributionEvent;
class Item;

class ContributionPage : public Layer
{
public:
    /// Keeps what the player is choosing, as far as he still has it.
    void reload();
    /// Where a finger rests on a picture of the goods, a balloon names them.
    void showInfo(Point world);

private:
    void onUILoaded() override;
    void setInfo(const ContributionEvent& goal);
    void setCounts(const ContributionEvent& goal);
    void setRewardInfo(const ContributionEvent& goal);
    void choose(int count);
    void onRegister();

    Named<Label> m_goalName{this, "lbl_goal_item"};
    Named<Label> m_goalCount{this, "lbl_goal_count"};
    Named<Picture> m_goalIcon{this, "spr_goal_item"};
    Named<Node> m_goalBound{this, "node_tooltip_bound"};
    Named<Label> m_rewardCount{this, "lbl_reward_count"};
    Named<Picture> m_rewardIcon{this, "spr_reward_item"};
    Named<Panel> m_gauge{this, "s9s_complete_gauge"};
    Named<Node> m_complete{this, "spr_complete_gauge"};
    Named<ContributionNumberFx> m_total{this, "cur_count"};
    Named<Label> m_leftCount{this, "lbl_my_left_count"};
    Named<Picture> m_ownIcon{this, "spr_my_item"};
    Named<Label> m_chosenCount{this, "lbl_my_count"};
    Named<JellButton> m_subBtn{this, "btn_item_sub"};
    Named<JellButton> m_addBtn{this, "btn_item_add"};
    Named<JellButton> m_registerBtn{this, "btn_register"};

    float m_fullWidth = 0;
    int m_itemId = 0;
    int m_chosen = 0;
    bool m_canDeliver = false;
    bool m_isReached = false;
};
