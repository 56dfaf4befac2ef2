// Takes every touch while it is shown, however many fingers there are.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"

class Curtain : public Layer
{
public:
    Curtain() { enableTouch(); }
    bool onTouchBegan(Touch*, TouchEvent*) override { return true; }
};
