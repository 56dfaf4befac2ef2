/*
 * Works out the score of a room from its placed things, its residents and its sets, less a penalty
 * for overfilling. The counts come from HouseInventoryMgr and the worth of each kind from
 * HouseMgr, while setScoreValues must have filled the tables before a score is asked for.
 * getRoomScore also keeps state: it notes which sets are complete and how the bonuses changed
 * since they were last noted, which the gauge shows. What an event adds is reckoned apart and
 * joined only in takeScoreAsShown. forgetRoomScore makes the next score a fresh starting point.
 */
#include "House/Rooms/RoomScore.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Events/EventMgr.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseScoreBonusEvent.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {

/// Visits each kind that stands in the house, with the number of pieces.
template <class Visit>
void forEachPlaced(Visit visit)
{
    // Ids without a known kind, and kinds that lie only in the store, are passed over.
    for (const auto& [id, count] : HouseInventoryMgr::instance()->getObjectCounts())
        if (const HouseObject* kind = HouseMgr::instance()->getObject(id); kind && count.mapped > 0)
            visit(*kind, count.mapped);
}

template <class Visit>
void forEachLodger(Visit visit)
{
    for (const HouseResident* lodger : HouseResidentMgr::instance()->getHouseResidents())
        if (lodger)
            visit(lodger->residentId());
}

/// How many kinds of each set stand there.
std::map<int, int> placedKindsBySet()
{
    // Counts kinds, not pieces: three chairs of one kind add one to their set.
    std::map<int, int> kinds;
    forEachPlaced([&](const HouseObject& kind, int) {
        if (kind.decoSetId > 0)
            ++kinds[kind.decoSetId];
    });
    return kinds;
}

/// A floor or wall counts for all of the room that it covers, and of the rugs only the best.
int pointsOfThings(int roomSize)
{
    // Summed in 64 bits and clamped at the end, since points times size times pieces can exceed an
    // int.
    std::int64_t points = 0;
    int bestRug = 0;
    forEachPlaced([&](const HouseObject& kind, int pieces) {
        // A rug counts once, however many pieces lie there. For a floor or wall the points per
        // unit of size are a whole number: 100 points over size 30 give 3, and a room of size 50
        // then earns 150. A size of 0 is skipped to avoid dividing by it.
        if (kind.type == "HOUSE_RUG_DECO")
            bestRug = std::max(bestRug, kind.decoPoint);
        else if (!kind.isFloorOrWall())
            points += std::int64_t{kind.decoPoint} * pieces;
        else if (kind.decoSize > 0)
            points += std::int64_t{kind.decoPoint / kind.decoSize} * roomSize * pieces;
    });
    return static_cast<int>(std::clamp<std::int64_t>(points + bestRug, 0, std::numeric_limits<int>::max()));
}

template <class Table, class Key>
auto valueOf(const Table& table, const Key& key)
{
    const auto found = std::ranges::find(table, key, &Table::value_type::key);
    // A key that is not in the table is worth zero.
    return found == table.end() ? decltype(found->value){} : found->value;
}

/// Each type of thing that stands there raises the worth of all.
float unitBonus(const std::vector<HouseScoreDeco>& typeValues)
{
    // A set, so a type counts once however many things have it. The factor starts at 1: types
    // worth 0.5 and 0.25 make it 1.75.
    std::set<std::string> present;
    forEachPlaced([&](const HouseObject& kind, int) { present.insert(kind.decoType); });
    float unit = 1;
    for (const std::string& type : present)
        unit += valueOf(typeValues, type);
    return unit;
}

float pointsOfLodgers()
{
    float points = 0;
    forEachLodger([&](int id) { points += HouseResidentMgr::instance()->getScore(id); });
    return points;
}

int withoutPenalty(float points, float penalty)
{
    // The penalty is a share from 0 to 1, and the fraction is cut off: 1001 points with 0.25 leave
    // 750.75, so 750.
    return static_cast<int>(std::max(points - penalty * points, 0.0f));
}

template <class Key, class Value>
void readScores(const Json::Value& table, std::vector<HouseScore<Key, Value>>& scores)
{
    scores.clear();
    // The keys of the table are the member names of the JSON object, so number keys have to be
    // parsed from text.
    for (auto entry = table.begin(); entry != table.end(); ++entry) {
        auto& score = scores.emplace_back();
        if constexpr (std::is_same_v<Key, int>)
            score.key = std::atoi(entry.name().c_str());
        else
            score.key = entry.name();
        if constexpr (std::is_same_v<Value, int>)
            score.value = json::number(*entry);
        else
            score.value = static_cast<float>(json::real(*entry));
    }
}

} // namespace

void RoomScore::setScoreValues(const Json::Value& factors)
{
    readScores(json::member(factors, "HOUSE_DECO_TYPE_VALUE"), m_decoTypeValues);
    readScores(json::member(factors, "HOUSE_DECO_PURCHASE_TYPE_VALUE"), m_decoPurchaseTypeValues);
    readScores(json::member(factors, "HOUSE_RESIDENT_GRADE_VALUE"), m_residentGradeValues);
    readScores(json::member(factors, "HOUSE_RESIDENT_LEVEL_VALUE"), m_residentLevelValues);
    readScores(json::member(factors, "HOUSE_SET_COUNT"), m_setCounts);
    readScores(json::member(factors, "HOUSE_SET_COMPLETE_BONUS"), m_setCompleteBonuses);
}

int RoomScore::getRoomScore(bool noteChanges)
{
    const std::map<int, int> kindsBySet = placedKindsBySet();
    int setBonus = 0;
    // Adds the bonus once for each kind, not for each piece, if enough kinds of its set are
    // placed. The at() cannot fail, because the same visit filled kindsBySet.
    forEachPlaced([&](const HouseObject& kind, int) {
        if (kind.decoSetId > 0 &&
            kindsBySet.at(kind.decoSetId) >= HouseMgr::instance()->m_factors.roomScoreSetItemCount)
            setBonus += valueOf(m_decoPurchaseTypeValues, kind.decoPurchaseType);
    });

    std::set<int> complete;
    // Here the value is the number of different kinds that the set needs.
    for (const HouseScoreSet& set : m_setCounts)
        if (const auto placed = kindsBySet.find(set.key);
            placed != kindsBySet.end() && placed->second >= set.value)
            complete.insert(set.key);
    int setCompleteBonus = 0;
    // Only the best complete set pays: with sets worth 100 and 300 the bonus is 300.
    for (const int set : complete)
        setCompleteBonus = std::max(setCompleteBonus, getSetComplteBonus(set));
    // Gives the set of ids away, so it has to follow the loop that reads it.
    noteCompleteSets(std::move(complete));

    const HouseRoomInfo* room = HouseMgr::instance()->getCurrentRoomInfo();
    const float unit = unitBonus(m_decoTypeValues);
    noteRoomBonuses(unit, setBonus, setCompleteBonus, noteChanges);
    // The unit factor raises only the points of things. Residents 120, things 200 with factor 1.5,
    // set bonus 30 and complete set 50 make 120 + 300 + 30 + 50 = 500; a penalty of 0.25 leaves
    // 375. Without a room the size is 0, and floors and walls add nothing.
    const float points = pointsOfLodgers() +
                         unit * static_cast<float>(pointsOfThings(room ? room->expandSize : 0)) +
                         static_cast<float>(setBonus) + static_cast<float>(setCompleteBonus);
    return withoutPenalty(std::trunc(points), roomScorePenalty());
}

/// A set counts as a deed when it becomes complete, not each time that somebody asks for the score.
void RoomScore::noteCompleteSets(std::set<int> complete)
{
    // After forgetRoomScore there is nothing to compare with, so sets that are complete at the
    // first reckoning are not taken for new deeds. Other homes are noted but earn nothing.
    if (m_completeSets && EnvMgr::instance()->isOwnHome())
        for (const int set : complete)
            if (!m_completeSets->contains(set) && getSetComplteBonus(set) > 0)
                HouseAchieveMgr::instance()->onInteriorSetComplete();
    // Replaced, not joined: a set that is broken up and completed again, with a score asked for in
    // between, counts again.
    m_completeSets = std::move(complete);
}

void RoomScore::noteRoomBonuses(float unit, int set, int setComplete, bool noteChanges)
{
    // The order must stay fixed, since new and old values are matched by index below.
    const HouseRoomBonus now[] = {{"set_complete_bonus", static_cast<float>(setComplete)},
                                  {"unit_bonus", unit},
                                  {"set_bonus", static_cast<float>(set)}};
    if (m_roomBonuses.empty())
        return m_roomBonuses.assign(std::begin(now), std::end(now));
    // The old values stay, so the next call that notes changes compares with the last noted state
    // and not with this one.
    if (!noteChanges)
        return;
    for (std::size_t i = 0; i < std::size(now); ++i) {
        const float before = std::exchange(m_roomBonuses[i].value, now[i].value);
        // Gives 1 for a rise, -1 for a fall and 0 for no change: from 100 to 300 it is 1 - 0 = 1.
        m_roomBonuses[i].change = (now[i].value > before) - (now[i].value < before);
    }
}

void RoomScore::takeScoreAsShown()
{
    m_lastBonusScore = getRoomBonusScore();
    // The stored total includes the event's part, which is also kept by itself.
    m_lastRoomScore = getRoomScore(true) + m_lastBonusScore;
}

void RoomScore::forgetRoomScore()
{
    // Both must go together: the next getRoomScore then only records bonuses and complete sets,
    // without reporting changes or deeds against the former room.
    m_roomBonuses.clear();
    m_completeSets.reset();
}

float RoomScore::roomScorePenalty() const
{
    const HouseRoomInfo* room = HouseMgr::instance()->getCurrentRoomInfo();
    if (!room)
        return 0;
    const int area = getMappedObjectAreaSize();
    ScreenLog::instance()->trace("total deco size = %d", area);
    float share = 0;
    // Each band charges for the units of area that lie within it, both ends included, and the
    // bands add up. A band from 101 to 200 with penalty 1 and an area of 110 gives (110 - 101 + 1)
    // * 0.01 = 0.1. The sum is held to 1, so the score cannot fall below 0.
    for (const HouseRoomScorePenalty& band : room->penalties)
        if (area >= band.min)
            share += band.penalty * 0.01f * static_cast<float>(std::min(area, band.max) - band.min + 1);
    return std::clamp(share, 0.0f, 1.0f);
}

int RoomScore::getMappedObjectAreaSize() const
{
    // These types do not fill the room, however many pieces there are.
    static const std::set<std::string> kFlat{"HOUSE_TILE", "HOUSE_WALL", "HOUSE_WALL_DECO", "HOUSE_RUG_DECO"};
    int area = 0;
    forEachPlaced([&](const HouseObject& kind, int pieces) {
        if (!kFlat.contains(kind.type))
            area += kind.decoSize * pieces;
    });
    return area;
}

int RoomScore::getSetComplteBonus(int setId) const
{
    return setId > 0 ? valueOf(m_setCompleteBonuses, setId) : 0;
}

// --- What an event adds ------------------------------------------------------------------------------------

int RoomScore::getRoomBonusScore()
{
    HouseScoreBonusEvent* event = EventMgr::instance()->getValidHouseScoreBonusEvent();
    if (!event)
        return 0;
    // The overfilling penalty cuts the event's points as well. The result replaces the score that
    // the event held before.
    event->scoreBonus =
        withoutPenalty(getRoomObjectBonusScore() + getRoomResidentBonusScore(), roomScorePenalty());
    return event->scoreBonus;
}

float RoomScore::getRoomObjectBonusScore() const
{
    const HouseScoreBonusEvent* event = EventMgr::instance()->getValidHouseScoreBonusEvent();
    float points = 0;
    if (event)
        forEachPlaced([&](const HouseObject& kind, int pieces) {
            // Every piece counts with its full points here, rugs, floors and walls too, unlike in
            // pointsOfThings. At 50 percent, three pieces of 40 points add 0.5 * 40 * 3 = 60.
            const float percent = static_cast<float>(event->getBonus("HOUSE_OBJECT", kind.id));
            points += percent * 0.01f * static_cast<float>(kind.decoPoint) * static_cast<float>(pieces);
        });
    return points;
}

float RoomScore::getRoomResidentBonusScore() const
{
    const HouseScoreBonusEvent* event = EventMgr::instance()->getValidHouseScoreBonusEvent();
    float points = 0;
    if (event)
        forEachLodger([&](int id) {
            // A resident that the event does not name has 0 percent and adds nothing.
            const float percent = static_cast<float>(event->getBonus("HOUSE_RESIDENT", id));
            points += percent * 0.01f * HouseResidentMgr::instance()->getScore(id);
        });
    return points;
}

float HouseResidentInfo::getScore() const
{
    // A rank that is not in the table scores 0, as do all ranks before setScoreValues has filled
    // it.
    return valueOf(HouseMgr::instance()->m_residentGradeValues, rank);
}
