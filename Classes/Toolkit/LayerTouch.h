// A layer to which the touch router at the root of the scene hands touches: screens, map objects, the map.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"

class LayerTouch : public Layer
{
public:
    /// True when the layer takes the touch.
    virtual bool pbTouchBegan(Touch* touch) = 0;
    /// True while the layer keeps it.
    virtual bool pbTouchMoved(Touch* touch) = 0;
    virtual bool pbTouchEnded(Touch* touch) = 0;
    virtual bool pbTouchCancelled(Touch* touch) = 0;
    /// The layer is no longer the router's target.
    virtual void onTouchLost() {}
    /// Whether the router may offer touches.
    virtual bool isDispatchable() { return isVisible(); }
    /// Whether a point of the world hits the layer. Writes the selection priority.
    virtual bool isSelected(Point world);

    /// 0 no hit; 1 to 3, where the higher wins and 3 ends the search.
    int selectionPriority() const { return m_selectionPriority; }

    // --- What the router must know of some layers ----------------------------------------------------------
    /// A cutscene: asked among the screens although it is none.
    virtual bool isAskedAmongScreens() const { return false; }
    /// An object that is being moved: it stays the target while the map pans under it.
    virtual bool inMovable() { return false; }
    virtual void setSelected(bool) {}
    /// Gives way to a picture hit although its own tile was hit.
    virtual bool yieldsToPictures() const { return false; }
    /// Became the target for a touch on the map, and gets that touch next.
    virtual void onTargeted() {}

protected:
    int m_selectionPriority = 0;
};
