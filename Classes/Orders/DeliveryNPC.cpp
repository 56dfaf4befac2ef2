/*
 * Shows the errand boy's poses, his walk, his balloons and his talk box, and turns taps on him
 * into screens. DeliveryMgr calls idle(), search(), sleep() and the like, and he reads its record
 * for what to show; in return showItem() sets the state to OFFERING. The walk is a queue of named
 * actions, registered in initWithTopNode(), and its last one shows the find. During his rest a
 * ticker checks each second whether it is over.
 */
#include "Orders/DeliveryNPC.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Farm/farmMap.h"
#include "Map/MapLayer.h"
#include "MapObjects/ObjectTalkbox.h"
#include "Orders/DeliveryMgr.h"
#include "Orders/OrderMgr.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Player.h"

namespace {

constexpr const char* kTicker = "remainTime";
constexpr float kSpeed = 120;

void goOnWith(Player& player, const char* sequence)
{
    player.onEnd({}); // or he would idle again once his last idle is over
    player.run(sequence);
}

} // namespace

bool DeliveryNPC::initWithTopNode(Node* top)
{
    if (!StandingGuest::initWithTopNode(top))
        return false;
    // The pointer is captured by value, since the loop variable is gone when the action runs; the
    // literals themselves last as long as the program.
    for (const char* look : {"jump", "sleep"})
        insertAction(look, call([this, look] { goOnWith(*m_player, look); }));
    insertAction("walk", call(this, &DeliveryNPC::animateWalk));
    insertAction("open", call(this, &DeliveryNPC::animateOpen));
    insertAction("show_item", call(this, &DeliveryNPC::showItem));
    return true;
}

Point DeliveryNPC::findPlace(const MapLayer& map) const
{
    return map.getDeliveryPoint(MapLayer::DELIVERY_IDLE);
}

// --- What he does ------------------------------------------------------------------------------------------

void DeliveryNPC::idle()
{
    stayAtHome("idle");
    thinkSoon();
}

void DeliveryNPC::search()
{
    unschedule(kTicker); // the player may send him within the last second of its count
    hideTalkBox();
    // From now on update() renews his z-order on each frame as he moves, until stayAtHome() stops
    // it.
    scheduleUpdate();
    removeAllPath();
    const Point near = farmMap()->getDeliveryPoint(MapLayer::DELIVERY_MOVE1);
    const Point far = farmMap()->getDeliveryPoint(MapLayer::DELIVERY_MOVE2);
    // Out past the near point to the far one, and back the same way to his own place.
    for (const Point target : {near, far, near, place()})
        insertPath({"walk", target, kSpeed});
    insertPath({"idle", place()});
    // A record that arrives during the walk changes nothing in SEARCHING, so this step is what
    // brings the offer up on his return.
    insertPath({"show_item", place()});
    startPath();
}

void DeliveryNPC::sleep()
{
    hideEmployNotice();
    schedule(kTicker, every(1), [this](float) { updateRemainTime(); });
    stayAtHome("sleep");
}

void DeliveryNPC::employEnded()
{
    // Whatever the hire had put on him is removed before he idles, since it can end in any state.
    unschedule(kTicker);
    hideItem();
    hideTalkBox();
    hideEmployNotice();
    idle();
}

void DeliveryNPC::stayAtHome(const char* action)
{
    unscheduleUpdate();
    stand(action); // his time may end while he is out
    resetZOrder();
}

void DeliveryNPC::animateWalk()
{
    // Each leg of the walk calls this; starting the sequence again would make his steps jump at
    // every turn.
    if (m_player->running() != "walk")
        goOnWith(*m_player, "walk");
}

void DeliveryNPC::animateOpen()
{
    setVisible(true);
    goOnWith(*m_player, "open");
}

// --- His balloons ------------------------------------------------------------------------------------------

void DeliveryNPC::showEmployNotice()
{
    if (hasNotice())
        return;
    // His thoughts would otherwise appear beside the notice.
    stopThinking();
    showNotice("delivery_search_icon.png");
}

void DeliveryNPC::showItem()
{
    DeliveryMgr* service = DeliveryMgr::instance();
    // The hire may have ended while he was on his way back.
    if (!service->isEmployed())
        return;
    if (!m_itemBalloon)
        m_itemBalloon = ResidentReward::over(overHead(), {}, "DeliveryNPCReward creation failure.");
    if (!m_itemBalloon)
        return;
    // Set even when the item is not known yet. He then stands without a picture, and the record
    // that names the item finds OFFERING and calls this again.
    service->m_state = DeliveryMgr::OFFERING;
    if (m_itemBalloon->isPlayed())
        return;
    if (const Item* item = DataMgr::instance()->getItem(service->m_itemId))
        m_itemBalloon->play(item->code);
    else if (service->m_itemId != 0) // else he is back before the record, which will show it
        logAssert("Unknown reward item.");
}

void DeliveryNPC::hideItem()
{
    if (m_itemBalloon)
        m_itemBalloon->removeFromParent();
    // With the balloon gone, handleTouch() no longer takes a tap for one on the offer.
    m_itemBalloon = nullptr;
}

void DeliveryNPC::showItemBox()
{
    if (DeliveryMgr::instance()->isEmployed())
        return;
    if (ObjectBalloon* thought = think())
        thought->play(OrderMgr::instance()->getRandomItemCode());
}

// --- His rest ----------------------------------------------------------------------------------------------

void DeliveryNPC::showRemainTime()
{
    if (isTalking())
        return;
    say("", DeliveryMgr::instance()->m_isPremium ? "resident_talkbox_delivery" : "resident_talkbox");
    // The box was opened with an empty text, which is filled here without waiting for the next
    // tick.
    updateRemainTime();
}

void DeliveryNPC::updateRemainTime()
{
    const DeliveryMgr* service = DeliveryMgr::instance();
    // Until the record comes, m_nextSelectTime is still that of the round before and may be past,
    // which would end his rest before it began.
    if (service->m_state == DeliveryMgr::BUYING || service->m_state == DeliveryMgr::REFUSING)
        return;
    // The rest ends by the clock alone, without a record. The state stays RESTING, but
    // isReadyToWork() goes by the times, so the next tap opens the selection.
    if (const int rest = service->getRemainCoolTime(); rest < 1) {
        unschedule(kTicker);
        hideTalkBox();
        showEmployNotice();
        idle();
    } else if (isTalking()) {
        m_talkBox->setComment(STR::get("DETECTIVE_BREAK") + "\n" + TimeUtil::toString(rest));
    }
}

void DeliveryNPC::resetRemainTime()
{
    if (m_talkBox)
        m_talkBox->removeFromParent();
    m_talkBox = nullptr;
}

// --- Touches -----------------------------------------------------------------------------------------------

bool DeliveryNPC::isSelected(Point world)
{
    if (StandingGuest::isSelected(world))
        return true;
    DeliveryTent* tent = DeliveryMgr::instance()->m_tent.get();
    // A tap elsewhere closes the talk box. One on the tent does not, as the tent passes it on to
    // handleTouch().
    if (isTalking() && isTouchNear() && !(tent && tent->isSelected(world)))
        hideTalkBox();
    return false;
}

void DeliveryNPC::handleTouch()
{
    // Quick taps cut his voice off instead of laying one over the other.
    SoundMgr::instance()->stopEff(m_voiceId);
    m_voiceId = SoundMgr::instance()->playEff("voice_detective.mp3");

    DeliveryMgr* service = DeliveryMgr::instance();
    if (service->isBusy())
        return;
    // The offer is asked for first: with an item he is employed but not ready to work, and would
    // only tell his remaining rest.
    if (m_itemBalloon && m_itemBalloon->isPlayed())
        service->showDeliveryItemBuyUI();
    else if (!service->isEmployed())
        service->showDeliveryEmployUI();
    else if (service->isReadyToWork())
        service->showDeliverySelectUI();
    else
        showRemainTime();
}
