// Fights for a fish as a player does, for scripts and tests.
#pragma once

namespace host {

/// Taps whenever the fish on the hook swims in the ring, until the fight is over. False when it does not
/// begin or end within these seconds.
bool fightFish(double seconds);

} // namespace host
