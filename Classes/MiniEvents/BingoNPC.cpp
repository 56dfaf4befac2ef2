/*
 * Places the bingo guest on the map and lets him open the card. His touch and his mark each ask
 * EventMgr anew whether an event is valid, so neither relies on what setState() last showed.
 */
#include "MiniEvents/BingoNPC.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"

namespace {

constexpr Point kFromRoutePoint{-15, 20};
constexpr Point kMarkPlace{0, 73};

} // namespace

BingoNPC::BingoNPC() : StandingGuest("BingoNPC")
{
    m_noticePlace = kMarkPlace;
}

Point BingoNPC::findPlace(const MapLayer& map) const
{
    return map.getBingoPoint(MapLayer::BINGO_IDLE) + kFromRoutePoint;
}

void BingoNPC::showCompleteMark()
{
    if (EventMgr::instance()->getValidBingoEvent())
        showNotice();
}

void BingoNPC::setState()
{
    setVisible(EventMgr::instance()->getValidBingoEvent());
}

void BingoNPC::handleTouch()
{
    animateClick();
    // On another farm he only reacts to the click, and his notice stays.
    if (!EnvMgr::instance()->isOwnHome())
        return;
    hideNotice();
    if (EventMgr::instance()->getValidBingoEvent())
        Stage::g_stage->openBingoUI();
    else
        ScreenLog::instance()->trace("Bingo Event Ended.");
}
