/*
 * Moves the house's lodgers between the store and the doors, and keeps the record, the figure in
 * the room and the server in step. Household holds the lists of placed and stored lodgers and
 * rules on who may move; this class adds the rooms, the requests and the scores.
 * pollHouseResident() serves both a move made by the player and one that restores a known state,
 * and isNew tells them apart. A figure is put into a room only if that room is on the stage, so
 * the record can be placed without one.
 */
#include "House/Residents/HouseResidentMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "Shops/LimitedShopMissionMgr.h"
#include "engine/Clock.h"

namespace {

constexpr float kScaleInRoom = 1.3f;

HouseMapLayer* roomOf(int houseId)
{
    // Null without a stage. The room is looked up for homeUserId, the user whose home is shown,
    // who need not be the player.
    const StageHouse* stage = StageHouse::g_stageHouse;
    return stage ? stage->getMapLayer(houseId, EnvMgr::instance()->homeUserId) : nullptr;
}

int shownHouse()
{
    const StageHouse* stage = StageHouse::g_stageHouse;
    return stage && stage->mapLayer() ? stage->mapLayer()->houseId() : 0;
}

void refreshList()
{
    if (StageHouse* stage = StageHouse::g_stageHouse)
        stage->refreshHouseResidentEditUI();
}

} // namespace

float HouseResidentMgr::getScore(int residentId) const
{
    const HouseResident* placed = getDisposedFromId(residentId);
    const HouseResidentInfo* kind = HouseMgr::instance()->getHouseResidentInfo(residentId);
    const auto& levels = HouseMgr::instance()->m_residentLevelValues;
    // A lodger in store is rated as grade 0. One placed at grade 2, with a value of 1.5 for that
    // grade and a kind score of 20, gives 30. An unknown kind or a grade without a row gives 0.
    const auto worth = std::ranges::find(levels, placed ? placed->grade : 0, &HouseScoreResidentLevel::key);
    return kind && worth != levels.end() ? worth->value * kind->getScore() : 0;
}

// --- Coming and going --------------------------------------------------------------------------------------

HouseResident* HouseResidentMgr::addHouseResident(int residentId, std::int64_t regTime, int grade,
                                                  int levelUpExp, bool isNew)
{
    auto* resident = meet<HouseResident>(residentId, HouseMgr::instance()->getHouseResidentInfo(residentId));
    if (!resident)
        return nullptr;
    resident->regTime = regTime;
    resident->grade = grade;
    resident->levelUpExp = levelUpExp;
    // Lodgers met on a visit are not marked as new.
    if (isNew && EnvMgr::instance()->isOwnHome())
        resident->info()->isNew = true;
    return resident;
}

bool HouseResidentMgr::pollHouseResident(HouseResident* resident, bool isNew, int houseId, int tileX,
                                         int tileY)
{
    if (!resident)
        return logAssert("houseResident is nullptr."), false;
    // Somebody who already has a place is turned away quietly; this is not logged as a failure.
    if (isPlaced(resident))
        return false;
    // Must come before the request below, which sends the slot he has been given.
    if (!takePlace(*resident, isNew))
        return logAssert("pollHouseResident failure."), false;
    resident->houseId = houseId != 0 ? houseId : shownHouse();
    if (HouseMapLayer* room = roomOf(resident->houseId))
        putInto(*room, *resident, isNew, {static_cast<float>(tileX), static_cast<float>(tileY)});
    // Restoring a known state sends nothing, as the server has it already.
    if (isNew)
        Comm::instance()->pollHouseResident(resident->residentId(), resident->slot, resident->houseId);
    settle(*resident);
    refreshList();
    HouseTutorialMgr::instance()->checkTutorialConditions(resident->residentId());
    if (isNew) {
        HouseMgr* house = HouseMgr::instance();
        HouseAchieveMgr::instance()->onResidentPollCount();
        // The gauge shows the score later, when he may have left again.
        HouseAchieveMgr::instance()->onInteriorPoint(house->getRoomScore(false) + house->getRoomBonusScore());
    }
    return true;
}

void HouseResidentMgr::putInto(HouseMapLayer& room, HouseResident& resident, bool isNew, Point tile)
{
    resident.setScale(kScaleInRoom);
    room.addObject(&resident);
    const Point start = room.roomInfo()->residentPos;
    const MapView& map = room;
    // A lodger placed by the player enters at the room's starting tile, whatever tile was passed.
    // Otherwise the passed tile is kept if it can be walked on.
    if (isNew) {
        tile = start;
        room.setFrontDoorPos();
    } else if (tile == kNoTile ||
               !map.isWalkable(roomLayer::kNoRoad, static_cast<int>(tile.x), static_cast<int>(tile.y))) {
        // Say (5, 7) is now blocked by furniture: a random tile of the road is drawn instead. If
        // none is free the draw gives kNoTile, and he starts where a new lodger would.
        tile = room.getRandomAllowableTilePos(roomLayer::kNoRoad);
        if (tile == kNoTile)
            tile = start;
    }
    resident.setPositionWithTile(static_cast<int>(tile.x), static_cast<int>(tile.y));
    resident.animateIdle();
}

bool HouseResidentMgr::keepHouseResident(HouseResident* resident)
{
    if (!mayMoveOut(resident))
        return logAssert("keepHouseResident failure."), false;
    // The request and the search for the room both need his slot and house, so they come before
    // leavePlace() and the reset of houseId.
    Comm::instance()->keepHouseResident(resident->residentId(), resident->slot, resident->houseId);
    if (HouseMapLayer* room = roomOf(resident->houseId))
        room->removeObject(resident);
    leavePlace(*resident);
    resident->houseId = 0;
    // Undoes the 1.3 that putInto() gave him for the room.
    resident->setScale(1);
    refreshList();
    return true;
}

void HouseResidentMgr::clearAll()
{
    Household::clearAll();
    // With the note gone too, isResidentChange() answers false until a new one is taken.
    m_saved.clear();
}

// --- Doors -------------------------------------------------------------------------------------------------

const HouseGradeInfo* HouseResidentMgr::home(int gradesOn) const
{
    const HouseMgr* house = HouseMgr::instance();
    // Counted from the present grade: 0 is the house as it is, 1 the next grade.
    return house->getResidentSlot(house->m_houseGrade + gradesOn);
}

int HouseResidentMgr::getSlotCount() const
{
    const HouseGradeInfo* doors = home(0);
    if (!doors)
        return logAssert("Failed to get house resident slot info"), 0;
    // One entry more than there are doors while a higher grade can still be reached: 4 doors give
    // 5 entries, and at the highest grade 4.
    return doors->slotCount + !HouseMgr::instance()->isMaxResidentSlotGrade(doors->grade);
}

void HouseResidentMgr::saveHouseResident()
{
    m_saved = m_placed;
}

bool HouseResidentMgr::isResidentChange()
{
    // Taking the note out empties it, which is why a second call answers false.
    const Dwellers saved = std::exchange(m_saved, {});
    // Equal numbers are not enough: if A and B were noted and A and C live there now, both counts
    // are 2, but B is no longer placed, so the answer is true. Lodgers who merely swap doors do
    // not count as a change. An empty note gives false.
    return !saved.empty() &&
           (saved.size() != m_placed.size() ||
            !std::ranges::all_of(saved, [this](const Dweller* one) { return isPlaced(one); }));
}

// --- What they do together ---------------------------------------------------------------------------------

void HouseResidentMgr::introduceHouseResidents(bool withOpen)
{
    sayHello(withOpen);
    // The score is shown only when lodgers are introduced after a visit to the doors, and only if
    // the stage exists.
    if (StageHouse* stage = withOpen ? StageHouse::g_stageHouse : nullptr)
        stage->showHouseScoreAction(true);
}

VisitGifts HouseResidentMgr::visitGifts() const
{
    const HouseFactors& factors = HouseMgr::instance()->m_factors;
    return {.name = "HOUSE_VISIT_REWARD",
            .currency = CURRENCY_LEAF,
            .amount = factors.socialVisitResidentRewardLeaf,
            .mostADay = factors.socialVisitResidentRewardMaxLeaf,
            .fewestGivers = factors.socialVisitResidentRewardMin,
            .mostGivers = factors.socialVisitResidentRewardMax};
}

void HouseResidentMgr::showVisitReward()
{
    // If the player's own house is not open, no gifts are laid out and a line in the log is all
    // that happens.
    if (EnvMgr::instance()->myHouseEnabled)
        return Household::showVisitReward();
    ScreenLog::instance()->trace("MY HOUSE IS NOT OPEN");
}

void HouseResidentMgr::onGetVisitReward(HouseResident& giver)
{
    bookVisitReward(giver);
    Comm::instance()->houseGetVisitReward(EnvMgr::instance()->homeUserId);
    // The mission is credited with the leaves of a single gift, the same amount that visitGifts()
    // gives to Household.
    LimitedShopMissionMgr::instance()->onRoomResidentReward(visitGifts().amount);
}
