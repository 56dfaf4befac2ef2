/*
 * Moves residents between the store and the map and keeps their records. addResident() writes a
 * record and looks after the tile, pollResident() takes a place in the house before the figure
 * goes on the map, and keepResident() takes the figure off before it gives the place up. Those who
 * still wait for their greeting are spread over start tiles, and the index and the list of used
 * tiles run on from one to the next until clearAll() resets them.
 */
#include "Residents/ResidentMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Buildings/WorkerBuilding.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Residents/yard.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Clock.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr int kStartTileTries = 12;
constexpr float kAsideShare = 4.1f; ///< a full quarter both ways would be on the border to the next tile
constexpr int kLogWarning = 4;

void putOn(Resident& resident, yard::Tile tile)
{
    resident.setPositionWithTile(tile.first, tile.second);
}

void putAnywhere(Resident& resident)
{
    // Without a map, or when the map finds no tile, he goes to the middle of the yard.
    const Point tile = farmMap() ? farmMap()->getRandomAllowableTilePos(kResidentMask) : kNoTile;
    putOn(resident, tile != kNoTile ? yard::whole(tile) : yard::at(yard::kMiddle));
}

} // namespace

ResidentMgr::~ResidentMgr()
{
    stopTrainPlayCheck();
}

int ResidentMgr::getResidentLevel(int residentId) const
{
    const Resident* resident = getResidentFromId(residentId);
    return resident ? resident->grade : 0;
}

// --- Coming and going --------------------------------------------------------------------------------------

Resident* ResidentMgr::addResident(int residentId, std::int64_t regTime, int grade, int levelUpExp, int tileX,
                                   int tileY)
{
    auto* resident = meet<Resident>(residentId, DataMgr::instance()->getResidentInfo(residentId));
    if (!resident)
        return nullptr;
    resident->regTime = regTime;
    resident->levelUpExp = levelUpExp;
    // The exchange stores the new grade and yields the old one, so the building is retimed only
    // after a real change and with the new grade already in place.
    if (std::exchange(resident->grade, grade) != grade && resident->workerBuilding())
        resident->workerBuilding()->retime();
    chooseFirstTile(*resident, tileX, tileY);
    return resident;
}

void ResidentMgr::chooseFirstTile(Resident& resident, int tileX, int tileY)
{
    // One who works, walks or stands on a free tile with both coordinates above 0 stays where he
    // is, so a record that comes again does not make him jump.
    const yard::Tile here = yard::whole(resident.getTilePosition());
    // One who is on his way may be cutting the corner of something.
    if (resident.workerBuilding() || resident.hasPath() ||
        (here.first > 0 && here.second > 0 && yard::isFree(here)))
        return;
    // The two yard tiles are used by turns, kBesideMiddle first and then kMiddle, so that two who
    // come one after the other do not share a tile.
    if (tileX != 0 && tileY != 0 && !yard::isFree({tileX, tileY}))
        putOn(resident, yard::at(std::exchange(m_secondYardTile, !m_secondYardTile) ? yard::kMiddle
                                                                                    : yard::kBesideMiddle));
    else if (tileX == 0 && tileY == 0)
        putAnywhere(resident);
}

bool ResidentMgr::pollResident(Resident* resident, bool byUser)
{
    if (!resident || isPlaced(resident))
        return false;
    // takePlace() stands last in the condition because it changes something: no place is taken
    // when an earlier test has failed.
    if (!farmMap() || resident->workerBuilding() || !takePlace(*resident, byUser))
        return logAssert("pollResident failure."), false;
    if (byUser)
        Comm::instance()->pollResident(resident->residentId(), resident->slot);
    else if (resident->waitsForHello)
        putOnStartTile(*resident);
    else
        putAnywhere(*resident);
    farmMap()->addObject(resident);
    resident->animateIdle();
    settle(*resident);
    Stage::g_stage->refreshResidentEditUI();
    ResidentEventMgr::instance()->checkEventTrigger(resident->residentId());
    return true;
}

void ResidentMgr::putOnStartTile(Resident& resident)
{
    // The index moves on with each resident who gets this far and does not go back when he leaves,
    // so the table can run out.
    if (m_startTileIndex >= std::size(yard::kStartTiles)) {
        ScreenLog::instance()->log(kLogWarning, "resident initial pos overflow.");
        return putAnywhere(resident);
    }
    yard::Tile tile = yard::at(yard::kStartTiles[m_startTileIndex++]);
    // A tile that is used or not free passes him on to its neighbour down left, up to twelve tiles
    // in all. After that any tile will do.
    for (int tries = 0; tries < kStartTileTries; ++tries) {
        if (std::ranges::count(m_usedStartTiles, tile) == 0 && yard::isFree(tile)) {
            // Not on the very middle, or they would stand as if on parade.
            const Size pixels = farmMap()->aTileSize();
            const Point aside{Random::below(3) > 0 ? -pixels.width : 0,
                              Random::below(2) > 0 ? pixels.height : -pixels.height};
            // The tile is noted as used in the same step, before the shift, so the next resident
            // does not get it too.
            putOn(resident, m_usedStartTiles.emplace_back(tile));
            // With a tile 82 pixels wide and a pixel factor of 1, the shift to the left is 82 /
            // 4.1 = 20.
            return resident.setPosition(resident.position() +
                                        aside / (kAsideShare * static_cast<float>(View::pixelFactor())));
        }
        tile = yard::whole(IsometricMapUtil::getNextTilePos(yard::point(tile), IsometricMapUtil::DOWN_LEFT));
    }
    putAnywhere(resident);
}

bool ResidentMgr::keepResident(Resident* resident)
{
    if (!farmMap() || !mayMoveOut(resident))
        return logAssert("keepResident failure."), false;
    // The slot is read for the message while he still holds it; leavePlace() must come later.
    Comm::instance()->keepResident(resident->residentId(), resident->slot);
    resident->cutTrainPlay();
    farmMap()->removeObject(resident);
    leavePlace(*resident);
    resident->setPositionWithTile(0, 0);
    Stage::g_stage->refreshResidentEditUI();
    return true;
}

void ResidentMgr::clearAll()
{
    // The grades are noted before the household is emptied. A clearing on a visit, or a second one
    // with nobody left, keeps the earlier note.
    if (EnvMgr::instance()->isOwnHome() && !(m_placed.empty() && m_stored.empty())) {
        gradesAtHome.clear();
        for (const Resident* resident : placed())
            gradesAtHome.emplace(resident->residentId(), resident->grade);
    }
    switchTrainPlay(false);
    Household::clearAll();
    m_usedStartTiles.clear();
    m_startTileIndex = 0;
    introduced = false;
}

// --- The house ---------------------------------------------------------------------------------------------

const HouseGradeInfo* ResidentMgr::home(int gradesOn) const
{
    // With a grade of 3, home(0) looks up grade 3 and home(1) grade 4.
    return DataMgr::instance()->getHouseInfo(EnvMgr::instance()->myHouseGrade + gradesOn);
}

int ResidentMgr::getSlotCount() const
{
    const HouseGradeInfo* house = home(0);
    if (!house)
        return logAssert("Failed to get house info."), 0;
    // The bool counts as 1 while the house can still grow: 5 places give 6 slots below the highest
    // grade, and 5 at it.
    return house->slotCount + !DataMgr::instance()->isMaxHouseGrade(house->grade);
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

void ResidentEventMgr::checkEventTrigger(int residentId)
{
    TutorialMgr::checkTutorialConditions({.residentId = residentId});
}
