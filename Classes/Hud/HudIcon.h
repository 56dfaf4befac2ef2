// An icon of the HUD. It reacts when something arrives at it, and sparkles now and then. One with a picture
// called "image" tells about the player's experience when it is touched.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Picture.h"
#include "engine/UIFile.h"

#include <string>

class HudIcon : public Layer, public MemberAssigner, public LoadedListener
{
public:
    void setLevel(int level);
    void runAction();
    void runEffect();

    /// Fishing shows a level of its own.
    void setTsuriHudIcon() { showLevel(false); }
    void setHouseHudIcon() { showLevel(true); }

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    bool onAssignUIFileMember(Node* target, const std::string& name, Node* node) override;
    void onUIFileLoaded(Node*) override { enableTouch(); }

private:
    void play(const char* sequence);
    void showLevel(bool visible);

    Ref<Picture> m_image;
    Ref<Label> m_level;
};
