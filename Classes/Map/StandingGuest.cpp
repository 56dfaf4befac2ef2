/*
 * Runs a guest who stays at one place: his chain of idles, his balloons, his talk box and his
 * taps. initWithTopNode() registers the actions and finds the place, so it has to succeed before
 * idle() is called. From then on each sequence that ends draws the next one. Thoughts go round on
 * a timer of their own, between showItemBox() and hideItemBox(), while the talk box hangs on his
 * parent and is hidden or removed separately.
 */
#include "Map/StandingGuest.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Farm/farmMap.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "MapObjects/ObjectTalkbox.h"
#include "Orders/OrderAsk.h"
#include "engine/Clock.h"
#include "engine/Player.h"

#include <iterator>

namespace {

constexpr Size kSize{100, 70};
constexpr Point kThoughtPlace{0, 80};
constexpr Point kTalkBoxOffset{-82, 10};
constexpr int kNoticeTag = 0;
constexpr int kTalkBoxZ = 10'000'000;
constexpr int kOrdersPerRow = 1000;

constexpr const char* kIdles[] = {"idle", "idle2", "idle3"};
constexpr const char* kThinking = "think";
constexpr float kThoughtSeconds = 4;
constexpr float kBetweenThoughts = 2;

constexpr float kZoomOnHim = 0.4f;

} // namespace

StandingGuest::StandingGuest(const char* name) : m_name(name) {}

StandingGuest::~StandingGuest()
{
    // The box is a child of the map, not of him, so it would outlive him there.
    if (m_talkBox)
        m_talkBox->removeFromParent();
}

bool StandingGuest::initWithTopNode(Node* topNode)
{
    const MapLayer* map = farmMap();
    if (!map) {
        logAssert(std::string(m_name) + " init error.");
        return false;
    }
    if (!Actor::initWithTopNode(topNode))
        return false;
    // stand() starts these by name through a path, and the calls reach the virtual animateIdle()
    // of the subclass.
    insertAction("idle", call([this] { animateIdle(); }));
    insertAction("click", call([this] { animateClick(); }));
    setSize(kSize);
    m_place = findPlace(*map);
    setPosition(m_place);
    return true;
}

void StandingGuest::onExit()
{
    Actor::onExit();
    hideTalkBox();
    // The callback set in animate() holds this, and must not start another idle once he is off the
    // stage.
    if (m_player)
        m_player->onEnd({});
}

// --- Standing about ----------------------------------------------------------------------------------------

void StandingGuest::idle()
{
    stand("idle");
}

void StandingGuest::stand(const char* action)
{
    removeAllPath();
    setPosition(m_place);
    // A path of one step that leads to where he already is, there only to run the action.
    insertPath({.m_actionName = action, .m_targetPos = m_place});
    startPath();
}

void StandingGuest::animate(const char* sequence)
{
    m_player->run(sequence);
    m_player->onEnd([this] { randomIdle(); });
}

void StandingGuest::randomIdle()
{
    const char* drawn = kIdles[Random::below(std::size(kIdles))];
    // A file with only "idle" and "idle2" plays "idle" for two of the three draws.
    animate(m_player->has(drawn) ? drawn : "idle");
}

// --- Balloons ----------------------------------------------------------------------------------------------

void StandingGuest::showNotice(const std::string& picture)
{
    if (m_notice || !EnvMgr::instance()->isOwnHome())
        return;
    m_notice = ResidentReward::over(this, m_noticePlace, "m_notice is nullptr.");
    if (!m_notice)
        return;
    m_notice->setTag(kNoticeTag);
    if (picture.empty())
        m_notice->open();
    else
        m_notice->playByImageName(picture);
}

void StandingGuest::hideNotice()
{
    if (m_notice)
        m_notice->removeFromParent();
    // A notice that is still set makes showNotice() return at once, so this lets the next one be
    // made.
    m_notice = nullptr;
}

ObjectBalloon* StandingGuest::think()
{
    // Made once, then only hidden and shown again. The caller sets the picture each time, on the
    // balloon returned.
    if (!m_thought) {
        const auto balloon = ObjectBalloon::createFromUIFile<OrderAsk>("npc_talk_think_item");
        if (!balloon) {
            logAssert("Error");
            return nullptr;
        }
        balloon->setPosition(kThoughtPlace);
        addChild(balloon);
        m_thought = balloon.get();
    }
    m_thought->setVisible(true);
    unschedule(kThinking); // or the new wait would go on from the old one
    // With a showItemBox() that calls think(), a thought shows for 4 seconds, hideItemBox() starts
    // the pause of 2, and the next comes 6 seconds after the last.
    schedule(kThinking, after(kThoughtSeconds), [this](float) { hideItemBox(); });
    return m_thought;
}

void StandingGuest::thinkSoon()
{
    unschedule(kThinking);
    schedule(kThinking, after(kBetweenThoughts), [this](float) { showItemBox(); });
}

void StandingGuest::hideItemBox()
{
    stopThinking();
    thinkSoon();
}

void StandingGuest::stopThinking()
{
    // Both waits, the one to hide and the one to show, go by this name, so whichever is pending
    // ends here and the round stops.
    unschedule(kThinking);
    if (m_thought)
        m_thought->setVisible(false);
}

// --- Words -------------------------------------------------------------------------------------------------

void StandingGuest::say(const std::string& text, const char* talkBoxFile)
{
    if (!parent())
        return;
    // The box is kept for later words, so talkBoxFile matters only until one has been made.
    if (!m_talkBox) {
        const auto box = ObjectTalkbox::createFromUIFile(talkBoxFile);
        if (!box) {
            ScreenLog::instance()->trace("ObjectTalkbox creation failure.");
            return;
        }
        box->hideOnTouch = false;
        // On row 12 this is 10,000,000 + 12 * 1000 = 10,012,000: boxes of lower rows lie over
        // those of higher ones.
        parent()->addChild(box, kTalkBoxZ + static_cast<int>(getTilePosition().y) * kOrdersPerRow);
        m_talkBox = box;
    }
    // He and the box share a parent, so his position can be used as it is. It is set anew for each
    // text.
    m_talkBox->setPosition(position() + kTalkBoxOffset);
    m_talkBox->setVisible(true);
    m_talkBox->show(text);
}

bool StandingGuest::isTalking() const
{
    return m_talkBox && m_talkBox->isVisible();
}

void StandingGuest::hideTalkBox()
{
    if (m_talkBox)
        m_talkBox->setVisible(false);
}

void StandingGuest::showJustFinishBox()
{
    if (EnvMgr::instance()->isOwnHome() && !isTalking())
        say(STR::get("EVENT_BOARD_ENDED"));
}

// --- Touches -----------------------------------------------------------------------------------------------

bool StandingGuest::pbTouchBegan(Touch* touch)
{
    return isSelected(touch->location());
}

bool StandingGuest::pbTouchMoved(Touch* touch)
{
    return isSelected(touch->location());
}

bool StandingGuest::pbTouchEnded(Touch* touch)
{
    // The finger must still be on him when it lifts; sliding off calls the tap off.
    if (isSelected(touch->location()))
        handleTouch();
    return false;
}

// --- Place -------------------------------------------------------------------------------------------------

MapView* StandingGuest::mapView() const
{
    return farmMap();
}

void StandingGuest::bringIntoView(float seconds) const
{
    MapLayer* map = farmMap();
    if (!map || !parent())
        return;
    map->setZoom(kZoomOnHim);
    // The place is in his parent's space, while the camera is given a world point.
    map->centerToNode(parent()->toWorld(m_place), {}, 0, seconds);
}
