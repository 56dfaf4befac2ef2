// The player's profile at the analytics: sent once in a run, then whenever something in it has changed.
#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Platform/StatisticsMgr.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Social/SocialMgr.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"

#include <algorithm>

namespace {

// The last level that still counts as tutorial: at level 9 tutorialDone is false, at level 10 it
// is true.
constexpr int kLastTutorialLevel = 9;

// Reads the figures live from the farm's and the fishing inventory. Both setCurrentUserInfo() and
// checkSendUserInfo() go through here, so a field added to the list is sent and also watched for
// changes.
PlumvexUserInfo::Scalars scalarsNow()
{
    const InventoryMgr* farm = InventoryMgr::instance();
    const TsuriInventoryMgr* tackle = TsuriInventoryMgr::instance();
    return {.level = farm->getLevel(),
            .fishingLevel = tackle->getLevel(),
            .paidGems = farm->getPaidGem(),
            .freeGems = farm->getFreeGem(),
            .coins = farm->getCurrency(CURRENCY_COIN),
            .friendshipPoints = farm->getCurrency(CURRENCY_FRIENDSHIP_POINT),
            .blueMarbles = farm->getCurrency(CURRENCY_BLUE_MARBLE),
            .gachaResidentTickets = farm->getCurrency(CURRENCY_GACHA_RESIDENT_TICKET),
            .friendCount = static_cast<int>(SocialMgr::instance()->friends.size()),
            .fishCoins = tackle->getCurrency(CURRENCY_FISH_COIN),
            .rodRepairTools = tackle->getCurrency(CURRENCY_ROD_REPAIR_TOOL),
            .fishBalls = tackle->getCurrency(CURRENCY_FISH_BALL),
            .riverGachaTickets = tackle->getCurrency(CURRENCY_RIVER_GACHA_TICKET),
            .seaGachaTickets = tackle->getCurrency(CURRENCY_SEA_GACHA_TICKET),
            .accessoryRepairTools = tackle->getCurrency(CURRENCY_ACCESSORY_REPAIR_TOOL),
            .leaves = farm->getCurrency(CURRENCY_LEAF),
            .secretCoupons = farm->getCurrency(CURRENCY_SECRET_COUPON),
            .roomCoins = farm->getCurrency(CURRENCY_ROOM_COIN),
            .trainCoupons = farm->getCurrency(CURRENCY_TRAIN_COUPON),
            .tutorialDone = farm->getLevel() > kLastTutorialLevel};
}

// Pairs of object id and mastery grade. Kinds with a masteryId below 1 have no mastery and are
// left out.
PlumvexUserInfo::List masteriesNow()
{
    PlumvexUserInfo::List grades;
    for (const auto& [code, kind] : DataMgr::instance()->m_objectMap)
        if (kind->masteryId >= 1)
            grades.emplace_back(kind->id, kind->masteryGrade);
    return grades;
}

// Pairs of resident id and grade. The profile is filled with the stored residents included, while
// the check for changes asks for the placed ones alone. That works because differ() passes over an
// id that it finds on one side only.
PlumvexUserInfo::List residentsNow(bool stored)
{
    const ResidentMgr* residents = ResidentMgr::instance();
    PlumvexUserInfo::List levels;
    for (const auto& resident : residents->placed())
        levels.emplace_back(resident->residentId(), resident->grade);
    if (stored)
        for (const auto& resident : residents->stored())
            levels.emplace_back(resident->residentId(), resident->grade);
    return levels;
}

/// What has come or gone is no change.
bool differ(const PlumvexUserInfo::List& sent, const PlumvexUserInfo::List& now)
{
    // Looks up each sent id among the current ones and compares the values. With (5,1) and (7,2)
    // sent, a current (7,3) makes a difference; a new (9,1) or a missing 5 does not.
    return std::ranges::any_of(sent, [&now](const auto& entry) {
        const auto same = std::ranges::find(now, entry.first, &std::pair<int, int>::first);
        return same != now.end() && same->second != entry.second;
    });
}

} // namespace

void StatisticsMgr::plumvex_sendUserInfo()
{
    if (!EnvMgr::instance()->residentsLoaded)
        return; // the farm is still on its way
    // Before the first sending there is nothing to compare with, so the check is skipped and the
    // profile goes out.
    if (m_userInfoSent && !checkSendUserInfo())
        return;
    // Must come after the check, which compares with the old snapshot, and before sendUserInfo(),
    // which takes its figures from the new one.
    setCurrentUserInfo();
    // The exchange hands over the old flag: update is false for the first sending and true for the
    // later ones.
    sendUserInfo(std::exchange(m_userInfoSent, true));
}

void StatisticsMgr::setCurrentUserInfo()
{
    m_userInfo.has = scalarsNow();
    // On another farm the three lists keep what was last read at home; before the first reading
    // there they are empty.
    if (!EnvMgr::instance()->isOwnHome())
        return;
    m_userInfo.masteries = masteriesNow();
    m_userInfo.residents = residentsNow(true);
    m_userInfo.houseShareData = InventoryMgr::instance()->getUserHouseShareData();
}

bool StatisticsMgr::checkSendUserInfo() const
{
    if (m_userInfo.has != scalarsNow())
        return true;
    // The lists are compared only where setCurrentUserInfo() also renews them. Elsewhere a
    // difference would never be settled, and each call would send again.
    return EnvMgr::instance()->isOwnHome() &&
           (differ(m_userInfo.masteries, masteriesNow()) ||
            differ(m_userInfo.residents, residentsNow(false)) ||
            differ(m_userInfo.houseShareData, InventoryMgr::instance()->getUserHouseShareData()));
}

void StatisticsMgr::sendUserInfo(bool update) const
{
    Json::Value masteries;
    // Null without a stage, or when the current one is not a Stage. Then no mastery is added and
    // the value stays a JSON null, not an empty array.
    const auto* stage = dynamic_cast<Stage*>(StageInterface::m_instance);
    // The snapshot holds the grades of all kinds with a mastery, but only those with an object on
    // the map are sent.
    if (const MapLayer* map = stage ? stage->mapLayer() : nullptr)
        for (const auto& [id, grade] : m_userInfo.masteries)
            if (map->getMapObjectByObjectId(id)) {
                Json::Value& entry = masteries.append(Json::objectValue);
                entry["L_CID"] = std::to_string(id);
                entry["L_GRD"] = grade;
            }
    Json::Value residents;
    for (const auto& [id, level] : m_userInfo.residents) {
        Json::Value& entry = residents.append(Json::objectValue);
        entry["L_IID"] = std::to_string(id);
        entry["L_LEV"] = level;
    }
    PlumvexCaller::getInstance()->USERINFO(m_userInfo, masteries, residents, update);
}
