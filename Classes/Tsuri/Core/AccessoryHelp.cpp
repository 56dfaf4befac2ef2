/*
 * Adds up what the accessories of a rod give against a fish at a spot. An accessory has to be
 * known to TsuriMgr, meet one of its conditions and have durability left; then all its specs go
 * into four sums, for attack and speed, each as percent and as fixed value.
 */
#include "Tsuri/Core/AccessoryHelp.h"

#include "Base/ScreenLog.h"
#include "Tsuri/Core/TsuriMgr.h"

#include <algorithm>

namespace {

using Condition = TsuriAccessoryInfoCondition;

/// All big fish count as one type.
bool isOfType(const FishInfo& fish, int type)
{
    // A blank fish of the wanted type, made only to ask isBig about that type.
    FishInfo other;
    other.fish_type = type;
    return fish.fish_type == type || (fish.isBig() && other.isBig());
}

bool holds(const Condition& condition, const SpotInfo* spot, const FishInfo* fish)
{
    const int value = condition.condition_value;
    switch (condition.condition_type) {
    case Condition::AREA:
        return !spot || value == TSURI_WATER_ANY || value == spot->spot_code;
    case Condition::SPOT:
        return !spot || value == spot->spot_id;
    case Condition::FISH_TYPE:
        return !fish || isOfType(*fish, value);
    case Condition::COLOR:
        return !fish || value == fish->color_id;
    default:
        // A condition of any other type holds.
        return true;
    }
}

} // namespace

bool isWornOut(const TsuriAccessory& accessory)
{
    const TsuriAccessoryInfo* info = TsuriMgr::instance()->getAccessoryInfo(accessory.accessory_id);
    // Spending 100 of 100 is already worn out. An accessory without info does not count as worn
    // out.
    return info && accessory.spend_durability >= info->durability;
}

AccessoryHelp AccessoryHelp::of(const TsuriRod& rod, const SpotInfo* spot, const FishInfo* fish)
{
    AccessoryHelp help;
    for (const TsuriAccessoryRef& accessory : rod.accessories) {
        const TsuriAccessoryInfo* info = TsuriMgr::instance()->getAccessoryInfo(accessory->accessory_id);
        if (!info) {
            logAssert("accInfo is nullptr.");
            continue;
        }
        const bool fits = std::ranges::any_of(
            info->conditions, [=](const Condition& condition) { return holds(condition, spot, fish); });
        if (!fits || isWornOut(*accessory))
            continue;
        for (const TsuriAccessoryInfoSpec& spec : info->specs) {
            // Percentages are added, not multiplied: 10 and 5 make 15, and attackOn(200) then
            // gives 30 before the bonus. Whatever is not SPEED counts as attack.
            const bool isPercent = spec.numeral_type == TsuriAccessoryInfoSpec::PERCENT;
            if (spec.spec_type == TsuriAccessoryInfoSpec::SPEED)
                (isPercent ? help.slowPercent : help.slowBonus) += spec.spec_value;
            else
                (isPercent ? help.attackPercent : help.attackBonus) += spec.spec_value;
        }
    }
    return help;
}
