/*
 * Looks up what a resident or dweller has at a given level, and picks icons and names for display.
 * The tables by level are maps read through ofLevel(), which gives null for a missing entry;
 * getReward() and getBonusRewardList() pass that null on, while getBonusGrade() falls back to 1.
 * levelUpExps is a plain list instead, where level 1 is the first element.
 */
#include "Data/ResidentInfo.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/Experience.h"
#include "Data/Item.h"
#include "Hud/IconUtil.h"
#include "engine/Picture.h"

#include <algorithm>

namespace {

template <class Entry>
const Entry* ofLevel(const std::map<int, Entry>& entries, int level)
{
    // Reports a level outside 1 to 5. A valid level without an entry is no fault and gives null
    // quietly.
    if (level < 1 || level > ResidentInfo::kHighestLevel)
        logAssert("Invalid resident level");
    const auto found = entries.find(level);
    return found != entries.end() ? &found->second : nullptr;
}

std::string smallIconOf(const Reward& reward)
{
    if (reward.type == "CURRENCY")
        return IconUtil::get(static_cast<int>(reward.id), true);
    if (reward.type == "RESIDENT" || reward.type == "RESIDENT_MAIL")
        return "common_icon_small_gacha_rozerora_ticket.png";
    if (reward.type == "ETC") {
        if (reward.id == EXPERIENCE_FARM)
            return "common_icon_small_exp.png";
        logAssert("Unknown reward etc type.");
    } else if (reward.type == "ITEM") {
        if (const Item* item = DataMgr::instance()->getItem(static_cast<int>(reward.id)))
            return item->iconFile();
        logAssert("Unknown reward item.");
    }
    // Other types get no report, just an empty name, on which setRewardIcon() keeps the old
    // picture.
    return {};
}

} // namespace

void AutoGenReward::setRewardIcon(Picture* picture) const
{
    if (const std::string file = smallIconOf(*this); !file.empty())
        picture->swapPicture(file);
}

const AutoGenReward* ResidentInfo::getReward(int level) const
{
    return ofLevel(autoGenRewards, level);
}

const std::vector<Reward>* ResidentInfo::getBonusRewardList(int level) const
{
    const ResidentBonusReward* bonus = ofLevel(bonusRewards, level);
    return bonus ? &bonus->bonusRewardList : nullptr;
}

int ResidentInfo::getBonusGrade(int level) const
{
    if (const ResidentBonusReward* bonus = ofLevel(bonusRewards, level))
        return bonus->bonusGrade;
    logAssert("Resident bonus grade not found.");
    return 1;
}

int DwellerInfo::getLevelUpExp(int level) const
{
    // With three entries, level 3 reads index 2 and level 4 gives 0.
    return level >= 1 && level <= std::ssize(levelUpExps) ? levelUpExps[static_cast<std::size_t>(level - 1)]
                                                          : 0;
}

int rankToInt(const std::string& rank)
{
    static const std::map<std::string, int> ranks = {
        {"COMMON", 1}, {"UNCOMMON", 2}, {"NORMAL", 3}, {"RARE", 4}, {"SUPER_RARE", 5}};
    const auto found = ranks.find(rank);
    // An unknown rank counts as COMMON.
    return found != ranks.end() ? found->second : 1;
}

bool ResidentInfo::isAdminBuilding(int objectId) const
{
    return std::find(adminBuildings.begin(), adminBuildings.end(), objectId) != adminBuildings.end();
}

const std::string& Character::getName() const
{
    return STR::getNpcName(id);
}
