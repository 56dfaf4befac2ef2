/*
 * Shows the missions of the day with their rewards and pays out what the player claims. The screen
 * hands each row its mission, and a claim sends its request, shows the reward at once and draws
 * the state anew. All of them read HouseDailyMissionMgr, so the rows, the cell for the whole day
 * and the HUD's mark follow the same data. When the day ends, the screen asks for the next one and
 * closes; the reply opens it again.
 */
#include "House/Progress/HouseDailyMissionUI.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "House/Progress/HouseDailyMissionMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "Inventory/RewardLook.h"
#include "Platform/StatisticsMgr.h"

#include <utility>

namespace {

HouseDailyMissionMgr& missions()
{
    return *HouseDailyMissionMgr::instance();
}

// Shows and reports the reward but sends nothing: the caller has to send the claim itself.
void pay(const Reward& reward, Point from)
{
    StageHouse::g_stageHouse->showEffect(from, reward.type, reward.id, reward.value, false, 0);
    StatisticsMgr::reportGain(PlumvexCaller::MONEY_G_HOUSE_DAILYMISSION_REWARD_HouseDailyMissionReward,
                              reward, "HouseDailyMissionReward");
}

} // namespace

// --- A row -------------------------------------------------------------------------------------------------

DailyMissionList& HouseDailyMissionCell::list() const
{
    return missions();
}

void HouseDailyMissionCell::setUI()
{
    const DailyMission* shown = mission();
    if (!shown)
        return;
    const bool isAboutObject = shown->is("HOUSE_MAP_OBJECT_POLL_COUNT_BY_OBJECT_ID");
    const HouseObject* object =
        isAboutObject ? HouseMgr::instance()->getObject(shown->conditionId()) : nullptr;
    // The order matters, as the values fill the text by position: a goal of 3 gives {3}, or {name,
    // 3} when an object is known.
    std::vector<TextValue> about{shown->goal};
    if (object)
        about.insert(about.begin(), object->getName());
    const NamedText& pattern = STR::getHouseDailyMission(shown->mission_id);
    // A mission without info shows a reward of 0.
    show(*shown, {fillText(pattern.name, about), fillText(pattern.description, about)},
         {shown->rewardIcon(), shown->info ? shown->info->reward.value : 0});
    // An object id that the master data doesn't know also ends here with the picture of the deed.
    m_missionIcon->setVisible(!object);
    m_objectIcon->setVisible(object);
    // The picture of a deed has its id padded to two digits: mission 7 gives
    // "house_dailymission_07_icon.png".
    if (object)
        m_objectIcon->swapPicture(object->code + "_icon.png");
    else
        m_missionIcon->swapPicture(
            make_string::format("house_dailymission_%02d_icon.png", shown->mission_id));
    Player::of(this)->run(stateOf(*shown));
}

void HouseDailyMissionCell::claim(const DailyMission& mission, Point from)
{
    Comm::instance()->houseDailyMissionReward(mission.slot);
    if (!mission.info)
        return logAssert("daily mission info is nullptr.");
    pay(mission.info->reward, from);
    // Draws more than this row: the claim may have been the last one that the reward for all was
    // waiting for.
    StageHouse::g_stageHouse->refreshDailyMissionUI();
}

// --- The reward for all ------------------------------------------------------------------------------------

void HouseDailyMissionAllCompleteCell::onUILoaded()
{
    on("reward", [this](Node* button) { onRewardBtn(*button); });
}

void HouseDailyMissionAllCompleteCell::setReward()
{
    const Reward& reward = HouseMgr::instance()->m_allCompleteReward;
    m_rewardIcon->swapPicture(RewardLook::of(reward).icon);
    m_reward->setString(std::to_string(reward.value));
    // Due is asked first and implies that it is unclaimed. "normal" is left for a day whose
    // missions are not all done.
    Player::of(this)->run(missions().isAllCompleteRewardDue() ? "reward"
                          : missions().is_all_complete_reward ? "completed"
                                                              : "normal");
}

void HouseDailyMissionAllCompleteCell::onRewardBtn(const Node& button)
{
    if (!missions().isAllCompleteRewardDue())
        return;
    // Set before anything is paid, so a second tap finds nothing due and returns above.
    // setReward() below then shows "completed".
    missions().is_all_complete_reward = true;
    Comm::instance()->houseDailyMissionAllCompleteReward();
    // The button's position is relative to its parent, so the parent has to convert it.
    pay(HouseMgr::instance()->m_allCompleteReward, button.parent()->toWorld(button.position()));
    SoundMgr::instance()->playEff("ui_done_daily_mission.mp3");
    setReward();
}

// --- The screen --------------------------------------------------------------------------------------------

Ref<HouseDailyMissionUI> HouseDailyMissionUI::createFromUIFile()
{
    return readUI<HouseDailyMissionUI>(
        "house_dailymission_ui", ClassTable()
                                     .add<HouseDailyMissionCell>("DailyMissionCell")
                                     .add<HouseDailyMissionAllCompleteCell>("DailyMissionAllCompleteCell"));
}

bool HouseDailyMissionUI::open()
{
    if (!DailyMissionScreen::open())
        return false;
    startCountdown(missions());
    // startCountdown() can find the day already over and close the screen through onDayOver().
    // Going on would start the animation and the timer on a closed screen.
    if (!isOpen())
        return true; // the day is over, and the next one has been asked for
    player()->run("open");
    addTimerByEvent(REWARD_UP_DAILY_MISSION);
    return true;
}

void HouseDailyMissionUI::refresh()
{
    int index = 0;
    for (HouseDailyMissionCell* row : m_rows) {
        // Null past the last mission: with two missions, the third row is hidden and keeps no
        // claim on show.
        const DailyMission* mission = missions().getMissionByIndex(index++);
        row->setVisible(mission);
        if (mission)
            row->setMission(mission);
    }
    m_allCell->setReward();
}

bool HouseDailyMissionUI::close()
{
    // Claims made on this screen may have used up the last reward, so the HUD's mark is brought up
    // to date on leaving.
    missions().checkDailyMissionNew();
    return DailyMissionScreen::close();
}

void HouseDailyMissionUI::onDayOver()
{
    // The wait goes up before the request, whose true makes the reply handler end the wait and
    // open the screen for the new day.
    StageHouse::g_stageHouse->showPacketLoading();
    Comm::instance()->houseDailyMissionGet(true);
    close();
}
