/*
 * Adds to a strolling guest a talk box with a text and a countdown, and an answer to taps. A
 * one-second ticker renews the countdown, while walk() shows the box and bye() hides it. Both the
 * ticker and showTalkBox() rely on timeLeft(), where an empty string means that the offer is over.
 */
#include "MapObjects/TalkingGuest.h"

#include "Base/STR.h"
#include "MapObjects/ObjectTalkbox.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Clock.h"

#include <algorithm>
#include <climits>

namespace {

constexpr Point kTalkBoxPlace{-80, 20};
constexpr float kSpeed = 30;
constexpr int kDecisiveHit = 3;
constexpr const char* kTicker = "remainTime";

} // namespace

TalkingGuest::TalkingGuest(const char* words) : StrollingGuest(kSpeed), m_words(words) {}
TalkingGuest::~TalkingGuest() = default;

bool TalkingGuest::initWithTopNode(Node* topNode)
{
    // Made before the base class sets up, so that a layout that fails to load ends the init at
    // once.
    m_talkBox = ObjectTalkboxDualLabel::createFromUIFile("resident_talkbox2");
    if (!m_talkBox || !StrollingGuest::initWithTopNode(topNode))
        return false;
    insertAnimation("animateTooltip", "tooltip");
    insertAction("tooltip", call([this] { tooltip(); }));

    m_talkBox->hideOnTouch = false;
    m_talkBox->setPosition(kTalkBoxPlace);
    m_talkBox->setVisible(false);
    m_talkBox->setComment(STR::get(m_words));
    addChild(m_talkBox);

    schedule(kTicker, every(1), [this](float) {
        if (const std::string left = timeLeft(); !left.empty())
            m_talkBox->setComment2(left);
    });
    return true;
}

/// Empty when nothing is on offer.
std::string TalkingGuest::timeLeft() const
{
    const std::int64_t left = secondsLeft();
    // Capped while still 64 bits wide, since the cast to int could turn a huge count negative.
    return left > 0 ? TimeUtil::toString(static_cast<int>(std::min<std::int64_t>(left, INT_MAX))) : "";
}

void TalkingGuest::showTalkBox(bool show)
{
    const std::string left = timeLeft();
    // The box should be open when it is wanted and time is left, so showTalkBox(true) after the
    // end closes it. Equal states return here, which is why the toggle below hits the right one.
    if (m_talkBox->isVisible() == (show && !left.empty()))
        return;
    m_talkBox->setVisible(!m_talkBox->isVisible());
    if (m_talkBox->isVisible())
        m_talkBox->show2(STR::get(m_words), left);
}

void TalkingGuest::walk()
{
    showTalkBox(true);
    StrollingGuest::walk();
}

const char* TalkingGuest::restingAction() const
{
    return Random::below(2) == 0 ? "tooltip" : "idle";
}

void TalkingGuest::bye()
{
    m_talkBox->setVisible(false);
    StrollingGuest::bye();
}

// --- Touches -----------------------------------------------------------------------------------------------

bool TalkingGuest::isSelected(Point world)
{
    const bool isHit = !isLeaving() && (m_talkBox->isSelected(world) || (m_bound && m_bound->hit(world)));
    m_selectionPriority = isHit ? kDecisiveHit : 0;
    return isHit;
}

bool TalkingGuest::pbTouchEnded(Touch* touch)
{
    // A tap on the box itself is no tap on the guest: he neither waves nor calls onTapped().
    if (!isSelected(touch->location()) || m_talkBox->isSelected(touch->location()))
        return false;
    tooltip();
    onTapped();
    return false;
}
