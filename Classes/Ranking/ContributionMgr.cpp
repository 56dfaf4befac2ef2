/*
 * Keeps the guest on the farm in step with the contribution event. set() can be called repeatedly:
 * it prefers a running goal to a result, stores the ids and loads the guest if he is not there
 * yet, and reset() undoes both.
 */
#include "Ranking/ContributionMgr.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Events/EventMgr.h"
#include "Farm/farmMap.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Ranking/ContributionEvent.h"
#include "Ranking/ContributionNPC.h"

#include <utility>

bool ContributionMgr::set()
{
    const ContributionEvent* goal = EventMgr::instance()->getValidContributionEvent();
    const ContributionViewEvent* result = EventMgr::instance()->getValidContributionViewEvent();
    if (!goal && !result) {
        // The ids and the guest stay as they are, because he still needs the event's id when he
        // takes his leave.
        ScreenLog::instance()->trace("no contribution(모두의 납품) event.");
        return false;
    }
    MapLayer* map = farmMap();
    if (!map) {
        logAssert("ContributionMgr set error.");
        return false;
    }
    const RankingInfo& event = goal ? static_cast<const RankingInfo&>(*goal) : *result;
    if (!goal)
        goal = result->getEventData();
    m_goalId = goal ? goal->eventId : 0;
    // The swap stores the new id and compares the old one, so going from goal 7 to result 8 counts
    // as new and the guest starts over.
    const bool isNew = std::exchange(m_eventId, event.eventId) != event.eventId;

    if (m_npc && isNew)
        m_npc->idle();
    if (m_npc || !EnvMgr::instance()->isOwnHome() || ContributionNPC::hasLeft(m_eventId) ||
        InventoryMgr::instance()->getLevel() < event.conditionLevel)
        return true;
    if (const auto npc = Actor::load<ContributionNPC>("global_event_npc_00001")) {
        m_npc = npc.get();
        map->addObject(npc);
        npc->idle();
    }
    return true;
}

void ContributionMgr::reset()
{
    m_eventId = m_goalId = 0;
    if (const auto npc = std::exchange(m_npc, nullptr))
        npc->removeFromParent();
}

void ContributionMgr::showEventFinished()
{
    if (!m_npc)
        return;
    m_npc->hideNotice();
    m_npc->stopThinking();
    m_npc->showJustFinishBox();
}

Point ContributionMgr::getNpcScreenPos() const
{
    return m_npc && m_npc->parent() ? m_npc->parent()->toWorld(m_npc->position()) : Point();
}
