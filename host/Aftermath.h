// What follows once the server has refused something that the player has just done. He answers what opens,
// and has nothing to celebrate; then the judge looks whether game and server agree, and whether he can play
// on.
#pragma once

#include <string>

namespace host {

class Phone;

/// A line for each fault; empty when all is well. Called before the game has heard of the refusal.
std::string aftermath(Phone& phone);

} // namespace host
