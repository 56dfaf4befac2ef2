/*
 * Lists the places of a ranking and the rewards for each, with a row layout that depends on the
 * kind of event.
 */
#include "Ranking/RankRewardPage.h"

#include "Base/STR.h"
#include "Ranking/ContributionEvent.h"

void RankRewardPageItem::setItemInfo(const RankingReward& tier)
{
    const std::string& unit = STR::get("RANK");
    std::string places = std::to_string(tier.rankFrom) + unit;
    // In a ranking tier, goal is the last place: 4 to 10 shows both numbers on two lines, 1 to 1
    // just one.
    if (tier.goal != tier.rankFrom)
        places += "\n～" + std::to_string(tier.goal) + unit;
    m_rank->setString(places);
    m_rewards.show(tier.rewards);
}

void RankRewardPage::onUILoaded()
{
    const auto rowFile = [this](int) {
        const bool isCommonGoal = dynamic_cast<const ContributionEvent*>(RankingInfo::find(eventId));
        return isCommonGoal ? "event_board_global_ranking_reward" : "event_board_ranking_page_2_reward";
    };
    m_list = make<ItemList<RankRewardPageItem>>(m_frame, ListLayout{.itemAt = rowFile});
    explainRewards(*m_list);
}

void RankRewardPage::reload(bool fromTop)
{
    const RankingInfo* event = RankingInfo::find(eventId);
    if (!event)
        return;
    const std::vector<RankingReward>& tiers = event->rankingRewards;
    // The row filler holds its own copy of the tiers, so rows filled later do not depend on the
    // event still being there.
    m_list->show(tiers.size(),
                 [tiers](RankRewardPageItem& row, int index) { row.setItemInfo(tiers[index]); });
    if (fromTop)
        m_list->scrollTo(0);
}
