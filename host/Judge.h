// Holds the game against its server. Both keep their own books of what the player has, and neither may be
// wrong: the server has refused nothing that the game allowed, nothing keeps the player from playing on, and
// a fresh load brings the farm that the game had (Ledger.h). What follows from a trouble of the server
// (Troubles.h) is not the game's fault; but once it has heard of a refusal, it must be right again.
#pragma once

#include <string>

namespace host {

class Phone;

/// A line for each fault and then the last actions; empty when all is well. What is open or half done is
/// cancelled, and the game is started anew.
std::string judge(Phone& phone);

/// The same, only of what the server has refused since it was last asked. It leaves the game alone,
/// but for the time that it needs to hear of a trouble.
std::string judgeRefusals(Phone& phone);

} // namespace host
