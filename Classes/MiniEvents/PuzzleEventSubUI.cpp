/*
 * Lists the reward steps of the running puzzle event in a window. The page makes its list once,
 * when its layout has loaded, and fills it anew on each reload; the window refuses to open without
 * a valid event.
 */
#include "MiniEvents/PuzzleEventSubUI.h"

#include "Events/EventMgr.h"
#include "MiniEvents/PuzzleEvent.h"

void PuzzleEventSubUIPage::onUILoaded()
{
    m_steps = make<RewardStepList>(m_frame, ListLayout{.item = "event_board_season_reward"});
    reload(true);
}

void PuzzleEventSubUIPage::reload(bool scrollToTarget)
{
    std::vector<RewardStep> steps;
    if (const PuzzleEvent* event = EventMgr::instance()->getValidPuzzleEvent()) {
        const int next = event->getNextRewardCount();
        // A next count of 0 puts nothing ahead. With goals 10, 20 and 30 and next 20, they read
        // Complete, Current and Ahead.
        for (const auto& [goal, rewards] : event->countRewards)
            steps.push_back({goal, rewards,
                             goal == next               ? RewardStep::Current
                             : next != 0 && goal > next ? RewardStep::Ahead
                                                        : RewardStep::Complete});
    }
    m_steps->show(std::move(steps));
    if (scrollToTarget)
        m_steps->scrollToTarget();
}

Ref<PuzzleEventSubUI> PuzzleEventSubUI::createFromUIFile()
{
    return readUI<PuzzleEventSubUI>("event_board_season",
                                    ClassTable().add<PuzzleEventSubUIPage>("event_board_season_page"));
}

void PuzzleEventSubUI::onUILoaded()
{
    on("onClose", [this] { close(); });
}

bool PuzzleEventSubUI::open()
{
    if (!EventMgr::instance()->getValidPuzzleEvent() || !UILayerModal::open())
        return false;
    player()->run("open");
    return true;
}
