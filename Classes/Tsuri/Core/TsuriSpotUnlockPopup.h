// What a closed fishing spot waits for, and what a full page of the fish book brings there.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class TsuriSpotUnlockPopup : public UILayerModal
{
public:
    static Ref<TsuriSpotUnlockPopup> createFromUIFile(int spotId);
    bool open() override;

private:
    void onUILoaded() override;
    void setSpotInfo(int spotId);
    void onQuest();
    void onCollection();

    Named<Label> m_title{this, "title"};
    Named<Label> m_text{this, "text"};
    Named<Node> m_reward{this, "reward"};
    Named<Picture> m_rewardImage{this, "spr_reward_image"};
    Named<Label> m_rewardCount{this, "lbl_reward_count"};
    int m_spotId = 0;
};
