// What the camera steps of the farm's tutorials do to its stage and its map.
#pragma once

#include "Tutorial/TutorialCamera.h"

class FarmCamera : public TutorialCamera
{
public:
    bool hasMap() const override;
    void lockTouch(bool locked) override;
    void closeSmallScreens() override;
    bool closeAllScreens() override;

    void centerOn(const TutSeqCamera& step) override;
    Point wayToMiddle(Point onMap) const override;
    void moveBy(Point way) override;
    void setGliding(bool isGliding) override;

    float zoom() const override;
    void setZoom(float zoom) override;
    void easeZoom(EASE_TYPE type, float seconds, float zoom, float rate) override;
};
