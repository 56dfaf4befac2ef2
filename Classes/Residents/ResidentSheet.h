// The popup that shows one resident in full: figure, level, the rewards of his levels, and the buttons that
// take, release or exchange him. A popup of this family says who he is and what the buttons do. A finger that
// rests on a part brings a balloon that explains it.
#pragma once

#include "Modes/StageLayout.h"
#include "Residents/ResidentFacts.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class ItemInfo;

/// The timed reward of one level.
class ResidentRewardIcon : public Layer
{
public:
    /// The picture is named without its ending, and empty for none. `reached` is 0 for one not owned.
    void show(const std::string& picture, std::int64_t amount, int level, int reached);

private:
    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_level{this, "level"};
    Named<Label> m_count{this, "count"};
};

class ResidentSheet : public UILayerModal
{
public:
    ResidentSheet();
    ~ResidentSheet() override;

    /// False, and it is gone, for a kind that the master data lacks.
    bool open() override;
    /// On the screen that has listed him, which stays open. A second tap in the same moment opens no second.
    void openOverList(int residentId, int z = stageZ::kScreen);

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;

    int m_residentId = 0;
    bool m_isViewOnly = false; ///< no button but the one that closes it

protected:
    struct Help
    {
        const Node* target;
        Point balloonAt; ///< in "node_top"
        std::string title;
        std::string text;
        bool isOfResident = false;
    };

    void onUILoaded() override;
    virtual std::optional<ResidentFacts> facts() const = 0;
    /// Once, when it opens.
    virtual void show(const ResidentFacts& resident);
    /// It decides which buttons there are.
    virtual const char* openingSequence(const ResidentFacts& resident) const;
    /// Without "_dimmed" and ".png".
    virtual std::string pictureOf(const Reward& reward) const;
    /// What the stars mean, and the time beside the rewards.
    virtual std::string gradeHelp() const;
    virtual std::string timeHelp() const;
    /// Each closes the popup when it has done its deed.
    virtual void onSelect() = 0;
    virtual void onRelease() = 0;
    virtual void onChange() = 0;

    std::vector<Help> m_helps;
    Named<JellButton> m_select{this, "select"};
    Named<JellButton> m_release{this, "release", kOptional};
    Named<JellButton> m_change{this, "change", kOptional};

private:
    void showRewards(const ResidentFacts& resident);
    void showExperience(const ResidentFacts& resident);
    void showHelpAt(Point world);
    void hideHelp();

    Named<Node> m_figure{this, "resident_node"};
    Named<Picture> m_stars{this, "rank"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_level{this, "grade"};
    Named<Label> m_rewardTime{this, "reward_time"};
    Numbered<ResidentRewardIcon, 5> m_rewards{this, "reward_{n}"};
    Named<Node> m_gauge{this, "gauge"};
    Named<Label> m_exp{this, "lbl_exp"};
    Named<Node> m_gradeHelp{this, "grade_help"};
    Named<Node> m_timeHelp{this, "time_help"};
    Named<Node> m_residentHelp{this, "resident_help"};
    Named<Node> m_top{this, "node_top"};
    Ref<ItemInfo> m_balloon;
    const Node* m_explained = nullptr;
};
