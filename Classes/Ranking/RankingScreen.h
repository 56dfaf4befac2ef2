// The window of an event that ranks its players: pages behind tabs, and the time that is left, or that this
// is the result. It asks for the ranking when it opens. Only its button closes it.
#pragma once

#include "Ranking/RankRewardPage.h"
#include "Ranking/RankingPage.h"
#include "Ranking/ScoreRewardPage.h"
#include "Toolkit/UILayerModal.h"

#include <deque>

class RankingScreen : public UILayerModal
{
public:
    /// False without an event, and the player is told.
    bool open() override;
    /// The ranking has come, or something else has changed.
    void refresh() override;
    void refreshPortraits() override;
    bool isBoardTouched(Touch*) override { return true; }

protected:
    struct Tab
    {
        const char* button;
        const char* selector;
        const char* page;
    };

    /// The first tab is open at first. The page with the rewards for ranks may have another name.
    explicit RankingScreen(std::initializer_list<Tab> tabs, const char* rankRewardPage = "page2");

    /// For readUI(): the pages that all of these windows have.
    static ClassTable pageClasses();

    virtual RankingInfo* runningEvent() const = 0;
    /// While there is one, the window shows it in place of the event.
    virtual RankingInfo* resultEvent() const = 0;
    /// Of the words before the time that is left.
    virtual const char* timeKey() const { return "REMAIN_TIME"; }
    /// True when the event was introduced instead: the window closes again.
    virtual bool introduces(const RankingInfo& /*event*/) { return false; }

    void onUILoaded() override;
    void setPageVisible(int page);
    const RankingInfo* shownEvent() const;

private:
    struct TabNodes
    {
        TabNodes(Node* screen, const Tab& tab)
            : selector(tab.selector), button(screen, tab.button), page(screen, tab.page)
        {
        }

        const char* selector;
        Named<ImageButton> button;
        Named<Node> page;
    };

    void askForRanking(const RankingInfo& event);
    void followEvent();
    void showTime(const RankingInfo& event);
    void reloadPages(bool isNew);

    std::deque<TabNodes> m_tabs;
    Named<RankingPage> m_list{this, "page1"};
    Named<RankRewardPage> m_rankRewards;
    Named<ScoreRewardPage> m_scoreRewards{this, "page3"};
    Named<Node> m_clock{this, "sprite_clock"};
    Named<Label> m_timeLeft{this, "time_left"};
    Named<Label> m_result{this, "lbl_result"};
    int m_page = 0;
    int m_askedFor = 0;
};
