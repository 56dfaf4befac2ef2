// Goes fishing, for scripts and tests.
#pragma once

namespace host {

/// Straight to the fishing grounds, without the sailor and his lessons, and on to that spot unless it is 0.
/// False when he does not arrive.
bool sailTo(int spot);

/// Whether a fish is on the hook and can be tapped.
bool isFighting();
/// Taps whenever the fish on the hook swims in the ring, until the fight is over. False when it does not
/// begin or end within these seconds.
bool fightFish(double seconds);

} // namespace host
