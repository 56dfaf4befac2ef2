/*
 * Fills an achievement row from a mission and answers touches on it. The derived class supplies
 * the mission and decides through namesGoods whether the goods mark shows; showItemInfo then
 * relies on that visibility, so show has to come first.
 */
#include "Events/EventMissionRow.h"

#include "Events/EventMission.h"
#include "Inventory/ItemInfo.h"
#include "Modes/StageInterface.h"

void EventMissionRow::onUILoaded()
{
    on("reward", [this] { onRewardBtn(); });
}

void EventMissionRow::show(const EventMission& mission, const std::string& icon, const std::string& text,
                           const std::string& rewardIcon)
{
    AchieveRow::show({.icon = icon, .text = {text, text}, .step = mission.missionStep}, mission.progress,
                     mission.missionCount, mission.allClaimed);
    m_rewardIcon->swapPicture(rewardIcon);
    m_reward->setString(std::to_string(mission.reward.value));
    m_badge->setVisible(mission.maxRepeat != 0);
    m_unlimited->setVisible(mission.maxRepeat == 0);
    m_info->setVisible(namesGoods(mission));
}

void EventMissionRow::showItemInfo(Point world)
{
    const EventMission* shown = mission();
    if (shown && m_info->isVisible() && m_info->hit(world))
        ItemInfoList::showAbove(StageInterface::m_instance, world, shown->missionCondition);
}

Point EventMissionRow::rewardPosition() const
{
    // The icon's position is relative to its parent, so the parent has to convert it.
    return m_rewardIcon->parent()->toWorld(m_rewardIcon->position());
}
