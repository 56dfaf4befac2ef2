/*
 * Ties the running event to the map and to the player's items. set() copies the event's period and
 * places the character, and reset() undoes both. The counts stay in the event's record and are
 * looked up afresh at each call, so no pointer to them outlives the event. Whenever they change
 * here, the character's notice is adjusted to whether a draw is possible.
 */
#include "Mystery/GachaItemMixEventMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Farm/farmMap.h"
#include "Map/MapLayer.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Mystery/GachaItemMixNpc.h"

namespace {

constexpr int kItemsOfADraw = 5;
constexpr int kKindsOfADraw = 3;
constexpr float kIntroductionZoom = 0.4f;
constexpr int kStepIntroduced = 101;

GachaItemMixEvent* runningEvent()
{
    return EventMgr::instance()->getValidGachaItemMixEvent();
}

/// Null for a kind that the server has not named.
Guarded<int>* countOf(int kind)
{
    GachaItemMixEvent* event = runningEvent();
    if (!event)
        return nullptr;
    const auto found = event->m_currencies.find(static_cast<GachaItemMixEventMgr::ITEM_RANK>(kind));
    return found == event->m_currencies.end() ? nullptr : &found->second;
}

} // namespace

GachaItemMixEventMgr::GachaItemMixEventMgr() = default;
GachaItemMixEventMgr::~GachaItemMixEventMgr() = default;

// --- The character -----------------------------------------------------------------------------------------

bool GachaItemMixEventMgr::set()
{
    // Can be called again: the times are refreshed, while a character that already stands there is
    // kept. True means that an event runs, even if there was no map or the character could not be
    // loaded.
    const GachaItemMixEvent* event = runningEvent();
    if (!event) {
        ScreenLog::instance()->trace("no GachaItemMix event.");
        return false;
    }
    m_startTime = event->startTime;
    m_endTime = event->endTime;
    if (m_npc || !farmMap())
        return true;
    m_npc = Actor::load<GachaItemMixNpc>("event_mixgacha_npc_00001");
    if (!m_npc)
        return true;
    farmMap()->addObject(m_npc);
    m_npc->idle();
    if (isGachaPickStatus())
        m_npc->showNotice();
    return true;
}

// The character is taken off the map before the reference to him is dropped.
void GachaItemMixEventMgr::reset()
{
    m_startTime = m_endTime = 0;
    m_detailItems.clear();
    if (!m_npc)
        return;
    m_npc->hideNotice();
    if (MapLayer* map = farmMap())
        map->removeObject(m_npc);
    m_npc = nullptr;
}

void GachaItemMixEventMgr::moveCamera(float seconds)
{
    GachaItemMixEvent* event = runningEvent();
    MapLayer* map = farmMap();
    if (!event || !map)
        return;
    map->setZoom(kIntroductionZoom);
    map->centerToNode(getNpcScreenPos(), Point(), 0, seconds);
    // The step is recorded both here and on the server, and only if there was a map to show him
    // on.
    event->updateTutorial(kStepIntroduced);
    Comm::instance()->eventTutorialUpdate(event->eventId, kStepIntroduced);
}

Point GachaItemMixEventMgr::getNpcScreenPos() const
{
    return m_npc && m_npc->parent() ? m_npc->parent()->toWorld(m_npc->position()) : Point();
}

// --- Mix items ---------------------------------------------------------------------------------------------

int GachaItemMixEventMgr::getEventCurrency(ITEM_RANK kind) const
{
    const Guarded<int>* count = countOf(kind);
    return count ? int{*count} : 0;
}

// Does nothing without a running event or for a kind the server has not named; the entry is not
// created here.
void GachaItemMixEventMgr::addItem(ITEM_RANK kind, int count)
{
    Guarded<int>* held = countOf(kind);
    if (!held)
        return;
    *held = *held + count;
    if (m_npc && isGachaPickStatus())
        m_npc->showNotice();
}

// Both limits must be met. Counts of 3, 1 and 1 give five items of three kinds and suffice; 4 and
// 4 give eight items but only two kinds, and do not.
bool GachaItemMixEventMgr::isGachaPickStatus() const
{
    const GachaItemMixEvent* event = runningEvent();
    if (!event)
        return false;
    std::int64_t items = 0;
    int kinds = 0;
    for (const auto& [kind, count] : event->m_currencies) {
        items += count;
        kinds += count > 0;
    }
    return items >= kItemsOfADraw && kinds >= kKindsOfADraw;
}

void GachaItemMixEventMgr::usingItems(const std::map<int, int>& used)
{
    for (const auto& [kind, count] : used) {
        Guarded<int>* held = countOf(kind);
        if (!held)
            continue;
        *held = *held - count;
        // Asked after each kind, so the notice goes as soon as the remaining items are too few.
        if (m_npc && !isGachaPickStatus())
            m_npc->hideNotice();
    }
}

// --- Its period --------------------------------------------------------------------------------------------

bool GachaItemMixEventMgr::hasEventStarted(std::int64_t secondsAhead) const
{
    // The remaining time is negative once the event has begun. With 100 seconds to go, 60 ahead
    // gives false and 100 gives true.
    return getRemainTimeToStartEvent() <= secondsAhead;
}

bool GachaItemMixEventMgr::hasEventEnded(std::int64_t secondsAhead) const
{
    // The last second still belongs to the event: it has ended only when the time asked about is
    // past m_endTime.
    return m_endTime < EnvMgr::instance()->serverNow() + secondsAhead;
}

std::int64_t GachaItemMixEventMgr::getRemainTimeToStartEvent() const
{
    return m_startTime - EnvMgr::instance()->serverNow();
}
