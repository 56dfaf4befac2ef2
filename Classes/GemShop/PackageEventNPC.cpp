/*
 * Gives the guest his round over the map, the time his offer has left, and the buying window for a
 * tap.
 */
#include "GemShop/PackageEventNPC.h"

#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "GemShop/GemPackageEvents.h"
#include "Map/MapLayer.h"

Ref<PackageEventNPC> PackageEventNPC::load()
{
    return Actor::load<PackageEventNPC>("target_package_tobbin");
}

std::vector<Point> PackageEventNPC::findRoute(const MapLayer& map) const
{
    using enum MapLayer::PACKAGE_EVENT_NPC_PT_TYPE;
    std::vector<Point> route;
    // Both via points come twice, so that the way back retraces the way out; the end comes once,
    // and the list closes next to its start.
    for (const auto point : {PACKAGE_NPC_START, PACKAGE_NPC_VIA1, PACKAGE_NPC_VIA2, PACKAGE_NPC_END,
                             PACKAGE_NPC_VIA2, PACKAGE_NPC_VIA1})
        route.push_back(map.getPackageEventNPCPoint(point));
    return route;
}

std::int64_t PackageEventNPC::secondsLeft() const
{
    const TargetPackageEvent* offer = EventMgr::instance()->getValidTargetPackageEvent();
    return offer ? offer->getRemainTime() : 0;
}

void PackageEventNPC::onTapped()
{
    if (Stage::g_stage)
        Stage::g_stage->openTargetPackageBuyUI();
}
