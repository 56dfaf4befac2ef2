/*
 * Shows a banner when a quest is completed, one banner after another. showSpotQuestNotice either
 * lets the stage's queue hold the quest back or shows it at once, and the end of a banner fetches
 * the next quest from that queue and shows it the same way.
 */
#include "Tsuri/Progress/TsuriSpotQuestNotice.h"

#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Progress/TsuriSpotQuestMgr.h"
#include "Tsuri/Progress/TsuriSpotQuestUI.h"

namespace {

struct QuestNotices : AchieveBannerQueue
{
};

} // namespace

void TsuriSpotQuestNotice::showSpotQuestNotice(int questId)
{
    StageTsuri* stage = StageTsuri::g_stageTsuri;
    if (!stage || stage->stageState<QuestNotices>().holdBack({questId}))
        return;
    if (const auto notice = readUI<TsuriSpotQuestNotice>("tsuri_quest_show")) {
        notice->m_icon->swapPicture(iconOfQuest(questId));
        notice->tell(STR::get("TSURI_SPOT_QUEST_COMPLETED"), STR::getTsuriSpotQuest(questId).name);
        // Step 1 goes with the id, and isStillReached asks the manager about the same pair.
        stage->stageState<QuestNotices>().show(notice, {questId, 1}, *stage);
    }
}

bool TsuriSpotQuestNotice::isStillReached(Reached quest) const
{
    return TsuriSpotQuestMgr::instance()->hasReached(quest.achieveId, quest.step);
}

void TsuriSpotQuestNotice::onEnded()
{
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        if (const auto next = stage->stageState<QuestNotices>().next())
            showSpotQuestNotice(next->achieveId);
}
