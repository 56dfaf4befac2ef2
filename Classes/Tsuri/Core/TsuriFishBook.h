// A page of the fish book: the fish of a spot, what is known of the chosen one, and what the full page
// brings. The player leafs through the book in TsuriSpotCollection; TsuriSpotResultCollection opens it for a
// new fish.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <functional>

struct FishInfo;

class TsuriSpotCollectionItem : public Layer
{
public:
    enum MODE : int
    {
        SELECT,
        UNLOCK, ///< caught, but another one is chosen
        LOCKED  ///< only its outline is known, and it cannot be chosen
    };

    void setFish(const FishInfo& fish);
    void setMode(MODE mode);
    /// From the outline to the chosen fish.
    void showUnlock(std::function<void()> done);
    int fishId() const { return m_fishId; }

    std::function<void(int fishId)> chosen;

private:
    void onUILoaded() override;

    Named<JellButton> m_btnFish{this, "btn_fish"};
    Named<Picture> m_outline{this, "outline"};
    Named<Picture> m_lockedBg{this, "spr_locked_bg"};
    Named<Node> m_noticeRare{this, "notice_rare"};
    Named<Node> m_noticeBig{this, "notice_big"};
    Named<Label> m_rarity{this, "lbl_rarity"};
    Named<Label> m_rarityLocked{this, "lbl_rarity_locked"};
    int m_fishId = 0;
};

class TsuriFishBook : public UILayerModal
{
protected:
    static ClassTable slotClass()
    {
        return ClassTable().add<TsuriSpotCollectionItem>("TsuriSpotCollectionItem");
    }
    void onUILoaded() override;

    /// Chooses no fish yet.
    void showSpot(int spotId);
    /// 0: none of them is known.
    void setSelectedFish(int fishId);
    void showComplete(bool isComplete);
    /// Null for a fish that is not on the page.
    TsuriSpotCollectionItem* itemOf(int fishId) const;

private:
    void arrange(int count);

    Numbered<TsuriSpotCollectionItem, 16> m_fishItems{this, "fish_{n}"};
    Named<Node> m_fishPlace{this, "fish_place"};
    Named<Label> m_spotName{this, "lbl_spot_name"};
    Named<Label> m_spotDescription{this, "lbl_spot_description"};
    Named<Picture> m_rewardImage{this, "spr_reward_image"};
    Named<Label> m_rewardCount{this, "lbl_reward_count"};
    Named<Node> m_bonusComplete{this, "nod_bonus_complete"};

    Named<Node> m_identified{this, "identified_node"};
    Named<Node> m_unidentified{this, "unidentified_node"};
    Named<Picture> m_selectedFish{this, "spr_selected_fish"};
    Named<Picture> m_selectedColor{this, "spr_selected_color"};
    Named<Label> m_selectedRarity{this, "lbl_selected_rarity"};
    Named<Node> m_noticeBig{this, "notice_big_node"};
    Named<Node> m_noticeBoss{this, "notice_boss_node"};
    Named<Label> m_selectedName{this, "lbl_selected_name"};
    Named<Label> m_selectedDescription{this, "lbl_selected_description"};
    Named<Label> m_selectedLength{this, "lbl_selected_length"};
    Named<Label> m_selectedCount{this, "lbl_selected_count"};
};
