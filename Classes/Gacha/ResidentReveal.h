// The reveal of a prize that may be a resident. Level and experience of one whom the player had already count
// up to where they stand now.
#pragma once

#include "Gacha/GachaReveal.h"
#include "Residents/ResidentBonusUI.h"
#include "Residents/ResidentFacts.h"

#include <deque>

class GachaInfo;

/// What the number over the experience gauge does for a while; the gauge follows it.
struct ExpLabelStep
{
    float duration = 0;
    int from = 0;
    int to = 0;
    int max = 0; ///< 0 when there is no next level
    std::function<void()> then = {};
    float elapsed = 0;
};

struct ResidentStanding
{
    int level = 0;
    int exp = 0;
    int expNeeded = 0; ///< to leave that level
};

class ResidentReveal : public PrizeReveal
{
public:
    enum MODE
    {
        MODE_NEW = 1, ///< also one drawn again who has gained nothing
        MODE_LEVEL_UP,
        MODE_REWARD,
        MODE_FIELD_UPGRADE, ///< a level-up in a file of its own, without a draw
        MODE_EXP_UP
    };

    void setReward(const Reward& reward);
    /// As he stands now, and what he had before. Later changes do not show.
    void setResident(int mode, int residentId, int previousLevel, int previousExp);
    /// The same for one who does not live on the farm.
    void setResident(int mode, std::optional<ResidentFacts> resident, int highestLevel,
                     const ResidentStanding& before);
    bool open() override;

    bool m_wantsReveal = true; ///< false: the prize is seen at once

protected:
    ResidentReveal() : PrizeReveal("item_image", "item_name", "item_count") {}
    void onUILoaded() override;
    Steps steps() const override;
    void showDetail() override;

    /// Null when none is known.
    virtual const GachaInfo* gacha() const = 0;
    bool isRarePrize() const;
    /// Whether the draw already tells of something rare.
    virtual bool isRareDraw() const { return isRarePrize(); }
    /// What an event that runs makes of him.
    virtual void showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) const;
    const std::optional<ResidentFacts>& resident() const { return m_resident; }

    bool m_hasOneButton = false; ///< the one that closes it, and none for the next pull

private:
    /// Whoever was drawn had nothing left to learn, and something else has come in his place.
    bool standsForResident() const;
    void showResident();
    void refreshGrade(int level);
    void refreshReward(int level);
    void countUp();
    void insertExp(float duration, int from, int to, int max, std::function<void()> then = {});
    void updateExp(float seconds);

    Named<Node> m_figure{this, "resident_image"};
    Named<Label> m_name{this, "resident_name"};
    Named<Label> m_grade{this, "grade"};
    Named<Label> m_maxGrade{this, "max_grade"};
    Named<Label> m_time{this, "time"};
    Named<Picture> m_rewardIcon{this, "reward_icon"};
    Named<Label> m_reward{this, "reward"};
    Named<Picture> m_stars{this, "unlocked_grade"};
    Named<Node> m_rareResident{this, "resident_rare_effect"};
    Named<Node> m_rareItem{this, "item_rare_effect"};
    Named<Node> m_oneButton{this, "one_btn_node"};
    Named<Node> m_twoButtons{this, "two_btn_node"};
    Named<ResidentBonusUI> m_bonus{this, "bonus"};
    Named<Node> m_gauge{this, "exp_gauge"};
    Named<Label> m_exp{this, "exp"};
    Named<Label> m_whyOther{this, "resident_is_grown"};
    Size m_fullGauge;

    MODE m_mode = MODE_REWARD;
    std::optional<ResidentFacts> m_resident;
    int m_highestLevel = 0;
    ResidentStanding m_before;
    std::deque<ExpLabelStep> m_counts;
};
