/*
 * Shows a ranking as a list of players, with the player's own place above it. reload looks the
 * event up by eventId, corrects the button and the choice between leaders and neighbours, fills
 * the header and then, if wanted, the rows. The button flips that choice and reloads. A tap on a
 * row offers a visit to that player, and scrolling withdraws the offer.
 */
#include "Ranking/RankingPage.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Modes/StageInterface.h"
#include "Ranking/ContributionEvent.h"
#include "Social/showPeople.h"

#include <algorithm>

namespace {

constexpr int kWidestOwnName = 140;
constexpr int kWidestName = 130;
constexpr const char* kNone = "--";

std::string placeText(int rank)
{
    return std::to_string(rank) + STR::get("RANK");
}

} // namespace

// --- One player --------------------------------------------------------------------------------------------

void RankingPageItem::onUILoaded()
{
    on("onVisit", [this] { onVisit(); });
}

void RankingPageItem::setItemInfo(const RankingPerson& person)
{
    m_person = person;
    m_rank->setString(placeText(person.ranking));
    make_string::trunc(m_farmName, person.nickname, kWidestName);
    m_score->setString(make_string::formatNumber(person.score));
    showPortrait(m_portrait, person.userId, person.imgUrl);
    m_ownMark->setVisible(person.userId == EnvMgr::instance()->userId);
    // A row that is filled anew starts without the offer, whoever it showed before.
    setVisitable(false);
}

void RankingPageItem::setVisitable(bool isVisitable)
{
    Player::of(this)->run(isVisitable && m_person.userId != EnvMgr::instance()->userId ? "click" : "normal");
}

void RankingPageItem::onVisit()
{
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
    StageInterface::m_instance->closeCurUI();
    Comm::instance()->getUserHome(m_person.userId, false);
}

// --- The page ----------------------------------------------------------------------------------------------

void RankingPage::onUILoaded()
{
    on("onRankType", [this] { onRankType(); });
    m_rank->setString(kNone);
    m_score->setString(kNone);
    m_rankType->setVisible(false);
    // The file is chosen when a row is asked for, not here, because eventId is set from outside
    // after loading. Without an event the cast gives null and the plain ranking row is used.
    const auto rowFile = [this](int) {
        const bool isCommonGoal = dynamic_cast<const ContributionEvent*>(RankingInfo::find(eventId));
        return isCommonGoal ? "event_board_global_page_ranking_reward" : "event_board_ranking_page_1_reward";
    };
    m_list = make<ItemList<RankingPageItem>>(m_frame, ListLayout{.itemAt = rowFile});
    m_list->onTap([this](RankingPageItem& row, int) { refreshVisitStatus(&row); });
    // No row has a null address, so this puts every row back to normal, while a tap does so for
    // all rows but the touched one.
    m_list->onScroll([this] { refreshVisitStatus(nullptr); });
}

void RankingPage::reload(bool headerOnly, bool scrollToMine)
{
    const RankingInfo* event = RankingInfo::find(eventId);
    if (!event)
        return m_rankType->setVisible(false);
    // Must come before the list is chosen below, since it may set m_showsNearest back to false.
    refreshRankType(*event);
    // A place below 1 means that the player has none yet, and the dashes stand in for it; the
    // score is treated alike.
    m_rank->setString(event->myRank < 1 ? kNone : placeText(event->myRank));
    make_string::trunc(m_farmName, EnvMgr::instance()->myNickname, kWidestOwnName);
    m_score->setString(event->score < 1 ? kNone : make_string::formatNumber(event->score));
    if (headerOnly)
        return;
    const std::vector<RankingPerson>& people = m_showsNearest ? event->nearList : event->topList;
    // The lambda captures the vector by value, so the rows are filled from a copy and do not
    // depend on the event's own list, which a later answer may replace.
    m_list->show(people.size(),
                 [people](RankingPageItem& row, int index) { row.setItemInfo(people[index]); });
    if (scrollToMine)
        scrollToMyRank(*event);
}

/// Its picture tells what a press will show.
void RankingPage::refreshRankType(const RankingInfo& event)
{
    m_rankType->setVisible(event.myRank > 0);
    m_showsNearest &= event.myRank > 0; // nothing would lead back to the leaders
    if (auto* picture = dynamic_cast<Picture*>(m_rankType->normalImage()))
        picture->swapPicture(m_showsNearest ? "event_board_ranking_button_rank_top.png"
                                            : "event_board_ranking_button_rank_my.png");
}

void RankingPage::onRankType()
{
    m_showsNearest = !m_showsNearest;
    // Ends a movement still under way in the old list, before reload fills in the other one and
    // chooses its position.
    m_list->stopScrolling();
    reload(false, true);
}

void RankingPage::scrollToMyRank(const RankingInfo& event)
{
    // The leaders are shown from the top, even when the player is among them.
    if (!m_showsNearest)
        return m_list->scrollTo(0);
    // With places 48, 49 and 50 and an own place of 49 the index is 1. If nobody in the list has
    // that place, find gives the end, 3, and the minimum brings it back to the last row, 2.
    const auto own = std::ranges::find(event.nearList, event.myRank, &RankingPerson::ranking);
    m_list->scrollTo(
        static_cast<int>(std::min(own - event.nearList.begin(), std::ssize(event.nearList) - 1)));
}

void RankingPage::refreshVisitStatus(RankingPageItem* touched)
{
    m_list->forEach([touched](RankingPageItem& row, int) { row.setVisitable(&row == touched); });
}
