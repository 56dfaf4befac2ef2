// Where the player enters the code of a coupon. The code goes to every coupon event that still takes one, and
// what it has brought is shown piece by piece; the server has sent it to his mailbox.
#pragma once

#include "Base/Singleton.h"
#include "Data/Reward.h"
#include "Toolkit/TextLine.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <deque>
#include <json/value.h>
#include <string>

class CouponEdit : public TextLine
{
public:
    std::string getCouponNum() const { return textWithoutSpaces(); }
    void reset() { setText(""); }

private:
    void onUILoaded() override;
};

/// Shows one reward. When it closes, the next one follows.
class OptionCouponPopup : public UILayerModal
{
public:
    static Ref<OptionCouponPopup> createFromUIFile();
    void setItem(const std::string& type, int id, int value);
    bool open() override;
    bool close() override;

private:
    void onUILoaded() override;
    void onBg() override {}

    Named<Label> m_title{this, "title_complete"};
    Named<Label> m_itemName{this, "lbl_item_name"};
    Named<Label> m_desc{this, "desc_complete"};
    Named<Label> m_ok{this, "lbl_ok"};
    Named<Picture> m_icon{this, "img_sprit"};
};

class OptionCoupon : public UILayerModal
{
public:
    static Ref<OptionCoupon> createFromUIFile();
    /// The open one, or null.
    static OptionCoupon* shown() { return s_current && s_current->isOpen() ? s_current.get() : nullptr; }

    bool open() override;
    bool dimsForChildren() const override { return false; }

    // --- The server's answers, one for each event ----------------------------------------------------------
    void setRewardList(const Json::Value& rewards, int eventId);
    void onFail();
    /// Shows the next reward. When there is none and no event takes another code, the screen closes.
    void checkReward();

private:
    void onUILoaded() override;
    void onOk();
    void countAnswer();
    void refreshCounts();
    void onSuccess(const Reward& reward);

    Named<CouponEdit> m_edit{this, "coupon_edit"};
    Named<Label> m_btnLabel{this, "btn_label"};
    Named<Label> m_desc1{this, "lbl_desc_1"};
    Named<Label> m_desc2{this, "lbl_desc_2"};
    Named<Label> m_count{this, "lbl_count"};
    Named<Label> m_error{this, "lbl_error_desc"};

    int m_totalMaximum = 0; ///< codes that the running events take
    int m_totalUsed = 0;
    int m_requestedCount = 0; ///< answers to come
    bool m_anySuccess = false;
    std::deque<Reward> m_rewards; ///< not shown yet
    Weak<OptionCouponPopup> m_popup;

    static inline auto& s_current = classWide<Weak<OptionCoupon>>();
};
