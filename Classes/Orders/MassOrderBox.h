// One box on the screen of the train: what belongs into it, whether friends were asked, and who has filled
// it.
#pragma once

#include "Data/Currency.h"
#include "Data/Reward.h"
#include "Hud/PriceEffect.h"
#include "Ranking/RankRewardDialog.h"
#include "Toolkit/JellButton.h"

#include <vector>

class MassOrderUI;
class OrderMassItem;

class MassOrderBox : public Layer
{
public:
    void setOwner(MassOrderUI* owner, int index);
    int index() const { return m_index; }
    /// Null hides the box.
    void setEntry(OrderMassItem* entry);
    const OrderMassItem* entry() const { return m_entry; }
    void setState();
    void setChosen(bool chosen) { m_chosen->setVisible(chosen); }

    /// Whether the player may fill it.
    bool isInfoVisible() const;
    int getItemId() const;
    std::string getItemCode() const;

    // These need an entry.
    int getTargetCount() const;
    const std::vector<Reward>& getRewards() const;
    /// Marks the entry. Goods, rewards and the server are the screen's business.
    void fill();
    void askHelp();
    void replyHelp();

    void showPriceEffect(CURRENCY_TYPE currency, PriceEffect::EFFECT_TYPE type);
    void showRankPoints(int points);
    void hideRankPoints() { m_rankPointNode->setVisible(false); }

private:
    void onUILoaded() override;
    void onTap();
    void showHelped();
    void showPortrait();
    void showIcon(const char* ending);
    void settleInto(const std::string& state);

    Named<JellButton> m_btn{this, "btn"};
    Named<Node> m_chosen{this, "chosen"};
    Named<Picture> m_icon{this, "icon"};
    Named<Picture> m_mailIcon{this, "mail_icon"};
    Named<Label> m_count{this, "count"};
    Named<Picture> m_portrait{this, "portrait"};
    Named<Picture> m_check{this, "order_item_check"};
    Named<Label> m_reply{this, "lbl_reply"};
    Named<Node> m_rankPointNode{this, "rankpoint_node"};
    Named<RankRewardDialog> m_rankPointDialog{this, "rankpointDialog"};
    Named<Node> m_bonusEffect{this, "bonus_effect"};
    Named<PriceEffect> m_couponEffect{this, "coupon_eff"};

    MassOrderUI* m_owner = nullptr;
    OrderMassItem* m_entry = nullptr;
    int m_index = -1;
};
