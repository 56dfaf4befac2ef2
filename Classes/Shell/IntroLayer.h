// The intro film. A tap ends it, and so do its last picture, a fault, and an EndNode that its UI file shows.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Video.h"

class IntroLayer : public Layer
{
public:
    /// Null when the intro cannot be built.
    static Ref<Scene> scene();
    static Ref<IntroLayer> createFromUIFile();

    IntroLayer() { enableTouch(); }
    /// Hands over to the title, once.
    void end();
    void pause();
    void resume();

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(Touch*, TouchEvent*) override { return true; }
    void onTouchEnded(Touch*, TouchEvent*) override { end(); }

private:
    void onUILoaded() override;
    void onVideoEnd(VideoNode::Event event);

    Ref<VideoNode> m_video;
    bool m_ended = false;
};

/// Marks the end in the sequence of the intro's UI file: the key that makes it visible ends the film.
class EndNode : public Node
{
public:
    void setVisible(bool visible) override;
};
