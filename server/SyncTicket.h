#pragma once

#include <cstdint>
#include <string>

namespace server {

/// By which the live line knows that a player is who he says: his own login brings it to him, and each farm
/// that he opens.
std::string syncTicket(std::int64_t player);
/// Tickets made with the same secret before are good again. Without one they last as long as the program.
void setSyncSecret(const std::string& secret);

} // namespace server
