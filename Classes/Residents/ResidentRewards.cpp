// What residents bring: their own rewards with the bonus, those of events, and hearts for visitors.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Buildings/WorkerBuilding.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Events/EventMgr.h"
#include "Events/EventResidentReward.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "MapObjects/ObjectBalloon.h"
#include "MiniEvents/BingoEventMgr.h"
#include "Platform/AdjustCaller.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/DailyMissionMgr.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Residents/yard.h"
#include "Retention/WelcomeMissionMgr.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/LimitedShopMissionMgr.h"
#include "engine/Clock.h"
#include "engine/Player.h"

namespace {

constexpr const char* kRewardWatch = "reward";
constexpr const char* kBonusBoxEnd = "bonus box";
constexpr const char* kGainSound = "tobbin_reward_gain.mp3";
constexpr float kBetweenRewards = 0.5f;

constexpr float kLevelUpZoom = 0.5f;
constexpr Point kLevelUpOffset{0, -50};
constexpr float kLevelUpCameraSeconds = 0.3f;

std::int64_t now()
{
    return EnvMgr::instance()->serverNow();
}

/// Logs what is wrong with it.
bool isKnown(const Reward& reward)
{
    const int id = static_cast<int>(reward.id);
    const DataMgr* data = DataMgr::instance();
    const auto check = [](bool isSo, const char* complaint) {
        if (!isSo)
            logAssert(complaint);
        return isSo;
    };
    if (reward.type == "ETC")
        return check(id == 1, "Unknown reward etc type.");
    if (reward.type == "ITEM")
        return check(data->getItem(id), "Unknown reward item.");
    if (reward.type == "OBJECT")
        return check(data->getObject(id), "Unknown reward object.");
    if (reward.type == "CURRENCY")
        return check(id > 0 && !IconUtil::get(id, false).empty(), "Unknown reward currency type.");
    return false;
}

void giveCurrency(Stage& stage, const Reward& reward, Point from, float wait)
{
    const int id = static_cast<int>(reward.id);
    switch (id) {
    case CURRENCY_COIN:
        return stage.showCoinEffect(from, reward.value, wait, true);
    case CURRENCY_GEM:
        return stage.showGemEffect(from, reward.value, wait, true);
    case CURRENCY_BLUE_MARBLE:
        return stage.showCouponEffect(from, reward.value, wait, CURRENCY_BLUE_MARBLE);
    case CURRENCY_EVENT:
        return stage.showEventItemOutput(from, reward.type, id, reward.value, wait);
    default:
        stage.showReward(from, {Price::Currency, id, reward.value}, 0, wait, false);
        payment::credit(reward);
    }
}

/// Books it now; it flies after the wait.
void give(const Reward& reward, Point from, float wait)
{
    Stage* stage = Stage::g_stage;
    if (!stage || !isKnown(reward) || reward.value <= 0)
        return;
    const int id = static_cast<int>(reward.id);
    if (reward.type == "ETC") {
        stage->showExpEffect(from, reward.value, wait);
    } else if (reward.type == "ITEM") {
        payment::credit(reward);
        stage->showOutput(from, DataMgr::instance()->getItem(id), reward.value, 0, wait, false);
    } else if (reward.type == "OBJECT") {
        stage->showReward(from, {Price::Object, id, reward.value}, 0, wait, false);
        DataMgr::instance()->getObject(id)->isNewOnShop = true;
        stage->setShopNewMark(1);
        InventoryMgr::instance()->adjustObjectCount(id, {.mappable = reward.value, .max = reward.value});
    } else {
        giveCurrency(*stage, reward, from, wait);
    }
}

void report(const Reward& booked, const char* detail)
{
    StatisticsMgr::reportGain(PlumvexCaller::MONEY_G_HERO_TOBBIN_REWARD_HeroTobbinReward, booked, detail);
}

} // namespace

// --- The balloon -------------------------------------------------------------------------------------------

bool Resident::isDue(const AutoGenReward& awaited)
{
    return awaited.start > 0 && awaited.end > 0 && now() >= awaited.end;
}

void Resident::watchReward(bool on)
{
    if (on && EnvMgr::instance()->isOwnHome())
        schedule(kRewardWatch, every(1), [this](float) { checkReward(); });
    else
        unschedule(kRewardWatch);
}

void Resident::checkReward()
{
    if (m_showsEventReward)
        return;
    if (isDue(eventReward))
        removeRewardBalloon();
    else if (m_reward || !isDue(reward))
        return;
    showReward();
}

Ref<ResidentReward> Resident::openBalloon()
{
    hideTalkbox();
    return ResidentReward::over(overHead());
}

bool Resident::openRewardBalloon()
{
    if (m_reward)
        logAssert("Duplicated reward.");
    removeRewardBalloon();
    m_reward = openBalloon();
    return hasRewardBalloon();
}

void Resident::removeRewardBalloon()
{
    m_showsEventReward = false;
    if (const Ref<ResidentReward> balloon = std::exchange(m_reward, nullptr))
        balloon->removeFromParent();
}

bool Resident::expectBalloon(const char* caller) const
{
    if (!m_reward)
        ScreenLog::instance()->trace("m_reward is nullptr in %s.", caller);
    return hasRewardBalloon();
}

void Resident::showReward()
{
    if (!EnvMgr::instance()->isOwnHome() || !openRewardBalloon())
        return;
    m_showsEventReward = isDue(eventReward);
    const Reward& shown = m_showsEventReward ? eventReward : reward;
    if (m_showsEventReward || isKnown(shown))
        m_reward->playByImageName(IconUtil::getFromType(shown.type, shown.id, nullptr, false));
}

// --- His own reward ----------------------------------------------------------------------------------------

void Resident::claim()
{
    const bool hasRisen =
        m_reward && (isDue(eventReward) ? claimEventReward() : isDue(reward) && claimReward());
    m_claimDelay = 0;
    if (hasRisen)
        perform({{"jump", 0}, {"move", 2.33f}});
    else
        perform({{"idle", 0}, {"click", 0.4f}, {"idle", 1.4f}, {"move", 4}});
}

bool Resident::claimReward()
{
    if (!expectBalloon("claimReward"))
        return false;
    give(reward, worldPosition(), m_claimDelay);
    SoundMgr::instance()->playEff(kGainSound, worldPosition());
    report(reward, "Reward");
    const bool hasRisen = grow();
    Comm::instance()->gatherResident(m_residentId, slot, now());
    resetReward();
    if (enableBonusReward()) {
        showBonusReward();
        claimBonusReward();
    }
    return hasRisen;
}

bool Resident::grow()
{
    const ResidentInfo* kind = info();
    if (!kind || grade >= kind->maxGrade)
        return false;
    const int needed = kind->getLevelUpExp(grade);
    if (++levelUpExp < needed || needed < 1)
        return false;
    levelUpExp -= needed;
    ++grade;
    if (m_building)
        m_building->retime();
    showLevelUpEffect();
    return true;
}

void Resident::showLevelUpEffect()
{
    const auto effect = readUI<Layer>("resident_field_upgrade_effect");
    if (!effect)
        return logError("Failed to load animationLayer.");
    removeChildByTag(kLevelUpEffectTag);
    addChild(effect, 0, kLevelUpEffectTag);
    Player* player = Player::of(effect);
    const bool isMirrored = m_topNode && m_topNode->scaleX() < 0;
    player->run(isMirrored && player->has("level_up_r") ? "level_up_r" : "level_up");
    player->removeAtEnd(effect);
    setBuildingFlip(m_building && m_building->isFlipped());

    if (MapLayer* map = farmMap()) {
        map->setZoom(kLevelUpZoom);
        map->centerToNode(worldPosition(), kLevelUpOffset, 0, kLevelUpCameraSeconds);
    }
}

void Resident::resetReward()
{
    removeRewardBalloon();
    const ResidentInfo* kind = info();
    if (const AutoGenReward* ofGrade = kind ? kind->getReward(grade) : nullptr)
        reward.time = ofGrade->time;
    reward.regenerate(now());
    watchReward(true);
}

void Resident::clearReward()
{
    removeRewardBalloon();
    resetBonusReward();
    reward.clear();
    eventReward.clear();
    if (AutoGenReward* kept = EnvMgr::instance()->isOwnHome() ? rewardInEvent() : nullptr)
        kept->clear();
}

// --- The bonus ---------------------------------------------------------------------------------------------

void Resident::showBonusReward()
{
    resetBonusReward();
    const ResidentInfo* kind = info();
    if (!kind || !(m_bonusReward = openBalloon()))
        return;
    m_bonusReward->playByImageName(
        make_string::format("resident_bonus_box_%02d.png", kind->getBonusGrade(grade)));
    schedule(kBonusBoxEnd, after(m_claimDelay + kBetweenRewards), [this](float) {
        resetBonusReward();
        SoundMgr::instance()->playEff(kGainSound, worldPosition());
    });
}

void Resident::claimBonusReward()
{
    // The box only shows it: he may be in store, or the farm gone, before it opens.
    const Reward bonus = std::exchange(bonusReward, {});
    give(bonus, worldPosition(), m_claimDelay + kBetweenRewards);
    if (bonus.type == "ITEM" || bonus.type == "OBJECT")
        LimitedShopMissionMgr::instance()->onResidentReward();
    if (bonus.type == "OBJECT")
        WelcomeMissionMgr::instance()->onResidentReward();
    report(bonus, "BonusReward");
}

void Resident::resetBonusReward()
{
    unschedule(kBonusBoxEnd);
    if (const Ref<ResidentReward> box = std::exchange(m_bonusReward, nullptr))
        box->removeFromParent();
}

// --- The reward of an event --------------------------------------------------------------------------------

AutoGenReward* Resident::rewardInEvent() const
{
    auto* event =
        dynamic_cast<EventResidentReward*>(EventMgr::instance()->getEventInfoResidentById(m_residentId));
    return event ? event->getResident(m_residentId) : nullptr;
}

void Resident::resetEventReward(bool regenerate)
{
    if (!EnvMgr::instance()->isOwnHome()) // he is a neighbour's, and his balloon is for the visitor
        return;
    if (AutoGenReward* kept = rewardInEvent()) {
        if (regenerate)
            kept->regenerate(now());
        eventReward = *kept;
    } else {
        eventReward.clear();
        previousEventReward.clear();
    }
    if (m_reward) {
        removeRewardBalloon();
        if (isDue(reward))
            showReward();
    }
    watchReward(true);
}

bool Resident::claimEventReward()
{
    if (EventInfo* event = EventMgr::instance()->getEventInfoResidentById(m_residentId)) {
        if (eventReward.type == "EVENT_CURRENCY")
            EventMgr::instance()->addEventCurrency(event, static_cast<EVENT_CURRENCY_TYPE>(eventReward.id),
                                                   eventReward.value, worldPosition());
        else
            give(eventReward, worldPosition(), 0);
        SoundMgr::instance()->playEff(kGainSound, worldPosition());
        if (dynamic_cast<LimitedShopEvent*>(event))
            Comm::instance()->limitedEventResidentAutogenGather(event->eventId, m_residentId, slot, now());
        else
            Comm::instance()->residentEventAutogenGather(event->eventId, m_residentId, slot, now());
        report(eventReward, "EventReward");
        m_claimDelay = kBetweenRewards;
    }
    resetEventReward(true);
    return isDue(reward) && claimReward();
}

// --- On a visit --------------------------------------------------------------------------------------------

void Resident::showVisitReward()
{
    if (openRewardBalloon())
        m_reward->play("friendship_point");
}

bool Resident::claimVisitReward()
{
    if (!expectBalloon("claimVisitReward"))
        return false;
    Stage::g_stage->showVisitRewardOutput(worldPosition(),
                                          DataMgr::factors().socialVisitResidentRewardFriendPoint, 0);
    SoundMgr::instance()->playEff(kGainSound, worldPosition());
    resetReward();
    ResidentMgr::instance()->onGetVisitReward();
    return true;
}

void Resident::resetVisitReward()
{
    removeRewardBalloon();
}

void ResidentMgr::setVisitRewardInfo(int pointsToday, const std::string& resetDate)
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    dailyVisitReward = pointsToday;
    m_visitRewardResetDate = resetDate;
}

bool ResidentMgr::hasAllVisitRewards() const
{
    return dailyVisitReward >= DataMgr::factors().socialVisitResidentRewardMaxFriendPoint;
}

void ResidentMgr::showVisitReward()
{
    ScreenLog* log = ScreenLog::instance();
    if (EnvMgr::instance()->isUnclesHome() || hasAllVisitRewards()) {
        log->trace(EnvMgr::instance()->isUnclesHome() ? "VISIT_REWARD UNCLE FARM"
                                                      : "VISIT_REWARD ALL COMPLETED");
        return;
    }
    const int least = std::max(DataMgr::factors().socialVisitResidentRewardMin, 0);
    const int most = std::max(DataMgr::factors().socialVisitResidentRewardMax, least);
    const int count = least + static_cast<int>(Random::below(static_cast<std::uint32_t>(most - least) + 1));
    log->trace("VISIT_REWARD MIN:%d, MAX:%d, TOT:%d", least, most, count);
    for (int i = 0; i < std::min(count, getResidentCount()); ++i)
        getResidentFromIndex(i)->showVisitReward();
}

void ResidentMgr::hideAllVisitReward()
{
    if (EnvMgr::instance()->isOwnHome()) // the last heart may land when the player is back
        return;
    for (Resident* resident : m_placed)
        resident->resetVisitReward();
}

void ResidentMgr::onGetVisitReward()
{
    const int points = DataMgr::factors().socialVisitResidentRewardFriendPoint;
    InventoryMgr* wallet = InventoryMgr::instance();
    AdjustCaller::instance()->sendGameEvent(AdjustCaller::VISIT_REWARD);
    const int held = wallet->addCurrency(CURRENCY_FRIENDSHIP_POINT, points);
    PlumvexCaller::MONEY_G_FRIEND_HERO_TOBBIN_REWARD_FriendHeroTobbinReward(
        wallet->getLevel(), PlumvexCaller::TAG_FRIENDSHIP_POINT, "VisitReward", "", 0, 0, points, held);
    dailyVisitReward += points;
    if (hasAllVisitRewards())
        hideAllVisitReward();

    BingoEventMgr::instance()->setMissionCount("VISIT_RESIDENT_REWARD_POINT", points);
    LimitedShopMissionMgr::instance()->onVisitResidentRewardPoint(points);
    WelcomeMissionMgr::instance()->onVisitResidentRewardPoint(points);
    Comm::instance()->getVisitReward(EnvMgr::instance()->homeUserId);
    DailyMissionMgr::instance()->onVisitResident();
}
