/*
 * Stands the sailor next to the boat, animates him and hands taps on to the boat. The thought
 * balloon and the hand-over happen at home alone; on another's farm he is just animated.
 */
#include "Tsuri/TsuriEntranceNPC.h"

#include "Base/EnvMgr.h"
#include "Farm/farmMap.h"
#include "Map/MapLayer.h"
#include "MapObjects/ObjectBalloon.h"
#include "Tsuri/TsuriEntrance.h"

namespace {

constexpr Point kFromBoat{-140, -60};

bool isAtHome()
{
    return EnvMgr::instance()->isOwnHome();
}

} // namespace

bool TsuriEntranceNPC::initWithTopNode(Node* topNode)
{
    if (!StandingGuest::initWithTopNode(topNode))
        return false;
    // The name must match the one that open() passes to stand().
    insertAction("open", call([this] { animateOpen(); }));
    return true;
}

Point TsuriEntranceNPC::findPlace(const MapLayer& map) const
{
    // The place follows the boat's position; with no boat on the map it is a default Point.
    return map.m_tsuriEntrance ? map.m_tsuriEntrance->position() + kFromBoat : Point();
}

void TsuriEntranceNPC::animateOpen()
{
    animate("open");
    if (isAtHome())
        showItemBox();
}

void TsuriEntranceNPC::animateIdle()
{
    StandingGuest::animateIdle();
    if (isAtHome())
        showItemBox();
}

void TsuriEntranceNPC::showItemBox()
{
    if (ObjectBalloon* thought = think())
        thought->playByImageName("sailor_icon.png");
}

void TsuriEntranceNPC::handleTouch()
{
    animateClick();
    const MapLayer* map = farmMap();
    // onTouched() of the boat makes no use of its Touch, so null will do here.
    if (isAtHome() && map && map->m_tsuriEntrance)
        map->m_tsuriEntrance->onTouched(nullptr);
}
