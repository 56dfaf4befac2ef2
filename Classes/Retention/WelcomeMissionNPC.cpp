/*
 * Leads the host along his route and lets him either talk or carry the balloon of a waiting
 * reward. showAlarm() switches between the two, and m_notice is the state they share: while it is
 * set, walking goes without talk and a touch on the balloon selects him. The event and its
 * missions decide how many seconds he has left.
 */
#include "Retention/WelcomeMissionNPC.h"

#include "Base/EnvMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "MapObjects/ObjectBalloon.h"
#include "Retention/WelcomeMissionEvent.h"
#include "Retention/WelcomeMissionMgr.h"

namespace {

constexpr int kDecisiveHit = 3;

} // namespace

Ref<WelcomeMissionNPC> WelcomeMissionNPC::load()
{
    return Actor::load<WelcomeMissionNPC>("welcome_mission_tobbin");
}

std::vector<Point> WelcomeMissionNPC::findRoute(const MapLayer& map) const
{
    using enum MapLayer::WELCOME_MISSION_NPC_PT_TYPE;
    std::vector<Point> route;
    // Out to the end and back over the same two points. The start is not repeated, as it already
    // opens the list.
    for (const auto point : {WELCOME_NPC_START, WELCOME_NPC_VIA1, WELCOME_NPC_VIA2, WELCOME_NPC_END,
                             WELCOME_NPC_VIA2, WELCOME_NPC_VIA1})
        route.push_back(map.getWelcomeMissionNPCPoint(point));
    return route;
}

std::int64_t WelcomeMissionNPC::secondsLeft() const
{
    const WelcomeMissionEvent* event = EventMgr::instance()->getValidWelcomeMissionEvent();
    // Also 0 once every reward has been taken, though the player's days may go on.
    return event && !WelcomeMissionMgr::instance()->isAllMissionComplete() ? event->getRemainTime() : 0;
}

void WelcomeMissionNPC::showAlarm(bool show)
{
    // On another player's farm neither the talk nor the balloon is touched.
    if (!EnvMgr::instance()->isOwnHome())
        return;
    showTalkBox(!show);
    // A second call with true must not stack another balloon on the first.
    if (show && !m_notice) {
        m_notice = ResidentReward::over(overHead(), {}, "m_notice creation failure.");
        if (m_notice)
            m_notice->open();
    } else if (!show && m_notice) {
        m_notice->removeFromParent();
    }
}

void WelcomeMissionNPC::walk()
{
    if (m_notice)
        StrollingGuest::walk(); // the balloon stands where he would talk
    else
        TalkingGuest::walk();
}

void WelcomeMissionNPC::bye()
{
    if (m_notice)
        m_notice->removeFromParent();
    TalkingGuest::bye();
}

bool WelcomeMissionNPC::isSelected(Point world)
{
    // Once he is leaving, the balloon no longer counts and the usual test decides.
    if (isLeaving() || !m_notice || !m_notice->isSelected(world))
        return TalkingGuest::isSelected(world);
    m_selectionPriority = kDecisiveHit;
    return true;
}

bool WelcomeMissionNPC::pbTouchEnded(Touch* touch)
{
    if (m_notice && m_notice->isSelected(touch->location()))
        return false;
    return TalkingGuest::pbTouchEnded(touch);
}

void WelcomeMissionNPC::onTapped()
{
    if (Stage::g_stage)
        Stage::g_stage->openWelcomeMissionUI();
}
