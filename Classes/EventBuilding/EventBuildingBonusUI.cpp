/*
 * Turns one resident bonus into a badge: the effect type picks the picture, and the value becomes
 * a multiplier or a signed percent. The two helpers are static, so the building's popup can use
 * them without a badge.
 */
#include "EventBuilding/EventBuildingBonusUI.h"

#include "EventBuilding/EventBuilding.h"
#include "EventBuilding/EventBuildingEvent.h"

void EventBuildingBonusUI::show(const EventBuildingResidentBonus& bonus)
{
    // An unknown effect keeps the picture that the badge already has, while its value still
    // appears as a percent.
    if (const std::string icon = iconOf(bonus); !icon.empty())
        setIcon(icon);
    showScore(textOf(bonus));
}

std::string EventBuildingBonusUI::textOf(const EventBuildingResidentBonus& bonus)
{
    return bonus.effectType == EventBuilding::kGatherItem
               ? "x" + std::to_string(EventBuilding::factorOf(bonus.effectValue))
               : std::to_string(bonus.effectValue) + "%";
}

std::string EventBuildingBonusUI::iconOf(const EventBuildingResidentBonus& bonus)
{
    if (bonus.effectType == EventBuilding::kNeedIngredient)
        return "common_icon_small_scale.png";
    if (bonus.effectType == EventBuilding::kGatherItem)
        return "common_icon_small_item.png";
    return bonus.effectType == EventBuilding::kMakeTime ? "common_icon_small_clock.png" : "";
}
