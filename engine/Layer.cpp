/*
 * Ties a node of the scene to the TouchDispatcher: a flag in the layer goes with its registration
 * there, and the callbacks here claim nothing until a subclass overrides them. Drawing passes
 * through visit(), which can clip the children. The names of the shown screens lie in one list for
 * the whole process.
 */
#include "engine/Layer.h"

#include "engine/Renderer.h"

#include <algorithm>

namespace engine {
namespace {

std::vector<std::string>& aliveNames()
{
    static auto* names = new std::vector<std::string>;
    return *names;
}

} // namespace

void TouchList::remove(const Touch* touch)
{
    const auto found = std::find(m_touches.begin(), m_touches.end(), touch);
    if (found != m_touches.end())
        m_touches.erase(found);
}

void AliveScreens::add(const std::string& name)
{
    aliveNames().push_back(name);
}

// Names may stand in the list twice: from a, b, a this leaves b, a, and contains("a") stays true.
void AliveScreens::remove(const std::string& name)
{
    auto& names = aliveNames();
    const auto found = std::find(names.begin(), names.end(), name);
    if (found != names.end())
        names.erase(found);
}

bool AliveScreens::contains(const std::string& name)
{
    return std::find(aliveNames().begin(), aliveNames().end(), name) != aliveNames().end();
}

const std::vector<std::string>& AliveScreens::names()
{
    return aliveNames();
}

void AliveScreens::clear()
{
    aliveNames().clear();
}

Layer::Layer() = default;

Layer::~Layer()
{
    // Taking the layer out is not enough, as a claimed touch would still run to its end and reach
    // a destroyed layer; forget() ends that too.
    TouchDispatcher::remove(this);
    TouchDispatcher::forget(this);
}

void Layer::enableTouch()
{
    if (m_touchEnabled)
        return;
    m_touchEnabled = true;
    TouchDispatcher::addInSceneOrder(this);
}

void Layer::enableTouchWithPriority(int priority)
{
    // Leaves the earlier place first, so a new priority replaces the old one.
    disableTouch();
    m_touchEnabled = true;
    TouchDispatcher::addWithPriority(this, priority);
}

void Layer::disableTouch()
{
    m_touchEnabled = false;
    TouchDispatcher::remove(this);
}

bool Layer::onTouchBegan(Touch*, TouchEvent*)
{
    return false;
}

void Layer::onTouchMoved(Touch*, TouchEvent*) {}

void Layer::onTouchEnded(Touch*, TouchEvent*) {}

void Layer::onTouchCancelled(Touch* touch, TouchEvent*)
{
    m_touches.remove(touch);
}

void Layer::onKeyReleased(Key) {}

void Layer::onExit()
{
    Node::onExit();
    TouchDispatcher::forget(this);
    m_touches.clear();
}

void Layer::visit(Renderer& renderer, const DrawState& parent)
{
    if (!m_clips || !isVisible())
        return Node::visit(renderer, parent);
    // The parent's state lacks this layer's own transform, so that is put in before the area goes
    // to world space.
    renderer.pushClip(toParent().within(parent.toWorld).apply(Rect{{}, size()}));
    Node::visit(renderer, parent);
    renderer.popClip();
}

} // namespace engine
