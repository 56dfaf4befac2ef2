// Signing in with an account that the player has elsewhere, as the activity does it for the game. The
// accounts are made up: one for each provider on this machine.
#pragma once

#include "host/jni/JavaMachine.h"

#include <vector>

namespace host {

/// Methods of the activity. Their answers reach the game through the machine, a little later.
std::vector<JavaMachine::Method> providerLogins(JavaMachine& java);

/// Without its window: "Google", "Facebook" or "Pelzo". Gives the token of the account.
std::string signInAtProvider(const std::string& name);

} // namespace host
