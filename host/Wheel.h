// The mouse wheel makes the gestures that a mouse cannot: over a list a finger drags it, and anywhere else
// two fingers pinch. They glide to where the wheel has sent them and are cancelled there, so they never tap.
#pragma once

#include "engine/Geometry.h"

#include <vector>

namespace host {

class Wheel
{
public:
    /// With the pointer at this place. Away from the player is positive: to the start of a list, or closer.
    void turn(engine::Point at, float notches);
    /// Once before each frame.
    void step();
    /// Before a real finger comes.
    void letGo();

private:
    std::vector<engine::Point> fingers() const;

    bool m_isDown = false;
    engine::Point m_start;
    engine::Point m_wayOfNotch; ///< none: a pinch
    float m_wanted = 0;         ///< notches since the fingers came down
    float m_shown = 0;
    int m_framesAtRest = 0;
};

} // namespace host
