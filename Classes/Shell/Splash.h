// The publisher's picture, shown for a second when the game starts.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"

class Splash : public Layer
{
public:
    /// A scene with a new splash in it.
    static Ref<Scene> scene();
    /// The last one.
    static Weak<Splash> g_splash;

    bool init() override;
    /// Hands over to the intro after its second. Lost when the splash leaves the scene earlier.
    void endSplash();
};
