// What the seeds, feeds and tools of the farm's popups share: the icon leaves its popup with the finger, and
// comes home when it is let go.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"

#include <string>

class DragIcon : public Layer
{
public:
    bool isPickedUp() const { return m_home.parent != nullptr; }
    void runAnimation(const std::string& name);

    /// Leaves the popup for the popup's parent, so that it stays in view when the popup closes. False when it
    /// has left already, or the popup stands nowhere.
    bool leavePopup(Touch* touch, Node* popup);
    /// Its place in its parent while it is picked up.
    Point placeFor(Touch* touch) const;
    /// False unless it was picked up.
    bool goHome();

private:
    struct Home
    {
        Weak<Node> parent;
        Point position;
        int z = 0;
    };

    Point m_fromFinger;
    Home m_home;
};
