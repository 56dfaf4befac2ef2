// Shows what watching an advert has earned: a box that opens at a touch. The reward is credited once, when it
// is revealed or else when the popup closes.
#pragma once

#include "Data/Reward.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <optional>

class MailADRewardDetailUI : public UILayerModal
{
public:
    static Ref<MailADRewardDetailUI> createFromUIFile(const Reward* reward);
    void setReward(const Reward* reward);

    bool open() override;
    bool close() override;
    void onBg() override;

private:
    void onUILoaded() override;
    void showDetail();
    void credit();

    Named<Picture> m_image{this, "item_image"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_count{this, "count"};
    std::optional<Reward> m_reward; ///< until it is credited
    bool m_isRevealed = false;
};
