// How he answers a tap, and what he gives.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Base/readTime.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Events/EventResidentReward.h"
#include "Hud/IconUtil.h"
#include "Map/Dweller.h"
#include "Map/MapView.h"
#include "MapObjects/ObjectBalloon.h"
#include "Platform/StatisticsMgr.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Player.h"
#include "engine/Touch.h"

namespace {

constexpr int kMostVoices = 10;
constexpr const char* kRewardWatch = "reward";

constexpr float kBetweenRewards = 0.5f;

constexpr Point kLevelUpOffset{0, -50};
constexpr float kLevelUpCameraSeconds = 0.3f;

std::int64_t now()
{
    return EnvMgr::instance()->serverNow();
}

void takeTime(std::int64_t& time, const Json::Value& record, const char* key, const char* name)
{
    // A record without the key leaves the local time as it is.
    if (json::member(record, key).empty())
        return;
    const long long local = std::exchange(time, readTime(record, key));
    ScreenLog::instance()->trace("RESIDENT AUTOGEN %s DIFF local : %lld, server : %lld", name, local,
                                 static_cast<long long>(time));
}

std::string voiceFile(const std::string& name, int number)
{
    // Two digits at least: number 3 of "x" is "x_touch_voice03.mp3".
    return make_string::format("%s_touch_voice%02d.mp3", name.c_str(), number);
}

} // namespace

// --- Touches -----------------------------------------------------------------------------------------------

bool Dweller::pbTouchBegan(Touch* touch)
{
    return isSelected(touch->location());
}

bool Dweller::pbTouchMoved(Touch* touch)
{
    return isSelected(touch->location());
}

bool Dweller::pbTouchEnded(Touch* touch)
{
    if (!isSelected(touch->location()))
        return false;
    // Asked before all else, since any tap ends his talk. A tap that did so plays no voice and
    // opens no progress.
    const bool endsTalk = leaveOff();
    if (!endsTalk)
        playTouchVoice();

    if (!EnvMgr::instance()->isOwnHome()) {
        onOtherHomeTouched();
    } else if (reward.start == 0 && eventReward.start == 0) {
        // Neither reward is on its way, so there is nothing to claim or to show, and no steps are
        // queued.
        return true;
    } else if (isDue(reward) || isDue(eventReward)) {
        claim();
    } else if (endsTalk) {
        perform({{"move", 1}});
    } else {
        talkAtTouch();
        openProgress();
        // There is no "move" among these, so he stays on the spot until something sets him going
        // again.
        perform({{"click", 0}, {"idle", 1}});
    }
    return false;
}

void Dweller::onOtherHomeTouched()
{
    // The gift replaces the talk; without a balloon he talks, then walks on.
    if (m_reward && claimVisitReward())
        return perform({{"click", 0}, {"move", 2.33f}});
    talkAtTouch();
    perform({{"click", 0}, {"idle", 1}, {"move", 4}});
}

int Dweller::checkTouchVoiceCount()
{
    // -1 means not counted yet. Files are tried from 1 up to the first gap: with 01, 02 and 04 the
    // count is 2. One whom the master data does not know gets 0, which is kept as well.
    if (m_touchVoiceCount < 0) {
        const DwellerInfo* kind = info();
        m_touchVoiceCount = 0;
        while (kind && m_touchVoiceCount < kMostVoices &&
               Files::exists(voiceFile(kind->name, m_touchVoiceCount + 1)))
            ++m_touchVoiceCount;
    }
    return m_touchVoiceCount;
}

void Dweller::playTouchVoice()
{
    SoundMgr* sound = SoundMgr::instance();
    const DwellerInfo* kind = info();
    const auto count = static_cast<std::uint32_t>(checkTouchVoiceCount());
    // He does not speak over himself. The count is checked before the draw, which for 3 files
    // gives 1 to 3.
    if (kind && count > 0 && !sound->isEffPlaying(m_playingVoice))
        m_playingVoice = sound->playEff(voiceFile(kind->name, 1 + static_cast<int>(Random::below(count))),
                                        worldPosition());
}

// --- The balloon -------------------------------------------------------------------------------------------

bool Dweller::isDue(const AutoGenReward& awaited)
{
    // A start or end of 0 means that no reward is awaited. With an end of 1000 it is due from 1000
    // on, not at 999.
    return awaited.start > 0 && awaited.end > 0 && now() >= awaited.end;
}

void Dweller::watchReward(bool on)
{
    // Only the player's own dwellers are watched; a neighbour's show their balloon through
    // showVisitReward().
    if (on && EnvMgr::instance()->isOwnHome())
        schedule(kRewardWatch, every(1), [this](float) { checkReward(); });
    else
        unschedule(kRewardWatch);
}

void Dweller::checkReward()
{
    if (m_showsEventReward)
        return;
    // An event's reward takes the place of his own balloon. The old one is removed first, or
    // openRewardBalloon() would log a duplicate.
    if (isDue(eventReward))
        removeRewardBalloon();
    else if (m_reward || !isDue(reward))
        return;
    showReward();
}

Ref<ObjectBalloon> Dweller::openBalloon()
{
    hideTalkbox();
    return ResidentReward::over(overHead());
}

bool Dweller::openRewardBalloon()
{
    if (m_reward)
        logAssert("Duplicated reward.");
    removeRewardBalloon();
    m_reward = openBalloon();
    return hasRewardBalloon();
}

void Dweller::removeRewardBalloon()
{
    m_showsEventReward = false;
    // m_reward is already null when the balloon leaves its parent, and the local reference keeps
    // it alive until then.
    if (const Ref<ObjectBalloon> balloon = std::exchange(m_reward, nullptr))
        balloon->removeFromParent();
}

bool Dweller::expectBalloon(const char* caller) const
{
    if (!m_reward)
        ScreenLog::instance()->trace("m_reward is nullptr in %s.", caller);
    return hasRewardBalloon();
}

void Dweller::showReward()
{
    if (!EnvMgr::instance()->isOwnHome() || !openRewardBalloon())
        return;
    // Set after opening, because openRewardBalloon() clears the flag on its way.
    m_showsEventReward = isDue(eventReward);
    const std::string picture = m_showsEventReward
                                    ? IconUtil::getFromType(eventReward.type, eventReward.id, nullptr, false)
                                    : rewardPicture(reward);
    if (!picture.empty())
        m_reward->playByImageName(picture);
}

// --- Giving ------------------------------------------------------------------------------------------------

void Dweller::claim()
{
    // Without a balloon nothing is claimed, even if it is due. The event goes first, and
    // claimEventReward() goes on to his own reward when that is due too.
    const bool hasRisen =
        m_reward && (isDue(eventReward) ? claimEventReward() : isDue(reward) && claimReward());
    // claimEventReward() may have set the delay for the second reward; the next claim must start
    // without it.
    m_claimDelay = 0;
    if (hasRisen)
        perform({{"jump", 0}, {"move", 2.33f}});
    else
        perform({{"idle", 0}, {"click", 0.4f}, {"idle", 1.4f}, {"move", 4}});
}

void Dweller::leaveReward()
{
    // While this is set, showLevelUpEffect() does nothing.
    m_isLeaving = true;
    if (m_reward)
        claim();
    m_isLeaving = false;
}

void Dweller::playGain() const
{
    SoundMgr::instance()->playEff("tobbin_reward_gain.mp3", worldPosition());
}

void Dweller::report(const Reward& booked, const char* detail)
{
    StatisticsMgr::reportGain(PlumvexCaller::MONEY_G_HERO_TOBBIN_REWARD_HeroTobbinReward, booked, detail);
}

void Dweller::resetReward()
{
    removeRewardBalloon();
    // The time is read anew, as his grade may have risen since. For an unknown kind the old time
    // stays.
    if (const AutoGenReward* ofGrade = rewardOfGrade())
        reward.time = ofGrade->time;
    reward.regenerate(now());
    watchReward(true);
}

// --- The reward of an event --------------------------------------------------------------------------------

AutoGenReward* Dweller::rewardInEvent() const
{
    auto* event =
        dynamic_cast<EventResidentReward*>(EventMgr::instance()->getEventInfoResidentById(residentId()));
    // This is the event's own record, not the copy in eventReward: a change to it lasts in the
    // event.
    return event ? event->getResident(residentId()) : nullptr;
}

bool Dweller::claimEventReward()
{
    // If the event is gone by now nothing is booked, but the reset below still clears what he held
    // of it.
    if (EventInfo* event = EventMgr::instance()->getEventInfoResidentById(residentId())) {
        if (eventReward.type == "EVENT_CURRENCY")
            EventMgr::instance()->addEventCurrency(event, static_cast<EVENT_CURRENCY_TYPE>(eventReward.id),
                                                   eventReward.value, worldPosition());
        else
            bookEventReward();
        playGain();
        gatherEventReward(*event);
        report(eventReward, "EventReward");
        m_claimDelay = kBetweenRewards;
    }
    // Comes after booking, telling the server and reporting, which need the old reward: the reset
    // overwrites eventReward.
    resetEventReward(true);
    return isDue(reward) && claimReward();
}

void Dweller::resetEventReward(bool regenerate)
{
    if (!EnvMgr::instance()->isOwnHome()) // he is a neighbour's, and his balloon is for the visitor
        return;
    if (AutoGenReward* kept = rewardInEvent()) {
        // The event's record is renewed first and then copied, so that both hold the same times.
        if (regenerate)
            kept->regenerate(now());
        eventReward = *kept;
    } else {
        eventReward.clear();
        previousEventReward.clear();
    }
    // The balloon may have shown the event's reward. It is taken down, and put up again only if
    // his own is due.
    if (m_reward) {
        removeRewardBalloon();
        if (isDue(reward))
            showReward();
    }
    watchReward(true);
}

void Dweller::takeReward(const Json::Value& record)
{
    if (const Json::Value& told = json::member(record, "autogen_reward"); !told.empty()) {
        // Replaces just the Reward part; what AutoGenReward adds to it stays. The times are taken
        // below, even from a record without a reward.
        static_cast<Reward&>(reward) = Reward::read(told);
        reward.context = 1;
        // Null on a visit, so that eventReward is left alone there and the server is not asked.
        const EventInfo* event = EnvMgr::instance()->isOwnHome()
                                     ? EventMgr::instance()->getEventInfoResidentById(residentId())
                                     : nullptr;
        if (const AutoGenReward* kept = event ? rewardInEvent() : nullptr)
            eventReward = *kept;
        // Without a start or an id the event's reward cannot be used, so the event is fetched from
        // the server.
        if (event && (eventReward.start < 1 || eventReward.id == 0))
            Comm::instance()->userEventGet(event->eventId);
    }
    takeTime(reward.start, record, "autogen_start_time", "STARTTIME");
    takeTime(reward.end, record, "autogen_end_time", "ENDTIME");
}

void Dweller::clearReward()
{
    removeRewardBalloon();
    reward.clear();
    eventReward.clear();
    // The event's record is cleared too, or the next resetEventReward() would copy the old reward
    // back.
    if (AutoGenReward* kept = EnvMgr::instance()->isOwnHome() ? rewardInEvent() : nullptr)
        kept->clear();
}

// --- On a visit --------------------------------------------------------------------------------------------

void Dweller::showVisitReward()
{
    if (openRewardBalloon())
        m_reward->play(visitRewardLook());
}

bool Dweller::claimVisitReward()
{
    if (!expectBalloon("claimVisitReward"))
        return false;
    playGain();
    // The balloon goes before the gift is given, so hasRewardBalloon() is already false by then.
    resetVisitReward();
    giveVisitReward();
    return true;
}

// --- Growing -----------------------------------------------------------------------------------------------

bool Dweller::grow()
{
    const DwellerInfo* kind = info();
    if (!kind || grade >= kind->maxGrade)
        return false;
    const int needed = kind->getLevelUpExp(grade);
    // The reward counts even when it is not enough. If 5 are needed, the fourth only adds and the
    // fifth raises him. A need below 1 never raises him.
    if (++levelUpExp < needed || needed < 1)
        return false;
    // Subtracted rather than set to 0, so a surplus counts towards the next grade.
    levelUpExp -= needed;
    ++grade;
    // Called with the new grade already in place.
    onGrown();
    showLevelUpEffect();
    return true;
}

void Dweller::showLevelUpEffect()
{
    if (m_isLeaving) // nobody sees it, and the camera stays
        return;
    const auto effect = readUI<Layer>("resident_field_upgrade_effect");
    if (!effect)
        return logError("Failed to load animationLayer.");
    // An effect that still plays from an earlier rise is replaced, not doubled.
    removeChildByTag(kLevelUpEffectTag);
    addChild(effect, 0, kLevelUpEffectTag);
    Player* player = Player::of(effect);
    // The effect hangs on him and not on his picture, so it is not mirrored with it and needs a
    // sequence of its own for the left.
    player->run(isMirrored() && player->has("level_up_r") ? "level_up_r" : "level_up");
    player->removeAtEnd(effect);

    if (MapView* map = mapView()) {
        map->setZoom(zoomWhenGrown());
        map->centerToNode(worldPosition(), kLevelUpOffset, 0, kLevelUpCameraSeconds);
    }
}
