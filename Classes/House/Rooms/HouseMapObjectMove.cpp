// A thing in a room is moved, bought, and taken from the store. Nothing here waits for a reply; a refusal
// restarts the game.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Progress/HouseDailyMissionMgr.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "engine/Log.h"

#include <utility>

namespace {

Json::Value recordOf(const HouseMapObject& object, bool forPurchase)
{
    Json::Value record;
    object.serialize(record, forPurchase);
    return record;
}

} // namespace

bool HouseMapObject::isTouchable()
{
    // In a room of another owner, things do not react to touch.
    return PlacedObject::isTouchable() && m_room && m_room->m_userId == EnvMgr::instance()->homeUserId;
}

bool HouseMapObject::isMovable()
{
    return HouseInventoryMgr::instance()->getLevel() >= kLevelForMoving;
}

void HouseMapObject::playTouchSound()
{
    if (m_object)
        playHere(m_object->code + "_touch.mp3", m_touchSound);
}

// --- Moving ------------------------------------------------------------------------------------------------

void HouseMapObject::sendMove()
{
    // Without an id the server does not know the thing yet, and an unchanged place is not worth a
    // message.
    if (m_clientActionId == 0 || m_place == m_syncedPlace)
        return;
    Json::Value move;
    move["client_action_id"] = m_clientActionId;
    move["house_id"] = m_houseId;
    move["object_id"] = objectId();
    move["pos_x"] = m_place.tile.x;
    move["pos_y"] = m_place.tile.y;
    move["is_flip"] = m_place.flipped;
    move["is_flip_back"] = m_place.showsBack;
    move["layer_seq"] = m_layerSeq;
    Comm::instance()->houseObjectMove(move);
    // Taken as settled at once, since no reply is awaited. The next call compares with this place.
    m_syncedPlace = m_place;
    if (m_room)
        m_room->makeTerrain();
}

// --- Setting down ------------------------------------------------------------------------------------------

void HouseMapObject::onPlaced()
{
    refreshTiles();
    // A time other than 0 marks a thing that was there before, and for it only the tiles change.
    // What follows is for a new one.
    if (m_regTime != 0 || !m_object || !StageHouse::g_stageHouse)
        return;
    // Id and time are needed in the record sent below, so they come before any payment. If the
    // counter stands at 57, this thing gets 57 and the next one 58.
    m_clientActionId = EnvMgr::instance()->houseClientActionId++;
    m_regTime = EnvMgr::instance()->serverNow();

    // A stored copy is used first, then what the player can pay outright. Otherwise payOrLeave
    // takes over, and the thing is not finished here: objectPurchased does that, or calls it off.
    if (HouseInventoryMgr::instance()->getObjectCount(objectId()).mappable > 0)
        takeFromStore();
    else if (m_object->purchase(false))
        announcePurchase(false);
    else
        return payOrLeave();
    finishPlacement();
}

/// Gems may pay for what the player lacks.
void HouseMapObject::payOrLeave()
{
    if (m_object->hasNextPrice(false))
        return StageHouse::g_stageHouse->openBuyObjectUI(this, m_object);
    // With no further price to offer, this is treated like a refused purchase, and the thing goes
    // away again.
    logError("No price for another " + m_object->code + ".");
    objectPurchased(false);
}

void HouseMapObject::takeFromStore()
{
    Comm::instance()->houseObjectPoll(recordOf(*this, false));
    // One more in the room and one fewer in store: 3 and 2 become 4 and 1. Storing a thing in the
    // edit bar does the reverse.
    count(1, -1, 0);
    StageHouse::g_stageHouse->refreshShop(false);
}

/// What gems have made up for is always told as paid with gems.
void HouseMapObject::announcePurchase(bool gemsMadeUp)
{
    showPriceInput(); // the price is that of the next copy, until this one is counted
    // A price with gems, or gems filling a gap, goes out as a cost message, any other as a plain
    // one. The extra field for purchases is left out only when gems filled the gap.
    if (gemsMadeUp || m_object->isPriceHasGem(false))
        Comm::instance()->houseObjectMakeCost(recordOf(*this, !gemsMadeUp));
    else
        Comm::instance()->houseObjectMake(recordOf(*this, true));
    // Nothing leaves the store here. The third count rises only if gems made up for something.
    count(1, 0, gemsMadeUp ? 1 : 0);
    StageHouse::g_stageHouse->refreshShop(true);
}

/// That changes the score of the room, which flies off from here.
void HouseMapObject::count(int mapped, int mappable, int max)
{
    // Set before the count is adjusted, so that whatever follows from the new count already finds
    // this thing.
    HouseMgr::instance()->m_lastPlacedObject = this;
    HouseInventoryMgr::instance()->adjustObjectCount(objectId(), mapped, mappable, max);
}

void HouseMapObject::finishPlacement()
{
    SoundMgr::instance()->playEff("ui_fx_housing_decoAdd.mp3");
    HouseAchieveMgr::instance()->onSetItemPoll(m_object);
    HouseDailyMissionMgr::instance()->onMakeObject(m_object);
    // The server has learnt this place with the purchase or the withdrawal, so sendMove must not
    // report it a second time.
    m_syncedPlace = m_place;
    resetMovable();
    // The member is emptied before the call. The action therefore runs once, and may set a new one
    // without losing it.
    if (const auto followUp = std::exchange(m_actionAfterMove, {}))
        followUp(this);
    StageHouse::g_stageHouse->refreshHUD(false);
    onCreated();
    StageHouse::g_stageHouse->showObjectEffect(this);
    // The new thing closes its tiles to walkers only from here on.
    if (m_room)
        m_room->makeTerrain();
}

void HouseMapObject::objectPurchased(bool paid)
{
    StageHouse* stage = StageHouse::g_stageHouse;
    if (!stage || !m_object)
        return;
    EnvMgr* session = EnvMgr::instance();
    // With id 57 and the counter at 58, the counter goes back to 57. At 59 it stays, because 58 is
    // already in use.
    if (!paid) {
        stage->closeMapObjectEditUI();
        // Its id is given back, unless a later one has been handed out meanwhile.
        if (session->houseClientActionId == m_clientActionId + 1)
            --session->houseClientActionId;
        return callOffPlacement();
    }
    // The time is taken anew, as the player may have thought for a while. Then come the steps that
    // onPlaced left undone when it returned early.
    m_regTime = session->serverNow();
    m_object->decreaseExistingPrices(false);
    announcePurchase(true);
    finishPlacement();
    bounce();
}

void HouseMapObject::showPriceInput()
{
    // The prices asked for are those of the next copy, so this has to run before the count is
    // raised.
    if (StageHouse* stage = StageHouse::g_stageHouse; stage && m_object)
        stage->showPriceInput(getOutputPos(), m_object->getNextObjectPrices(false));
}
