// How a resident answers the player, and the marks that he carries.
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Buildings/WorkerBuilding.h"
#include "Farm/Stage.h"
#include "MapObjects/ObjectBalloon.h"
#include "MapObjects/ObjectTalkbox.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Residents/yard.h"

#include <cmath>

namespace {

// Taking y away puts the box with the smaller y in front: a y of 300 gives 9,999,700.
constexpr int kTalkboxZ = 10'000'000;
constexpr Point kTalkboxOffset{-82, 10};

/// The others whose talk boxes would lie under his.
std::vector<Resident*> talkersNear(const Resident& speaker)
{
    // All boxes have the same size and offset, so two overlap when their owners are less than a
    // box apart in both directions. One near in width but more than a box height away does not
    // count.
    const Size box = ObjectTalkbox::kSizeOnScreen;
    std::vector<Resident*> talkers;
    for (Resident* other : ResidentMgr::instance()->placed())
        if (const Point way = other->toWorld({}) - speaker.toWorld({});
            other != &speaker && other->isTalking() && std::abs(way.x) < box.width &&
            std::abs(way.y) < box.height)
            talkers.push_back(other);
    return talkers;
}

/// A speech would cover what he places, or the popup of what he has tapped.
bool isPlayerAtWork()
{
    Stage* stage = Stage::g_stage;
    return stage && (stage->isMapObjectEditUIVisible() || stage->getCurUI());
}

} // namespace

// --- Touches -----------------------------------------------------------------------------------------------

bool Resident::isTouchNear() const
{
    // One in a building counts as near wherever the touch falls by Dweller's own test.
    return m_building || Dweller::isTouchNear();
}

bool Resident::leaveOff()
{
    // Has to be read before hideTalkbox, which clears both. True is returned only for a talk that
    // a touch had begun, not for one he started himself.
    const bool endsTalk = m_talksByTouch && isTalking();
    hideTalkbox();
    cutTrainPlay();
    return endsTalk;
}

void Resident::openProgress()
{
    Stage::g_stage->openResidentProgressUI(this);
}

// --- Voice and talk ----------------------------------------------------------------------------------------

const std::string& Resident::getCurrentTalk() const
{
    return STR::getResidentTalk(residentId());
}

void Resident::showTalkbox()
{
    // A neighbour's speech keeps him silent too; talkAtTouch hides those first so that he gets
    // through.
    if (m_building || m_reward || !isOnMap() || !talkersNear(*this).empty())
        return;
    // Only a speech of his own accord gives way to the player's work; an answer to a touch does
    // not.
    if (!m_talksByTouch && isPlayerAtWork())
        return;
    if (!m_talkbox && !(m_talkbox = ObjectTalkbox::createFromUIFile("resident_talkbox"))) {
        ScreenLog::instance()->trace("ObjectTalkbox creation failure.");
        return;
    }
    // The box hangs beside him under the same parent, so it takes its place from his position and
    // has to be placed anew at each showing.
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
    // Set first because showTalkbox reads it, then corrected by the outcome: if he was refused, no
    // talk by touch is on record.
    m_talksByTouch = true;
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

void Resident::showTimeBonusMark()
{
    // Made at first need and then only shown and hidden. After a failure the next call tries
    // again.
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
    // A negative x scale mirrors the effect, while its height is kept. Without a running effect
    // there is nothing to turn.
    if (Node* effect = childByTag(kLevelUpEffectTag))
        effect->setScale(flipped ? -1 : 1, effect->scaleY());
}
