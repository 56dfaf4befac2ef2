// A node that takes touches and keys.
#pragma once

#include "engine/Node.h"
#include "engine/Touch.h"

#include <string>
#include <vector>

namespace engine {

/// The touches that are down on a layer, in the order of their arrival. The callbacks of the layer fill it.
class TouchList
{
public:
    void add(Touch* touch) { m_touches.emplace_back(touch); }
    /// Harmless for a touch that is not in the list.
    void remove(const Touch* touch);
    void clear() { m_touches.clear(); }
    int count() const { return static_cast<int>(m_touches.size()); }
    Touch* first() const { return m_touches.empty() ? nullptr : m_touches[0].get(); }
    Touch* second() const { return m_touches.size() < 2 ? nullptr : m_touches[1].get(); }

private:
    std::vector<Ref<Touch>> m_touches;
};

/// The names of the screens that are shown now. Screens enter and take out themselves.
class AliveScreens
{
public:
    static void add(const std::string& name);
    /// The first equal one.
    static void remove(const std::string& name);
    static bool contains(const std::string& name);
    static const std::vector<std::string>& names();
    static void clear();
};

class Layer : public Node
{
public:
    Layer();
    ~Layer() override;

    /// Listens at its place in the scene. May be called early and twice.
    void enableTouch();
    /// Listens before (below 0) or after (above 0) the layers of the scene, wherever it stands.
    void enableTouchWithPriority(int priority);
    /// Takes no new touches. One that it has claimed still runs to its end.
    void disableTouch();
    bool isTouchEnabled() const { return m_touchEnabled; }
    /// Whether a touch that this layer claims is hidden from everybody behind it. On by default.
    void setSwallowsTouches(bool swallows) { m_swallowsTouches = swallows; }
    bool swallowsTouches() const { return m_swallowsTouches; }

    /// True claims the touch: the layer then gets the rest of it.
    virtual bool onTouchBegan(Touch* touch, TouchEvent* event);
    virtual void onTouchMoved(Touch* touch, TouchEvent* event);
    virtual void onTouchEnded(Touch* touch, TouchEvent* event);
    /// Removes the touch from the list; overriders may call it.
    virtual void onTouchCancelled(Touch* touch, TouchEvent* event);

    TouchList& touches() { return m_touches; }
    const TouchList& touches() const { return m_touches; }

    void setKeysEnabled(bool enabled) { m_keysEnabled = enabled; }
    bool areKeysEnabled() const { return m_keysEnabled; }
    virtual void onKeyReleased(Key key);

    /// Lists share a touch that they follow: the layers around them are asked as well, nearest first, until
    /// one claims it too.
    virtual bool sharesTouches() const { return false; }

    void onExit() override;
    void visit(Renderer& renderer, const DrawState& parent) override;
    bool showsChildrenAt(Point world) const override { return !m_clips || hit(world); }

protected:
    /// Whether its children are drawn and touched only within its area.
    bool m_clips = false;

private:
    bool m_touchEnabled = false;
    bool m_swallowsTouches = true;
    bool m_keysEnabled = false;
    TouchList m_touches;
};

} // namespace engine
