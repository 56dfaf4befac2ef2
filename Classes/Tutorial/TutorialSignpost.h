// For a player who has dragged a tutorial's finger out of sight: a button at the edge of the screen that
// points the way to it, and brings the map back there.
#pragma once

#include "Toolkit/readUI.h"
#include "engine/Layer.h"

class TutorialMode;

class TutorialSignpost : public Layer
{
public:
    /// Stands on the mode's stage until it is removed. Null when there is none.
    static Ref<TutorialSignpost> putUp(TutorialMode& mode, Node* target);

    void onUILoaded() override;

private:
    void pointTheWay();
    void glide(float seconds);
    /// From the middle of the screen.
    Point wayToTarget() const;

    Named<Node> m_button{this, "signpost"};
    Named<Node> m_needle{this, "needle"};
    TutorialMode* m_mode = nullptr;
    Weak<Node> m_target;
    float m_glideLeft = 0; ///< seconds
};
