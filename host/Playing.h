// What a player does, for scripts and tests: he lets time pass and uses his fingers. Places are in points.
//
// Frames follow each other as fast as they can, but each first waits for the transfers under way. So a reply
// takes no game time, however busy the machine is.
#pragma once

#include "engine/Geometry.h"

#include <functional>
#include <string>

namespace host::playing {

void frame();
void wait(double seconds);
/// False when it is still not so after these seconds.
bool until(const std::function<bool()>& isSo, double seconds);

/// Off: frames keep step with the wall clock instead, and the game goes on while a reply is late.
void setWaitsForTransfers(bool waits);
/// Somebody watches: frames keep step with the wall clock, and each ends with this call. Empty: nobody does.
void setWatcher(std::function<void()> afterFrame);

void tap(engine::Point at);
/// One finger in steps. A move without a finger on the screen does nothing.
void press(engine::Point at);
void move(engine::Point to, double seconds);
void release();
void drag(engine::Point from, engine::Point to, double seconds);
/// Two fingers part by this factor; below 1 they close in.
void pinch(engine::Point middle, float factor, double seconds);

/// What a player sees now, also where frames are not drawn.
bool savePicture(const std::string& path);

} // namespace host::playing
