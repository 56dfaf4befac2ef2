// The train that waits at the station: its boxes, what the chosen one wants and pays, and what the whole
// train pays. At home the player fills boxes, asks friends to, and sends the train off; on a visit he can
// fill those that ask for help.
#pragma once

#include "Comm/SslComm.h"
#include "Orders/MassOrderBox.h"
#include "Orders/OrderMass.h"
#include "Toolkit/UILayerModal.h"

class MassOrderUI : public UILayerModal
{
public:
    /// There is one at a time: the one that is open, else a new one.
    static Ref<MassOrderUI> createFromUIFile();
    static inline auto& g_massOrderUI = classWide<Weak<MassOrderUI>>();

    bool open() override;
    bool close() override;
    void refresh() override;
    /// The countdown.
    void update(float seconds) override;
    void onBoxTapped(MassOrderBox* box);

    /// For the dialog that sells what a box lacks. False when that box needs no lock.
    bool lockPurchaseBox();
    void itemPurchased() override;

    /// Delivers a full train, and offers to let an untouched one pass.
    void completeMassOrder();
    /// A full train pays and leaves, also without its screen. Its rewards set out from this place.
    static void payAndSendOff(Point from);
    /// The train leaves as it is, and pays nothing.
    void castOffOrder();
    /// The player does not let it pass after all.
    void comeBack();

    bool isBoardTouched(Touch* touch) override;
    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override { return pbTouchEnded(touch); }
    void onTouchLost() override;
    void onLeaving() override;
    void askForNews() override;

private:
    static constexpr int kNoBox = -1;
    static OrderMass& order();

    // --- What it shows: MassOrderUI.cpp --------------------------------------------------------------------
    void onUILoaded() override;
    void onOpened();
    void refreshByEvent(bool refreshNow);
    void refreshPortrait();
    void refreshBoxes();
    void refreshTrainRewards();
    void refreshEventReward();
    void showEventReward(const std::string& icon, int amount, const Color* color);
    void refreshRankPoints();
    void refreshButtons();
    void refreshAskHelpBtn();
    void enableBtn(bool enabled);
    void select(int index);
    /// Null when there is none.
    MassOrderBox* selectedBox() const;
    void setBoxInfo(int index);
    void showBoxRewards(MassOrderBox& box);
    void showBlankInfo();
    void offerVisit(const MassOrderBox& box);
    void onAskHelpBtn();

    // --- What changes the train: MassOrderUIFilling.cpp ----------------------------------------------------
    bool canFill(int index) const;
    void onFillBoxBtn();
    void fillBox(bool confirm);
    void askBeforeUsingUp(Item* crop);
    void offerShortfall(int missing);
    bool requestLock(int index);
    /// At once, unless friends may fill the box as well.
    void whenLocked(int index, std::function<void()> then);
    bool deliver(int index, bool bought);
    void onCouponFillBoxBtn();
    void couponDeliver(int index);
    void fill(int index);
    void onCompleteBtn();
    void offerToPass();
    void onCompleteEffectEnd();

    Numbered<MassOrderBox, OrderMass::kMaxBoxes> m_boxes{this, "box{n}"};
    Named<Node> m_top{this, "node_top"};
    Named<Node> m_character{this, "order_character"};
    Named<Label> m_time{this, "time"};
    Named<JellButton> m_closeBtn{this, "close_btn"};
    Named<JellButton> m_deliverBtn{this, "deliver"};

    // The chosen box.
    Named<Picture> m_icon{this, "icon"};
    Named<Node> m_infoParent{this, "info_parent"};
    Named<Node> m_bonusEffect{this, "bonus_effect"};
    Named<Label> m_haveCount{this, "have_count"};
    Named<Label> m_targetCount{this, "target_count"};
    Named<Label> m_coin{this, "coin"};
    Named<Label> m_exp{this, "exp"};
    Named<JellButton> m_askHelpBtn{this, "ask_help_btn"};
    Named<Label> m_askHelpText{this, "ask_help_btn_text"};
    Named<JellButton> m_couponBtn{this, "coupon_fill_btn"};
    Named<Label> m_couponCount{this, "coupon_fill_count"};

    // The whole train.
    Named<Label> m_completeExp{this, "complete_exp"};
    Named<Node> m_marbles{this, "marbles"};
    Named<Picture> m_marbleIcon{this, "coupon"};
    Named<Label> m_completeMarble{this, "complete_marble"};
    Named<Node> m_eventCurrency{this, "eventCurrency"};
    Named<Picture> m_eventIcon{this, "event_icon"};
    Named<Label> m_completeEventCurrency{this, "complete_eventCurrency"};
    Named<Node> m_ranking{this, "ranking"};
    Named<Label> m_completeRanking{this, "complete_ranking"};

    int m_selectedBox = kNoBox;
    int m_purchaseBox = kNoBox;
    int m_purchaseCount = 0;
    bool m_isLocking = false;
    bool m_isCompleting = false;
    SslComm::Use m_syncLink;
};
