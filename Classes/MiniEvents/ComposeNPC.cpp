/*
 * Places the laboratory's guest and decides what a touch on her leads to: the opening scene, the
 * bench, the raid's ranking, or her removal when neither event is valid. Progress goes through
 * reach(), which sets the step locally and reports it to the server, and the manager's notice
 * depends on that step.
 */
#include "MiniEvents/ComposeNPC.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "MiniEvents/ComposeEvent.h"
#include "MiniEvents/ComposeEventMgr.h"
#include "Tutorial/TutorialMgr.h"

namespace {

constexpr int kStepIntroduced = 101;
constexpr int kStepScenePlayed = 201;
constexpr Point kNoticePlace{0, 73};

void reach(ComposeEvent& event, int step)
{
    event.updateTutorial(step);
    Comm::instance()->eventTutorialUpdate(event.eventId, step);
}

// False means that no scene runs, either because step 201 was reached before or because the
// cutscene did not start; the caller must then open the screen itself.
bool playScene(ComposeEvent& event)
{
    if (event.getTutorialStep() >= kStepScenePlayed)
        return false;
    reach(event, kStepScenePlayed); // also if he knows the scene from an earlier event
    return TutorialMgr::playCutscene("OPEN_COMPOSE", "event_cutscene/open_compose_%s.json");
}

} // namespace

ComposeNPC::ComposeNPC() : StandingGuest("ComposeNPC")
{
    m_noticePlace = kNoticePlace;
}

Point ComposeNPC::findPlace(const MapLayer& map) const
{
    return map.getComposePoint(MapLayer::COMPOSE_IDLE);
}

void ComposeNPC::moveCamera(float seconds)
{
    if (ComposeEvent* event = EventMgr::instance()->getValidComposeEvent()) {
        bringIntoView(seconds);
        reach(*event, kStepIntroduced);
    }
}

void ComposeNPC::handleTouch()
{
    animateClick();
    if (!EnvMgr::instance()->isOwnHome())
        return;
    const EventMgr* events = EventMgr::instance();
    if (ComposeEvent* event = events->getValidComposeEvent()) {
        if (!playScene(*event)) // its last step opens the screen
            Stage::g_stage->openComposeUI();
        // Comes after playScene(), so that the notice is judged by the new step.
        ComposeEventMgr::instance()->showNPCNotice();
    } else if (events->getValidBattleRankingViewEvent()) {
        Stage::g_stage->openBattleRankingUI();
    } else {
        ComposeEventMgr::instance()->reset();
    }
}
