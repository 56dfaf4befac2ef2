// The view of a mode's map, as the steps that move and zoom it need it.
#pragma once

#include "Engine.h"
#include "engine/Geometry.h"

class TutSeqCamera;
enum EASE_TYPE : int;

class TutorialCamera
{
public:
    virtual ~TutorialCamera() = default;

    /// These two are called at any time; the others only while there is a map.
    virtual bool hasMap() const = 0;
    virtual void lockTouch(bool locked) = 0;

    /// Those that would be left behind by a move.
    virtual void closeSmallScreens() = 0;
    /// False while one stays that the player must answer.
    virtual bool closeAllScreens() = 0;

    /// Goes to the object or the resident that the step names, if that is there. False when it names none.
    virtual bool centerOn(const TutSeqCamera& step) = 0;
    /// From a point of the map to the middle of the screen, in points of the screen.
    virtual Point wayToMiddle(Point onMap) const = 0;
    virtual void moveBy(Point way) = 0;
    /// The HUD's menus and the map's own coasting rest meanwhile.
    virtual void setGliding(bool isGliding) = 0;

    virtual float zoom() const = 0;
    virtual void setZoom(float zoom) = 0;
    virtual void easeZoom(EASE_TYPE type, float seconds, float zoom, float rate) = 0;
};
