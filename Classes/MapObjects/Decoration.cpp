/*
 * Answers touches on ornaments with a bounce and a sound, and on signs with a bounce that is not
 * started twice at once.
 */
#include "MapObjects/Decoration.h"

#include "Farm/Stage.h"
#include "engine/Player.h"

namespace {

// Five kinds stand two rows further in front than their tiles say.
constexpr int kFirstRaisedId = 520041;
constexpr int kLastRaisedId = 520045;
// Two rows at 1000 each.
constexpr int kRaisedZ = 2000;

} // namespace

bool Decoration::pbTouchBegan(Touch* touch)
{
    // A sign that is not touchable still bounces, but returns false and so does not claim the
    // touch.
    if (isTouchable() || !isSignDecoration())
        return MapObject::pbTouchBegan(touch);
    nonoverlappedBounce();
    return false;
}

void Decoration::onTouched(Touch*)
{
    if (codeContains("map_etc"))
        return;
    if (isSignDecoration())
        return nonoverlappedBounce();
    bounce();
    playTouchSound();
}

int Decoration::calcZOrder()
{
    const bool isRaised = objectId() >= kFirstRaisedId && objectId() <= kLastRaisedId;
    return MapObject::calcZOrder() + (isRaised ? kRaisedZ : 0);
}

void Decoration::playTouchSound()
{
    playHere("object_touch.mp3", m_touchSound);
}

void Decoration::nonoverlappedBounce()
{
    // A running "click" animation means the last bounce is not over, so the stage's effect is
    // skipped too.
    if (m_player && m_player->running().find("click") != std::string::npos)
        return;
    bounce();
    if (Stage* stage = Stage::g_stage)
        stage->showSignDecoEffect();
}
