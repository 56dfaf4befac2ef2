#include "House/Residents/HouseResidentMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "Map/household.h"
#include "Platform/AdjustCaller.h"
#include "Platform/PlumvexCaller.h"
#include "Shops/LimitedShopMissionMgr.h"
#include "engine/Clock.h"

namespace {

constexpr float kScaleInRoom = 1.3f;

HouseMapLayer* roomOf(int houseId)
{
    const StageHouse* stage = StageHouse::g_stageHouse;
    return stage ? stage->getMapLayer(houseId, EnvMgr::instance()->homeUserId) : nullptr;
}

int shownHouse()
{
    const StageHouse* stage = StageHouse::g_stageHouse;
    return stage && stage->mapLayer() ? stage->mapLayer()->houseId() : 0;
}

const HouseGradeInfo* ownDoors()
{
    const HouseMgr* house = HouseMgr::instance();
    const HouseGradeInfo* doors = house->getResidentSlot(house->m_houseGrade);
    if (!doors)
        logAssert("Failed to get house resident slot info");
    return doors;
}

void refreshList()
{
    if (StageHouse* stage = StageHouse::g_stageHouse)
        stage->refreshHouseResidentEditUI();
}

} // namespace

HouseResidentMgr::HouseResidentMgr() = default;

HouseResidentMgr::~HouseResidentMgr() = default;

// --- Who is there ------------------------------------------------------------------------------------------

HouseResident* HouseResidentMgr::getHouseResidentFromId(int residentId) const
{
    HouseResident* placed = getDisposedFromId(residentId);
    return placed ? placed : household::find(m_stored, residentId, &HouseResident::residentId);
}

HouseResident* HouseResidentMgr::getDisposedFromId(int residentId) const
{
    return household::find(m_placed, residentId, &HouseResident::residentId);
}

HouseResident* HouseResidentMgr::getHouseResidentFromSlot(int slot) const
{
    return household::find(m_placed, slot, &HouseResident::slot);
}

HouseResident* HouseResidentMgr::getHouseResidentFromIndex(int index) const
{
    return household::at(m_placed, index);
}

HouseResident* HouseResidentMgr::getUndisposedFromIndex(int index) const
{
    return household::at(m_stored, index);
}

bool HouseResidentMgr::isMaxLevel(int residentId) const
{
    const HouseResident* resident = getHouseResidentFromId(residentId);
    const HouseResidentInfo* kind = resident ? resident->info() : nullptr;
    if (resident && !kind)
        logAssert("HouseResidentInfo not found.");
    return kind && resident->grade == kind->maxGrade;
}

float HouseResidentMgr::getScore(int residentId) const
{
    const HouseResident* placed = getDisposedFromId(residentId);
    const HouseResidentInfo* kind = HouseMgr::instance()->getHouseResidentInfo(residentId);
    const auto& levels = HouseMgr::instance()->m_residentLevelValues;
    const auto worth = std::ranges::find(levels, placed ? placed->grade : 0, &HouseScoreResidentLevel::key);
    return kind && worth != levels.end() ? worth->value * kind->getScore() : 0;
}

bool HouseResidentMgr::existNewHouseResident() const
{
    return std::ranges::any_of(m_stored, &HouseResident::isNew);
}

void HouseResidentMgr::cleanNewFlag()
{
    household::clearNewMarks(m_placed);
    household::clearNewMarks(m_stored);
}

// --- Coming and going --------------------------------------------------------------------------------------

HouseResident* HouseResidentMgr::addHouseResident(int residentId, std::int64_t regTime, int grade,
                                                  int levelUpExp, bool isNew)
{
    if (residentId < 1)
        return ScreenLog::instance()->trace("HouseResident data fault."), nullptr;
    HouseResident* resident = getHouseResidentFromId(residentId);
    if (!resident) {
        const HouseResidentInfo* kind = HouseMgr::instance()->getHouseResidentInfo(residentId);
        const auto made = kind ? Actor::load<HouseResident>(kind->uiFile) : nullptr;
        if (!made)
            return ScreenLog::instance()->trace("HouseResident load failure."), nullptr;
        resident = m_stored.emplace_back(made);
        resident->setResidentId(residentId);
        resident->setSchedule(false);
    }
    resident->regTime = regTime;
    resident->grade = grade;
    resident->levelUpExp = levelUpExp;
    resident->isNew = isNew;
    return resident;
}

bool HouseResidentMgr::mayMoveIn(const HouseResident& resident, bool isNew) const
{
    if (!household::holds(m_stored, &resident) || m_targetSlot < 1 || getHouseResidentFromSlot(m_targetSlot))
        return false;
    const HouseGradeInfo* doors = isNew && EnvMgr::instance()->isOwnHome() ? ownDoors() : nullptr;
    return !isNew || (doors && m_targetSlot <= doors->slotCount);
}

bool HouseResidentMgr::pollHouseResident(HouseResident* resident, bool isNew, int houseId, int tileX,
                                         int tileY)
{
    if (!resident)
        return logAssert("houseResident is nullptr."), false;
    if (household::holds(m_placed, resident))
        return false;
    if (!mayMoveIn(*resident, isNew))
        return logAssert("pollHouseResident failure."), false;

    household::move(resident, m_stored, m_placed);
    resident->slot = m_targetSlot;
    resident->houseId = houseId != 0 ? houseId : shownHouse();
    resident->waitsForHello = isNew || awaitsLoginGreeting();
    household::faceByChance(*resident);
    if (HouseMapLayer* room = roomOf(resident->houseId))
        putInto(*room, *resident, isNew, {static_cast<float>(tileX), static_cast<float>(tileY)});
    if (isNew)
        Comm::instance()->pollHouseResident(resident->residentId(), resident->slot, resident->houseId);

    if (resident->reward.start == 0 || resident->reward.end == 0)
        resident->resetReward();
    if (resident->eventReward.start == 0)
        resident->resetEventReward(false);
    if (!resident->waitsForHello)
        resident->startMoving();
    refreshList();
    HouseTutorialMgr::instance()->checkTutorialConditions(resident->residentId());
    resident->setSchedule(true);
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
    if (isNew) {
        tile = start;
        room.setFrontDoorPos();
    } else if (tile == kNoTile ||
               !map.isWalkable(roomLayer::kNoRoad, static_cast<int>(tile.x), static_cast<int>(tile.y))) {
        tile = room.getRandomAllowableTilePos(roomLayer::kNoRoad);
        if (tile == kNoTile)
            tile = start;
    }
    resident.setPositionWithTile(static_cast<int>(tile.x), static_cast<int>(tile.y));
    resident.animateIdle();
}

bool HouseResidentMgr::keepHouseResident(HouseResident* resident)
{
    if (!household::holds(m_placed, resident) || !EnvMgr::instance()->isOwnHome())
        return logAssert("keepHouseResident failure."), false;
    Comm::instance()->keepHouseResident(resident->residentId(), resident->slot, resident->houseId);
    household::move(resident, m_placed, m_stored);
    if (HouseMapLayer* room = roomOf(resident->houseId))
        room->removeObject(resident);

    resident->slot = HouseResident::kNoSlot;
    resident->houseId = 0;
    resident->waitsForHello = true;
    resident->clearReward();
    resident->removeAllPath();
    resident->setVisible(true); // he may not have appeared yet
    resident->setScale(1);
    resident->setSchedule(false);
    refreshList();
    return true;
}

void HouseResidentMgr::clearAll()
{
    m_placed.clear();
    m_saved.clear();
    m_stored.clear();
}

// --- Doors -------------------------------------------------------------------------------------------------

int HouseResidentMgr::getSlotCount() const
{
    const HouseGradeInfo* doors = ownDoors();
    return doors ? doors->slotCount + !HouseMgr::instance()->isMaxResidentSlotGrade(doors->grade) : 0;
}

bool HouseResidentMgr::isSlotExpandable() const
{
    const HouseMgr* house = HouseMgr::instance();
    return household::canHaveMorePlaces(house->m_houseGrade, HouseInventoryMgr::instance()->getLevel(),
                                        [house](int grade) { return house->getResidentSlot(grade); });
}

void HouseResidentMgr::saveHouseResident()
{
    m_saved = m_placed;
}

bool HouseResidentMgr::isResidentChange()
{
    const auto saved = std::exchange(m_saved, {});
    return !saved.empty() &&
           (saved.size() != m_placed.size() || !std::ranges::all_of(saved, [this](const auto& resident) {
                return household::holds(m_placed, resident.get());
            }));
}

// --- What they do together ---------------------------------------------------------------------------------

void HouseResidentMgr::eventRewardEventEnd()
{
    for (HouseResident* resident : m_placed)
        if (resident->eventReward.start != 0 &&
            !EventMgr::instance()->getEventInfoResidentById(resident->residentId()))
            resident->resetEventReward(false);
}

bool HouseResidentMgr::awaitsLoginGreeting() const
{
    const EnvMgr* session = EnvMgr::instance();
    return session->isOwnHome() && session->justLoggedIn && !m_isIntroduced;
}

void HouseResidentMgr::introduceHouseResidents(bool withOpen)
{
    m_isIntroduced |= !withOpen;
    household::sayHello(m_placed, withOpen);
    if (StageHouse* stage = withOpen ? StageHouse::g_stageHouse : nullptr)
        stage->showHouseScoreAction(true);
}

// --- On a visit --------------------------------------------------------------------------------------------

void HouseResidentMgr::setVisitRewardInfo(int total, const std::string& resetDate)
{
    m_visitRewardTotal = total;
    m_visitRewardResetDate = resetDate;
    m_unansweredVisitRewards = 0;
}

bool HouseResidentMgr::hasAllVisitRewards() const
{
    return m_visitRewardTotal >= HouseMgr::instance()->m_factors.socialVisitResidentRewardMaxLeaf;
}

void HouseResidentMgr::showVisitReward()
{
    const EnvMgr* session = EnvMgr::instance();
    ScreenLog* log = ScreenLog::instance();
    const char* why = !session->myHouseEnabled  ? "MY HOUSE IS NOT OPEN"
                      : session->isUnclesHome() ? "HOUSE_VISIT_REWARD UNCLE FARM"
                      : hasAllVisitRewards()    ? "HOUSE_VISIT_REWARD ALL COMPLETED"
                                                : nullptr;
    if (why) {
        log->trace("%s", why);
        return;
    }
    const HouseFactors& factors = HouseMgr::instance()->m_factors;
    const int most = std::max(factors.socialVisitResidentRewardMax, 1);
    const int count = 1 + static_cast<int>(Random::below(static_cast<std::uint32_t>(most)));
    log->trace("HOUSE_VISIT_REWARD MIN:%d, MAX:%d, TOT:%d", factors.socialVisitResidentRewardMin, most,
               count);
    for (int i = 0; i < std::min(count, getHouseResidentCount()); ++i)
        getHouseResidentFromIndex(i)->showVisitReward();
}

void HouseResidentMgr::hideAllVisitReward()
{
    if (EnvMgr::instance()->isOwnHome()) // the last leaf may land when the player is back
        return;
    for (HouseResident* resident : m_placed)
        resident->resetVisitReward();
}

void HouseResidentMgr::onGetVisitReward()
{
    const int leaves = HouseMgr::instance()->m_factors.socialVisitResidentRewardLeaf;
    HouseInventoryMgr* wallet = HouseInventoryMgr::instance();
    AdjustCaller::instance()->sendGameEvent(AdjustCaller::VISIT_REWARD);
    const int held = wallet->addCurrency(CURRENCY_LEAF, leaves);
    PlumvexCaller::MONEY_G_FRIEND_HERO_TOBBIN_REWARD_FriendHeroTobbinReward(
        wallet->getLevel(), PlumvexCaller::TAG_LEAF, "VisitReward", "", 0, 0, leaves, held);
    m_visitRewardTotal += leaves;
    if (hasAllVisitRewards())
        hideAllVisitReward();
    ++m_unansweredVisitRewards;
    Comm::instance()->houseGetVisitReward(EnvMgr::instance()->homeUserId);
    LimitedShopMissionMgr::instance()->onRoomResidentReward(leaves);
}

bool HouseResidentMgr::onVisitRewardAnswered()
{
    m_unansweredVisitRewards = std::max(m_unansweredVisitRewards - 1, 0);
    return m_unansweredVisitRewards == 0;
}
