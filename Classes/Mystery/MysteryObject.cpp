/*
 * Handles touches on the mystery box and on the objects of the two events, from the first tap to
 * the booking of the prize. A tap sets isTouched, which keeps further taps out until a request
 * fails or a dialog closes. The box only asks InventoryMgr to open it. The event objects look up
 * their reward by key in the set of the farm shown, send the request, book the reward and then
 * start the show. That order matters, because the show may remove the object and its reward at
 * once.
 */
#include "Mystery/MysteryObject.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Inventory/award.h"
#include "Map/MapLayer.h"
#include "Mystery/MysteryBoxOpenUI.h"
#include "Mystery/MysteryEvents.h"
#include "Mystery/MysteryPayObjectOpenUI.h"
#include "Platform/StatisticsMgr.h"
#include "Toolkit/InfoUI.h"
#include "engine/Player.h"

#include <utility>

namespace {

/// Null for a key without one.
template <class Value>
const Value* valueOf(const std::map<int, Value>& values, int key)
{
    const auto found = values.find(key);
    return found != values.end() ? &found->second : nullptr;
}

} // namespace

// Registers the current server time, sets the tile and then lets the object and the map's terrain
// take note of the new place.
void Surprise::settleAt(Point tile)
{
    m_regTime = EnvMgr::instance()->serverNow();
    setTilePos(static_cast<int>(tile.x), static_cast<int>(tile.y));
    resetMovable();
    onPlaced();
    if (m_map)
        m_map->makeTerrain();
}

// Either look may be absent from the object's file, so each is checked by itself.
void Surprise::setPayable(bool payable)
{
    if (m_freeLook)
        m_freeLook->setVisible(!payable);
    if (m_paidLook)
        m_paidLook->setVisible(payable);
}

void Surprise::hide()
{
    // Without a "drop" sequence nothing would play, so the object is removed directly.
    if (m_player && m_player->has("drop"))
        runSequence(this, m_player, "drop", true, false);
    else
        removeFromParent();
}

void MysteryBox::onTouched(Touch* touch)
{
    // Reads and sets the flag in one step: a second tap finds true and ends here.
    if (std::exchange(isTouched, true))
        return;
    Surprise::onTouched(touch);
    if (!InventoryMgr::instance()->isMysteryBoxLocked())
        return open();
    const auto dialog = MysteryBoxOpenUI::createFromUIFile();
    // Without a dialog nobody would reset the flag, so it falls back to false and the box can be
    // tapped again.
    isTouched = dialog;
    if (!dialog)
        return;
    dialog->setBox(this);
    Stage::g_stage->presentOnTop(dialog, stageZ::kDialog);
}

void MysteryBox::open()
{
    // When the opening is refused, the flag becomes false and the player can try again.
    isTouched = InventoryMgr::instance()->openMysteryBox();
}

// --- What events leave on the beach ------------------------------------------------------------------------

const Reward* WashedUp::reward() const
{
    MysteryEvent* running = event();
    return running ? valueOf(running->here().reward, key) : nullptr;
}

void WashedUp::onTouched(Touch* touch)
{
    // Unlike the box, the flag is only tested here. The level check below may still return, and
    // the object must then stay touchable.
    if (isTouched)
        return;
    Surprise::onTouched(touch);
    const MysteryEvent* running = event();
    // With m_level 10, a player of level 9 gets the hint and one of level 10 goes on. Without a
    // running event the check is skipped, so that a leftover object can be taken away.
    if (running && InventoryMgr::instance()->getLevel() < running->m_level) {
        if (const auto info = InfoUI::createFromUIFile(true); info && mapLayer())
            info->show(mapLayer()->getObjectPosOnLayer(this),
                       fillText(STR::get("UNLOCK_LEVEL_INDICATE"), {running->m_level}));
        return;
    }
    isTouched = true;
    if (reward())
        open();
    else
        takeAway(); // the event is over, or another game of this player was faster
}

MysteryEvent* MysteryObject::event() const
{
    return EventMgr::instance()->getValidMysteryObjectEvent();
}

void MysteryObject::open()
{
    Comm* comm = Comm::instance();
    // event() is not null here: onTouched() calls open() only after reward() has found something,
    // which needs a running event.
    const int eventId = event()->eventId;
    isTouched = EnvMgr::instance()->isOwnHome() ? comm->mysteryObjectRewardGet(eventId, key)
                                                : comm->mysteryObjectOthersRewardGet(eventId, key);
    if (!isTouched)
        return;
    // Booked before the show is asked for. If the show cannot open, the object is taken away at
    // once, and reward() would then be null.
    award(*reward(), {});
    Stage::g_stage->openMysteryObjectShowUI(key);
}

void MysteryObject::takeAway()
{
    Stage::g_stage->hideMysteryObject(key);
}

MysteryEvent* MysteryPayObject::event() const
{
    return EventMgr::instance()->getValidMysteryPayObjectEvent();
}

bool MysteryPayObject::isLocked() const
{
    MysteryPayObjectEvent* running = EventMgr::instance()->getValidMysteryPayObjectEvent();
    // A key without an entry counts as not locked, as does any key when no event runs.
    const bool* locked = running ? valueOf(running->here().locked, key) : nullptr;
    return locked && *locked;
}

void MysteryPayObject::open()
{
    // An unlocked object uses up one of the free openings; a locked one waits for pay(), which the
    // dialog calls.
    if (!isLocked())
        return give(false);
    const auto dialog = MysteryPayObjectOpenUI::createFromUIFile();
    isTouched = dialog;
    if (!dialog)
        return;
    dialog->setObject(this);
    Stage::g_stage->presentOnTop(dialog, stageZ::kDialog);
    // The event can be dereferenced, since isLocked() is true only while one runs.
    closeWhenOver(*dialog, *event());
}

void MysteryPayObject::pay()
{
    const MysteryPayObjectEvent* running = EventMgr::instance()->getValidMysteryPayObjectEvent();
    // The dialog may have stood open for a while, so the event and the reward are looked up again.
    // The dialog has to release isTouched before it calls this.
    if (isTouched || !running || !reward())
        return;
    if (InventoryMgr::instance()->getCurrency(CURRENCY_GEM) < running->m_unlockPrice)
        return Stage::g_stage->openInsufficientDiaUI();
    give(true);
}

void MysteryPayObject::give(bool forGems)
{
    MysteryPayObjectEvent* running = EventMgr::instance()->getValidMysteryPayObjectEvent();
    // A reference into the set of the farm shown, so the decrement below changes the stored count.
    int& freeCount = running->here().freeCount;
    // Released before the check, so that an object refused for lack of free openings can be tapped
    // again. With freeCount 1 the opening goes through and leaves 0; the next one stops here.
    isTouched = false;
    if (!forGems && freeCount < 1)
        return logAssert("m_data.freeCount error.");
    Comm* comm = Comm::instance();
    isTouched = EnvMgr::instance()->isOwnHome()
                    ? comm->mysteryPayObjectRewardGet(forGems, running->eventId, key)
                    : comm->mysteryPayObjectOthersRewardGet(forGems, running->eventId, key);
    if (!isTouched)
        return;
    // Gems or a free opening are deducted only once the request has been accepted. With a price of
    // 30, the currency changes by -30 and freeCount stays as it is.
    if (forGems) {
        StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_OPEN_UNLOCK_MYSTERYBOX_OpenUnlockMysteryBox,
                                 CURRENCY_GEM, running->m_unlockPrice);
        InventoryMgr::instance()->addCurrency(CURRENCY_GEM, -running->m_unlockPrice);
        Stage::g_stage->refreshHUD(false);
    } else {
        --freeCount;
    }
    // The reward has to be read before the show starts, for the same reason as in
    // MysteryObject::open().
    award(*reward(),
          {.reason = PlumvexCaller::MONEY_G_MYSTERYBOX_OPEN_MysteryBoxOpen, .limit = payment::Limit::Rises});
    Stage::g_stage->openMysteryPayObjectShowUI(key);
}

void MysteryPayObject::takeAway()
{
    Stage::g_stage->hideMysteryPayObject(key);
}
