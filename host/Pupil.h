// A player who knows nothing of the game. He reads what he is told, and does only what a tutorial's finger
// shows him; whatever else stands in his way he closes.
#pragma once

#include <functional>

namespace host::pupil {

/// Whether a finger shows, or somebody talks to him.
bool isLed();
/// Agrees to the screen or box that stands in his way, or closes it. False when none does.
bool answer();
/// Looks at the screen and makes one move. False when nothing asked for one.
bool move();
/// Moves and waits in turn. False when it is still not so after these seconds.
bool followUntil(const std::function<bool()>& isSo, double seconds,
                 const std::function<void()>& atEachLook = {});

} // namespace host::pupil
