/*
 * Shows the next step of an achievement in a row, and claims that step through a popup. The row
 * hands the record and the look of the step to openClaim(); the popup later marks the step in the
 * list, calls pay() and has the row drawn again. Both keep ids and look the record up when a
 * button is pressed, since it may have changed by then.
 */
#include "Progress/AchieveStepScreens.h"

#include "Inventory/RewardLook.h"
#include "Modes/StageInterface.h"

#include <algorithm>

// --- A row -------------------------------------------------------------------------------------------------

void AchieveStepRow::onUILoaded()
{
    on("reward", [this] { onRewardBtn(); });
}

AchieveLook AchieveStepRow::lookOfNext(const AchieveStepInfo& info) const
{
    // With 1 of 3 steps claimed this gives 2; with all 3 claimed, 4 is cut back to 3. The inner
    // max() is for an achievement without steps, as clamp() must not get an upper bound below the
    // lower one.
    return lookOf(info,
                  std::clamp(info.reward_step + 1, 1, std::max(1, static_cast<int>(info.steps.size()))));
}

void AchieveStepRow::setInfo(const AchieveStepInfo& info)
{
    m_achieveId = info.id;
    show(lookOfNext(info), info.value, info.getTarget(), info.isCompleted());

    int place = 0;
    for (const StepReward& reward : info.rewards)
        if (reward.step == info.reward_step + 1 && place < m_rewards.size()) {
            const std::string& icon = RewardLook::of(reward).icon;
            m_rewardIcons[place]->setVisible(m_rewardIcons[place]->swapPicture(icon));
            m_rewards[place]->setVisible(true);
            m_rewards[place++]->setString(std::to_string(reward.value));
        }
    // A row may have shown another achievement with more rewards, whose icons and figures would
    // stay otherwise.
    for (; place < m_rewards.size(); ++place) {
        m_rewardIcons[place]->setVisible(false);
        m_rewards[place]->setVisible(false);
    }
}

void AchieveStepRow::onRewardBtn()
{
    const AchieveStepInfo* info = list().getAchieveInfo(m_achieveId);
    if (info && info->isClaimable() && !StageInterface::m_instance->shown<AchieveClaimPopup>())
        openClaim(*info, lookOfNext(*info));
}

// --- The claim ---------------------------------------------------------------------------------------------

void AchieveStepClaim::setInfo(AchieveStepRow* row, const AchieveStepInfo& info, const AchieveLook& look,
                               int gemsForSharing)
{
    m_row = row;
    m_achieveId = info.id;
    m_step = look.step;
    show(look, gemsForSharing);
}

void AchieveStepClaim::claim(bool isShared)
{
    AchieveStepInfo* info = list().getAchieveInfo(m_achieveId);
    if (!info || !info->isClaimable() || info->reward_step + 1 != m_step)
        return; // the server's figures have come meanwhile
    // Marked before pay(), so that both pay() and the redrawn row find the step claimed.
    info->reward_step = m_step;
    pay(*info, m_step, isShared);
    if (m_row && m_row->achieveId() == m_achieveId) // the list may have glided on
        m_row->setInfo(*info);
}
