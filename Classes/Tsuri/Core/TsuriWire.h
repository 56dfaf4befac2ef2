// The fishing line, from the tip of the rod to the float or the fish. Both ends are places in the world.
#pragma once

#include "Engine.h"
#include "engine/Picture.h"

class TsuriWire : public ColorLayer
{
public:
    TsuriWire();
    /// Out of sight.
    void reset();
    void setEnds(Point start, Point end);
};
