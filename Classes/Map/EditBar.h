// The buttons beside a thing in move mode: they turn it, store it, set it down and put it back. The stage of
// a mode has one bar, which waits hidden and never is the current screen.
#pragma once

#include "Toolkit/UILayerModaless.h"

class IndicatorNode;
class PlacedObject;

class EditBar : public UILayerModaless
{
public:
    EditBar();
    ~EditBar() override;

    /// Held until the bar closes.
    void setMapObject(PlacedObject* object);
    PlacedObject* thing() const { return m_object; }
    bool open() override;
    bool close() override;
    /// At an edge of the screen the buttons step inwards. Where they would then cover the thing, which
    /// reaches so far down, they stand under it.
    void moveTo(Point place, float heightOfThing);
    /// Where a tutorial points at the button that confirms.
    IndicatorNode* okIndicator() const;

protected:
    void onUILoaded() override;
    /// The sequence that shows the buttons for its thing.
    virtual const char* layoutName() const = 0;
    virtual void onFlipBtn();
    virtual void onBoxBtn() = 0;
    virtual void onOkBtn();
    virtual void onCancelBtn();

private:
    Ref<PlacedObject> m_object;
    Named<Node> m_buttons{this, "buttons"};
    Named<IndicatorNode> m_okIndicator;
};
