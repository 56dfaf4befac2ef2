// What follows once the server has refused something that the player has just done. He answers what opens,
// and has nothing to celebrate; then the judge looks whether game and server agree, and whether he can play
// on.
#pragma once

#include <string>
#include <vector>

namespace host {

class Phone;

/// Those that stand in the player's way, from back to front, each by its class and what it says first.
std::vector<std::string> openScreens();

/// A line for each fault; empty when all is well. Called before the game has heard of the refusal. What was
/// open before the player's last move may have made way for another screen: it is no news when it comes back.
std::string aftermath(Phone& phone, const std::vector<std::string>& openBefore = {});

} // namespace host
