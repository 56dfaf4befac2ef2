/*
 * Turns what the player does in the house into progress of its achievements. Deeds that add up go
 * through onAchieve() or countWhere(), while states such as a score or a number of residents go
 * through raise(), which keeps the highest value. A step that is reached comes back through
 * announce(), which reports it, shows the banner and updates the mark on the HUD.
 */
#include "House/Progress/HouseAchieveMgr.h"

#include "House/Progress/HouseAchieveNotice.h"
#include "House/Progress/HouseDailyMissionMgr.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "Platform/PlumvexCaller.h"

namespace {

constexpr auto kAny = [](const AchieveStepInfo&) { return true; };

} // namespace

void HouseAchieveMgr::announce(const AchieveStepInfo& info, int step)
{
    PlumvexCaller::getInstance()->ACHIEVEMENT_EventOccured(
        PlumvexCaller::ACHIEVEMENT_HOUSE, InventoryMgr::instance()->getLevel(), info.id, step);
    HouseAchieveNotice::showAchieveNotice(info.id, step);
    showNews();
}

void HouseAchieveMgr::showNews()
{
    // There is a HUD only while the house is shown. The mark is worked out anew, so this also puts
    // it out when nothing is left to claim.
    if (HouseHUD* hud = HouseHUD::g_houseHUD)
        hud->showAchieveNewMark(existRewardable());
}

template <class Fits>
void HouseAchieveMgr::raise(std::string_view type, int value, Fits fits)
{
    // Strictly less, so a value that falls or stays the same changes nothing: with 5 stored, 3 and
    // 5 are ignored and 8 is set.
    for (AchieveStepInfo& info : m_goals)
        if (info.type == type && info.value < value && fits(info))
            setValue(info, value);
}

void HouseAchieveMgr::onGetLeaf(int amount)
{
    onAchieve("HOUSE_GET_LEAF", amount);
    HouseDailyMissionMgr::instance()->onGetLeaf(amount);
}

void HouseAchieveMgr::onGetDecoLeaf(int amount)
{
    onAchieve("HOUSE_GET_DECO_LEAF", amount);
}

void HouseAchieveMgr::onGetDeco(std::int64_t objectId)
{
    const HouseObject* object = HouseMgr::instance()->getObject(static_cast<int>(objectId));
    // An unknown id counts for nothing, and neither does an object of another type.
    if (object && object->type == "HOUSE_WALL_DECO")
        onAchieve("HOUSE_GET_WALL_DECO", 1);
    else if (object && object->type == "HOUSE_TILE_DECO")
        onAchieve("HOUSE_GET_TILE_DECO", 1);
}

void HouseAchieveMgr::onSetItemPoll(const HouseObject* object)
{
    // The set id is 0 for an object outside any set. The condition picks the goals of this one
    // set; without it, the count for set 7 would also raise the goals of set 8.
    if (object && object->decoSetId > 0)
        raise("HOUSE_SET_ITEM_POLL",
              HouseInventoryMgr::instance()->getSetObjectCountMapped(object->decoSetId),
              [set = object->decoSetId](const AchieveStepInfo& info) { return info.condition_value == set; });
}

void HouseAchieveMgr::onInteriorPoint(int score)
{
    raise("HOUSE_INTERIOR_POINT", score, kAny);
}

void HouseAchieveMgr::onResidentPollCount()
{
    raise("HOUSE_RESIDENT_POLL_COUNT", HouseResidentMgr::instance()->getHouseResidentCount(), kAny);
}

void HouseAchieveMgr::onInteriorSetComplete()
{
    countWhere(
        [](const AchieveStepInfo& info) {
            return info.type == "HOUSE_INTERIOR_COMPLETE_BONUS" && !info.isCompleted() && !info.isClaimable();
        },
        1);
}
