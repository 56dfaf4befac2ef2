/*
 * Swaps the floor or wall set of a room in two steps. tryCountObject lays the new set and
 * remembers the old one; then placeCountObject buys the new one, countObjectPoll takes it from the
 * store, or rePlaceCountObject brings the old one back. These three rely on the two remembered
 * ids, so a successful try must come first. Buying and taking both go through keepCountObject for
 * the record and finishCountObject for the old set, the score and the missions.
 */
#include "House/Rooms/HouseSurfaces.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Progress/HouseDailyMissionMgr.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "engine/View.h"

namespace {

/// The set that the room wears then; null when that is none.
HouseMapObject* lay(const HouseObject* set, bool keepId, bool withEffect)
{
    StageHouse* stage = StageHouse::g_stageHouse;
    if (!stage || !set || !set->isFloorOrWall()) {
        logAssert("HouseObject Type is not Count.");
        return nullptr;
    }
    // Whatever passed the test above and is not a floor is a wall.
    if (set->type == "HOUSE_TILE")
        stage->placeFloor(set, keepId, withEffect);
    else
        stage->placeWall(set, keepId, withEffect);
    // The stage is asked again, so callers can compare the answer with their set to learn whether
    // it was really laid.
    return stage->getCurrentCountTypeObject(set->type);
}

} // namespace

bool HouseSurfaces::tryCountObject(const HouseObject* set)
{
    const StageHouse* stage = StageHouse::g_stageHouse;
    const HouseMapObject* worn = stage ? stage->getCurrentCountTypeObject(set->type) : nullptr;
    // Leaves before the remembered ids are touched when there is nothing to replace or the same
    // set is already worn.
    if (!worn || worn->object() == set)
        return false;
    // Both ids must be read before lay() puts another set in the place of the worn one.
    m_replacedObjectId = worn->objectId();
    m_replacedActionId = worn->clientActionId();
    const HouseMapObject* tried = lay(set, true, false);
    return tried && tried->object() == set;
}

void HouseSurfaces::rePlaceCountObject()
{
    if (HouseMapObject* worn = lay(HouseMgr::instance()->getObject(m_replacedObjectId), true, false))
        worn->setClientActionId(m_replacedActionId);
}

void HouseSurfaces::countObjectPoll(const HouseObject* set)
{
    const Json::Value record = keepCountObject(set);
    // The room does not wear the set, so the server is told nothing and no counts change.
    if (record.isNull())
        return;
    Comm::instance()->houseObjectPoll(record);
    // One piece moves from the store into the room; the number owned stays the same.
    HouseInventoryMgr::instance()->adjustObjectCount(set->id, 1, -1, 0);
    finishCountObject(set);
}

void HouseSurfaces::placeCountObject(const HouseObject* set, bool payWithGems)
{
    // When the player cannot pay, the try is undone and nothing is sent. With payWithGems this
    // test is skipped.
    if (!payWithGems && !set->isEnoughPrices(false))
        return rePlaceCountObject();
    const Json::Value record = keepCountObject(set);
    if (record.isNull())
        return;
    // Once this one is counted, the next may cost more.
    const PriceList price = set->getNextObjectPrices(false);
    // Asked before the price is taken and the new piece counted, like the price above, so that it
    // speaks of this purchase and not of the next.
    const bool isForGems = payWithGems || set->isPriceHasGem(false);
    set->decreaseExistingPrices(false);
    if (isForGems)
        Comm::instance()->houseObjectMakeCost(record);
    else
        Comm::instance()->houseObjectMake(record);

    HouseInventoryMgr* store = HouseInventoryMgr::instance();
    const ObjectCount owned = store->getObjectCount(set->id);
    // A bought set goes straight into the room: placed and owned rise by one, stored stays. Counts
    // of 0, 0, 0 become 1, 0, 1.
    store->setObjectCount(set->id, owned.mapped + 1, owned.mappable, owned.max + 1);
    const Size screen = View::designSize();
    StageHouse::g_stageHouse->showPriceInput({screen.width / 2, screen.height / 2}, price);
    finishCountObject(set);
}

/// The set stays, under an id of its own. Answers what the server is told; null when the room does not wear
/// it.
Json::Value HouseSurfaces::keepCountObject(const HouseObject* set) const
{
    // Stays null until a field is written, which is how callers see that the set was not laid.
    Json::Value record;
    if (HouseMapObject* worn = lay(set, true, true); worn && worn->object() == set) {
        // Takes the current number and leaves the next one for the action that follows.
        worn->setClientActionId(EnvMgr::instance()->houseClientActionId++);
        countObjectSerialize(record, set, worn->clientActionId());
    }
    return record;
}

void HouseSurfaces::countObjectSerialize(Json::Value& record, const HouseObject* set,
                                         std::int64_t clientActionId) const
{
    const EnvMgr* session = EnvMgr::instance();
    record["client_action_id"] = clientActionId;
    record["object_id"] = set->id;
    record["reg_time"] = session->serverNow();
    record["pos_x"] = 0;
    record["pos_y"] = 0;
    record["is_flip"] = false;
    record["house_id"] = session->currentHouseId;
    record["layer_seq"] = set->layerSeq;
    // The action id of the set that was replaced, as tryCountObject noted it.
    record["keep_client_action_id"] = m_replacedActionId;
}

/// The old set goes into the store.
void HouseSurfaces::finishCountObject(const HouseObject* set)
{
    // Must come before the score is shown, because RoomScore reads the placed pieces from these
    // counts and would still include the old set.
    HouseInventoryMgr::instance()->adjustObjectCount(m_replacedObjectId, -1, 1, 0);
    StageHouse::g_stageHouse->showHouseScoreAction(true);
    StageHouse::g_stageHouse->refreshHUD(false);
    HouseAchieveMgr::instance()->onSetItemPoll(set);
    HouseDailyMissionMgr::instance()->onMakeObject(set);
}
