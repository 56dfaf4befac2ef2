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

    /// At an edge of the screen the buttons step inwards. Where they would then cover the thing, which reaches
    /// so far down, they stand under it.
    void moveTo(Point place, float heightOfThing = 0);
    /// Where a tutorial points at the button that confirms.
    IndicatorNode* okIndicator() const;

protected:
    void onUILoaded() override;
    virtual void onFlipBtn() = 0;
    virtual void onBoxBtn() = 0;
    virtual void onOkBtn() = 0;
    virtual void onCancelBtn() = 0;
    /// Sets it down, or says that it cannot stay there.
    void confirm(PlacedObject& object);

private:
    Named<Node> m_buttons{this, "buttons"};
    Named<IndicatorNode> m_okIndicator;
};
