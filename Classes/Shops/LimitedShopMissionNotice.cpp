/*
 * Tells the player that a mission of the limited shop is fulfilled, with its icon, its text and
 * either the step or a sign for unlimited missions. setMissionInfo reads the mission once; later
 * questions go by id to the mission manager. When the notice ends it calls the manager, which
 * brings up the next one that waits.
 */
#include "Shops/LimitedShopMissionNotice.h"

#include "Base/ScreenLog.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/LimitedShopMissionMgr.h"

Ref<LimitedShopMissionNotice> LimitedShopMissionNotice::createFromUIFile()
{
    return readUI<LimitedShopMissionNotice>("limit_mission_show",
                                            ClassTable().add<AchieveTrophyIcon>("achieve_trophy_icon"));
}

void LimitedShopMissionNotice::setMissionInfo(const LimitedShopEventMission* mission, int noticeKind)
{
    // A kind of 0 is refused along with a missing mission; the kinds of a mission start at 1 and
    // rise with its claims.
    if (!mission || noticeKind == 0)
        return logAssert("LimitedShopMission is already completed or not enable reward.");
    const LimitedShopMissionMgr* missions = LimitedShopMissionMgr::instance();
    const AchieveLook look{.icon = missions->getIconPath(*mission), .text = {}, .step = mission->missionStep};
    show(look, *m_trophy->trophy, *m_trophy->step);
    tell(missions->getText(*mission), STR::get("BINGO_MISSION_COMPLETED"));
    // A maxRepeat of 0 means no limit, so the unlimited sign takes the place of the step.
    m_trophy->step->setVisible(mission->maxRepeat != 0);
    m_unlimited->setVisible(mission->maxRepeat == 0);
}

bool LimitedShopMissionNotice::isStillReached(Reached mission) const
{
    // Looked up by id at the time of asking, so the answer is false once the reward has been
    // claimed or the event is over.
    const auto* known = LimitedShopMissionMgr::instance()->getMission(mission.achieveId);
    return known && known->isRewardWaiting();
}

void LimitedShopMissionNotice::onEnded()
{
    LimitedShopMissionMgr::instance()->onEndLimitedShopMissionNotice();
}
