// A screen that is about one robot of the raid: its figure, name, rank and attribute, and what is left of its
// hit points.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <string>

class BattleCombatActor;
class BattleCombatEvent;
struct RobotInfo;

/// The picture of "ROCK", "SCISSORS" or "PAPER".
std::string attributeFile(std::string attribute);

class RobotSheet : public UILayerModal
{
protected:
    void onUILoaded() override;
    /// The robot that the record tells of. Null, and nothing changes, when the event does not know it.
    const RobotInfo* showRobot(const BattleCombatEvent& raid);
    /// Null without one, and when its file cannot be read.
    BattleCombatActor* robot() const;

private:
    Named<Node> m_figure{this, "uifnode"};
    Named<Picture> m_rank{this, "grade_icon"};
    Named<Picture> m_attribute{this, "attribute_icon"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_hp{this, "hp"};
    Named<Panel> m_gauge{this, "gauge"};
    float m_fullWidth = 0;
    Weak<BattleCombatActor> m_robot;
};
