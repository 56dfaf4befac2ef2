// How a resident answers the player, and the marks that he carries.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Buildings/WorkerBuilding.h"
#include "MapObjects/ObjectBalloon.h"
#include "MapObjects/ObjectTalkbox.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Residents/yard.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Touch.h"

#include <cmath>

namespace {

constexpr long kFarthestTile = 10;
constexpr int kHitPriority = 3;
constexpr int kMostVoices = 10;

constexpr int kTalkboxZ = 10'000'000;
constexpr Point kTalkboxOffset{-82, 10};
constexpr Size kTalkboxRoom{170, 70};
constexpr float kHelloBeat = 0.066f;

std::string voiceFile(const ResidentInfo& kind, int number)
{
    return make_string::format("%s_touch_voice%02d.mp3", kind.name.c_str(), number);
}

/// The others whose talk boxes would lie under his.
std::vector<Resident*> talkersNear(const Resident& speaker)
{
    std::vector<Resident*> talkers;
    for (Resident* other : ResidentMgr::instance()->placed())
        if (const Point way = other->position() - speaker.position();
            other != &speaker && other->isTalking() && std::abs(way.x) < kTalkboxRoom.width &&
            std::abs(way.y) < kTalkboxRoom.height)
            talkers.push_back(other);
    return talkers;
}

} // namespace

// --- Touches -----------------------------------------------------------------------------------------------

bool Resident::isSelected(Point world)
{
    m_selectionPriority = 0;
    if (!m_building && Stage::g_stage) {
        const Point way = Stage::g_stage->touchedTilePos() - getTilePosition();
        if (std::lround(std::abs(way.x) + std::abs(way.y) / 2) > kFarthestTile)
            return false;
    }
    const bool isHit = (m_reward && m_reward->isSelected(world)) ||
                       (m_bonusReward && m_bonusReward->isSelected(world)) ||
                       (m_bound && m_bound->hit(world));
    m_selectionPriority = isHit ? kHitPriority : 0;
    return isHit;
}

bool Resident::pbTouchBegan(Touch* touch)
{
    return isSelected(touch->location());
}

bool Resident::pbTouchMoved(Touch* touch)
{
    return isSelected(touch->location());
}

bool Resident::pbTouchEnded(Touch* touch)
{
    if (!isSelected(touch->location()))
        return false;
    const bool endsTalk = m_talksByTouch && isTalking();
    hideTalkbox();
    cutTrainPlay();
    if (!endsTalk)
        playTouchVoice();

    if (!EnvMgr::instance()->isOwnHome()) {
        onOtherHomeTouched();
    } else if (reward.start == 0 && eventReward.start == 0) {
        return true;
    } else if (isDue(reward) || isDue(eventReward)) {
        claim();
    } else if (endsTalk) {
        perform({{"move", 1}});
    } else {
        talkAtTouch();
        Stage::g_stage->openResidentProgressUI(this);
        perform({{"click", 0}, {"idle", 1}});
    }
    return false;
}

void Resident::onOtherHomeTouched()
{
    if (m_reward && claimVisitReward())
        return perform({{"click", 0}, {"move", 2.33f}});
    talkAtTouch();
    perform({{"click", 0}, {"idle", 1}, {"move", 4}});
}

// --- Voice and talk ----------------------------------------------------------------------------------------

int Resident::checkTouchVoiceCount()
{
    if (m_touchVoiceCount < 0) {
        const ResidentInfo* kind = info();
        m_touchVoiceCount = 0;
        while (kind && m_touchVoiceCount < kMostVoices &&
               Files::exists(voiceFile(*kind, m_touchVoiceCount + 1)))
            ++m_touchVoiceCount;
    }
    return m_touchVoiceCount;
}

void Resident::playTouchVoice()
{
    SoundMgr* sound = SoundMgr::instance();
    const ResidentInfo* kind = info();
    const auto count = static_cast<std::uint32_t>(checkTouchVoiceCount());
    if (kind && count > 0 && !sound->isEffPlaying(m_playingVoice))
        m_playingVoice =
            sound->playEff(voiceFile(*kind, 1 + static_cast<int>(Random::below(count))), worldPosition());
}

bool Resident::sayHello(float delay, bool appear)
{
    if (!std::exchange(waitsForHello, false))
        return false;
    removeAllPath();
    if (appear) {
        setVisible(false);
        queue("open", delay);
    }
    queue("click", delay + kHelloBeat);
    queue("move", delay + 2 * kHelloBeat);
    updatePos(0);
    startPath();
    m_skipsNextPause = true;
    return true;
}

const std::string& Resident::getCurrentTalk() const
{
    return STR::getResidentTalk(m_residentId);
}

void Resident::showTalkbox()
{
    if (m_building || m_reward || !isOnMap() || !talkersNear(*this).empty())
        return;
    if (!m_talkbox && !(m_talkbox = ObjectTalkbox::createFromUIFile("resident_talkbox"))) {
        ScreenLog::instance()->trace("ObjectTalkbox creation failure.");
        return;
    }
    if (!m_talkbox->parent())
        parent()->addChild(m_talkbox);
    m_talkbox->setZ(kTalkboxZ - static_cast<int>(position().y));
    m_talkbox->setPosition(position() + kTalkboxOffset);
    m_talkbox->setVisible(true);
    m_talkbox->show(getCurrentTalk());
}

void Resident::talkAtTouch()
{
    for (Resident* other : talkersNear(*this)) // who is asked has the floor
        other->hideTalkbox();
    showTalkbox();
    m_talksByTouch = isTalking();
}

void Resident::hideTalkbox()
{
    m_talksByTouch = false;
    if (m_talkbox)
        m_talkbox->setVisible(false);
}

bool Resident::isTalking() const
{
    return m_talkbox && m_talkbox->isVisible();
}

// --- Marks -------------------------------------------------------------------------------------------------

Point Resident::worldPosition() const
{
    return toWorld({});
}

void Resident::showTimeBonusMark()
{
    if (!m_timeBonusMark) {
        m_timeBonusMark = ObjectBalloon::createFromUIFile<ResidentTimeBonus>("resident_time_bonus");
        if (!m_timeBonusMark) {
            ScreenLog::instance()->trace("m_timeBonusMark creation failure.");
            return;
        }
        overHead()->addChild(m_timeBonusMark);
    }
    m_timeBonusMark->setVisible(true);
}

void Resident::hideTimeBonusMark()
{
    if (m_timeBonusMark)
        m_timeBonusMark->setVisible(false);
}

void Resident::setBuildingFlip(bool flipped)
{
    if (Node* effect = childByTag(kLevelUpEffectTag))
        effect->setScale(flipped ? -1 : 1, effect->scaleY());
}
