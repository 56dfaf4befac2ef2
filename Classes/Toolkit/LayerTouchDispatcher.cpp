/*
 * Keeps one target layer across the phases of a touch. A first finger is tried on a moving object,
 * then on the screens, then on the objects of the map, whose hits are collected by priority before
 * one is chosen; the later phases go to that target, or search the tree again when there is none.
 * The set of touches and the zoom flag decide whether a finger reaches a layer at all. Both the
 * end and the cancelling of a touch must pass through zoomEndedBy(), which keeps that set correct.
 */
#include "Toolkit/LayerTouchDispatcher.h"

#include "Toolkit/UILayer.h"
#include "engine/Menu.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kAfterTheScene = 1;
constexpr int kHighestPriority = 3;

/// While the buttons at the edge rest, they let touches through, but nobody means what lies behind them. The
/// icon of a gauge that comes by itself is a button, too, but has no handler.
bool isOnButton(const Node& node, const Node& map, Point world)
{
    // Hidden nodes are left out with all that is below them. The map is left out too, so that only
    // buttons outside it count.
    if (!node.isVisible() || &node == &map)
        return false;
    const auto* button = dynamic_cast<const ImageButton*>(&node);
    return (button && button->hasHandler() && button->hit(world)) ||
           std::ranges::any_of(node.children(),
                               [&](const Node* child) { return isOnButton(*child, map, world); });
}

} // namespace

bool LayerTouchDispatcher::init()
{
    if (!Layer::init())
        return false;
    enableTouchWithPriority(kAfterTheScene);
    return true;
}

// --- The target --------------------------------------------------------------------------------------------

void LayerTouchDispatcher::capture(LayerTouch* layer)
{
    if (layer == m_target)
        return;
    // The new target is in place before the old one is told, so onTouchLost() already sees the new
    // state. The reference keeps the old layer alive during that call.
    const Ref<LayerTouch> previous = std::exchange(m_target, layer);
    if (previous)
        previous->onTouchLost();
}

void LayerTouchDispatcher::dropTarget()
{
    capture(nullptr);
}

LayerTouch* LayerTouchDispatcher::movingTarget()
{
    // A result other than null also promises a map, so callers use routedMap() without a check. An
    // object that has been taken out of the scene no longer counts.
    return m_target && m_target->inMovable() && m_target->parent() && routedMap() ? m_target.get() : nullptr;
}

// --- Began -------------------------------------------------------------------------------------------------

bool LayerTouchDispatcher::onTouchBegan(Touch* touch, TouchEvent*)
{
    if (!routesTouches())
        return false;
    touches().add(touch);
    checkTouchBegan(touch);
    return true;
}

void LayerTouchDispatcher::checkTouchBegan(Touch* touch)
{
    // The second finger reaches no layer. An ordinary target is released, but an object being
    // moved remains the target throughout the zoom.
    if (touches().count() > 1) {
        m_zooming = true;
        if (m_target && !m_target->inMovable())
            dropTarget();
        return;
    }

    LayerTouch* map = routedMap();
    // A touch beside the moving object goes to the map and deselects the object, which still stays
    // the target. Neither the screens nor other objects are asked.
    if (LayerTouch* moving = movingTarget()) {
        if (moving->isSelected(touch->location())) {
            moving->pbTouchBegan(touch);
        } else {
            map->pbTouchBegan(touch);
            moving->setSelected(false);
        }
        return;
    }

    if (uiDispatchBegan(heldChildren(), touch))
        return;
    // These are plain pointers, so hits from the previous touch must not survive into this search.
    std::fill(std::begin(m_candidates), std::end(m_candidates), nullptr);
    if (!map) {
        dropTarget();
        return;
    }
    // Over a button the candidates stay empty, and the touch falls to the map instead of an object
    // behind the button.
    if (!isOnButton(*this, *map, touch->location()))
        findSelected(map->heldChildren(), touch);
    if (LayerTouch* chosen = chosenCandidate()) {
        capture(chosen);
        chosen->onTargeted();
    } else {
        dropTarget(); // the map too, so that it hears of every new touch
        capture(map);
    }
    // The handler may change the target, so a reference holds the layer until the call returns.
    const Ref<LayerTouch> target = m_target;
    if (target)
        target->pbTouchBegan(touch);
}

LayerTouch* LayerTouchDispatcher::chosenCandidate() const
{
    // A hit with priority 0 is never chosen. With hits at 2 and 1 the layer at 2 wins, unless it
    // yields to pictures; without a hit at 1 it wins even then.
    const auto& [none, byPicture, byTile, first] = m_candidates;
    if (first)
        return first;
    if (byTile && !(byTile->yieldsToPictures() && byPicture))
        return byTile;
    return byPicture;
}

bool LayerTouchDispatcher::uiDispatchBegan(const std::vector<Ref<Node>>& nodes, Touch* touch)
{
    // Later children are asked first, and screens nested in a screen before that screen itself.
    // Other nodes are skipped together with their subtrees.
    for (auto node = nodes.rbegin(); node != nodes.rend(); ++node) {
        auto* layer = dynamic_cast<LayerTouch*>(node->get());
        auto* screen = dynamic_cast<UILayer*>(node->get());
        if (!screen && !(layer && layer->isAskedAmongScreens()))
            continue;
        if (screen && uiDispatchBegan(screen->heldChildren(), touch))
            return true;
        if (!layer->isDispatchable())
            continue;
        if (layer->pbTouchBegan(touch)) {
            capture(layer);
            return true;
        }
        // A screen that refuses a new touch must not go on receiving moves as the old target.
        if (screen && layer == m_target)
            dropTarget();
    }
    return false;
}

bool LayerTouchDispatcher::findSelected(const std::vector<Ref<Node>>& nodes, Touch* touch)
{
    for (const Ref<Node>& node : nodes) {
        if (!node->parent() || !node->isVisible())
            continue;
        // Children are searched before their parent, and a hit of the highest priority stops the
        // whole search.
        if (!node->children().empty() && findSelected(node->heldChildren(), touch))
            return true;
        auto* layer = dynamic_cast<LayerTouch*>(node.get());
        if (!layer || !layer->isDispatchable())
            continue;
        if (!layer->isSelected(touch->location())) {
            if (layer == m_target)
                dropTarget();
            continue;
        }
        // The clamp keeps the index inside the array: 5 counts as 3, and -1 as 0. For priorities
        // below 3 a later hit replaces an earlier one of the same priority.
        const int priority = std::clamp(layer->selectionPriority(), 0, kHighestPriority);
        m_candidates[priority] = layer;
        if (priority == kHighestPriority)
            return true;
    }
    return false;
}

// --- The rest of a touch -----------------------------------------------------------------------------------

void LayerTouchDispatcher::onTouchMoved(Touch* touch, TouchEvent*)
{
    if (m_zooming) {
        // With three fingers down nothing is reported, but the touches are still swallowed.
        if (touches().count() == 2)
            onZoom(touches().first(), touches().second());
        return;
    }
    const Ref<LayerTouch> target = m_target;
    if (!target) {
        dispatchWithoutTarget(heldChildren(), touch, &LayerTouch::pbTouchMoved);
        return;
    }
    if (target->pbTouchMoved(touch))
        return;
    // When a moving object declines the move, the map pans with it. Any other target is let go
    // without onTouchLost(), and the next move looks for a new taker.
    if (movingTarget())
        routedMap()->pbTouchMoved(touch);
    else if (routesTouches())
        m_target = nullptr;
}

void LayerTouchDispatcher::onTouchEnded(Touch* touch, TouchEvent*)
{
    if (zoomEndedBy(touch))
        return;
    // The target is not cleared here; it lasts until another touch, a refused move or a cancel
    // replaces it.
    const Ref<LayerTouch> target = m_target;
    if (!target)
        dispatchWithoutTarget(heldChildren(), touch, &LayerTouch::pbTouchEnded);
    else if (!target->pbTouchEnded(touch) && movingTarget())
        routedMap()->pbTouchEnded(touch);
}

void LayerTouchDispatcher::onTouchCancelled(Touch* touch, TouchEvent*)
{
    if (zoomEndedBy(touch))
        return;
    const Ref<LayerTouch> target = std::exchange(m_target, nullptr);
    if (target)
        target->pbTouchCancelled(touch);
    else
        dispatchWithoutTarget(heldChildren(), touch, &LayerTouch::pbTouchCancelled);
}

bool LayerTouchDispatcher::zoomEndedBy(Touch* touch)
{
    // The touch is removed even without a zoom. From three fingers, lifting one leaves the zoom
    // running, lifting the second calls onZoomEnd(), and lifting the last clears the flag. The end
    // of each of them is consumed here.
    touches().remove(touch);
    if (!m_zooming)
        return false;
    if (touches().count() == 1)
        onZoomEnd();
    m_zooming = touches().count() > 0;
    return true;
}

bool LayerTouchDispatcher::dispatchWithoutTarget(const std::vector<Ref<Node>>& nodes, Touch* touch,
                                                 TouchOperation operation)
{
    // Runs in child order, children before parents, unlike the search through the screens. The
    // first layer that accepts becomes the target for what follows.
    for (const Ref<Node>& node : nodes) {
        if (!node->parent() || !node->isVisible())
            continue;
        if (!node->children().empty() && dispatchWithoutTarget(node->heldChildren(), touch, operation))
            return true;
        auto* layer = dynamic_cast<LayerTouch*>(node.get());
        if (layer && layer->isDispatchable() && (layer->*operation)(touch)) {
            capture(layer);
            return true;
        }
    }
    return false;
}
