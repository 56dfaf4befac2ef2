/*
 * Keeps the counts of things and the owned sizes of rooms in memory, filled from the server's
 * lists and then changed piece by piece as the player places, stores or gains things. Counts go in
 * either as whole values, which replace what was there, or as differences, which are added to it.
 * Changes are passed on to HouseMgr, which arranges the shop's hidden objects and knows the score,
 * and to the lessons and the stage. HouseMgr must know a kind before its counts can be stored, so
 * its records have to be loaded first.
 */
#include "House/Rooms/HouseInventoryMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

constexpr const char* kScoreLesson = "HOUSE_ROOM_SCORE";
constexpr const char* kPenaltyLesson = "HOUSE_ROOM_SCORE_PENALTY";

/// It explains the penalty, after the lesson about the score itself.
void readyPenaltyLesson()
{
    // With the score lesson behind him the player gets the penalty lesson at once. Otherwise both
    // are loaded, the penalty is queued behind the score, and only the score lesson is made ready.
    HouseTutorialMgr* lessons = HouseTutorialMgr::instance();
    if (lessons->isHouseTutorialEnd(kScoreLesson)) {
        lessons->loadHouseTutorial(kPenaltyLesson, true);
        return lessons->readyHouseTutorial(kPenaltyLesson);
    }
    lessons->loadHouseTutorial(kScoreLesson, true);
    lessons->loadHouseTutorial(kPenaltyLesson, false);
    lessons->queueHouseTutorial(kScoreLesson, kPenaltyLesson);
    lessons->readyHouseTutorial(kScoreLesson);
}

} // namespace

void HouseInventoryMgr::clear()
{
    m_objects.clear();
    m_expandItems.clear();
    // The pair 0, 0 stands for no chosen size.
    m_currentExpandItem = {};
    HouseMgr::instance()->forgetRoomScore();
}

// --- Things ------------------------------------------------------------------------------------------------

void HouseInventoryMgr::deserialize(const Json::Value& list)
{
    constexpr const char* kNeeded[] = {"object_id", "mapped_count", "mappable_count", "max_count"};
    for (const Json::Value& entry : list) {
        // An entry that lacks one of these is skipped with a line in the log, and the rest of the
        // list is still read. Kinds that the list does not name keep their old counts, so clear()
        // has to come first for a new house.
        if (std::ranges::any_of(kNeeded,
                                [&](const char* key) { return json::member(entry, key).isNull(); })) {
            logAssert("invalid inventory data.");
            continue;
        }
        const int id = json::number(entry, "object_id");
        setObjectCount(id, json::number(entry, "mapped_count"), json::number(entry, "mappable_count"),
                       json::number(entry, "max_count"));
        if (json::flag(entry, "is_new") && EnvMgr::instance()->isOwnHome())
            HouseMgr::instance()->setObjectNew(id, true); // until the player has looked at it
    }
}

bool HouseInventoryMgr::setObjectCount(int objectId, int mapped, int mappable, int max)
{
    const HouseObject* kind = HouseMgr::instance()->getObject(objectId);
    if (!kind)
        return logAssert("HouseObject not found."), false;
    m_objects[objectId] = {.mapped = mapped, .mappable = mappable, .max = max};
    if (EnvMgr::instance()->isOwnHome()) // on a visit it is the host's, and the shop stays the player's
        HouseMgr::instance()->arrangeInvisibleObject(kind, mappable);
    return true;
}

// The numbers are differences, not totals. Setting down one stored thing is mapped +1 and mappable
// -1: counts of 2 mapped, 3 mappable and 5 max become 3, 2 and 5.
bool HouseInventoryMgr::adjustObjectCount(int objectId, int mapped, int mappable, int max)
{
    const HouseObject* kind = HouseMgr::instance()->getObject(objectId);
    if (!kind)
        return logAssert("Object not found."), false;
    // A kind the player did not have yet starts here with zero counts.
    ObjectCount& count = m_objects[objectId];
    count.max += max;
    count.mappable += mappable;
    if (mappable != 0)
        HouseMgr::instance()->arrangeInvisibleObject(kind, count.mappable);
    // Only things that stand in the room bear on its score, so a change in the store alone ends
    // here, without lessons or a score on the stage.
    if (mapped == 0)
        return true;

    count.mapped += mapped;
    HouseTutorialMgr::instance()->checkTutorialConditions(objectId, mapped);
    // Without a stage the counts are still changed, but there is nothing to show the score on.
    if (StageHouse* stage = StageHouse::g_stageHouse) {
        if (!kind->isFloorOrWall()) // who lays those shows the score himself
            stage->showHouseScoreAction(false);
        if (HouseMgr::instance()->hasRoomScorePenalty())
            readyPenaltyLesson();
    }
    return true;
}

ObjectCount HouseInventoryMgr::getObjectCount(int objectId) const
{
    // Looked up with find, since the index operator would add an entry for each kind that is
    // merely asked about.
    const auto found = m_objects.find(objectId);
    return found == m_objects.end() ? ObjectCount() : found->second;
}

bool HouseInventoryMgr::isOwned(int objectId) const
{
    const ObjectCount count = getObjectCount(objectId);
    return count.mapped > 0 || count.mappable > 0;
}

// Counts pieces, not kinds: two kinds of the set with 3 and 1 standing give 4. Things in the store
// do not count.
int HouseInventoryMgr::getSetObjectCountMapped(int setId) const
{
    int pieces = 0;
    for (const auto& [id, count] : m_objects)
        if (const HouseObject* kind = HouseMgr::instance()->getObject(id); kind && kind->decoSetId == setId)
            pieces += count.mapped;
    return pieces;
}

// --- Sizes of rooms ----------------------------------------------------------------------------------------

void HouseInventoryMgr::setExpandItems(const Json::Value& list)
{
    // Sizes are added to those already known. A pair without a record is passed over, and one that
    // comes twice is kept once.
    for (const Json::Value& entry : list)
        addExpandItem(HouseMgr::instance()->getHouseRoomInfo(json::number(entry, "house_id"),
                                                             json::number(entry, "expand_id")));
}

void HouseInventoryMgr::addExpandItem(const HouseRoomInfo* room)
{
    if (room)
        m_expandItems.emplace(room->houseId, room->expandId);
}

bool HouseInventoryMgr::existExpandItem(int houseId, int expandId) const
{
    return m_expandItems.contains({houseId, expandId});
}

bool HouseInventoryMgr::setCurrentExpandItem(int houseId, int expandId)
{
    if (!existExpandItem(houseId, expandId)) {
        // On a visit a missing size is no error, so only the player's own house logs it. Either
        // way the earlier choice stays.
        if (EnvMgr::instance()->isOwnHome())
            logAssert("ExpandItem not found.");
        return false;
    }
    m_currentExpandItem = {houseId, expandId};
    return true;
}

const HouseRoomInfo* HouseInventoryMgr::getCurrentExpandItem() const
{
    return HouseMgr::instance()->getHouseRoomInfo(m_currentExpandItem.first, m_currentExpandItem.second);
}
