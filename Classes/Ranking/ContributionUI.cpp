/*
 * Runs the window of the shared goal on top of the common ranking screen. It adds the delivery
 * page, which it reloads on opening and on each refresh, and asks the server for the total of all
 * players, at once and then at intervals. Touches are passed on to the delivery page for the
 * balloon that names the goods.
 */
#include "Ranking/ContributionUI.h"

#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/ItemInfo.h"
#include "Ranking/ContributionEvent.h"
#include "Ranking/ContributionMgr.h"
#include "Ranking/ScoreGauges.h"

namespace {
constexpr float kBetweenTotals = 5;
}

Ref<ContributionUI> ContributionUI::createFromUIFile()
{
    return readUI<ContributionUI>("event_board_global",
                                  pageClasses()
                                      .add<ContributionPage>("ContributionPage")
                                      .add<ContributionNumberFx>("ContributionNumberFx"));
}

ContributionUI::ContributionUI()
    : RankingScreen({{"btn_rank_reward", "onRankReward", "page2"},
                     {"btn_score_reward", "onScoreReward", "page3"},
                     {"btn_ranking", "onRanking", "page1"},
                     {"btn_RankingReward", "onRankingReward", "page4"}},
                    "page4")
{
}

RankingInfo* ContributionUI::runningEvent() const
{
    return EventMgr::instance()->getValidContributionEvent();
}

RankingInfo* ContributionUI::resultEvent() const
{
    return EventMgr::instance()->getValidContributionViewEvent();
}

bool ContributionUI::open()
{
    // When the base screen does not open, no total is asked for and no timer is started.
    if (!RankingScreen::open())
        return false;
    if (auto* gauge = Stage::g_stage->shown<ContributionGauge>())
        gauge->forceClose(); // it would cover the tabs
    m_delivery->reload();
    askForTotal();
    // The timer goes on while another tab is in front, but asks only when the delivery page can be
    // seen.
    schedule("total", every(kBetweenTotals), [this](float) {
        if (m_delivery->isVisible())
            askForTotal();
    });
    return true;
}

void ContributionUI::askForTotal()
{
    // In the ranking period this is the id of the goal before it, not of the result; 0 means that
    // no goal is known.
    if (const int goal = ContributionMgr::instance()->goalId(); goal > 0)
        Comm::instance()->eventGlobalGet(goal);
}

void ContributionUI::refresh()
{
    RankingScreen::refresh();
    m_delivery->reload();
}

bool ContributionUI::pbTouchBegan(Touch* touch)
{
    if (m_delivery->isVisible())
        m_delivery->showInfo(touch->location());
    return true;
}

bool ContributionUI::pbTouchEnded(Touch*)
{
    ItemInfo::hide(m_delivery);
    return false;
}
