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

// The timer is scheduled and cancelled under this one name, so resetBonusReward can stop a box
// that is still waiting.
constexpr const char* kBonusBoxEnd = "bonus box";
// Seconds by which the bonus trails his own reward: with a claim delay of 0.2 the bonus flies at
// 0.7.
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
    // Passes the verdict on, so that each type below can log and return in one line.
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
    // A currency counts as known when its id is positive and it has an icon; no table of
    // currencies is asked.
    if (reward.type == "CURRENCY")
        return check(id > 0 && !IconUtil::get(id, false).empty(), "Unknown reward currency type.");
    // A type that is none of the four, an empty one included, is refused without a log entry.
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
    // The lookup runs only for a known reward, so the caller gets an empty name for the others.
    return isKnown(own) ? IconUtil::getFromType(own.type, own.id, nullptr, false) : "";
}

// True only if he has risen a level. False stands both for a claim without a rise and for no claim
// at all, when expectBalloon refuses and nothing is booked.
bool Resident::claimReward()
{
    if (!expectBalloon("claimReward"))
        return false;
    give(reward, worldPosition(), m_claimDelay);
    playGain();
    report(reward, "Reward");
    const bool hasRisen = grow();
    Comm::instance()->gatherResident(residentId(), slot, now());
    // Comes after give and report, since both read the reward.
    resetReward();
    // The box and the booking are separate steps: should the box fail to open, the bonus is still
    // booked.
    if (enableBonusReward()) {
        showBonusReward();
        claimBonusReward();
    }
    return hasRisen;
}

// Null when the master data has no entry for his kind, so a caller has to test it.
const AutoGenReward* Resident::rewardOfGrade() const
{
    const ResidentInfo* kind = info();
    return kind ? kind->getReward(grade) : nullptr;
}

void Resident::onGrown()
{
    if (m_building)
        m_building->retime();
}

void Resident::showLevelUpEffect()
{
    // The effect has to exist before it can be turned: setBuildingFlip looks for it by its tag and
    // does nothing if it finds none.
    Dweller::showLevelUpEffect();
    setBuildingFlip(m_building && m_building->isFlipped());
}

void Resident::clearReward()
{
    // Takes the timer along with the box, or the gain would still play after the reward has been
    // cleared.
    resetBonusReward();
    Dweller::clearReward();
}

// --- The bonus ---------------------------------------------------------------------------------------------

void Resident::showBonusReward()
{
    // An earlier box and its timer go first; otherwise a second claim within the wait would lose
    // hold of the first box.
    resetBonusReward();
    const ResidentInfo* kind = info();
    if (!kind || !(m_bonusReward = openBalloon()))
        return;
    // The number is the bonus grade in two digits, so bonus grade 3 shows
    // resident_bonus_box_03.png.
    m_bonusReward->playByImageName(
        make_string::format("resident_bonus_box_%02d.png", kind->getBonusGrade(grade)));
    // The wait is the same sum that claimBonusReward passes to give, so the box vanishes just as
    // the bonus takes off.
    schedule(kBonusBoxEnd, after(m_claimDelay + kBetweenRewards), [this](float) {
        resetBonusReward();
        playGain();
    });
}

void Resident::claimBonusReward()
{
    // The box only shows it: he may be in store, or the farm gone, before it opens.
    const Reward bonus = std::exchange(bonusReward, {});
    // The member was emptied above, so a repeated call finds no bonus to book a second time.
    give(bonus, worldPosition(), m_claimDelay + kBetweenRewards);
    // An item counts for the limited shop only, an object for the shop and the welcome missions,
    // and a currency for neither. All of them are reported.
    if (bonus.type == "ITEM" || bonus.type == "OBJECT")
        LimitedShopMissionMgr::instance()->onResidentReward();
    if (bonus.type == "OBJECT")
        WelcomeMissionMgr::instance()->onResidentReward();
    report(bonus, "BonusReward");
}

void Resident::resetBonusReward()
{
    unschedule(kBonusBoxEnd);
    // The member is null before the box leaves its parent, and the local reference keeps the box
    // alive until then. With no box this does nothing, so it may be called at any time.
    if (const Ref<ObjectBalloon> box = std::exchange(m_bonusReward, nullptr))
        box->removeFromParent();
}

// --- The reward of an event --------------------------------------------------------------------------------

void Resident::bookEventReward()
{
    // This only books it, without a wait. The server hears of it through gatherEventReward, and
    // eventReward keeps its value.
    give(eventReward, worldPosition(), 0);
}

void Resident::gatherEventReward(const EventInfo& event)
{
    // The class of the event picks the request: limited shop events have their own, and all others
    // share the general one with the same arguments.
    if (dynamic_cast<const LimitedShopEvent*>(&event))
        Comm::instance()->limitedEventResidentAutogenGather(event.eventId, residentId(), slot, now());
    else
        Comm::instance()->residentEventAutogenGather(event.eventId, residentId(), slot, now());
}

// --- On a visit --------------------------------------------------------------------------------------------

void Resident::giveVisitReward()
{
    // This is only the display; the points are booked in onGetVisitReward. Both take the amount
    // from the same factor, so what is shown and what is counted agree.
    Stage::g_stage->showVisitRewardOutput(worldPosition(),
                                          DataMgr::factors().socialVisitResidentRewardFriendPoint, 0);
    ResidentMgr::instance()->onGetVisitReward(*this);
}

VisitGifts ResidentMgr::visitGifts() const
{
    const Factors& factors = DataMgr::factors();
    return {.name = "VISIT_REWARD",
            .currency = CURRENCY_FRIENDSHIP_POINT,
            .amount = factors.socialVisitResidentRewardFriendPoint,
            .mostADay = factors.socialVisitResidentRewardMaxFriendPoint,
            .fewestGivers = factors.socialVisitResidentRewardMin,
            .mostGivers = factors.socialVisitResidentRewardMax};
}

void ResidentMgr::onGetVisitReward(Resident& giver)
{
    bookVisitReward(giver);
    // The bingo, shop and welcome missions advance by points, not by visits: a gift of 5 moves
    // them by 5. The daily mission gets no amount.
    const int points = visitGifts().amount;
    BingoEventMgr::instance()->setMissionCount("VISIT_RESIDENT_REWARD_POINT", points);
    LimitedShopMissionMgr::instance()->onVisitResidentRewardPoint(points);
    WelcomeMissionMgr::instance()->onVisitResidentRewardPoint(points);
    Comm::instance()->getVisitReward(EnvMgr::instance()->homeUserId);
    DailyMissionMgr::instance()->onVisitResident();
}
