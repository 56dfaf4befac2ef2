/*
 * Keeps the residents who work in a building and turns their efficiency into a time decrease for
 * what it makes. hire and dismiss check the request, change the list through addWorker or
 * removeWorker and then tell the server. Both changes end in retime, which settles entries
 * finished at the old rate before it sums the new one and gives it to entries not yet begun.
 * m_workers holds weak references with the stand of each worker, and workers() leaves out those
 * whose resident is gone. Ticks and settling wait until EnvMgr says that the residents are loaded.
 */
#include "Buildings/WorkerBuilding.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Map/MapLayer.h"
#include "Residents/Resident.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Clock.h"
#include "engine/Json.h"
#include "engine/View.h"

#include <algorithm>
#include <cstdlib>

namespace {

/// In half tiles from the place node.
constexpr Point kStands[] = {{-1, -1}, {-1, -2}, {-1, -3}, {0, -2}, {0, -3}, {0, -4}, {1, -3}};
constexpr float kSecondsToHello = 1.65f;

} // namespace

WorkerBuilding::WorkerBuilding() = default;

WorkerBuilding::~WorkerBuilding()
{
    // The workers belong to ResidentMgr, so they are taken off the node before it goes down with
    // the building.
    if (m_placeNode)
        m_placeNode->removeAllChildren();
}

void WorkerBuilding::deserialize(const Json::Value& record)
{
    Building::deserialize(record);
    m_workerSlotCount = json::number(record, "resident_slot_count");
}

// --- Workers -----------------------------------------------------------------------------------------------

bool WorkerBuilding::hire(Resident* resident)
{
    const bool isFree = resident && resident->slot == Resident::kNoSlot && !resident->workerBuilding();
    if (!isFree || std::ssize(m_workers) >= m_workerSlotCount || !EnvMgr::instance()->isOwnHome())
        return false;
    // The list changes before the message is sent, because the retime inside addWorker first
    // settles what was finished at the old rate.
    addWorker(resident);
    sendWorker(resident->residentId(), true);
    return true;
}

bool WorkerBuilding::dismiss(Resident* worker)
{
    if (!worker || !employs(worker) || !EnvMgr::instance()->isOwnHome())
        return false;
    // Has to precede removeWorker, which clears the reward.
    worker->leaveReward();
    removeWorker(worker);
    sendWorker(worker->residentId(), false);
    return true;
}

void WorkerBuilding::sendWorker(int residentId, bool comes)
{
    if (comes)
        Comm::instance()->buildingResidentPoll(residentId, m_clientActionId);
    else
        Comm::instance()->buildingResidentKeep(residentId, m_clientActionId);
}

bool WorkerBuilding::addWorker(Resident* resident)
{
    if (!resident) {
        logAssert("worker is NULL.");
        return true;
    }
    if (!employs(resident)) {
        // He must be in the list before showAtWork, because getRandomPos writes his stand into his
        // entry there.
        m_workers.push_back({.resident = resident});
        resident->setWorkerBuilding(this);
        showAtWork(*resident);
        if (getMakingItem())
            resident->showTimeBonusMark();
    }
    retime();
    return true;
}

void WorkerBuilding::showAtWork(Resident& resident)
{
    resident.removeFromParent();
    if (m_placeNode)
        m_placeNode->addChild(&resident);
    else
        logAssert("m_placeNode is NULL.");
    resident.setPosition(getRandomPos(&resident));
    resident.sayHello(kSecondsToHello, true);
    resident.setSchedule(true);
    resident.setBuildingFlip(isFlipped());
    // With both times set, a reward is already under way and is kept.
    if (resident.rewardStartTime() == 0 || resident.rewardEndTime() == 0)
        resident.resetReward();
}

void WorkerBuilding::removeWorker(Resident* resident)
{
    if (!resident)
        return;
    resident->setWorkerBuilding(nullptr);
    resident->waitsForHello = true;
    resident->clearReward();
    resident->hideTalkbox();
    resident->hideTimeBonusMark();
    resident->removeAllPath();
    resident->setSchedule(false);
    resident->removeFromParent();
    // Erased before retime, so that the new rate no longer counts him.
    std::erase_if(m_workers, [resident](const Worker& each) { return each.resident.get() == resident; });
    retime();
}

std::vector<Resident*> WorkerBuilding::workers() const
{
    std::vector<Resident*> found;
    for (const Worker& worker : m_workers)
        if (worker.resident)
            found.push_back(worker.resident.get());
    return found;
}

bool WorkerBuilding::employs(const Resident* resident) const
{
    return std::ranges::count(workers(), resident) > 0;
}

// Picks at random among the stands that no entry holds. His own present stand counts as taken, so
// he moves to a different one, and a newcomer's kNoStand blocks none. When all seven are held, he
// keeps his stand and the answer is the origin.
Point WorkerBuilding::getRandomPos(Resident* resident)
{
    if (m_workers.size() >= std::size(kStands))
        logAssert("index is full.");
    std::vector<int> vacant;
    for (int stand = 0; stand < std::ssize(kStands); ++stand)
        if (std::ranges::count(m_workers, stand, &Worker::stand) == 0)
            vacant.push_back(stand);
    if (vacant.empty()) {
        logAssert("all tile is occupied.");
        return {};
    }
    const int stand = vacant[Random::below(static_cast<std::uint32_t>(vacant.size()))];
    for (Worker& worker : m_workers)
        if (worker.resident.get() == resident)
            worker.stand = stand;
    // With tiles of 100 by 50 and a pixel factor of 1, the stand {1, -3} gives (100, -150) / 2,
    // which is (50, -75). Without a map the answer is the origin.
    const Size tile = m_map ? m_map->aTileSize() : Size();
    return Point{kStands[stand].x * tile.width, kStands[stand].y * tile.height} /
           static_cast<float>(2 * View::pixelFactor());
}

// --- What they bring ---------------------------------------------------------------------------------------

int WorkerBuilding::efficiencyOf(const ResidentInfo& resident, int level, int objectId)
{
    const DataMgr* data = DataMgr::instance();
    // The expert table applies where isAdminBuilding accepts this kind of building for him, the
    // normal table elsewhere.
    const WorkerInfo* row = resident.isAdminBuilding(objectId)
                                ? data->getExpertWorkerInfo(resident.rank, level)
                                : data->getNormalWorkerInfo(resident.rank, level);
    return row ? row->efficiency : 0;
}

void WorkerBuilding::retime()
{
    // An entry that began since the last tick has begun at the old rate, and the server knows it so.
    if (m_isOpen && EnvMgr::instance()->residentsLoaded) {
        catchUp();
        reportFinished();
    }
    calcTimeDecreaseRate();
    updateTimeDecreaseRate();
}

// Efficiencies simply add up: 10 and 15 give 25, with no cap here. A worker without info adds
// nothing.
void WorkerBuilding::calcTimeDecreaseRate()
{
    m_timeDecreaseRate = 0;
    for (const Resident* worker : workers())
        if (const ResidentInfo* info = worker->info(); info && m_object)
            m_timeDecreaseRate += efficiencyOf(*info, worker->grade, m_object->id);
}

// Gives the new rate to entries that have not begun. The first one not reported as finished counts
// as running and, once started, keeps its start time and rate; those behind it are put back to
// waiting even if they had a start time. With the first entry reported, the second started and a
// third waiting, only the third takes the new rate.
void WorkerBuilding::updateTimeDecreaseRate()
{
    bool isBehindRunning = false;
    for (MapObjectItem& entry : m_queue) {
        if (entry.finishReported)
            continue;
        if (std::exchange(isBehindRunning, true)) {
            entry.startTime = 0;
            entry.setStatus(ObjectItem::REGISTERED);
            removeIconOf(entry);
        }
        if (entry.startTime == 0)
            entry.timeDecreaseRate = m_timeDecreaseRate;
    }
    startTicking();
}

// --- Making ------------------------------------------------------------------------------------------------

void WorkerBuilding::onTick()
{
    if (!EnvMgr::instance()->residentsLoaded)
        return;
    Building::onTick();
    reportFinished();
    if (!getMakingItem())
        for (Resident* worker : workers())
            worker->hideTimeBonusMark();
}

void WorkerBuilding::reportFinished()
{
    // On a visit completed entries are only marked, so that updateTimeDecreaseRate passes over
    // them.
    if (EnvMgr::instance()->isOwnHome())
        return sendItemFinish();
    for (MapObjectItem& entry : m_queue)
        entry.finishReported |= entry.isCompleted();
}

bool WorkerBuilding::makeItem(Item* item, bool payWithGems, bool confirmRare)
{
    if (!Building::makeItem(item, payWithGems, confirmRare))
        return false;
    for (Resident* worker : workers())
        worker->showTimeBonusMark();
    return true;
}

bool WorkerBuilding::gatherItem(bool showFullNotice)
{
    if (!Building::gatherItem(showFullNotice))
        return false;
    for (Resident* worker : workers()) {
        worker->stopMoving();
        worker->animateClick();
        worker->startMoving();
    }
    return true;
}

// Prices the instant finish of the entry now being made by the time still left. Take a makeTime of
// 1000, a real duration of 800, 300 gone by, a full price of 10 and usesUseTime unset: the 200
// saved count as elapsed, so the price is 10 - 500 * 10 / 1000 = 5. The division drops the
// remainder of the discount, which rounds the price up, and the result never falls below 1.
int WorkerBuilding::getFlashGem()
{
    if (!isConstructionDone())
        return Building::getFlashGem();
    // Brings the queue up to date, so that the first entry not completed is the one that runs now.
    catchUp();
    const auto entry = std::ranges::find_if_not(m_queue, &MapObjectItem::isCompleted);
    if (entry == m_queue.end() || !entry->item)
        return MapObject::getFlashGem(); // says why there is no price

    const std::int64_t full = entry->item->flashGem;
    const std::int64_t duration = entry->getEndTime() - entry->startTime;
    const std::int64_t saved = std::abs(entry->item->makeTime - duration);
    const std::int64_t elapsed = EnvMgr::instance()->serverNow() - entry->startTime;
    const std::int64_t whole = entry->usesUseTime ? duration : duration + saved;
    const std::int64_t price = whole == 0 ? full : full - (saved + elapsed) * full / whole;
    if (price > full)
        logAssert("Invalid flash gem.");
    else if (price < 1)
        logAssert("mapObject flash gem count error.");
    return static_cast<int>(std::max<std::int64_t>(std::min(price, full), 1));
}

// --- Touches -----------------------------------------------------------------------------------------------

int WorkerBuilding::hitAt(Point world)
{
    return isFootprintAt(world) ? kTileHit : kNoHit; // the workers are a part of its picture
}

bool WorkerBuilding::pbTouchBegan(Touch* touch)
{
    bounce();
    return EnvMgr::instance()->isOwnHome() && MapObject::pbTouchBegan(touch);
}

void WorkerBuilding::onTouched(Touch* touch)
{
    if (m_isOpen && !EnvMgr::instance()->residentsLoaded)
        return; // what he made now would be timed without the workers
    if (!m_isOpen && m_construction && isConstructionDone()) {
        if (!isOpenCutsceneDone())
            return;
        // A newly finished building starts with its minimum number of places, set before the base
        // class handles the touch.
        m_workerSlotCount = m_object->getMinResidentSlotCount();
    }
    Building::onTouched(touch);

    if (!TutorialMgr::isFlagSet(m_workers.empty() ? "COIN_OPEN" : "BARN_OPEN"))
        TutorialMgr::runIndicatorGuide("STAGE");
    else if (m_workers.empty())
        MapObject::bounce();
}

void WorkerBuilding::playTouchSound()
{
    if (m_object)
        playHere(m_object->code + (m_workers.empty() ? "_touch.mp3" : "_work.mp3"), m_workSound);
}

void WorkerBuilding::setFlip(bool flipped)
{
    Building::setFlip(flipped);
    for (Resident* worker : workers())
        worker->setBuildingFlip(flipped);
}

void WorkerBuilding::setMovable()
{
    MapObject::setMovable();
    for (Resident* worker : workers())
        worker->hideTalkbox();
}
