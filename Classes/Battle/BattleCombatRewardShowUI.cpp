/*
 * Turns the outcome of a battle into a list of boxes and opens them through the base class.
 * setReward() dresses the boxes and hands the rewards to showRewards(), while showPrize() and
 * removeContainer() supply what is particular to this screen.
 */
#include "Battle/BattleCombatRewardShowUI.h"

#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleCombatMgr.h"
#include "Inventory/RewardLook.h"

std::vector<BattleCombatRewardShowUI::Box> BattleCombatRewardShowUI::boxesOf(const RobotAppearance& robot,
                                                                             bool success)
{
    std::vector<Box> boxes;
    // An id of 0 means no reward, so even a win can yield an empty list. The better box comes
    // first, and its index is its place on the screen.
    if (success && robot.winningReward.id != 0)
        boxes.push_back({'a', robot.winningReward});
    if (robot.randomReward.id != 0)
        boxes.push_back({'b', robot.randomReward});
    return boxes;
}

Ref<BattleCombatRewardShowUI> BattleCombatRewardShowUI::createFromUIFile(bool success)
{
    const auto show = readUI<BattleCombatRewardShowUI>("raid_battle_result_item_get");
    if (show)
        show->m_isSuccess = success;
    return show;
}

void BattleCombatRewardShowUI::setReward(const BattleCombatEvent* record)
{
    if (!record)
        return;
    std::vector<Reward> rewards;
    for (const Box& box : boxesOf(record->appearance, m_isSuccess)) {
        // The number of rewards so far is the next free place, so the push has to come after both
        // pictures.
        const std::string picture = std::string("raid_mystery_box_") + box.letter;
        m_closedBoxes[rewards.size()]->swapPicture(picture + ".png");
        m_openedBoxes[rewards.size()]->swapPicture(picture + "_opened.png");
        rewards.push_back(box.reward);
    }
    m_startPos = m_openedBoxes[0]->toWorld({});
    showRewards(std::move(rewards));
}

void BattleCombatRewardShowUI::showPrize(int place, const Reward& reward)
{
    RewardLook::of(reward).show(m_prizes[place], m_names[place], m_counts[place]);
}

void BattleCombatRewardShowUI::removeContainer(float)
{
    // The result beneath goes first, because removing this node may end its life.
    BattleCombatMgr::instance()->closeBattleCombatResultUI();
    removeFromParent();
}
