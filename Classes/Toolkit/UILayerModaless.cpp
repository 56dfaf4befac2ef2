/*
 * Hands the touches that a screen claims to the stage of the current ScreenHost, which then treats
 * them as its own. A screen with m_ownListener set has a listener here from onEnter to onExit. A
 * touch is refused at its start when the screen is hidden, does not claim it or finds no stage.
 */
#include "Toolkit/UILayerModaless.h"

#include "Toolkit/NodeUtil.h"
#include "Toolkit/ScreenHost.h"

#include <algorithm>

namespace {

constexpr int kBeforeEverything = -1;

/// The stage, whose router takes the touches that these screens want.
Layer* stage()
{
    return ScreenHost::current() ? ScreenHost::current()->hostLayer() : nullptr;
}

} // namespace

void UILayerModaless::onEnter()
{
    UILayer::onEnter();
    if (m_ownListener)
        enableTouchWithPriority(kBeforeEverything);
}

void UILayerModaless::onExit()
{
    UILayer::onExit();
    disableTouch();
}

void UILayerModaless::onUILoaded()
{
    NodeUtil::getNodeContentsRect(this, m_contentsRect, false);
}

bool UILayerModaless::isTouched(Node* node, Touch* touch)
{
    if (node->hit(touch->location()))
        return true;
    // The search goes down the whole tree, so a child that sticks out of its parent still counts.
    const auto& children = node->children();
    return std::any_of(children.begin(), children.end(),
                       [=](const Ref<Node>& child) { return isTouched(child, touch); });
}

bool UILayerModaless::onTouchBegan(Touch* touch, TouchEvent* event)
{
    return isVisible() && isSwallowTouch(touch) && stage() && stage()->onTouchBegan(touch, event);
}

void UILayerModaless::onTouchMoved(Touch* touch, TouchEvent* event)
{
    // The stage is asked for anew at each call, as it may have gone since the touch began.
    if (stage())
        stage()->onTouchMoved(touch, event);
}

void UILayerModaless::onTouchEnded(Touch* touch, TouchEvent* event)
{
    if (stage())
        stage()->onTouchEnded(touch, event);
}

void UILayerModaless::onTouchCancelled(Touch* touch, TouchEvent* event)
{
    if (stage())
        stage()->onTouchCancelled(touch, event);
}
