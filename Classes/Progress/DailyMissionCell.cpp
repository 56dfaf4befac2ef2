// One mission in the list: what it asks, its claim, and the button of the one that asks for ads.
#include "Progress/DailyMissionUI.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Data/ResidentInfo.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/award.h"
#include "MiniEvents/BingoEventMgr.h"
#include "Platform/ADRewardMgr.h"
#include "Platform/PlumvexCaller.h"
#include "Progress/DailyMissionMgr.h"
#include "Retention/WelcomeMissionMgr.h"

#include <limits>
#include <map>

namespace {

constexpr const char* kUsualIcon = "daily_icon_default.png";
const std::map<std::string, const char*> kIcons = {
    {"AD_DAILY_MISSION_COUNT", "daily_icon_ad_play.png"},
    {"GACHA_COUNT", "daily_icon_gacha.png"},
    {"HELP_TREE_COUNT", "daily_icon_help_tree.png"},
    {"MINE_GATHER_COUNT", "daily_icon_mine.png"},
    {"ORDER_DELIVER_COUNT", "daily_icon_delivery.png"},
    {"HELP_ORDER_MASS_COUNT", "daily_icon_help_delivery.png"},
    {"ROADSHOP_REGISTER_COUNT", "daily_icon_street_store.png"},
    {"ORDER_MASS_DELIVER_COUNT", "daily_icon_mass_delivery.png"},
    {"VISIT_RESIDENT_REWARD_POINT", "daily_icon_friendship_point.png"}};

struct Wording
{
    NamedText text = {};
    std::string icon = kUsualIcon;
};

/// A mission that names what the master data lacks has no words.
Wording wordingOf(const DailyMission& mission)
{
    if (!mission.info)
        return {};
    const NamedText& pattern = STR::getDailyMission(mission.mission_id);
    const auto filled = [&pattern](const std::vector<TextValue>& title,
                                   const std::vector<TextValue>& description) {
        return NamedText{fillText(pattern.name, title), fillText(pattern.description, description)};
    };
    const DataMgr* data = DataMgr::instance();
    const TextValue goal = mission.goal;

    if (mission.is("ITEM_GATHER_COUNT_ITEM_ID") || mission.is("FISHING_GATHER_COUNT_ITEM_ID")) {
        // The condition holds the item's id, and the item leads on to the object that makes it. A
        // missing item leaves maker null as well, so the one check below covers both.
        const Item* item = data->getItem(mission.conditionId());
        const Object* maker = item ? data->getObject(item->makeObjectId) : nullptr;
        if (!maker)
            return {};
        return {filled({item->getName(), goal}, {maker->getName(), item->getName(), goal}), item->iconFile()};
    }
    if (mission.is("ORDER_NPC_DELIVER_COUNT_NPC_ID")) {
        const Character* visitor = data->getCharacter(mission.conditionId());
        if (!visitor)
            return {};
        // getName() goes into the text, while the plain name completes the file name: a visitor
        // whose name is "baker" gets "daily_icon_npc_baker.png".
        return {filled({visitor->getName(), goal}, {visitor->getName(), goal}),
                "daily_icon_npc_" + visitor->name + ".png"};
    }
    // The title for ads is filled with no values, and its description alone gets the goal. Other
    // types that reach this point get the goal in both.
    return {filled(mission.is(DailyMissionMgr::kAdMission) ? std::vector<TextValue>{} : std::vector{goal},
                   {goal}),
            missionIconOf(mission.info->mission_type)};
}

/// An event raises the reward of every mission but that for ads.
int amountOf(const DailyMission& mission)
{
    if (!mission.info)
        return 0;
    const int usual = mission.info->reward.value;
    if (mission.is(DailyMissionMgr::kAdMission))
        return usual;
    const float rate =
        EventMgr::instance()->getRewardUpEventRate(REWARD_UP_DAILY_MISSION, CURRENCY_DAILY_MISSION_POINT);
    // The product is clamped as a double before the cast, since a float beyond the range of int
    // has no defined conversion. The cast drops the fraction: a rate of 1.5 on a reward of 15
    // gives 22.5, and so 22.
    return static_cast<int>(
        std::clamp<double>(rate * static_cast<float>(usual), 0, std::numeric_limits<int>::max()));
}

const char* stateOfAd()
{
    // The state is tested bit by bit and the first match wins, so an ad that is available outranks
    // the waiting states. With none of the three bits set, the row looks like any other open
    // mission.
    const int state = ADRewardMgr::instance()->getADRewardState(AD_REWARD_DAILY_MISSION);
    return state & AD_STATE_AVAILABLE   ? "normal_ad"
           : state & AD_STATE_TOO_EARLY ? "normal_ad_cooltime"
           : state & AD_STATE_TOO_LATE  ? "normal_ad_ready"
                                        : "normal";
}

// Needs mission.info, which claim() checks beforehand. The reward is copied so that the raised
// amount goes to award() and the log while the master data keeps its usual value.
void pay(const DailyMission& mission, Point from)
{
    Reward paid = mission.info->reward;
    paid.value = amountOf(mission);
    award(paid, {.from = from});
    const InventoryMgr* wallet = InventoryMgr::instance();
    PlumvexCaller::MONEY_G_DAILY_MISSION_REWARD_DailyMissionReward(
        wallet->getLevel(), PlumvexCaller::TAG_DAILY_MISSION_POINT, "MissionReward", "", 0, 0, paid.value,
        wallet->getCurrency(CURRENCY_DAILY_MISSION_POINT));
}

/// Not the row itself: that may show another mission, or be gone, by the end of the ad.
struct AdViewer : IAdMobListener
{
    void onAdMobResult(eAdMobResultType result, std::int64_t) override
    {
        Stage* stage = Stage::g_stage;
        if (!stage)
            return;
        // Lifts the loading cover that onADReward() put up, before the result is looked at, so
        // that an ad without a reward does not leave the player waiting.
        stage->hidePacketLoading();
        if (result != ADMOB_REWARDED)
            return;
        DailyMissionMgr::instance()->onADRewarded(slot);
        stage->refreshCurUI();
    }

    int slot = 0;
};

} // namespace

const char* missionIconOf(const std::string& type)
{
    const auto icon = kIcons.find(type);
    return icon == kIcons.end() ? kUsualIcon : icon->second;
}

void DailyMissionCell::onUILoaded()
{
    DailyMissionRow::onUILoaded();
    on("sel_adreward", [this] { onADReward(); });
    schedule("update_ADReward1sec", everyFrame(), [this](float) { setADRewardCoolTime(); });
}

DailyMissionList& DailyMissionCell::list() const
{
    return *DailyMissionMgr::instance();
}

void DailyMissionCell::setUI()
{
    // Once the missions are dropped the slot finds nothing, and the row keeps what it last showed.
    const DailyMission* shown = mission();
    if (!shown)
        return;
    setName("mission_" + std::to_string(shown->slot));
    const Wording wording = wordingOf(*shown);
    show(*shown, wording.text, {shown->rewardIcon(), amountOf(*shown)});
    m_missionIcon->swapPicture(wording.icon);
    // An ad mission uses the ad sequences only until its goal is reached. With 2 of 3 ads seen it
    // follows stateOfAd(); with 3 of 3 isOpen() is false and stateOf() gives "reward".
    const bool wantsAds = shown->is(DailyMissionMgr::kAdMission) && shown->isOpen();
    Player::of(this)->run(wantsAds ? stateOfAd() : stateOf(*shown));
    setADRewardCoolTime();
}

void DailyMissionCell::setADRewardCoolTime()
{
    if (!m_adCoolTime->isVisible())
        return;
    const long long left = ADRewardMgr::instance()->getADRewardVisibleTime(AD_REWARD_DAILY_MISSION) -
                           EnvMgr::instance()->serverNow();
    if (left < 1)
        return setUI();
    // Minutes are not split into hours: 125 seconds read "02:05", and 3725 read "62:05".
    m_adCoolTime->setString(make_string::format("%02lld:%02lld", left / 60, left % 60));
}

void DailyMissionCell::claim(const DailyMission& mission, Point from)
{
    Comm::instance()->dailyMissionReward(mission.slot);
    BingoEventMgr::instance()->setMissionCount("DAILY_MISSOIN_COMPLETE_COUNT", 1);
    WelcomeMissionMgr::instance()->onDailyMissionComplete();
    // By now the claim has gone to Comm and the counters have been told, so a mission without info
    // is claimed all the same; it just has no reward to hand over here.
    if (!mission.info)
        return logAssert("daily mission info is nullptr.");
    pay(mission, from);
}

void DailyMissionCell::onADReward()
{
    if (!mission() ||
        !(ADRewardMgr::instance()->getADRewardState(AD_REWARD_DAILY_MISSION) & AD_STATE_AVAILABLE))
        return setUI(); // the day has drawn to its end since the button came
    AdViewer& viewer = Stage::g_stage->farmState<AdViewer>();
    viewer.slot = mission()->slot;
    // Put up before the ad is asked for, so that even a result given at once finds the cover there
    // to take down.
    Stage::g_stage->showPacketLoading();
    ADRewardMgr::instance()->showADReward(&viewer, AD_REWARD_DAILY_MISSION);
}
