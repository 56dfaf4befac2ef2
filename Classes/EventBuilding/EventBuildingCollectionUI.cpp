/*
 * Lists residents for the event's building and opens the edit popup for the one that is chosen.
 * The order of the list, the badges and the closing time come from the running event, which is
 * asked for anew on each use. Once the event is over, the list is therefore empty and the badges
 * are hidden. The help page at the end is opened by a button of the screen.
 */
#include "EventBuilding/EventBuildingCollectionUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Buildings/WorkerBuilding.h"
#include "Data/DataMgr.h"
#include "EventBuilding/EventBuildingBonusUI.h"
#include "EventBuilding/EventBuildingEditPopupUI.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"

#include <algorithm>
#include <tuple>

namespace {

const EventBuildingEvent* runningEvent()
{
    return EventMgr::instance()->getValidEventBuildingEvent();
}

} // namespace

Ref<EventBuildingCollectionUI> EventBuildingCollectionUI::createFromUIFile()
{
    const auto screen = readUI<EventBuildingCollectionUI>("event_resident_collection_working");
    if (!screen)
        logAssert("EventBuildingCollectionUI loading failed.");
    return screen;
}

void EventBuildingCollectionUI::onUILoaded()
{
    WorkerCollectionUI::onUILoaded();
    on("on_help", [] { Stage::g_stage->presentOnTop(EventBuildingHelpPopup::createFromUIFile()); });
}

bool EventBuildingCollectionUI::open()
{
    if (!WorkerCollectionUI::open())
        return false;
    if (const EventInfo* event = runningEvent())
        closeWhenOver(*this, *event);
    return true;
}

ResidentPicker::Cards EventBuildingCollectionUI::cards() const
{
    // showBonus casts each badge to this class. Made as another class, a badge would become
    // visible but stay unfilled.
    return {.classes = ClassTable().add<EventBuildingBonusUI>("ResidentBonusUI")};
}

std::vector<int> EventBuildingCollectionUI::listResidents()
{
    const EventBuildingEvent* event = runningEvent();
    if (!event)
        return {};
    // Sorted downwards by bonus, then rank, then id: (true, 2, 7) comes before (true, 2, 5), and
    // both before (false, 9, 9).
    std::vector<std::tuple<bool, int, int>> ranked;
    for (const auto& kind : DataMgr::instance()->m_residentInfos)
        ranked.emplace_back(event->isResident(kind->residentId), kind->getRankToInt(), kind->residentId);
    std::ranges::sort(ranked, std::greater());
    std::vector<int> ids;
    for (const auto& [hasBonus, rank, id] : ranked)
        ids.push_back(id);
    // The smaller size is taken because resize would otherwise pad the list with ids of 0. With 40
    // kinds and 12 bonuses, the first 12 ids stay.
    ids.resize(std::min(ids.size(), event->residentBonuses.size()));
    return ids;
}

void EventBuildingCollectionUI::showBonus(ResidentBonusUI& badge, const ResidentFacts& resident)
{
    // No event, no building and no bonus in this very building all end as null, which hides the
    // badge.
    const EventBuildingEvent* event = runningEvent();
    const auto* bonus =
        event && m_building ? event->getResidentBonus(m_building->objectId(), resident.id) : nullptr;
    badge.setVisible(bonus);
    if (auto* shown = dynamic_cast<EventBuildingBonusUI*>(&badge); shown && bonus)
        shown->show(*bonus);
}

void EventBuildingCollectionUI::choose(const ResidentFacts& resident)
{
    // A resident who is not free gets the view-only form. The popup needs the building too, since
    // its onChange does nothing without one.
    if (const auto popup = EventBuildingEditPopupUI::createFromUIFile(!resident.isFree())) {
        popup->m_building = m_building;
        popup->openOverList(resident.id);
    }
}

// --- The page ----------------------------------------------------------------------------------------------

Ref<EventBuildingHelpPopup> EventBuildingHelpPopup::createFromUIFile()
{
    return readUI<EventBuildingHelpPopup>("tutor_popup_event_help");
}

void EventBuildingHelpPopup::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("onOk", [this] { close(); });
}

bool EventBuildingHelpPopup::open()
{
    player()->run("open");
    m_title->setString(STR::get("EVENT_BUILDING_TIP_TITLE"));
    m_message->setString(STR::get("EVENT_BUILDING_TIP_4"));
    return UILayerModal::open();
}
