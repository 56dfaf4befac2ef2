/*
 * Shows a pointing finger and keeps its two outside links in step: the registry by key and the
 * owner that holds it. Neither link owns the finger; its parent node does, so forget() has to
 * clear both before the object is gone. It runs from retire() and again from the destructor, which
 * covers fingers that vanish along with their parent.
 */
#include "Toolkit/NodeIndicator.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/readUI.h"
#include "engine/View.h"

#include <utility>

namespace {

constexpr float kReach = 58; // of the hand as it hops
constexpr float kSide = 76;  // where the HUD has its buttons

/// Clockwise. The hand comes from above, or from below where that has no room. At the sides of the screen
/// other buttons stand above and below, and it comes from the middle.
float turnOf(const NodeIndicator& finger)
{
    const Point tip = finger.toWorld({});
    const Size screen = View::designSize();
    const bool isOnButton = dynamic_cast<const JellButton*>(finger.parent());
    // On a button near a side edge the hand lies sideways: a tip at x = 50 is below 76 and gives
    // 90, and one within 76 of the right edge gives -90.
    if (isOnButton && (tip.x < kSide || tip.x > screen.width - kSide))
        return tip.x < kSide ? 90 : -90;
    // Within 58 of the top edge the hand would leave the screen, so it is turned round.
    return tip.y > screen.height - kReach ? 180 : 0;
}

} // namespace

// --- The finger --------------------------------------------------------------------------------------------

Ref<NodeIndicator> NodeIndicator::createFromUIFile(Point position, const std::string& key)
{
    auto finger = readUI<NodeIndicator>("tutor_guide_finger");
    if (!finger)
        return nullptr;
    finger->setPosition(position);
    finger->setVisible(true);
    if (!key.empty())
        finger->registerUnder(key);
    Player::of(finger)->run("idle");
    // Repeated every frame because the finger has no parent yet at this point, and its place on
    // the screen may change later. The capture is a plain pointer, so the task does not keep its
    // own finger alive.
    finger->schedule("turn", everyFrame(),
                     [hand = finger.get()](float) { hand->setRotation(turnOf(*hand)); });
    return finger;
}

std::map<std::string, NodeIndicator*>& NodeIndicator::getIndicatorMap()
{
    static auto* fingers = new std::map<std::string, NodeIndicator*>; // outlives the last finger
    return *fingers;
}

void NodeIndicator::registerUnder(const std::string& key)
{
    // The old finger goes first, so that its own cleanup is finished before the new entry is
    // written.
    hideWithGlobalKey(key);
    m_key = key;
    getIndicatorMap()[key] = this;
}

bool NodeIndicator::findGlobalKey(const std::string& key)
{
    return getIndicatorMap().contains(key);
}

bool NodeIndicator::hideWithGlobalKey(const std::string& key)
{
    const auto found = getIndicatorMap().find(key);
    if (found == getIndicatorMap().end())
        return false;
    NodeIndicator* finger = found->second;
    // A button takes its finger away itself; any other finger is retired directly.
    if (auto* button = dynamic_cast<JellButton*>(finger->parent()))
        button->destroyIndicator();
    else
        finger->retire();
    return true;
}

void NodeIndicator::retire()
{
    // Leaving the parent may drop the last reference, and forget() still needs the object.
    const Ref<NodeIndicator> held = this;
    removeFromParent();
    forget();
}

void NodeIndicator::forget()
{
    // A successor may have taken the place already, under the key as with the owner.
    const auto found = getIndicatorMap().find(m_key);
    if (found != getIndicatorMap().end() && found->second == this)
        getIndicatorMap().erase(found);
    // The owner is cleared before it is told, so the second run from the destructor does not tell
    // it again.
    IndicatorOwner* owner = std::exchange(m_owner, nullptr);
    if (owner && owner->m_indicator == this)
        owner->indicatorDestroyed();
}

NodeIndicator::~NodeIndicator()
{
    forget();
}

// --- Owners ------------------------------------------------------------------------------------------------

IndicatorOwner::~IndicatorOwner()
{
    // When the owner dies first, the finger must not call back into it later.
    if (m_indicator)
        m_indicator->setOwner(nullptr);
}

std::string IndicatorOwner::getIndicatorKey() const
{
    return m_indicator ? m_indicator->key() : std::string();
}

void IndicatorOwner::holdIndicator(NodeIndicator* finger)
{
    // Links both sides. A finger held before still names this owner, but forget() notices that it
    // is no longer the one held.
    m_indicator = finger;
    if (finger)
        finger->setOwner(this);
}

void IndicatorNode::indicate(bool show, Point position, const std::string& key)
{
    if (!show) {
        if (m_indicator)
            m_indicator->retire();
        return;
    }
    // A finger already shown stays as it is; the new position and key are ignored.
    if (m_indicator)
        return;
    if (const Ref<NodeIndicator> finger = NodeIndicator::createFromUIFile(position, key)) {
        // The owner is linked before the finger is attached. The local reference keeps the finger
        // alive until the parent holds it.
        holdIndicator(finger);
        addChild(finger);
    }
}

void ProgressIndicator::setProgress(int step)
{
    if (Player* player = Player::of(this))
        player->run(make_string::formatNumber(step));
}
