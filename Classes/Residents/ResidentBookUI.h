// The book of all residents that there are, the rarest first. Those who do not live on the farm yet are only
// outlines; a tap on any of them shows what he brings.
#pragma once

#include "Residents/ResidentBonusUI.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class ResidentBookUI;
class ResidentInfo;

/// One portrait.
class ResidentBookSlot : public Layer
{
public:
    void setResidentInfo(const ResidentInfo& kind, ResidentBookUI* book);

private:
    void onUILoaded() override;
    void onBtn();

    Named<Picture> m_unlockedImage{this, "unlocked_image"};
    Named<Picture> m_unlockedGrade{this, "unlocked_grade"};
    Named<Picture> m_lockedImage{this, "locked_image"};
    Named<Picture> m_lockedGrade{this, "locked_grade"};
    Named<Node> m_chosen{this, "chosen"};
    Named<ResidentBonusUI> m_bonus{this, "bonus"};
    Weak<ResidentBookUI> m_book;
    int m_residentId = 0;
};

class ResidentBookUI : public UILayerModal
{
public:
    static Ref<ResidentBookUI> createFromUIFile();

    /// At the first who lives on the farm, or else at the end.
    bool open() override;
    void refreshInfo(const ResidentInfo& kind);
    int shownId() const { return m_shownId; }

private:
    static constexpr int kBonuses = 3;
    static constexpr int kLevels = 5;

    void onUILoaded() override;
    void showBonusRewards(const ResidentInfo& kind, int level, bool isOwned);
    void showTimedRewards(const ResidentInfo& kind, int reached);

    Named<Node> m_tableLayer{this, "table_layer"};
    Named<Node> m_page{this, "page"};
    Named<Picture> m_rank{this, "grade"};
    Named<Label> m_name{this, "name"};
    Named<Node> m_figure{this, "resident_node"};
    Named<Label> m_rewardTime{this, "reward_time"};
    Named<ResidentBonusUI> m_bonus{this, "bonus"};
    Numbered<Node, kBonuses> m_bonusFrames{this, "bonus_icon_bg{n}"};
    Numbered<Picture, kBonuses> m_bonusIcons{this, "bonus_icon{n}"};
    Numbered<Picture, kLevels> m_rewardIcons{this, "reward_icon{n}"};
    Numbered<Label, kLevels> m_rewardLabels{this, "lbl_reward{n}"};
    Ref<ItemList<ResidentBookSlot>> m_portraits;
    int m_shownId = 0;
};
