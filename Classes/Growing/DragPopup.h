// A popup of the farm out of which seeds, feed or a tool are dragged. It keeps the finger until that lifts,
// also when it has closed meanwhile, and tells of the whole way that the icon takes.
#pragma once

#include "Growing/DragIcon.h"
#include "Toolkit/UILayerModaless.h"

class DragPopup : public UILayerModaless
{
public:
    virtual DragIcon* getIconSelected(Point world) const = 0;

    bool isSwallowTouch(Touch* touch) override;
    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override;
    void onTouchLost() override;
    void revertSelectedIcon() override;

protected:
    DragPopup() { m_ownListener = true; }

    /// Null unless the finger has come down on one.
    DragIcon* heldIcon() const { return m_held; }

    // --- A touch on an icon --------------------------------------------------------------------------------

    virtual void onIconTaken(Touch* touch) = 0;
    /// A quick finger gives several calls in a frame, so that it leaps over nothing.
    virtual void onIconDragged(Touch* touch) = 0;
    virtual void onIconDropped(Touch*) {}
    /// However the drag has ended.
    virtual void putBack(DragIcon& icon) = 0;

    // --- A touch beside them -------------------------------------------------------------------------------

    /// Whether the popup stays for it.
    virtual bool isOnSubject(Touch* touch) = 0;
    virtual void onSubjectTapped(Touch*) {}
    virtual void onSlidAway() { close(); }

private:
    void dragAlong(const Touch& touch);
    /// Closes when it does not.
    bool staysFor(Touch* touch);

    DragIcon* m_held = nullptr;
    bool m_hasTouch = false;
};
