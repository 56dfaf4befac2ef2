// Lists what the bingo card gives: first for the whole card, then for each line.
#pragma once

#include "MiniEvents/BingoEvent.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

/// A small card that marks one of its lines.
class BingoGuide : public Layer
{
public:
    /// "all" for the whole card.
    void show(std::string lineId);
};

class BingoRewardItem : public Layer
{
public:
    void setInfo(const std::string& lineId, const BingoReward& reward);
    /// A balloon with the reward, when the point is on its icon and it stands or lives somewhere.
    void showItemInfo(Node* screen, Point finger) const;

private:
    Named<BingoGuide> m_guide{this, "zev_bingo_guide"};
    Named<Picture> m_icon{this, "spr_icon"};
    Named<Picture> m_magnifier{this, "spr_magnifier"};
    Named<Picture> m_complete{this, "spr_complete"};
    Named<Label> m_count{this, "reward_count"};
    Named<Label> m_name{this, "lbl_name"};
    Reward m_reward;
};

class BingoRewardPopup : public UILayerModal
{
public:
    static Ref<BingoRewardPopup> createFromUIFile();

private:
    void onUILoaded() override;

    Named<Layer> m_tableLayer{this, "table_layer"};
    Ref<ItemList<BingoRewardItem>> m_rows;
};
