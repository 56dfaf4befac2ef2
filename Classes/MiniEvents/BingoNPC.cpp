#include "MiniEvents/BingoNPC.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Data/FileMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "MiniEvents/BingoEvent.h"
#include "Tutorial/TutorialMgr.h"

namespace {

constexpr Point kFromRoutePoint{-15, 20};
constexpr Point kMarkPlace{0, 73};
constexpr const char* kIntroducedFile = "bingo_event_shown";

/// Once for each card; the scene ends with the card. False when it has been played, or cannot be.
bool introduce(const BingoEvent& card)
{
    const std::string tag = std::to_string(card.eventId);
    if (FileMgr::instance()->loadFile(kIntroducedFile) == tag)
        return false;
    FileMgr::instance()->saveFile(kIntroducedFile, tag);
    return TutorialMgr::playCutscene("OPEN_BINGO", "event_cutscene/open_bingo_%s.json");
}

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
    if (!EnvMgr::instance()->isOwnHome())
        return;
    hideNotice();
    const BingoEvent* card = EventMgr::instance()->getValidBingoEvent();
    if (!card)
        ScreenLog::instance()->trace("Bingo Event Ended.");
    else if (!introduce(*card))
        Stage::g_stage->openBingoUI();
}
