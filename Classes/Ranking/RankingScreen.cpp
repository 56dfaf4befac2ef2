/*
 * Runs a window with tabs over one event, either the running one or its result, which takes
 * precedence. Opening it sends a request for the ranking and starts a check once a second. refresh
 * hands the event's id to the three pages and reloads them. When the check meets an event that was
 * not asked for yet, it refreshes and asks again; when there is none left, it closes the window
 * with a notice.
 */
#include "Ranking/RankingScreen.h"

#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Events/eventEnd.h"
#include "Modes/StageInterface.h"
#include "Toolkit/TimeUtil.h"

#include <algorithm>

namespace {

constexpr int kListed = 100;

} // namespace

RankingScreen::RankingScreen(std::initializer_list<Tab> tabs, const char* rankRewardPage)
    : m_rankRewards(this, rankRewardPage)
{
    for (const Tab& tab : tabs)
        m_tabs.emplace_back(this, tab);
}

ClassTable RankingScreen::pageClasses()
{
    return ClassTable()
        .add<RankingPage>("RankingPage")
        .add<RankRewardPage>("RankRewardPage")
        .add<ScoreRewardPage>("ScoreRewardPage");
}

void RankingScreen::onUILoaded()
{
    on("onClose", [this] { close(); });
    for (int tab = 0; tab < std::ssize(m_tabs); ++tab)
        on(m_tabs[tab].selector, [this, tab] { setPageVisible(tab); });
    setPageVisible(0);
}

void RankingScreen::setPageVisible(int page)
{
    // exchange returns the page shown before, so the sound comes only with a change. The first
    // call from onUILoaded finds 0 already in place and stays silent.
    if (std::exchange(m_page, page) != page)
        SoundMgr::instance()->playEff("ui_common_touch.mp3");
    for (int tab = 0; tab < std::ssize(m_tabs); ++tab) {
        m_tabs[tab].button->setEnabled(tab != page);
        m_tabs[tab].page->setVisible(tab == page);
    }
}

const RankingInfo* RankingScreen::shownEvent() const
{
    const RankingInfo* result = resultEvent();
    return result ? result : runningEvent();
}

bool RankingScreen::open()
{
    const RankingInfo* event = shownEvent();
    if (!event)
        return tellEventIsOver(), false;
    if (!UILayerModal::open())
        return false;
    // Stands before the request and the timer, so an introduction starts neither. The caller still
    // gets true, as the event was there.
    if (introduces(*event)) {
        close();
        return true;
    }
    player()->run("open");
    askForRanking(*event);
    schedule("time", every(1), [this](float) { followEvent(); });
    return true;
}

void RankingScreen::askForRanking(const RankingInfo& event)
{
    // Noted before sending and whatever the request returns, so that followEvent asks once for an
    // event and not every second.
    m_askedFor = event.eventId;
    if (Comm::instance()->rankingGet(1, kListed, event.eventId) && &event == runningEvent())
        StageInterface::m_instance->showPacketLoading();
}

/// The event may end while the window is open, and its result follow.
void RankingScreen::followEvent()
{
    const RankingInfo* event = shownEvent();
    if (!event) {
        unschedule("time");
        return closeWithNotice(this);
    }
    // If event 7 was asked for and 8 is shown now, the pages are reloaded and 8 is asked for. At
    // the next second the ids agree and only the time is renewed.
    if (event->eventId == m_askedFor)
        return showTime(*event);
    refresh();
    askForRanking(*event);
}

void RankingScreen::showTime(const RankingInfo& event)
{
    // Compared by address: the same object must come from resultEvent for the window to count as a
    // result.
    const bool isResult = &event == resultEvent();
    m_clock->setVisible(!isResult);
    m_timeLeft->setVisible(!isResult);
    m_result->setVisible(isResult);
    const auto seconds = std::max<std::int64_t>(event.getRemainTime(), 0);
    m_timeLeft->setString(STR::get(timeKey()) + " " + TimeUtil::toString(seconds));
}

void RankingScreen::refresh()
{
    const RankingInfo* event = shownEvent();
    if (!event)
        return;
    showTime(*event);
    // The pages look their event up by this id while they reload, so it has to be set first.
    m_list->eventId = m_rankRewards->eventId = m_scoreRewards->eventId = event->eventId;
    reloadPages(true);
}

void RankingScreen::refreshPortraits()
{
    // The rows are filled again with the new pictures, but the lists stay where the player has
    // scrolled them.
    reloadPages(false);
}

void RankingScreen::reloadPages(bool isNew)
{
    m_list->reload(false, isNew);
    m_rankRewards->reload(isNew);
    m_scoreRewards->reload(isNew);
}
