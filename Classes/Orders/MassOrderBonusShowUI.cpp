/*
 * Shows the prizes of the bonus box one at a time from a queue whose first entry is on screen.
 * asPrice() and showReward() translate through the same table in opposite directions.
 */
#include "Orders/MassOrderBonusShowUI.h"

#include <algorithm>
#include <iterator>

namespace {

struct BonusKind
{
    const char* type;
    int kind;
};
constexpr BonusKind kBonusKinds[] = {
    {"CURRENCY", Price::Currency}, {"ITEM", Price::Item}, {"OBJECT", Price::Object}, {"RESIDENT_MAIL", 8},
    {"CURRENCY_MAIL", 9},          {"HOUSE_OBJECT", 10},  {"HOUSE_RESIDENT", 11}};

} // namespace

Ref<MassOrderBonusShowUI> MassOrderBonusShowUI::createFromUIFile()
{
    return readUI<MassOrderBonusShowUI>("mass_order_bonus_box_show");
}

Price MassOrderBonusShowUI::asPrice(const Reward& reward)
{
    const auto* known = std::ranges::find(kBonusKinds, reward.type, &BonusKind::type);
    const int kind = known != std::end(kBonusKinds) ? known->kind : Price::Other;
    return {Price::Kind{kind}, static_cast<int>(reward.id), reward.value};
}

void MassOrderBonusShowUI::showReward(const Price& price)
{
    // A kind that the table lacks is skipped and never enters the queue.
    const auto* known = std::ranges::find(kBonusKinds, price.kind, &BonusKind::kind);
    if (known == std::end(kBonusKinds))
        return;
    m_queue.push_back({.type = known->type, .id = price.id, .value = price.value});
    // Only a prize that finds the queue empty is shown at once; later ones wait for goOn().
    if (m_queue.size() == 1)
        showRewards({m_queue.front()});
}

bool MassOrderBonusShowUI::close()
{
    m_queue.clear();
    return RewardShow::close();
}

void MassOrderBonusShowUI::goOn()
{
    // The first entry has been shown already, so a single one means that nothing is left.
    if (m_queue.size() <= 1) {
        close();
        return;
    }
    m_queue.pop_front();
    letRewardsFly();
    showRewards({m_queue.front()});
}
