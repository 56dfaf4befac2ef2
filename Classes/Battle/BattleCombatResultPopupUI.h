// How a battle went: the robot, the damage, and the boxes that were won. OK leads to the show that opens
// them.
#pragma once

#include "Battle/BattleCombatEvent.h"
#include "Battle/RobotSheet.h"

#include <optional>

class BattleCombatResultPopupUI : public RobotSheet
{
public:
    /// Success: the robot fell.
    static Ref<BattleCombatResultPopupUI> createFromUIFile(bool success);
    /// It keeps a copy: the next reply brings another robot.
    void setEvent(const BattleCombatEvent* record);
    /// False without a robot to tell of.
    bool open() override;
    bool isBoardTouched(Touch*) override { return true; }
    bool mustBeAnswered() const override { return m_open; }

private:
    void onUILoaded() override;
    void showBoxes();
    void onOk();

    Named<Label> m_damage{this, "damage"};
    Named<Label> m_totalDamage{this, "totaldamage"};
    Named<Label> m_count{this, "count"};
    Named<Label> m_boxesCaption{this, "lbl_reward"};
    Numbered<Picture, 2> m_boxes{this, "reward_icon{n}"};
    Named<Node> m_allKillReward{this, "allkill_reward_node"};

    std::optional<BattleCombatEvent> m_record;
    const RobotInfo* m_fought = nullptr; ///< in the copy
    bool m_success = false;
    bool m_isAnswered = false;
};
