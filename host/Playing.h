// What a player does, for scripts and tests: he lets time pass and uses his fingers. Places are in points.
//
// Frames follow each other as fast as they can, but between them all transfers come to their end, those
// of the live line too. So a reply takes no game time, however busy the machine is.
#pragma once

#include "engine/Texture.h"

#include <functional>
#include <string>

namespace server {
class GameServer;
}

namespace host::playing {

/// What chance is seeded with, in the game and in its server: 1, or the variable TOBBINMOOR_SEED.
std::uint32_t seed();

void frame();
void wait(double seconds);
/// False when it is still not so after these seconds.
bool until(const std::function<bool()>& isSo, double seconds);
/// The clocks go on without frames, the server's too.
void letTimeJump(double seconds);

/// Off: frames keep step with the wall clock instead, and the game goes on while a reply is late.
void setWaitsForTransfers(bool waits);
/// The one in this process, or null. It does what is due before each frame, and while it holds a reply back,
/// frames go on without it.
void setServer(server::GameServer* server);
/// Each frame ends with this call. For a person, frames also keep step with the wall clock.
void setWatcher(std::function<void()> afterFrame, bool isPerson);

/// Thrown, once, by the first frame after which it is time.
struct Stopped
{
};
void stopWhen(std::function<bool()> isTime);

void tap(engine::Point at);
/// One finger in steps. A move without a finger on the screen does nothing.
void press(engine::Point at);
void move(engine::Point to, double seconds);
void release();
void drag(engine::Point from, engine::Point to, double seconds);
/// Two fingers part by this factor; below 1 they close in.
void pinch(engine::Point middle, float factor, double seconds);

/// What a player sees now, also where frames are not drawn.
engine::Image picture();
bool savePicture(const std::string& path);

} // namespace host::playing
