// Fingers and keys, and the order in which they are offered to the layers of the scene.
#pragma once

#include "engine/Geometry.h"
#include "engine/Ref.h"

#include <vector>

namespace engine {

class Layer;
class Node;

/// One finger from its first contact to its last.
class Touch : public RefCounted
{
public:
    Touch(int finger, Point start) : m_finger(finger), m_start(start), m_previous(start), m_location(start) {}

    int finger() const { return m_finger; }
    Point location() const { return m_location; }
    Point previousLocation() const { return m_previous; }
    Point startLocation() const { return m_start; }
    Point delta() const { return m_location - m_previous; }

    void moveTo(Point location)
    {
        m_previous = m_location;
        m_location = location;
    }

private:
    int m_finger;
    Point m_start;
    Point m_previous;
    Point m_location;
};

enum class TouchPhase
{
    Began,
    Moved,
    Ended,
    Cancelled
};

/// May be copied, given another phase and dispatched again, also from inside a touch callback.
struct TouchEvent
{
    TouchPhase phase = TouchPhase::Began;
    Ref<Touch> touch;
};

enum class Key
{
    Back = 8
};

/// Takes what the window reports, and hands it out in the next frame.
class Input
{
public:
    static void fingerDown(int finger, Point at);
    static void fingerMove(int finger, Point to);
    static void fingerUp(int finger, Point at);
    static void cancelFingers();
    static void keyReleased(Key key);

    /// Down and up again at once.
    static void tap(Point at);
    /// The frame loop does this.
    static void deliver();
    static void clear();
};

/// Decides who is asked. Before the scene: listeners with negative priority, ascending. Then the layers of
/// the scene, topmost first. Last, listeners with positive priority. A claimed touch is swallowed unless its
/// layer says otherwise, and the claimer gets the rest of it, with exactly one end.
class TouchDispatcher
{
public:
    static void dispatch(const TouchEvent& event);
    /// To every layer that wants keys, topmost first.
    static void dispatchKey(Key key);

    /// Layer calls these.
    static void addInSceneOrder(Layer* layer);
    static void addWithPriority(Layer* layer, int priority);
    static void remove(Layer* layer);
    /// The layer left the scene or gave up: it gets no more of its touches.
    static void forget(Layer* layer);
    static void clear();

private:
    static void began(TouchEvent& event);
    static void goesOn(TouchEvent& event);
    static bool claims(Layer* layer, TouchEvent& event);
    static bool swallows(Layer* layer, TouchEvent& event);
    static void collect(Node* node, Point at, std::vector<Ref<Layer>>& order);
};

} // namespace engine
