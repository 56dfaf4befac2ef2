/*
 * Shows the farm's achievements, offers a reached step in a popup and pays for it. A cell takes
 * its record from AchieveMgr and shows the first step that is not claimed; a press opens the
 * popup, which finds the record again by id. Its claim() sends the request, marks the step and
 * shows the gems and experience at once, without waiting for the reply. Paying needs a stage,
 * since Stage::g_stage is used there without a check.
 */
#include "Progress/AchieveUI.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "Platform/PlumvexCaller.h"

#include <algorithm>

namespace {

constexpr float kSharingBonusWait = 0.5f;

// Does nothing for 0 or less. The wallet is read after the effect has been started, and the report
// names either an achievement's id or the bonus for sharing.
void payGems(int gems, float wait, const std::string& reportedAs)
{
    if (gems <= 0)
        return;
    Stage::g_stage->showGemEffect(middleOfScreen(), gems, wait, true);
    const InventoryMgr* wallet = InventoryMgr::instance();
    PlumvexCaller::MONEY_G_ACHIEVEMENT_REWARD_AchievementReward(wallet->getLevel(), PlumvexCaller::TAG_GEM,
                                                                reportedAs, "", 0, wallet->getPaidGem(), gems,
                                                                wallet->getFreeGem());
}

} // namespace

AchieveLook lookOf(const AchieveInfo& info, int step)
{
    // The id is padded to four digits: 7 gives "achieve_0007_icon.png".
    return {.icon = make_string::format("achieve_%04d_icon.png", info.achieveId),
            .text = STR::getAchieve(info.achieveId),
            .step = step};
}

// --- A row -------------------------------------------------------------------------------------------------

void AchieveCell::onUILoaded()
{
    on("reward", [this] { onRewardBtn(); });
}

const AchieveInfo::AchieveReward& AchieveCell::getCurReward(const AchieveInfo& info, int& number)
{
    // With the first of 3 steps claimed, number becomes 2. With all claimed the search ends at
    // end(), so number becomes 4 and the last step is returned. The rewards must not be empty,
    // since back() needs one.
    const auto open = std::ranges::find(info.rewards, false, &AchieveInfo::AchieveReward::is_reward);
    number = static_cast<int>(open - info.rewards.begin()) + 1;
    return open == info.rewards.end() ? info.rewards.back() : *open;
}

void AchieveCell::setInfo(const AchieveInfo* info)
{
    if (!info)
        return logAssert("info is nullptr or not ready state.");
    m_achieveId = info->achieveId;
    int number = 0;
    const AchieveInfo::AchieveReward& step = getCurReward(*info, number);
    const int steps = static_cast<int>(info->rewards.size());
    // A number of 4 with 3 steps is cut back to 3 for the look, while the comparison at the end
    // tells the row that all is claimed.
    show(lookOf(*info, std::min(number, steps)), info->value, step.goal, number > steps);
    m_rewardIcon->swapPicture(IconUtil::get(CURRENCY_GEM, true));
    m_gems->setString(std::to_string(step.gem));
    m_exp->setString(std::to_string(step.exp));
}

void AchieveCell::onRewardBtn()
{
    const AchieveInfo* info = AchieveMgr::instance()->getAchieveInfo(m_achieveId);
    Stage* stage = Stage::g_stage;
    if (int number = 0; !info || info->value < getCurReward(*info, number).goal)
        return;
    // Only one claim may be open, or presses on several rows would pile up popups.
    if (!stage || stage->shown<AchieveClaimPopup>())
        return;
    if (const auto popup = AchieveTimelinePopupUI::createFromUIFile()) {
        popup->setInfo(this, info);
        stage->presentOnTop(popup);
    }
}

// --- The list ----------------------------------------------------------------------------------------------

Ref<AchieveUI> AchieveUI::createFromUIFile()
{
    return readUI<AchieveUI>("achieve_ui");
}

void AchieveUI::onUILoaded()
{
    // The base class connects the close button, so its part must not be left out.
    AchieveListScreen::onUILoaded();
    const AchieveMgr* achievements = AchieveMgr::instance();
    m_rows = make<ItemList<AchieveCell>>(m_tableLayer, ListLayout{.item = "achieve_cell"});
    m_rows->show(achievements->size(), [](AchieveCell& row, int index) {
        // Looks the record up by place whenever the list fills a row, so no pointer to a record is
        // kept here.
        row.setInfo(AchieveMgr::instance()->getAchieveInfoByIndex(index));
    });
    m_rows->scrollTo(achievements->getFirstAchieveIndex());
    showCount(achievements->getCompletedCount(), achievements->getAchieveCount());
}

// --- The claim ---------------------------------------------------------------------------------------------

Ref<AchieveTimelinePopupUI> AchieveTimelinePopupUI::createFromUIFile()
{
    return readUI<AchieveTimelinePopupUI>("achieve_timeline_popup");
}

void AchieveTimelinePopupUI::setInfo(AchieveCell* cell, const AchieveInfo* info)
{
    if (!info)
        return logAssert("achieveInfo is nullptr.");
    // Held weakly, since the cell may be gone before the player presses OK.
    m_cell = cell;
    m_achieveId = info->achieveId;
    int number = 0;
    AchieveCell::getCurReward(*info, number);
    show(lookOf(*info, number), DataMgr::factors().timelineRewardGem);
}

void AchieveTimelinePopupUI::claim(bool isShared)
{
    AchieveMgr* achievements = AchieveMgr::instance();
    AchieveInfo* info = achievements->getAchieveInfo(m_achieveId);
    // Asked again at the moment of the claim, as the record may have changed since the popup was
    // filled. A missing record and one with nothing to claim both give 0, and then nothing is sent
    // or paid. Otherwise the number counts from 1.
    if (const int number = info ? info->getEnableReward() : 0; number != 0) {
        AchieveInfo::AchieveReward& step = info->rewards[number - 1];
        Comm::instance()->getAchieveReward(m_achieveId, number, isShared);
        // Set now and not on the reply, so that getCurReward() moves on to the next step when the
        // cell is filled again below.
        step.is_reward = true;
        payGems(step.gem, 0, std::to_string(m_achieveId));
        if (step.exp > 0)
            Stage::g_stage->showExpEffect(middleOfScreen(), step.exp, 0);
        // The bonus for sharing is paid apart from the step's own gems, with a wait of 0.5 instead
        // of 0 and under its own name in the report.
        if (isShared)
            payGems(DataMgr::factors().timelineRewardGem, kSharingBonusWait, "TimeLineBonus");
        if (m_cell && m_cell->achieveId() == m_achieveId) // the list may have glided on
            m_cell->setInfo(info);
        SoundMgr::instance()->playEff("ui_done_achieve.mp3");
    }
    // Done even when nothing was claimed, so that the mark agrees with the records either way.
    Stage::g_stage->showAchieveNew(achievements->existRewardable());
}
