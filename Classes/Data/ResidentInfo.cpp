#include "Data/ResidentInfo.h"

#include "Base/STR.h"

#include <algorithm>

int ResidentInfo::getRankToInt() const
{
    static const std::map<std::string, int> ranks = {
        {"COMMON", 1}, {"UNCOMMON", 2}, {"NORMAL", 3}, {"RARE", 4}, {"SUPER_RARE", 5}};
    const auto found = ranks.find(rank);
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
