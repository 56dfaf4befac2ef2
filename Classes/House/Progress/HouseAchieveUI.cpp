/*
 * Shows the achievements of the house as a list and pays for a reached step. HouseAchieveUI fills
 * its rows from HouseAchieveMgr by index, a row opens the popup for its claim, and the popup's
 * pay() sends the request and shows the rewards. The row and the popup reach the same list through
 * list(), so both work on the same progress.
 */
#include "House/Progress/HouseAchieveUI.h"

#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "Platform/StatisticsMgr.h"

namespace {

// Seconds by which each further effect starts later, so that they don't all cover each other in
// the middle of the screen.
constexpr float kBetweenRewards = 0.5f;

} // namespace

AchieveLook lookOfHouseAchieve(int achieveId, int step)
{
    // The id is padded to four digits: 12 gives "house_achieve_0012_icon.png".
    return {.icon = make_string::format("house_achieve_%04d_icon.png", achieveId),
            .text = STR::getHouseAchieve(achieveId),
            .step = step};
}

// --- A row -------------------------------------------------------------------------------------------------

AchieveStepList& HouseAchieveCell::list() const
{
    return *HouseAchieveMgr::instance();
}

AchieveLook HouseAchieveCell::lookOf(const AchieveStepInfo& info, int step) const
{
    return lookOfHouseAchieve(info.id, step);
}

void HouseAchieveCell::openClaim(const AchieveStepInfo& info, const AchieveLook& look)
{
    if (const auto popup = readUI<HouseAchieveTimelinePopupUI>("house_achieve_timeline_popup")) {
        // The gem amount comes from the same factor that pay() shows and the reply handler
        // reports, so the offer and the payment agree.
        popup->setInfo(this, info, look, HouseMgr::instance()->m_factors.timelineRewardGem);
        StageHouse::g_stageHouse->presentOnTop(popup, houseZ::kScreen);
    }
}

// --- The list ----------------------------------------------------------------------------------------------

Ref<HouseAchieveUI> HouseAchieveUI::createFromUIFile()
{
    return readUI<HouseAchieveUI>("house_achieve_ui");
}

void HouseAchieveUI::onUILoaded()
{
    AchieveListScreen::onUILoaded();
    const HouseAchieveMgr* achievements = HouseAchieveMgr::instance();
    m_rows = make<ItemList<HouseAchieveCell>>(m_tableLayer, ListLayout{.item = "house_achieve_cell"});
    m_rows->show(achievements->goals().size(), [](HouseAchieveCell& row, int index) {
        row.setInfo(HouseAchieveMgr::instance()->getAchieveInfoByIndex(index));
    });
    // Follows show(), which gives the list the rows that it can scroll to.
    m_rows->scrollTo(achievements->getFirstAchieveIndex());
    showCount(achievements->getCompletedCount(), achievements->getAchieveCount());
}

// --- The claim ---------------------------------------------------------------------------------------------

AchieveStepList& HouseAchieveTimelinePopupUI::list() const
{
    return *HouseAchieveMgr::instance();
}

void HouseAchieveTimelinePopupUI::pay(const AchieveStepInfo& info, int step, bool isShared)
{
    StageHouse* stage = StageHouse::g_stageHouse;
    // The effects below don't wait for the reply.
    Comm::instance()->houseGetAchieveReward(info.id, step, isShared);
    float wait = 0;
    // The list holds the rewards of several steps, so those of the others are skipped. With three
    // for this step, the effects start after 0, 0.5 and 1 second, and the gems for sharing after
    // 1.5.
    for (const StepReward& reward : info.rewards)
        if (reward.step == step) {
            stage->showEffect(middleOfScreen(), reward.type, reward.id, reward.value, false, wait);
            SoundMgr::instance()->playEff("ui_done_achieve.mp3");
            StatisticsMgr::reportGain(PlumvexCaller::MONEY_G_HOUSE_ACHIEVEMENT_REWARD_HouseAchievementReward,
                                      reward, "HouseAchievementReward");
            wait += kBetweenRewards;
        }
    // Only shown here; the report to the statistics follows in
    // Comm::processHouseGetAchieveReward() once the claim is confirmed.
    if (isShared)
        stage->showEffect(middleOfScreen(), "CURRENCY", CURRENCY_GEM,
                          HouseMgr::instance()->m_factors.timelineRewardGem, false, wait);
    // Another achievement may still have a step to claim, so the mark is asked for anew instead of
    // just being removed.
    if (HouseHUD* hud = HouseHUD::g_houseHUD)
        hud->showAchieveNewMark(list().existRewardable());
}
