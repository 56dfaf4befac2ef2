// The touch router at the root of the farm and the house. It gets what no button, list or modal screen has
// taken, and hands it to a cutscene or to the open screens from the top down, then to the objects of the map,
// else to the map itself. A second finger starts a zoom, which lasts until all fingers are lifted.
#pragma once

#include "Toolkit/LayerTouch.h"

#include <vector>

class LayerTouchDispatcher : public Layer
{
public:
    bool init() override;

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;

    virtual void onZoom(Touch*, Touch*) {}
    virtual void onZoomEnd() {}

protected:
    /// Stages without a map to touch refuse every touch here.
    virtual bool routesTouches() const { return false; }
    /// Null while there is none.
    virtual LayerTouch* routedMap() { return nullptr; }

    void checkTouchBegan(Touch* touch);
    bool uiDispatchBegan(const std::vector<Ref<Node>>& nodes, Touch* touch);
    bool findSelected(const std::vector<Ref<Node>>& nodes, Touch* touch);

    LayerTouch* target() const { return m_target; }
    /// The target before it is not told.
    void setTarget(LayerTouch* layer) { m_target = layer; }

private:
    using TouchOperation = bool (LayerTouch::*)(Touch*);

    void capture(LayerTouch* layer);
    void dropTarget();
    /// The target while it is an object being moved over the map.
    LayerTouch* movingTarget();
    LayerTouch* chosenCandidate() const;
    bool dispatchWithoutTarget(const std::vector<Ref<Node>>& nodes, Touch* touch, TouchOperation operation);
    bool zoomEndedBy(Touch* touch);

    Ref<LayerTouch> m_target;
    LayerTouch* m_candidates[4] = {}; // by selection priority
    bool m_zooming = false;
};
