/*
 * Queues what the window reports and, when deliver() runs, turns it into touch and key events for
 * layers. A finger that is down has one Touch in State::fingers. Its Began is offered along an
 * order settled beforehand, and whoever takes it is kept as a Claim, through which later phases
 * find their layers. Callbacks may add, remove or forget layers, so the code works on copies and
 * looks again before it calls. TapSeries judges a claim when it is made, and the end of the touch
 * acts on that verdict.
 */
#include "engine/Touch.h"

#include "engine/Clock.h"
#include "engine/Layer.h"
#include "engine/Scene.h"

#include <algorithm>
#include <functional>
#include <map>
#include <utility>

namespace engine {
namespace {

constexpr std::int64_t kQuickNanoseconds = 450'000'000;
// Counted from the first touch at which a newcomer was refused. With taps every 300 ms and the
// first refusal at 300, those at 600, 900 and 1200 still continue the series; the one at 1500 is
// 1200 ms later and starts a new one.
constexpr std::int64_t kPatienceNanoseconds = 1'000'000'000;
constexpr float kOnePlace = 40; // points

struct FixedListener
{
    Layer* layer;
    int priority;
};

/// A layer that took a touch and gets the rest of it.
struct Claim
{
    std::uint64_t id;
    Ref<Touch> touch;
    Layer* layer;
    // False for a scene layer that was not there when the tap series began; a tap on it then ends
    // as cancelled.
    bool isMeant;
};

/// Quick taps in one place belong to what was there when the first of them came: nobody has seen yet what
/// came up under his finger since. But it must not seem dead to somebody who taps on.
class TapSeries
{
public:
    /// Harmless for a touch that is offered anew.
    void add(Touch* touch, const std::vector<Ref<Layer>>& asked)
    {
        if (touch == m_last)
            return;
        const std::int64_t now = Clock::monotonicNanoseconds();
        const bool goesOn = m_last && now - m_lastBegan < kQuickNanoseconds &&
                            isOnePlace(m_last->location(), touch) &&
                            (m_refusedFrom == 0 || now - m_refusedFrom < kPatienceNanoseconds);
        if (!goesOn) {
            m_present.assign(asked.begin(), asked.end());
            m_refusedFrom = 0;
        }
        m_last = touch;
        m_lastBegan = now;
    }
    bool isFor(Layer* layer)
    {
        if (std::find(m_present.begin(), m_present.end(), layer) != m_present.end())
            return true;
        if (m_refusedFrom == 0)
            m_refusedFrom = m_lastBegan;
        return false;
    }
    static bool isOnePlace(Point from, const Touch* touch)
    {
        return from.distanceTo(touch->location()) < kOnePlace;
    }

private:
    Ref<Touch> m_last;
    std::int64_t m_lastBegan = 0;
    std::int64_t m_refusedFrom = 0;
    std::vector<Weak<Layer>> m_present;
};

/// What the window said.
struct Report
{
    enum Kind
    {
        FingerDown,
        FingerMove,
        FingerUp,
        CancelFingers,
        KeyUp
    };
    Kind kind;
    int code = 0; ///< the finger or the key
    Point at = {};
};

struct State
{
    std::vector<FixedListener> fixed; // by priority, then registration
    std::vector<Claim> claims;
    std::uint64_t lastClaim = 0;
    TapSeries taps;

    std::vector<Report> reported; // since the last frame
    std::map<int, Ref<Touch>> fingers;
};

State& state()
{
    static auto* state = new State; // layers in statics unregister at exit
    return *state;
}

void fingerDown(int finger, Point at)
{
    auto& fingers = state().fingers;
    if (fingers.contains(finger))
        return;
    const Ref<Touch> touch = fingers[finger] = make<Touch>(finger, at);
    TouchDispatcher::dispatch({TouchPhase::Began, touch});
}

void fingerMove(int finger, Point to)
{
    const auto found = state().fingers.find(finger);
    if (found == state().fingers.end() || found->second->location() == to)
        return;
    const Ref<Touch> touch = found->second;
    touch->moveTo(to);
    TouchDispatcher::dispatch({TouchPhase::Moved, touch});
}

void fingerLost(int finger, TouchPhase phase)
{
    // The finger leaves the map before anybody is called, so a second loss of it finds nothing and
    // sends no second end.
    if (const auto found = state().fingers.extract(finger))
        TouchDispatcher::dispatch({phase, found.mapped()});
}

void deliverReport(const Report& report)
{
    switch (report.kind) {
    case Report::FingerDown:
        return fingerDown(report.code, report.at);
    case Report::FingerMove:
        return fingerMove(report.code, report.at);
    case Report::FingerUp:
        // The finger may be lifted elsewhere than last reported: after (10, 10), an up at (12, 10)
        // first gives a Moved by 2, then the Ended.
        fingerMove(report.code, report.at);
        return fingerLost(report.code, TouchPhase::Ended);
    case Report::CancelFingers:
        while (!state().fingers.empty())
            fingerLost(state().fingers.begin()->first, TouchPhase::Cancelled);
        return;
    case Report::KeyUp:
        return TouchDispatcher::dispatchKey(static_cast<Key>(report.code));
    }
}

} // namespace

// --- What the window reports -------------------------------------------------------------------------------

void Input::fingerDown(int finger, Point at)
{
    state().reported.push_back({Report::FingerDown, finger, at});
}

void Input::fingerMove(int finger, Point to)
{
    // The moves of one frame become one: then a fling knows how far the finger goes in a frame.
    auto& reported = state().reported;
    // Only the run of moves at the end of the queue is searched: merging past a down or an up
    // would bring the move before it. Move 1, move 2, move 1 becomes two reports; move 1, up 2,
    // move 1 stays three.
    for (auto last = reported.rbegin(); last != reported.rend() && last->kind == Report::FingerMove; ++last)
        if (last->code == finger) {
            last->at = to;
            return;
        }
    reported.push_back({Report::FingerMove, finger, to});
}

void Input::fingerUp(int finger, Point at)
{
    state().reported.push_back({Report::FingerUp, finger, at});
}

void Input::cancelFingers()
{
    state().reported.push_back({Report::CancelFingers});
}

void Input::keyReleased(Key key)
{
    state().reported.push_back({Report::KeyUp, static_cast<int>(key)});
}

void Input::tap(Point at)
{
    constexpr int kTapFinger = -1;
    fingerDown(kTapFinger, at);
    fingerUp(kTapFinger, at);
}

void Input::deliver()
{
    // The queue is emptied before the first callback: what callbacks report waits for the next
    // call, and cannot upset this loop.
    for (const Report& report : std::exchange(state().reported, {}))
        deliverReport(report);
}

void Input::clear()
{
    state().reported.clear();
    state().fingers.clear();
}

// --- Who is asked ------------------------------------------------------------------------------------------

void TouchDispatcher::addInSceneOrder(Layer* layer)
{
    layer->m_listensInSceneOrder = true;
}

void TouchDispatcher::addWithPriority(Layer* layer, int priority)
{
    auto& fixed = state().fixed;
    // The first place behind all of equal or lower priority: a 0 added to -1, 0, 5 goes just
    // before the 5.
    const auto place =
        std::upper_bound(fixed.begin(), fixed.end(), priority,
                         [](int value, const FixedListener& other) { return value < other.priority; });
    fixed.insert(place, {layer, priority});
}

void TouchDispatcher::remove(Layer* layer)
{
    layer->m_listensInSceneOrder = false;
    std::erase_if(state().fixed, [=](const FixedListener& listener) { return listener.layer == layer; });
}

void TouchDispatcher::forget(Layer* layer)
{
    std::erase_if(state().claims, [=](const Claim& claim) { return claim.layer == layer; });
}

void TouchDispatcher::clear()
{
    state().claims.clear();
    state().taps = {};
}

void TouchDispatcher::dispatch(const TouchEvent& event)
{
    TouchEvent copy = event;
    if (event.phase == TouchPhase::Began)
        began(copy);
    else
        goesOn(copy);
}

void TouchDispatcher::began(TouchEvent& event)
{
    // The order is settled first: listeners come and go while they are asked.
    std::vector<Ref<Layer>> before, inScene, after;
    // Priority 0 counts as after the scene: -5 and -1 come before it, 0 and 3 behind. The
    // references keep the layers alive while others are asked.
    for (const FixedListener& listener : state().fixed)
        (listener.priority < 0 ? before : after).emplace_back(listener.layer);
    if (Scene* scene = Scene::running())
        collect(scene, event.touch->location(), inScene);
    state().taps.add(event.touch, inScene);

    const auto isFixed = [](Layer* layer) {
        return std::any_of(state().fixed.begin(), state().fixed.end(),
                           [=](const FixedListener& listener) { return listener.layer == layer; });
    };
    for (const auto& layer : before)
        if (isFixed(layer) && swallows(layer, event))
            return;
    for (const auto& layer : inScene)
        if (layer->m_listensInSceneOrder && layer->isShown() && swallows(layer, event))
            return;
    for (const auto& layer : after)
        if (isFixed(layer) && swallows(layer, event))
            return;
}

void TouchDispatcher::collect(Node* node, Point at, std::vector<Ref<Layer>>& order)
{
    if (!node->isVisible())
        return;
    const auto& children = node->children();
    // A node can hide its children at this point and still be asked itself.
    const bool showsChildren = !children.empty() && node->showsChildrenAt(at);
    // From the top down, which relies on children() being sorted by rising z. Children with z -1,
    // 0 and 2 give 2, 0, the node, then -1; the second loop goes on where the first stopped.
    auto next = children.rbegin();
    if (showsChildren)
        for (; next != children.rend() && (*next)->z() >= 0; ++next)
            collect(*next, at, order);
    // The cast holds because the mark is set in addInSceneOrder(), which takes a Layer.
    if (node->m_listensInSceneOrder)
        order.emplace_back(static_cast<Layer*>(node));
    if (showsChildren)
        for (; next != children.rend(); ++next)
            collect(*next, at, order);
}

bool TouchDispatcher::claims(Layer* layer, TouchEvent& event)
{
    if (!layer->isRunning() || !layer->onTouchBegan(event.touch, &event))
        return false;
    // The series is asked only once the layer has accepted, so a layer that turns the touch down
    // does not start the time of patience.
    const bool isMeant = !layer->m_listensInSceneOrder || state().taps.isFor(layer);
    // It may have left the scene in its own callback; then it gets no more.
    if (layer->isRunning())
        state().claims.push_back({++state().lastClaim, event.touch, layer, isMeant});
    return true;
}

// Tells whether the asking ends here. A layer that shares its touches passes them on to the
// listening layers around it, from the inside out, until one claims without sharing; layers beyond
// that one, and the rest of the order, are not asked.
bool TouchDispatcher::swallows(Layer* layer, TouchEvent& event)
{
    if (!claims(layer, event))
        return false;
    if (!layer->sharesTouches())
        return layer->swallowsTouches();

    std::vector<Ref<Node>> around;
    for (Node* node = layer->parent(); node; node = node->parent())
        around.emplace_back(node);
    for (const auto& node : around) {
        if (!node->m_listensInSceneOrder)
            continue;
        auto* outer = static_cast<Layer*>(node.get());
        if (claims(outer, event) && !outer->sharesTouches())
            break;
    }
    return true;
}

void TouchDispatcher::goesOn(TouchEvent& event)
{
    auto& claims = state().claims;
    std::vector<Claim> mine;
    std::copy_if(claims.begin(), claims.end(), std::back_inserter(mine),
                 [&](const Claim& claim) { return claim.touch == event.touch; });
    for (const Claim& claim : mine) {
        // A callback before may have given the touch up for everyone.
        const auto found = std::find_if(claims.begin(), claims.end(),
                                        [&](const Claim& other) { return other.id == claim.id; });
        if (found == claims.end())
            continue;
        // The claim holds a plain pointer; this keeps the layer alive through its own callback.
        const Ref<Layer> layer = claim.layer;
        if (event.phase == TouchPhase::Moved) {
            layer->onTouchMoved(event.touch, &event);
            continue;
        }
        // Removed before the call, so that a callback which ends the same touch again does not
        // reach this layer twice.
        claims.erase(found);
        // Judged by start and end alone. From (100, 100) to (110, 100) is a tap, and a claim that
        // is not meant gets cancelled; (150, 100) is 50 points away, so that is no tap and ends
        // normally.
        const bool isTap = TapSeries::isOnePlace(event.touch->startLocation(), event.touch);
        if (event.phase == TouchPhase::Ended && (claim.isMeant || !isTap))
            layer->onTouchEnded(event.touch, &event);
        else
            layer->onTouchCancelled(event.touch, &event);
    }
}

// Nobody swallows a key. Unlike collect(), this does not look at visibility, and children come
// before their parent whatever their z.
void TouchDispatcher::dispatchKey(Key key)
{
    std::vector<Ref<Layer>> wanting;
    const std::function<void(Node*)> collectWanting = [&](Node* node) {
        const auto& children = node->children();
        for (auto child = children.rbegin(); child != children.rend(); ++child)
            collectWanting(*child);
        if (auto* layer = dynamic_cast<Layer*>(node); layer && layer->areKeysEnabled())
            wanting.emplace_back(layer);
    };
    if (Scene* scene = Scene::running())
        collectWanting(scene);
    for (const auto& layer : wanting)
        if (layer->isRunning() && layer->areKeysEnabled())
            layer->onKeyReleased(key);
}

} // namespace engine
