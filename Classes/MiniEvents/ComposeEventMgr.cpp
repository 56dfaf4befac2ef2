/*
 * Links the mixing event to the farm, the wallet and the clock. set() copies the id and period of
 * the running event, or else of the raid ranking on view, and puts the guest on the map; reset()
 * undoes both. The period checks use that copy, while mixing and the notice ask EventMgr afresh at
 * each call, so the two can differ until set() or reset() runs again.
 */
#include "MiniEvents/ComposeEventMgr.h"

#include "Base/EnvMgr.h"
#include "Battle/BattleRankingEvent.h"
#include "Events/EventMgr.h"
#include "Farm/farmMap.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Map/MapLayer.h"
#include "MiniEvents/ComposeEvent.h"
#include "MiniEvents/ComposeNPC.h"

#include <iterator>
#include <utility>

namespace {

constexpr int kLastStepBeforeCamera = 100;
constexpr int kLastStepBeforeScene = 200;
constexpr float kCameraSeconds = 1;

const ComposeEvent* runningEvent()
{
    return EventMgr::instance()->getValidComposeEvent();
}

EVENT_SHARE_DATA_TYPE typeOf(const Reward& item)
{
    return static_cast<EVENT_SHARE_DATA_TYPE>(item.id);
}

// The one price list behind both isCompose() and usingItems(), so what the check calls affordable
// is what is then taken.
PriceList priceOfMixing(const ComposeEvent& event)
{
    PriceList prices;
    for (const Reward& item : event.ingredients)
        prices.push_back(payment::eventShareData(typeOf(item), item.value));
    return prices;
}

} // namespace

// --- Coming and going --------------------------------------------------------------------------------------

bool ComposeEventMgr::set()
{
    const EventInfo* event = runningEvent();
    // With only the ranking on view the guest still stands on the farm, but runningEvent() is
    // null, so nothing can be mixed.
    if (!event)
        event = EventMgr::instance()->getValidBattleRankingViewEvent();
    MapLayer* map = farmMap();
    if (!event || !map || !EnvMgr::instance()->isOwnHome())
        return false;
    m_eventId = event->eventId;
    m_startTime = event->startTime;
    m_endTime = event->endTime;
    // Loaded only while there is no guest, so repeated calls refresh the period without adding a
    // second one. The member is a weak reference; the map is given the actor.
    if (const auto npc = m_npc ? nullptr : Actor::load<ComposeNPC>("event_raid_npc_00001")) {
        m_npc = npc.get();
        map->addObject(npc);
        npc->idle();
    }
    showNPCNotice();
    return true;
}

void ComposeEventMgr::reset()
{
    m_eventId = 0;
    m_startTime = m_endTime = 0;
    if (const auto npc = std::exchange(m_npc, nullptr))
        npc->removeFromParent();
}

// --- The guest ---------------------------------------------------------------------------------------------

void ComposeEventMgr::updateTutorial()
{
    const ComposeEvent* event = runningEvent();
    // moveCamera() of the guest records step 101, which is above this limit, so the camera goes to
    // her once and not after every closed screen. set() comes first because she must be there to
    // be shown.
    if (event && event->getTutorialStep() <= kLastStepBeforeCamera && set())
        moveCamera(kCameraSeconds);
}

void ComposeEventMgr::moveCamera(float seconds)
{
    if (m_npc)
        m_npc->moveCamera(seconds);
}

void ComposeEventMgr::showNPCNotice()
{
    if (!m_npc)
        return;
    const ComposeEvent* event = runningEvent();
    // Up to step 200 the notice shows whatever the player owns; from 201, when her scene has
    // played, only while he can pay for a mixing.
    if (event && (isCompose() || event->getTutorialStep() <= kLastStepBeforeScene))
        m_npc->showNotice();
    else
        m_npc->hideNotice();
}

Point ComposeEventMgr::getNpcScreenPos() const
{
    return m_npc && m_npc->parent() ? m_npc->parent()->toWorld(m_npc->position()) : Point();
}

// --- Mixing ------------------------------------------------------------------------------------------------

ComposeEventMgr::Ingredient ComposeEventMgr::getItemInfo(int slot) const
{
    const ComposeEvent* event = runningEvent();
    // A slot outside the list gives an empty icon and zero counts, which the window takes as
    // unused.
    if (!event || slot < 0 || slot >= std::ssize(event->ingredients))
        return {};
    const Reward& item = event->ingredients[static_cast<std::size_t>(slot)];
    return {IconUtil::getEventShareData(typeOf(item), nullptr, false),
            InventoryMgr::instance()->getEventShareData(typeOf(item)), item.value};
}

std::vector<Reward> ComposeEventMgr::getRewardItemInfo() const
{
    const ComposeEvent* event = runningEvent();
    return event ? event->rewards : std::vector<Reward>();
}

EVENT_SHARE_DATA_TYPE ComposeEventMgr::getRewardType() const
{
    const ComposeEvent* event = runningEvent();
    // The emptiness is tested here first, since getRewardItemType() would log an empty list.
    return event && !event->rewards.empty() ? event->getRewardItemType() : EVENT_SHARE_DATA_NONE;
}

bool ComposeEventMgr::isCompose() const
{
    const ComposeEvent* event = runningEvent();
    return event && payment::isAffordable(priceOfMixing(*event));
}

bool ComposeEventMgr::usingItems()
{
    const ComposeEvent* event = runningEvent();
    return event && payment::pay(priceOfMixing(*event));
}

void ComposeEventMgr::addRewardItem()
{
    // Credits the wallet without checking that anything was paid, so call it only after
    // usingItems() has answered true.
    for (const Reward& reward : getRewardItemInfo())
        payment::credit(reward);
}

// --- Its period --------------------------------------------------------------------------------------------

bool ComposeEventMgr::hasEventStarted(std::int64_t secondsAhead) const
{
    return getRemainTimeToStartEvent() <= secondsAhead;
}

bool ComposeEventMgr::hasEventEnded(std::int64_t secondsAhead) const
{
    // The end second itself still belongs to the event: with an end at 1000 and the clock at 990,
    // 10 seconds ahead answers false and 11 answers true.
    return m_endTime < EnvMgr::instance()->serverNow() + secondsAhead;
}

std::int64_t ComposeEventMgr::getRemainTimeToStartEvent() const
{
    return m_startTime - EnvMgr::instance()->serverNow();
}
