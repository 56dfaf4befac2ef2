// What residents bring: their own rewards with the bonus, those of events, and hearts for visitors.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Buildings/WorkerBuilding.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Experience.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/award.h"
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

namespace {

constexpr const char* kBonusBoxEnd = "bonus box";
constexpr float kBetweenRewards = 0.5f;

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
        return check(id == EXPERIENCE_FARM, "Unknown reward etc type.");
    if (reward.type == "ITEM")
        return check(data->getItem(id), "Unknown reward item.");
    if (reward.type == "OBJECT")
        return check(data->getObject(id), "Unknown reward object.");
    if (reward.type == "CURRENCY")
        return check(id > 0 && !IconUtil::get(id, false).empty(), "Unknown reward currency type.");
    return false;
}

/// Books it now; it flies after the wait.
void give(const Reward& reward, Point from, float wait)
{
    award(reward, {.from = from, .wait = wait, .limit = payment::Limit::Rises});
}

} // namespace

// --- His own reward ----------------------------------------------------------------------------------------

std::string Resident::rewardPicture(const Reward& own) const
{
    return isKnown(own) ? IconUtil::getFromType(own.type, own.id, nullptr, false) : "";
}

bool Resident::claimReward()
{
    if (!expectBalloon("claimReward"))
        return false;
    give(reward, worldPosition(), m_claimDelay);
    playGain();
    report(reward, "Reward");
    const bool hasRisen = grow();
    Comm::instance()->gatherResident(residentId(), slot, now());
    resetReward();
    if (enableBonusReward()) {
        showBonusReward();
        claimBonusReward();
    }
    return hasRisen;
}

const AutoGenReward* Resident::rewardOfGrade() const
{
    const ResidentInfo* kind = info();
    return kind ? kind->getReward(grade) : nullptr;
}

int Resident::expToGrow() const
{
    const ResidentInfo* kind = info();
    return kind && grade < kind->maxGrade ? kind->getLevelUpExp(grade) : -1;
}

void Resident::onGrown()
{
    if (m_building)
        m_building->retime();
}

void Resident::showLevelUpEffect()
{
    Dweller::showLevelUpEffect();
    setBuildingFlip(m_building && m_building->isFlipped());
}

void Resident::clearReward()
{
    resetBonusReward();
    Dweller::clearReward();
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
        playGain();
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
    if (const Ref<ObjectBalloon> box = std::exchange(m_bonusReward, nullptr))
        box->removeFromParent();
}

// --- The reward of an event --------------------------------------------------------------------------------

void Resident::bookEventReward()
{
    give(eventReward, worldPosition(), 0);
}

void Resident::gatherEventReward(const EventInfo& event)
{
    if (dynamic_cast<const LimitedShopEvent*>(&event))
        Comm::instance()->limitedEventResidentAutogenGather(event.eventId, residentId(), slot, now());
    else
        Comm::instance()->residentEventAutogenGather(event.eventId, residentId(), slot, now());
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
    playGain();
    resetReward();
    ResidentMgr::instance()->onGetVisitReward();
    return true;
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
