#include "Residents/ResidentMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Buildings/WorkerBuilding.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Inventory/InventoryMgr.h"
#include "Map/household.h"
#include "Residents/Resident.h"
#include "Residents/yard.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Clock.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr int kStartTileTries = 12;
constexpr float kAsideShare = 4.1f; ///< a full quarter both ways would be on the border to the next tile
constexpr int kLogWarning = 4;

using Residents = household::Figures<Resident>;

void putOn(Resident& resident, yard::Tile tile)
{
    resident.setPositionWithTile(tile.first, tile.second);
}

void putAnywhere(Resident& resident)
{
    const Point tile = farmMap() ? farmMap()->getRandomAllowableTilePos(kResidentMask) : kNoTile;
    putOn(resident, tile != kNoTile ? yard::whole(tile) : yard::kMiddle);
}

const HouseGradeInfo* ownHouse()
{
    const HouseGradeInfo* house = DataMgr::instance()->getHouseInfo(EnvMgr::instance()->myHouseGrade);
    if (!house)
        logAssert("Failed to get house info.");
    return house;
}

} // namespace

ResidentMgr::ResidentMgr() = default;

ResidentMgr::~ResidentMgr()
{
    stopTrainPlayCheck();
}

// --- Who is there ------------------------------------------------------------------------------------------

Resident* ResidentMgr::getResidentFromId(int residentId) const
{
    Resident* placed = household::find(m_placed, residentId, &Resident::residentId);
    return placed ? placed : household::find(m_stored, residentId, &Resident::residentId);
}

Resident* ResidentMgr::getResidentFromSlot(int slot) const
{
    return household::find(m_placed, slot, &Resident::slot);
}

Resident* ResidentMgr::getResidentFromIndex(int index) const
{
    return household::at(m_placed, index);
}

Resident* ResidentMgr::getUndisposedFromIndex(int index) const
{
    return household::at(m_stored, index);
}

int ResidentMgr::getResidentLevel(int residentId) const
{
    const Resident* resident = getResidentFromId(residentId);
    return resident ? resident->grade : 0;
}

bool ResidentMgr::isMaxLevel(int residentId) const
{
    const Resident* resident = getResidentFromId(residentId);
    const ResidentInfo* kind = resident ? resident->info() : nullptr;
    if (resident && !kind)
        logAssert("ResidentInfo not found.");
    return kind && resident->grade == kind->maxGrade;
}

bool ResidentMgr::existNewResident() const
{
    return std::ranges::any_of(m_stored, &Resident::isNew);
}

void ResidentMgr::cleanNewFlag()
{
    household::clearNewMarks(m_placed);
    household::clearNewMarks(m_stored);
}

// --- Coming and going --------------------------------------------------------------------------------------

Resident* ResidentMgr::addResident(int residentId, std::int64_t regTime, int grade, int slot, int levelUpExp,
                                   int tileX, int tileY)
{
    if (residentId < 1)
        return ScreenLog::instance()->trace("Resident data fault."), nullptr;
    Resident* resident = getResidentFromId(residentId);
    if (!resident) {
        const ResidentInfo* kind = DataMgr::instance()->getResidentInfo(residentId);
        const Ref<Resident> made = kind ? Actor::load<Resident>(kind->uiFile) : nullptr;
        if (!made)
            return ScreenLog::instance()->trace("Resident load failure."), nullptr;
        resident = m_stored.emplace_back(made);
        resident->setResidentId(residentId);
        resident->slot = slot;
    }
    resident->regTime = regTime;
    resident->levelUpExp = levelUpExp;
    if (std::exchange(resident->grade, grade) != grade && resident->workerBuilding())
        resident->workerBuilding()->retime();
    chooseFirstTile(*resident, tileX, tileY);
    return resident;
}

void ResidentMgr::chooseFirstTile(Resident& resident, int tileX, int tileY)
{
    const yard::Tile here = yard::whole(resident.getTilePosition());
    // One who is on his way may be cutting the corner of something.
    if (resident.workerBuilding() || resident.hasPath() ||
        (here.first > 0 && here.second > 0 && yard::isFree(here)))
        return;
    if (tileX != 0 && tileY != 0 && !yard::isFree({tileX, tileY}))
        putOn(resident,
              std::exchange(m_secondYardTile, !m_secondYardTile) ? yard::kMiddle : yard::kBesideMiddle);
    else if (tileX == 0 && tileY == 0)
        putAnywhere(resident);
}

bool ResidentMgr::mayMoveIn(const Resident& resident, bool byUser) const
{
    if (!farmMap() || !household::holds(m_stored, &resident) || resident.workerBuilding() || targetSlot < 1 ||
        getResidentFromSlot(targetSlot))
        return false;
    const HouseGradeInfo* house = byUser && EnvMgr::instance()->isOwnHome() ? ownHouse() : nullptr;
    return !byUser || (house && targetSlot <= house->slotCount);
}

bool ResidentMgr::pollResident(Resident* resident, bool byUser)
{
    if (!resident || household::holds(m_placed, resident))
        return false;
    if (!mayMoveIn(*resident, byUser)) {
        logAssert("pollResident failure.");
        resident->slot = Resident::kNoSlot;
        return false;
    }
    household::move(resident, m_stored, m_placed);
    resident->slot = targetSlot;
    household::faceByChance(*resident);

    resident->waitsForHello = byUser || awaitsLoginGreeting();
    if (byUser)
        Comm::instance()->pollResident(resident->residentId(), resident->slot);
    else if (resident->waitsForHello)
        putOnStartTile(*resident);
    else
        putAnywhere(*resident);
    farmMap()->addObject(resident);

    if (resident->reward.start == 0 || resident->reward.end == 0)
        resident->resetReward();
    if (resident->eventReward.start == 0)
        resident->resetEventReward(false);
    resident->animateIdle();
    if (!resident->waitsForHello)
        resident->startMoving();
    Stage::g_stage->refreshResidentEditUI();
    ResidentEventMgr::instance()->checkEventTrigger(resident->residentId());
    resident->setSchedule(true);
    return true;
}

bool ResidentMgr::awaitsLoginGreeting() const
{
    const EnvMgr* session = EnvMgr::instance();
    return session->isOwnHome() && session->justLoggedIn && !loginGreetingStarted;
}

void ResidentMgr::putOnStartTile(Resident& resident)
{
    if (m_startTileIndex >= std::size(yard::kStartTiles)) {
        ScreenLog::instance()->log(kLogWarning, "resident initial pos overflow.");
        return putAnywhere(resident);
    }
    yard::Tile tile = yard::kStartTiles[m_startTileIndex++];
    for (int tries = 0; tries < kStartTileTries; ++tries) {
        if (std::ranges::count(m_usedStartTiles, tile) == 0 && yard::isFree(tile)) {
            // Not on the very middle, or they would stand as if on parade.
            const Size pixels = farmMap()->aTileSize();
            const Point aside{Random::below(3) > 0 ? -pixels.width : 0,
                              Random::below(2) > 0 ? pixels.height : -pixels.height};
            putOn(resident, m_usedStartTiles.emplace_back(tile));
            return resident.setPosition(resident.position() +
                                        aside / (kAsideShare * static_cast<float>(View::pixelFactor())));
        }
        tile = yard::whole(IsometricMapUtil::getNextTilePos(yard::point(tile), IsometricMapUtil::DOWN_LEFT));
    }
    putAnywhere(resident);
}

bool ResidentMgr::keepResident(Resident* resident)
{
    if (!household::holds(m_placed, resident) || !EnvMgr::instance()->isOwnHome() || !farmMap()) {
        logAssert("keepResident failure.");
        return false;
    }
    Comm::instance()->keepResident(resident->residentId(), resident->slot);
    resident->cutTrainPlay();
    household::move(resident, m_placed, m_stored);
    farmMap()->removeObject(resident);

    resident->slot = Resident::kNoSlot;
    resident->waitsForHello = true;
    resident->clearReward();
    resident->setPositionWithTile(0, 0);
    resident->setVisible(true); // he may not have appeared yet
    resident->removeAllPath();
    resident->setSchedule(false);
    Stage::g_stage->refreshResidentEditUI();
    return true;
}

void ResidentMgr::clearAll()
{
    switchTrainPlay(false);
    m_placed.clear();
    m_stored.clear();
    m_usedStartTiles.clear();
    m_startTileIndex = 0;
    introduced = loginGreetingStarted = false;
}

// --- The house ---------------------------------------------------------------------------------------------

int ResidentMgr::getSlotCount() const
{
    const HouseGradeInfo* house = ownHouse();
    return house ? house->slotCount + !DataMgr::instance()->isMaxHouseGrade(house->grade) : 0;
}

bool ResidentMgr::isSlotExpandable() const
{
    return household::canHaveMorePlaces(EnvMgr::instance()->myHouseGrade,
                                        InventoryMgr::instance()->getLevel(),
                                        [](int grade) { return DataMgr::instance()->getHouseInfo(grade); });
}

// --- Rewards -----------------------------------------------------------------------------------------------

void ResidentMgr::setReward(Resident* resident, const AutoGenReward& reward)
{
    resident->previousReward = std::exchange(resident->reward, reward);
}

void ResidentMgr::setEventReward(Resident* resident, const AutoGenReward& reward)
{
    resident->previousEventReward = std::exchange(resident->eventReward, reward);
}

void ResidentMgr::eventRewardEventEnd()
{
    for (const Residents* residents : {&m_placed, &m_stored}) // workers are in store
        for (Resident* resident : *residents)
            if (resident->eventReward.start != 0 && !resident->rewardInEvent())
                resident->resetEventReward(false);
}

void ResidentEventMgr::checkEventTrigger(int residentId)
{
    TutorialMgr::checkTutorialConditions({.residentId = residentId});
}
