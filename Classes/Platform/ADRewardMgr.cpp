/*
 * Tells whether a rewarded ad can be offered in each slot, plays one ad at a time and asks the
 * server for the reward. A slot's next visible time is the shared state: calcTime() moves it on
 * after a reward, and the state checks and the mail alarm read it. showADReward() stores the
 * request, and onAdMobResult() takes it out, handles the reward and then tells the listener. For
 * mail, a timer follows the ad's coming and going and sets itself again each time it rings.
 */
#include "Platform/ADRewardMgr.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Orders/OrderMgr.h"
#include "Platform/AdMobPlatformBridge.h"
#include "Progress/DailyMissionMgr.h"
#include "Progress/Level.h"
#include "Toolkit/SimpleTimer.h"
#include "engine/Durations.h"

namespace {

std::int64_t serverNow()
{
    return EnvMgr::instance()->serverNow();
}

/// All 0 for a slot that the master data lacks.
stADRewardBaseInfo settingsOf(eADRewardType type)
{
    const auto& all = DataMgr::instance()->m_adRewardInfos;
    const auto found = all.find(type);
    return found == all.end() ? stADRewardBaseInfo() : found->second;
}

bool isMissionOpen()
{
    const DailyMission* mission = DailyMissionMgr::instance()->getMissionByType("AD_DAILY_MISSION_COUNT");
    return mission && mission->value < mission->goal;
}

/// The mail's ad is there for some seconds; the others go some seconds before they would be of no use.
bool isTooLate(eADRewardType type, std::int64_t visibleTime, std::int64_t seconds)
{
    const std::int64_t now = serverNow();
    // With a visible time of 1000 and 60 seconds, the mail's ad still counts at 1060 and is too
    // late at 1061.
    if (type == AD_REWARD_MAIL)
        return visibleTime + seconds < now;
    // Counts what is left of the server's current day: with 600 seconds, the last ten minutes are
    // too late.
    if (type == AD_REWARD_DAILY_MISSION)
        return kDay - now % kDay <= seconds;
    const std::int64_t untilTrain = OrderMgr::instance()->m_orderMass.m_regTime - now;
    return untilTrain < 1 || untilTrain <= seconds;
}

} // namespace

int ADRewardMgr::getADRewardState(eADRewardType type) const
{
    const auto found = m_slots.find(type);
    // A slot without an entry or settings gives 0, which is not even AVAILABLE.
    if (found == m_slots.end() || !DataMgr::instance()->m_adRewardInfos.contains(type))
        return 0;
    const stADRewardInfo& slot = found->second;
    const stADRewardBaseInfo settings = settingsOf(type);
    const int country = BitEnum<eCountryCode>::str2enum(EnvMgr::instance()->countryCode);

    const std::pair<eADRewardState, bool> reasons[]{
        {AD_STATE_OTHER_COUNTRY, !settings.countrySet.has(country)},
        {AD_STATE_OTHER_DEVICE, !settings.deviceSet.has(EnvMgr::getDeviceType())},
        {AD_STATE_INACTIVE, !settings.isActive},
        {AD_STATE_TOO_EARLY, serverNow() < slot.nextVisibleTime},
        {AD_STATE_NO_MISSION, type == AD_REWARD_DAILY_MISSION && !isMissionOpen()},
        {AD_STATE_TOO_LATE, isTooLate(type, slot.nextVisibleTime, settings.disableViewTime)},
        {AD_STATE_WATCHED, type == AD_REWARD_MAIL && slot.isWatched}};
    int state = 0;
    // Several reasons can hold at once, so callers must test single bits; AVAILABLE is set only
    // when no reason holds.
    for (const auto& [bit, holds] : reasons)
        state |= holds ? bit : 0;
    return state ? state : AD_STATE_AVAILABLE;
}

std::int64_t ADRewardMgr::secondsToTrainOfferChange() const
{
    const auto slot = m_slots.find(AD_REWARD_ORDER_MASS);
    if (slot == m_slots.end())
        return 0;
    const std::int64_t now = serverNow();
    const std::int64_t begin = slot->second.nextVisibleTime;
    const std::int64_t end =
        OrderMgr::instance()->m_orderMass.m_regTime - settingsOf(AD_REWARD_ORDER_MASS).disableViewTime;
    // Before the offer this counts to its begin, then to its end. With begin 130, the train at 400
    // and 60 seconds of margin, it gives 30 at 100, 190 at 150, and 0 from 340 on.
    return std::max<std::int64_t>(begin > now ? begin - now : end - now, 0);
}

std::int64_t ADRewardMgr::getADRewardViewTime(eADRewardType type)
{
    return type == AD_REWARD_MAIL ? getADRewardVisibleTime(type) + settingsOf(type).disableViewTime : 0;
}

void ADRewardMgr::refreshStates(eADRewardType type)
{
    if (type == AD_REWARD_MAIL)
        m_slots[type].isWatched = false;
}

// --- Watching ----------------------------------------------------------------------------------------------

void ADRewardMgr::showADReward(IAdMobListener* listener, eADRewardType type)
{
    if (m_pending)
        return;
    // Stored before the ad is shown, so that a result finds its request; until then it also blocks
    // a second ad.
    m_pending = {listener->whileListening(), type};
    AdMobPlatformBridge::sharedInstance()->showAD(this, type);
}

void ADRewardMgr::onAdMobResult(eAdMobResultType result, std::int64_t startTime)
{
    // Taking the request out first makes a repeated result harmless and lets the listener start
    // another ad from its callback.
    const std::optional<Request> request = std::exchange(m_pending, std::nullopt);
    if (!request)
        return;
    if (result == ADMOB_REWARDED)
        processADRewarded(request->type, startTime);
    refreshAlarm(request->type);
    // The reward has been handled by now, so it isn't lost when the listener is gone.
    if (const auto listener = request->listener.lock())
        listener->onAdMobResult(result, startTime);
}

void ADRewardMgr::processADRewarded(eADRewardType type, std::int64_t startTime)
{
    // The next offer is put off in any case, even if no request is sent below.
    calcTime(type);
    Comm* comm = Comm::instance();
    switch (type) {
    case AD_REWARD_MAIL:
        m_slots[type].isWatched = true;
        comm->req_mail_after_ad(startTime, serverNow());
        break;
    case AD_REWARD_DAILY_MISSION:
        comm->req_daily_mission_after_ad(startTime, serverNow());
        break;
    case AD_REWARD_ORDER_MASS:
        if (OrderMgr::instance()->m_orderMass.m_regTime <= serverNow())
            break; // the train came while it played, and the server would refuse to hurry it
        comm->req_order_mass_regenerate_after_ad(startTime, serverNow());
        break;
    }
}

void ADRewardMgr::calcTime(eADRewardType type)
{
    m_slots[type].nextVisibleTime = serverNow() + settingsOf(type).regenTime;
}

// --- The mailbox's alarm -----------------------------------------------------------------------------------

void ADRewardMgr::refreshAlarms()
{
    // The slot exists already, so the lookup in refreshAlarm() adds nothing to the map during this
    // loop.
    for (const auto& [type, slot] : m_slots)
        refreshAlarm(type);
}

/// It rings a second after the mail's ad comes or goes.
void ADRewardMgr::refreshAlarm(eADRewardType type)
{
    if (type != AD_REWARD_MAIL)
        return;
    stADRewardInfo& slot = m_slots[type];
    const stADRewardBaseInfo settings = settingsOf(type);
    const std::int64_t now = serverNow();
    const std::int64_t period = settings.regenTime;
    std::int64_t& next = slot.nextVisibleTime;
    // Moves on by whole periods to the latest begin that isn't in the future: from 100 with a
    // period of 60, at 250, it adds 2 * 60 and gives 220. A period of 0 would divide by zero.
    if (now > next && period > 0)
        next += (now - next) / period * period;

    SimpleTimer* timers = SimpleTimer::instance();
    timers->removeTimer(slot.name);
    const std::int64_t start = now < next ? next - period : next;
    const std::int64_t untilGone = start + settings.disableViewTime - now;
    // Waits for the ad's end while it is there, else for the next begin. With start 220, period 60
    // and 20 seconds of view, it waits 10 at 230, and 30 at 250.
    const std::int64_t wait = untilGone > 0 ? untilGone : start + period - now;
    if (wait > 0)
        timers->addTimer(
            timers, static_cast<float>(wait + 1), [] { instance()->timedOut_Mail(); }, slot.name);
}

void ADRewardMgr::timedOut_Mail()
{
    // Nothing is set again here, because onAdMobResult() refreshes the alarm once a mail ad has
    // ended.
    if (AdMobPlatformBridge::sharedInstance()->isShowing())
        return;
    refreshAlarm(AD_REWARD_MAIL);
    Stage* stage = Stage::g_stage;
    if (!stage)
        return;
    stage->refreshMailUI(true);
    if (Level* panel = stage->levelPanel())
        panel->showMailNewMark(true);
}
