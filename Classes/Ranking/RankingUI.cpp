/*
 * Sets up the window of the train ranking: it names the tabs with their selectors and pages, adds
 * the button for the help popup, and tells the base class which event is running and which result
 * is on show.
 */
#include "Ranking/RankingUI.h"

#include "Events/EventBoardUI.h"
#include "Events/EventMgr.h"
#include "Ranking/RankingEvent.h"
#include "Ranking/RankingHelpUI.h"

RankingWithHelp::RankingWithHelp()
    : RankingScreen({{"btn_ranking", "onRanking", "page1"},
                     {"btn_rank_reward", "onRankReward", "page2"},
                     {"btn_score_reward", "onScoreReward", "page3"}})
{
}

void RankingWithHelp::onUILoaded()
{
    // Binds the close button and the tabs and shows the first page; without it only the help
    // button would answer.
    RankingScreen::onUILoaded();
    on("onTip", [this] {
        if (const auto help = RankingHelpUI::createFromUIFile()) {
            addChild(help);
            help->open();
        }
    });
}

Ref<RankingUI> RankingUI::createFromUIFile()
{
    return readUI<RankingUI>("event_board_ranking", pageClasses());
}

RankingInfo* RankingUI::runningEvent() const
{
    return EventMgr::instance()->getValidRankingEvent();
}

RankingInfo* RankingUI::resultEvent() const
{
    return EventMgr::instance()->getValidRankingViewEvent();
}

bool RankingUI::introduces(const RankingInfo& event)
{
    // The address is compared first, so introduce is not even called for a result.
    return &event == runningEvent() && EventBoardUI::introduce(event, "event_cutscene/start_ranking_%s.json");
}
