/*
 * Lists the steps of the player's own score and marks how far he has come. reload finds the event
 * by eventId and turns its score rewards into steps; the kind of event decides the row's layout
 * and whether a step can still be the current one.
 */
#include "Ranking/ScoreRewardPage.h"

#include "Battle/BattleRankingEvent.h"
#include "Ranking/ContributionEvent.h"
#include "Ranking/RankingEvent.h"

namespace {

template <class... Classes>
bool isOneOf(const RankingInfo* event)
{
    // A cast of null gives null, so without an event this is false for every class and rowFileOf
    // falls through to its last name.
    return (dynamic_cast<const Classes*>(event) || ...);
}

std::string rowFileOf(const RankingInfo* event)
{
    if (isOneOf<ContributionEvent>(event))
        return "event_board_ranking_page_3_reward";
    if (isOneOf<BattleRankingEvent>(event))
        return "raid_event_board_ranking_page_3_reward";
    return "event_board_global_page_bonus_reward";
}

} // namespace

void ScoreRewardPage::onUILoaded()
{
    const auto rowFile = [this](int) { return rowFileOf(RankingInfo::find(eventId)); };
    m_steps = make<RewardStepList>(m_frame, ListLayout{.itemAt = rowFile});
}

void ScoreRewardPage::reload(bool scrollToTarget)
{
    std::vector<RewardStep> steps;
    if (const RankingInfo* event = RankingInfo::find(eventId)) {
        const bool isOver = isOneOf<RankingViewEvent, BattleRankingViewEvent, ContributionViewEvent>(event);
        // With a score of 120, goals of 100, 200 and 300 and a next score of 200, the steps are
        // complete, current and ahead. Were 100 the next score, it would be current although it is
        // reached, since that test comes first. In an event that is over, 100 counts as complete
        // either way.
        for (const RankingReward& step : event->scoreRewards)
            steps.push_back({step.goal, step.rewards,
                             !isOver && step.goal == event->getNextScore() ? RewardStep::Current
                             : step.goal <= event->score                   ? RewardStep::Complete
                                                                           : RewardStep::Ahead});
    }
    // Without an event the vector is empty, which clears the list of the event before.
    m_steps->show(std::move(steps));
    if (scrollToTarget)
        m_steps->scrollToTarget();
}
