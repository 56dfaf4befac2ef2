/*
 * Keeps the puzzle's reward steps and the player's progress through them. The steps are compared
 * with the event currency in the inventory, whereas the nine pieces are counted here, each with a
 * mark for having been revealed. setInfo() reads what the event offers and setData() what the
 * player has; a claim goes out through check(), and claimedCount moves on only when the caller
 * settles it.
 */
#include "MiniEvents/PuzzleEvent.h"

#include "Base/ScreenLog.h"
#include "Events/EventFields.h"
#include "Events/RewardSteps.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/PuzzleEventUI.h"

#include <optional>

namespace {

int collected()
{
    return InventoryMgr::instance()->getCurrency(CURRENCY_EVENT);
}

// Maps the nine piece types to the indices 0 to 8. Any other type is logged and gives no index, so
// the callers answer 0 or false, or do nothing.
std::optional<std::size_t> placeOf(EVENT_CURRENCY_TYPE piece)
{
    if (piece >= EVENT_PUZZLE_1 && piece <= EVENT_PUZZLE_9)
        return piece - EVENT_PUZZLE_1;
    logAssert("Is Not PuzzleEvent Currency Type");
    return {};
}

} // namespace

bool PuzzleEvent::setInfo(const Json::Value& event)
{
    if (!EventInfo::setInfo(event))
        return false;
    for (const EventDetail& detail : detailsOf(event)) {
        conditionLevel = json::number(detail.condition, "level");
        for (const auto& [total, rewards] : numberedMembers(detail.reward, "count_reward"))
            countRewards[total] = readRewards(rewards);
        for (const Json::Value& reward : json::list(detail.reward, "all_complete_reward"))
            allCompleteRewards.push_back(Reward::read(reward));
    }
    return true;
}

// Clears only the player's progress; the steps and rewards that setInfo() read stay.
void PuzzleEvent::userDataReset()
{
    m_pieces = {};
    claimedCount = 0;
    allComplete = false;
}

void PuzzleEvent::setData(const Json::Value& state)
{
    traceJson("setData PuzzleEvent", state);
    if (state.empty())
        return;
    readTutorialStep(state);
    for (std::size_t i = 0; i < m_pieces.size(); ++i) {
        const Json::Value& piece =
            json::member(json::member(state, "puzzle"), "EVENT_PUZZLE_" + std::to_string(i + 1));
        // A piece that the answer leaves out keeps its present state. The keys count from 1, the
        // array from 0.
        if (!piece.isNull())
            m_pieces[i] = {json::flag(piece, "is_get") ? 1 : 0, json::flag(piece, "is_show")};
    }
    claimedCount = json::number(state, "reward_count");
    allComplete = json::flag(state, "puzzle_all_complete");
}

// --- Steps -------------------------------------------------------------------------------------------------

bool PuzzleEvent::needClaim() const
{
    // Looks for the first step above the settled total. With steps at 10, 20 and 30, 10 settled
    // and 25 collected, that is 20, so a claim is due; with 20 settled it is 30, and none is.
    const auto next = countRewards.upper_bound(claimedCount);
    return next != countRewards.end() && next->first <= collected();
}

bool PuzzleEvent::check() const
{
    if (!needClaim())
        return false;
    // claimedCount is unchanged by this, so a second call before setClaimed() would send the claim
    // again.
    claimEventReward("USER_CURRENCY_PUZZLE");
    return true;
}

int PuzzleEvent::getNextRewardCount() const
{
    // Searches from the collected total, not the settled one: with 25 collected out of steps 10,
    // 20 and 30 it gives 30, even if 20 is still unclaimed.
    const auto next = countRewards.upper_bound(collected());
    return next == countRewards.end() ? 0 : next->first;
}

// --- Pieces ------------------------------------------------------------------------------------------------

std::int64_t PuzzleEvent::getCurrency(EVENT_CURRENCY_TYPE piece) const
{
    const auto place = placeOf(piece);
    return place ? m_pieces[*place].count : 0;
}

void PuzzleEvent::addCurrency(EVENT_CURRENCY_TYPE piece, int count)
{
    const auto place = placeOf(piece);
    if (!place)
        return;
    // The count changes even without a stage; only a gain with a stage present is announced.
    m_pieces[*place].count += count;
    Stage* stage = Stage::g_stage;
    if (count <= 0 || !stage)
        return;
    if (stage->shown<PuzzleEventUI>())
        stage->refreshPuzzleEventUI();
    else
        stage->showPuzzleEventAlarm();
}

bool PuzzleEvent::getViewCurrency(EVENT_CURRENCY_TYPE piece) const
{
    const auto place = placeOf(piece);
    return place && m_pieces[*place].shown;
}

void PuzzleEvent::setViewCurrency(EVENT_CURRENCY_TYPE piece)
{
    if (const auto place = placeOf(piece))
        m_pieces[*place].shown = true;
}

EVENT_CURRENCY_TYPE PuzzleEvent::getViewCurrency() const
{
    // Goes in the order of the pieces, so calling setViewCurrency() after each one leads through
    // all that wait.
    for (std::size_t i = 0; i < m_pieces.size(); ++i)
        if (m_pieces[i].count > 0 && !m_pieces[i].shown)
            return static_cast<EVENT_CURRENCY_TYPE>(EVENT_PUZZLE_1 + i);
    return EVENT_CURRENCY_NONE;
}
