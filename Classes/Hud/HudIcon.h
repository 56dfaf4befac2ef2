// An icon of the HUD. It reacts when something arrives at it, and sparkles now and then. One with a picture
// called "image" tells about the player's experience when it is touched.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <string>

/// Where things fly to that are counted there, in the world. The origin for a node without a parent.
Point worldPlaceOf(const Node* node);

class HudIcon : public Layer
{
public:
    void setLevel(int level);
    void runAction();
    void runEffect();

    /// Fishing shows a level of its own.
    void setTsuriHudIcon() { showLevel(false); }
    void setHouseHudIcon() { showLevel(true); }

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;

private:
    void onUILoaded() override { enableTouch(); }
    void play(const char* sequence);
    void showLevel(bool visible);

    Named<Picture> m_image{this, "image", kOptional};
    Named<Label> m_level{this, "level", kOptional};
};
