#include "House/Progress/HouseAchieveNotice.h"

#include "House/Progress/HouseAchieveMgr.h"
#include "House/Progress/HouseAchieveUI.h"
#include "House/Rooms/StageHouse.h"

namespace {

/// Of the house on screen.
struct AchieveNotices : AchieveBannerQueue
{
};

} // namespace

void HouseAchieveNotice::showAchieveNotice(int achieveId, int step)
{
    StageHouse* stage = StageHouse::g_stageHouse;
    if (!stage || stage->farmState<AchieveNotices>().holdBack({achieveId, step}))
        return;
    if (const auto notice = readUI<HouseAchieveNotice>("house_achieve_show")) {
        notice->show(lookOfHouseAchieve(achieveId, step), *notice->m_icon, *notice->m_badge);
        stage->farmState<AchieveNotices>().show(notice, {achieveId, step}, *stage);
    }
}

bool HouseAchieveNotice::isStillReached(Reached reached) const
{
    return HouseAchieveMgr::instance()->hasReached(reached.achieveId, reached.step);
}

void HouseAchieveNotice::onEnded()
{
    if (StageHouse* stage = StageHouse::g_stageHouse)
        if (const auto next = stage->farmState<AchieveNotices>().next())
            showAchieveNotice(next->achieveId, next->step);
}
