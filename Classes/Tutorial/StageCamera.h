// What the camera steps do to a stage with a map: the farm, or the house with its rooms.
#pragma once

#include "Tutorial/TutorialCamera.h"

class MapView;
class StageInterface;
class TutorialMode;

class StageCamera : public TutorialCamera
{
public:
    explicit StageCamera(TutorialMode& mode) : m_mode(mode) {}

    bool hasMap() const override { return map(); }
    void lockTouch(bool locked) override;
    void closeSmallScreens() override;
    bool closeAllScreens() override;

    bool centerOn(const TutSeqCamera&) override { return false; }
    Point wayToMiddle(Point onMap) const override;
    void moveBy(Point way) override;
    void setGliding(bool isGliding) override;

    float zoom() const override;
    void setZoom(float zoom) override;
    void easeZoom(EASE_TYPE type, float seconds, float zoom, float rate) override;

private:
    MapView* map() const;
    StageInterface* stage() const;

    TutorialMode& m_mode;
};
