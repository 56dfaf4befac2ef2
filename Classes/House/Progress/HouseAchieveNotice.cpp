/*
 * Shows banners for reached steps one after the other. showAchieveNotice() either leaves a step to
 * the queue kept with the stage or shows it at once, and onEnded() fetches the next from that
 * queue.
 */
#include "House/Progress/HouseAchieveNotice.h"

#include "House/Progress/HouseAchieveMgr.h"
#include "House/Progress/HouseAchieveUI.h"
#include "House/Rooms/StageHouse.h"

namespace {

struct AchieveNotices : AchieveBannerQueue
{
};

} // namespace

void HouseAchieveNotice::showAchieveNotice(int achieveId, int step)
{
    StageHouse* stage = StageHouse::g_stageHouse;
    // When holdBack() keeps the step, nothing is loaded now; onEnded() gets it later from next().
    if (!stage || stage->stageState<AchieveNotices>().holdBack({achieveId, step}))
        return;
    if (const auto notice = readUI<HouseAchieveNotice>("house_achieve_show")) {
        notice->show(lookOfHouseAchieve(achieveId, step), *notice->m_icon, *notice->m_badge);
        stage->stageState<AchieveNotices>().show(notice, {achieveId, step}, *stage);
    }
}

bool HouseAchieveNotice::isStillReached(Reached reached) const
{
    return HouseAchieveMgr::instance()->hasReached(reached.achieveId, reached.step);
}

void HouseAchieveNotice::onEnded()
{
    if (StageHouse* stage = StageHouse::g_stageHouse)
        if (const auto next = stage->stageState<AchieveNotices>().next())
            showAchieveNotice(next->achieveId, next->step);
}
