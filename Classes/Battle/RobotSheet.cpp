/*
 * Fills a screen with one robot of the raid: showRobot() looks it up, puts its figure into the
 * holder and sets labels, icons and gauge from the raid's record. onUILoaded() must have run
 * before, because the gauge is scaled from the width measured there.
 */
#include "Battle/RobotSheet.h"

#include "Base/STR.h"
#include "Battle/BattleCombatActor.h"
#include "Battle/BattleCombatEvent.h"

#include <algorithm>
#include <cctype>

namespace {

constexpr Size kLargestFigure{108, 80};

std::string lowerCase(std::string word)
{
    // std::tolower is undefined for negative values, which a plain char may have.
    std::ranges::transform(word, word.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return word;
}

} // namespace

std::string attributeFile(std::string attribute)
{
    return "raid_rps_icon_" + lowerCase(std::move(attribute)) + ".png";
}

void RobotSheet::onUILoaded()
{
    UILayerModal::onUILoaded();
    m_fullWidth = m_gauge->size().width;
}

const RobotInfo* RobotSheet::showRobot(const BattleCombatEvent& raid)
{
    const RobotInfo* info = raid.getRobotInfo(raid.appearance.appearRobotId);
    if (!info)
        return nullptr;
    m_figure->removeAllChildren();
    // A figure that cannot be loaded leaves its holder empty, while name, rank and hit points are
    // still shown.
    if (const auto figure = Actor::load<BattleCombatActor>(info->uiFile)) {
        figure->fitInto(kLargestFigure);
        m_figure->addChild(figure);
        figure->animateIdle();
        m_robot = figure;
    }
    m_name->setString(STR::get(info->robotName));
    m_rank->showPicture("monster_grade_" + lowerCase(info->robotRank) + ".png");
    m_attribute->showPicture(attributeFile(raid.appearance.robotAttributeType));

    const int left = std::max(0, raid.appearance.appearRobotHp);
    m_hp->setString(std::to_string(left) + " / " + std::to_string(info->hp));
    m_gauge->setVisible(left > 0);
    // With 2000 of 8000 left the gauge gets a quarter of its full width. The inner bound prevents
    // a division by zero, the outer one a gauge wider than its frame.
    m_gauge->setWidth(m_fullWidth *
                      std::min(1.f, static_cast<float>(left) / static_cast<float>(std::max(1, info->hp))));
    return info;
}

BattleCombatActor* RobotSheet::robot() const
{
    return m_robot;
}
