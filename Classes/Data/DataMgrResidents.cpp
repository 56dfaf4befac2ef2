// Residents and how well they work, and the people who only come by.
#include "Data/DataMgr.h"

#include "Base/ScreenLog.h"
#include "Data/FileMgr.h"
#include "Data/Object.h"
#include "Data/ResidentInfo.h"
#include "Events/EventMgr.h"
#include "Ranking/RankingEvent.h"
#include "Residents/ResidentMgr.h"
#include "engine/Clock.h"
#include "engine/Json.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

namespace {

// Holds the number of the chosen sort mode as text.
constexpr const char* kSortFile = "resident_sort";

AutoGenReward readAutoGenReward(const Json::Value& row)
{
    AutoGenReward reward;
    // Reward::read gives a plain Reward, so just that part of the object is assigned; the time is
    // added by itself.
    static_cast<Reward&>(reward) = Reward::read(json::member(row, "reward"));
    reward.time = json::number(row, "time");
    return reward;
}

/// What an early level unlocks comes first.
ResidentBonusReward readBonusReward(const Json::Value& row, const DataMgr& data)
{
    ResidentBonusReward bonus;
    bonus.bonusGrade = json::number(row, "bonus_grade");
    for (const Json::Value& entry : json::list(row, "bonus_reward")) {
        // The reference is good only until the next entry is added, as the list may then move.
        const Reward& reward = bonus.bonusRewardList.emplace_back(Reward::read(entry));
        if (reward.type == "ITEM")
            data.getItem(static_cast<int>(reward.id)); // logs an unknown one, which stays all the same
    }
    // Asked while the residents are being read, so the items and their unlock levels have to be
    // loaded before them. Levels that change afterwards do not reorder the bonuses.
    const auto unlockLevel = [&data](const Reward& reward) {
        return data.getItemUnlockLevel(static_cast<int>(reward.id));
    };
    std::stable_sort(bonus.bonusRewardList.begin(), bonus.bonusRewardList.end(),
                     [&](const Reward& a, const Reward& b) { return unlockLevel(a) < unlockLevel(b); });
    return bonus;
}

std::unique_ptr<ResidentInfo> readResident(const Json::Value& row, const DataMgr& data)
{
    auto resident = std::make_unique<ResidentInfo>();
    resident->residentId = json::number(row, "resident_id");
    resident->maxGrade = json::number(row, "max_grade");
    resident->rank = json::text(row, "rank");
    resident->name = json::text(row, "name");
    resident->uiFile = json::text(row, "bryn");
    resident->isInGacha = json::flag(row, "is_in_gacha");
    resident->attributeType = json::text(row, "attribute_type");
    resident->collaboType = json::text(row, "collabo_type");

    const Json::Value& rewards = json::member(row, "autogen_conf");
    const Json::Value& bonuses = json::member(row, "bonus_conf");
    // The data names the levels "1", "2" and so on. Rewards are stored under the level itself, but
    // the experience list starts at index 0: levelUpExps[0] is what level 1 needs to reach level
    // 2. The highest level has no next one, so the list is one shorter.
    for (int level = 1; level <= ResidentInfo::kHighestLevel; ++level) {
        const std::string key = std::to_string(level);
        resident->autoGenRewards[level] = readAutoGenReward(json::member(rewards, key));
        if (!bonuses.isNull())
            resident->bonusRewards[level] = readBonusReward(json::member(bonuses, key), data);
        if (level < ResidentInfo::kHighestLevel)
            resident->levelUpExps.push_back(json::number(json::member(row, "levelup_exp"), key));
    }
    return resident;
}

void readWorkers(const Json::Value& section, Table<WorkerInfo>& workers)
{
    workers.clear();
    for (const Json::Value& row : section)
        workers.push_back(std::make_unique<WorkerInfo>(WorkerInfo{
            json::text(row, "rank"), json::number(row, "level"), json::number(row, "efficiency")}));
}

/// A worker of level 0 stands for every level.
const WorkerInfo* findWorker(const Table<WorkerInfo>& workers, const std::string& rank, int level,
                             bool anyLevel)
{
    // The first fitting row wins. If a rank has both a row for the exact level and one of level 0,
    // the exact one must stand first in the data to be found.
    for (const auto& worker : workers)
        if (worker->rank == rank && (worker->level == level || (anyLevel && worker->level == 0)))
            return worker.get();
    return nullptr;
}

} // namespace

// --- Residents ---------------------------------------------------------------------------------------------

void DataMgr::setResidents(const Json::Value& section)
{
    // This also drops the buildings that setAdminResidents gave to the residents, so that has to
    // run after this, as do all lookups whose pointers are kept.
    m_residentInfos.clear();
    for (const Json::Value& row : section)
        m_residentInfos.push_back(readResident(row, *this));

    // The saved choice goes before the current one. Text that is no number reads as 0, and a
    // number outside the known modes becomes SORT_RANK, so the cast below gets a mode that exists.
    int mode = m_residentSortMode;
    if (const std::string saved = FileMgr::instance()->loadFile(kSortFile); !saved.empty())
        mode = std::atoi(saved.c_str());
    const bool isKnown = mode >= SORT_RANK && mode <= SORT_SCORE_BONUS;
    sortResidents(isKnown ? static_cast<RESIDENT_SORT_MODE>(mode) : SORT_RANK, false);
}

// Searches one by one, since sortResidents changes the places. The pointer outlives a sort, which
// moves the owners and not the residents.
ResidentInfo* DataMgr::getResidentInfo(int id) const
{
    for (const auto& resident : m_residentInfos)
        if (resident->residentId == id)
            return resident.get();
    return nullptr;
}

ResidentInfo* DataMgr::getRandResidentInfo() const
{
    std::vector<ResidentInfo*> residents;
    for (const auto& resident : m_residentInfos)
        if (resident->isInGacha)
            residents.push_back(resident.get());
    // Without residents in the gacha there is nothing to choose from, and null is returned before
    // any number is drawn.
    return residents.empty() ? nullptr
                             : residents[Random::below(static_cast<std::uint32_t>(residents.size()))];
}

void DataMgr::sortResidents(RESIDENT_SORT_MODE mode, bool save)
{
    const RankingEvent* ranking =
        mode == SORT_SCORE_BONUS ? EventMgr::instance()->getValidRankingEvent() : nullptr;
    // Sorting by score needs a running ranking event. Without one the mode falls back to
    // SORT_RANK, and this is saved even if the caller did not ask for it, so the old choice does
    // not return at the next start.
    const bool isOver = mode == SORT_SCORE_BONUS && !ranking;
    m_residentSortMode = isOver ? SORT_RANK : mode;
    if (save || isOver)
        FileMgr::instance()->saveFile(kSortFile, std::to_string(m_residentSortMode));

    // The first thing to compare by. Modes other than the newest and the score give 0 for
    // everyone, which leaves the decision to rank and id.
    const auto score = [&](const ResidentInfo& resident) -> std::int64_t {
        if (m_residentSortMode == SORT_NEW)
            return resident.regTime;
        const int id = resident.residentId;
        return ranking ? ranking->getResidentScore(id, ResidentMgr::instance()->getResidentLevel(id)) : 0;
    };
    // Each place is worked out once, before the sort, so that it stays the same while residents
    // are compared. The keys are the residents' addresses, which do not change when their owners
    // are moved.
    std::map<const ResidentInfo*, std::tuple<std::int64_t, int, int>> places;
    for (const auto& resident : m_residentInfos)
        places[resident.get()] = {score(*resident), resident->getRankToInt(), resident->residentId};
    // Greater places come first: a higher score, then a higher rank, then a higher id. Of two
    // residents with score 0 and rank 3, id 12 stands before id 7.
    std::sort(m_residentInfos.begin(), m_residentInfos.end(),
              [&](const auto& a, const auto& b) { return places[a.get()] > places[b.get()]; });
}

// --- Residents at work -------------------------------------------------------------------------------------

void DataMgr::setAdminResidents(const Json::Value& section)
{
    // Only adds. A building that is already listed is not added twice, so reading the same rows
    // again does no harm. Rows for unknown residents are passed over.
    for (const Json::Value& row : section) {
        ResidentInfo* resident = getResidentInfo(json::number(row, "resident_id"));
        const int building = json::number(row, "object_id");
        if (resident && !resident->isAdminBuilding(building))
            resident->adminBuildings.push_back(building);
    }
}

void DataMgr::setExpertWorkerInfos(const Json::Value& section)
{
    readWorkers(section, m_expertWorkerInfos);
}

void DataMgr::setNormalWorkerInfos(const Json::Value& section)
{
    readWorkers(section, m_normalWorkerInfos);
}

const WorkerInfo* DataMgr::getExpertWorkerInfo(const std::string& rank, int level) const
{
    // An expert needs a row for exactly this level; a level 0 row does not stand in for others
    // here.
    return findWorker(m_expertWorkerInfos, rank, level, false);
}

const WorkerInfo* DataMgr::getNormalWorkerInfo(const std::string& rank, int level) const
{
    // Here a level 0 row serves every level of its rank.
    return findWorker(m_normalWorkerInfos, rank, level, true);
}

void DataMgr::setBuildingResidentSlotPrices(const Json::Value& section)
{
    for (const Json::Value& row : section) {
        const int id = json::number(row, "objcec_id");
        Object* object = getObject(id);
        if (!object) {
            ScreenLog::instance()->log(kLogTrace, "Object not found.");
            continue;
        }
        const ResidentSlotPrice price{json::number(row, "slot_count"),
                                      Price::read(json::member(row, "price"))};
        std::vector<ResidentSlotPrice>& prices = object->residentSlotPrices;
        // Finds the first price whose slot count is not smaller, which keeps the list sorted with
        // one price for each count. With 1 and 3 present, 2 goes between them, while another 3
        // replaces the old one. Earlier prices are not cleared, so a second load updates them.
        const auto place = std::lower_bound(
            prices.begin(), prices.end(), price.slotCount,
            [](const ResidentSlotPrice& other, int slotCount) { return other.slotCount < slotCount; });
        if (place != prices.end() && place->slotCount == price.slotCount)
            *place = price;
        else
            prices.insert(place, price);
    }
}

// --- People who come by ------------------------------------------------------------------------------------

void DataMgr::setCharacters(const Json::Value& list)
{
    m_characters.clear();
    for (const Json::Value& row : list)
        m_characters.push_back(
            std::make_unique<Character>(Character{json::number(row, "id"), json::text(row, "name")}));
}

// Null means that no such character was read. The pointer is good until setCharacters runs again.
Character* DataMgr::getCharacter(int id) const
{
    for (const auto& character : m_characters)
        if (character->id == id)
            return character.get();
    return nullptr;
}
