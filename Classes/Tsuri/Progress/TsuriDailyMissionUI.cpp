/*
 * Shows the missions of the day in three rows, claims their rewards and follows the change of day.
 * The screen hands each row its mission, and the row picks wording, picture and amount by the kind
 * of mission. When the day is over the screen asks for the next one and closes itself, which may
 * happen already while it opens.
 */
#include "Tsuri/Progress/TsuriDailyMissionUI.h"

#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/Currency.h"
#include "Events/EventMgr.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInfo.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriDailyMissionMgr.h"
#include "Tsuri/Progress/TsuriHUD.h"

namespace {

/// With the fish or the rarity that the mission asks for.
NamedText wordingOf(const DailyMission& mission, const FishInfo* fish)
{
    // The order of the values must fit the placeholders in the texts. For rarity the description
    // gets the condition first and then the goal, while the name gets the goal alone; for a
    // certain fish both get the fish's name first.
    const NamedText& pattern = STR::getTsuriDailyMission(mission.mission_id);
    const TextValue goal = mission.goal;
    if (mission.is("FISH_GATHER_COUNT_BY_RARITY"))
        return {fillText(pattern.name, {goal}), fillText(pattern.description, {mission.condition, goal})};
    if (!mission.is("FISH_GATHER_COUNT_BY_ID"))
        return {fillText(pattern.name, {goal}), fillText(pattern.description, {goal})};
    // A fish that is not found leaves its name empty, and the goal stays in second place.
    const std::string name = fish ? fish->getName() : "";
    return {fillText(pattern.name, {name, goal}), fillText(pattern.description, {name, goal})};
}

int amountOf(const DailyMission& mission)
{
    const float rate =
        EventMgr::instance()->getRewardUpEventRate(REWARD_UP_DAILY_MISSION, CURRENCY_DAILY_MISSION_POINT);
    // The fraction is cut off, not rounded: a reward of 15 at a rate of 1.5 gives 22. A mission
    // without info gives 0.
    return mission.info ? static_cast<int>(static_cast<float>(mission.info->reward.value) * rate) : 0;
}

} // namespace

// --- A row -------------------------------------------------------------------------------------------------

DailyMissionList& TsuriDailyMissionCell::list() const
{
    return *TsuriDailyMissionMgr::instance();
}

void TsuriDailyMissionCell::setUI()
{
    const DailyMission* shown = mission();
    if (!shown)
        return;
    const bool isRarity = shown->is("FISH_GATHER_COUNT_BY_RARITY");
    const bool isFish = shown->is("FISH_GATHER_COUNT_BY_ID");
    // The condition is read as a fish id for this kind alone; for rarity it means something else.
    const FishInfo* fish = isFish ? TsuriMgr::instance()->getFishInfo(shown->conditionId()) : nullptr;
    show(*shown, wordingOf(*shown, fish), {shown->rewardIcon(), amountOf(*shown)});

    m_rarityNode->setVisible(isRarity);
    // If the fish is unknown, none of the three nodes is shown, since the normal one is kept for
    // the other kinds.
    m_fishNode->setVisible(fish);
    m_normalNode->setVisible(!isRarity && !isFish);
    if (isRarity)
        m_rarity->setString(shown->condition);
    else if (fish)
        m_fishIcon->swapPicture(make_string::format("fish_%d_icon.png", fish->fish_id));
    else if (!isFish)
        m_missionIcon->swapPicture(
            make_string::format("tsuri_dailymission_%02d_icon.png", shown->mission_id));
    Player::of(this)->run(stateOf(*shown));
}

void TsuriDailyMissionCell::claim(const DailyMission& mission, Point from)
{
    // The claim is sent before the info is looked at, so missing info costs the effect and the
    // mark but not the request.
    Comm::instance()->tsuriDailyMissionReward(mission.slot);
    if (!mission.info)
        return logAssert("daily mission info is nullptr.");
    const Reward& reward = mission.info->reward;
    // Uses the same amountOf as the row, so the event rate is in the effect as well.
    StageTsuri::g_stageTsuri->showEffect(from, reward.type, reward.id, amountOf(mission), true, 0);
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->showMailNew(true);
}

// --- The screen --------------------------------------------------------------------------------------------

Ref<TsuriDailyMissionUI> TsuriDailyMissionUI::createFromUIFile()
{
    // Ties the name used in the layout to the class of the rows.
    return readUI<TsuriDailyMissionUI>("tsuri_dailymission_ui",
                                       ClassTable().add<TsuriDailyMissionCell>("DailyMissionCell"));
}

bool TsuriDailyMissionUI::open()
{
    if (!DailyMissionScreen::open())
        return false;
    startCountdown(*TsuriDailyMissionMgr::instance());
    // startCountdown may find the day over and close the screen through onDayOver; the opening
    // animation and the event timer must not start after that.
    if (!isOpen())
        return true; // the day is over, and the next one has been asked for
    player()->run("open");
    addTimerByEvent(REWARD_UP_DAILY_MISSION);
    return true;
}

void TsuriDailyMissionUI::refresh()
{
    int index = 0;
    for (TsuriDailyMissionCell* row : m_rows) {
        // With fewer missions than rows the manager gives null, and the row is hidden.
        const DailyMission* mission = TsuriDailyMissionMgr::instance()->getMissionByIndex(index++);
        row->setVisible(mission);
        if (mission)
            row->setMission(mission);
    }
}

bool TsuriDailyMissionUI::close()
{
    // Rewards may have been claimed here, so the mark is judged anew on leaving.
    TsuriDailyMissionMgr::instance()->checkDailyMissionNew();
    return DailyMissionScreen::close();
}

void TsuriDailyMissionUI::onDayOver()
{
    StageTsuri::g_stageTsuri->showPacketLoading();
    // Passes true, where the manager's own request passes false. The loading sign is already up
    // when the request goes out.
    Comm::instance()->tsuriDailyMissionGet(true);
    close();
}
