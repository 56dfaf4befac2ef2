/*
 * Shows one resident in the event's building, closes with the event, and leads back to the list
 * when another resident is wanted.
 */
#include "EventBuilding/EventBuildingEditPopupUI.h"

#include "Buildings/WorkerBonusUI.h"
#include "EventBuilding/EventBuilding.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"

Ref<EventBuildingEditPopupUI> EventBuildingEditPopupUI::createFromUIFile(bool viewOnly)
{
    return read<EventBuildingEditPopupUI, WorkerBonusUI>(viewOnly);
}

bool EventBuildingEditPopupUI::open()
{
    if (!WorkerEditPopupUI::open())
        return false;
    if (const EventInfo* event = EventMgr::instance()->getValidEventBuildingEvent())
        closeWhenOver(*this, *event);
    return true;
}

void EventBuildingEditPopupUI::onChange()
{
    // For a building of another class the popup stays open. Otherwise m_residentId is passed on
    // before the popup closes itself.
    auto* building = dynamic_cast<EventBuilding*>(m_building.get());
    if (!building)
        return;
    Stage::g_stage->openEventBuildingCollectionUI(m_residentId, building);
    close();
}
