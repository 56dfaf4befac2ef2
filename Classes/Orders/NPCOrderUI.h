// What a visitor wants and what he offers for it. The player serves him, sends him away, or lets him wait.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class OrderNpc;

/// Somebody who stands beside an order and talks.
class NPCOrderCharacterUI : public Layer
{
public:
    void play(const std::string& sequence);
};

class NPCOrderUI : public UILayerModal
{
public:
    static Ref<NPCOrderUI> createFromUIFile();

    /// Only its first item and its first reward are shown. False for an order without items.
    bool setOrder(OrderNpc* order);
    bool open() override;
    bool close() override;
    bool isBoardTouched(Touch* touch) override;
    /// Waits for the next start or end of an event that changes the reward.
    void refreshByEvent(bool refill);
    void itemPurchased() override;

private:
    void onUILoaded() override;
    void unlockTouch() { m_isTouchLocked = false; }
    /// Null once it is closed, or a reply has put another one into its slot.
    OrderNpc* order() const;
    void showReward(const OrderNpc& order);
    void showCustomer(const std::string& name);

    void onOkBtn();
    void onNoBtn();
    void onWaitBtn();
    void deliverOrder(bool withGem);

    Named<Label> m_comment{this, "comment"};
    Named<Picture> m_targetIcon{this, "target_icon"};
    Named<Label> m_targetCount{this, "target_count"};
    Named<Picture> m_rewardIcon{this, "reward_icon"};
    Named<Label> m_rewardCount{this, "reward_count"};
    Named<Label> m_haveCount{this, "have_count"};
    Named<Node> m_leftNode{this, "left_node"};
    Named<NPCOrderCharacterUI> m_rightNpc{this, "right_npc"};
    Named<Node> m_bonusEffect{this, "bonus_effect"};

    OrderNpc* m_orderNpc = nullptr;
    std::int64_t m_orderId = 0;
    int m_commentIndex = -1; ///< the remark and the pose, 1 or 2
    bool m_isTouchLocked = false;
};
