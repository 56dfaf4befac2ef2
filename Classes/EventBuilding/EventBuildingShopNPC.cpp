/*
 * Places the shopkeeper on the map and decides what a tap on her leads to. The tap has to pass
 * three checks in turn, a valid event, the player's own home and the unlock level, before the shop
 * opens. A notice still showing is taken down on the way, and its new state goes to the server.
 */
#include "EventBuilding/EventBuildingShopNPC.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "EventBuilding/EventBuilding.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Farm/farmMap.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/BuildingUnlockInfoUI.h"

namespace {

constexpr Point kFromRoutePoint{-15, 20};
constexpr Point kOverHead{0, 70};

} // namespace

EventBuildingShopNPC::EventBuildingShopNPC() : StandingGuest("EventBuildingShopNPC")
{
    m_noticePlace = kOverHead;
}

Point EventBuildingShopNPC::findPlace(const MapLayer& map) const
{
    return map.getEventBuildingPoint(MapLayer::EVENT_BUILDING_SHOP) + kFromRoutePoint;
}

void EventBuildingShopNPC::handleTouch()
{
    // Comes before the checks, so she reacts to a tap even when nothing opens.
    animateClick();
    EventBuildingEvent* event = EventMgr::instance()->getValidEventBuildingEvent();
    if (!event || !EnvMgr::instance()->isOwnHome())
        return;
    const MapLayer* map = farmMap();
    auto* building = map ? map->getMapObjectByObjectId(event->buildingObjectId) : nullptr;
    if (InventoryMgr::instance()->getLevel() < EventBuilding::kUnlockLevel)
        return BuildingUnlockInfoUI::showBeside(building);
    if (event->shopNoticeFlag == EventBuildingEvent::NoticeShown) {
        hideItemBox();
        // The flag moves on before the request goes out, so a second tap no longer finds
        // NoticeShown and sends nothing.
        event->shopNoticeFlag = EventBuildingEvent::ShopOpened;
        Comm::instance()->eventBuildingShopNotice(event->shopNoticeFlag);
    }
    Stage::g_stage->openEventBuildingShopUI();
}
