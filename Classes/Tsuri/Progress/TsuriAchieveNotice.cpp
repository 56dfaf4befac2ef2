/*
 * Shows a banner for each reached achievement step, one after another. The queue belongs to the
 * current stage: a step that cannot be shown yet is held back there, and the end of a banner draws
 * the next one through the same entry point.
 */
#include "Tsuri/Progress/TsuriAchieveNotice.h"

#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriAchieveUI.h"

namespace {

// A type of its own, since stageState finds the queue by its type.
struct AchieveNotices : AchieveBannerQueue
{
};

} // namespace

void TsuriAchieveNotice::showAchieveNotice(int achieveId, int step)
{
    StageTsuri* stage = StageTsuri::g_stageTsuri;
    // A true holdBack ends the call here; onEnded brings the step up again later.
    if (!stage || stage->stageState<AchieveNotices>().holdBack({achieveId, step}))
        return;
    if (const auto notice = readUI<TsuriAchieveNotice>("tsuri_achieve_show")) {
        notice->show(lookOfTsuriAchieve(achieveId, step), *notice->m_icon, *notice->m_badge);
        stage->stageState<AchieveNotices>().show(notice, {achieveId, step}, *stage);
    }
}

bool TsuriAchieveNotice::isStillReached(Reached reached) const
{
    return TsuriAchieveMgr::instance()->hasReached(reached.achieveId, reached.step);
}

void TsuriAchieveNotice::onEnded()
{
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        if (const auto next = stage->stageState<AchieveNotices>().next())
            showAchieveNotice(next->achieveId, next->step);
}
