// The boxes of a battle open: up to two prizes. Closing it closes the battle's result beneath.
#pragma once

#include "Mystery/RewardShow.h"

class BattleCombatEvent;
struct RobotAppearance;

class BattleCombatRewardShowUI : public RewardShow
{
public:
    struct Box
    {
        char letter; ///< of its pictures
        Reward reward;
    };

    /// What a battle has won: a robot that fell leaves the better box, and some have another with them.
    static std::vector<Box> boxesOf(const RobotAppearance& robot, bool success);
    static Ref<BattleCombatRewardShowUI> createFromUIFile(bool success);
    /// Once it is open.
    void setReward(const BattleCombatEvent* record);

private:
    void showPrize(int place, const Reward& reward) override;
    void removeContainer(float seconds) override;

    Numbered<Picture, 2> m_prizes{this, "icon_0{n}"};
    Numbered<Label, 2> m_names{this, "name_0{n}"};
    Numbered<Label, 2> m_counts{this, "count_0{n}"};
    Numbered<Picture, 2> m_closedBoxes{this, "box_cloesed_0{n}"};
    Numbered<Picture, 2> m_openedBoxes{this, "box_opened_0{n}"};
    bool m_isSuccess = false;
};
