#pragma once

#include <cstdint>
#include <string>

namespace server {

/// By which the live line knows that a player is who he says: his own login brings it to him. Good for as long
/// as this program runs; each farm that he opens brings it again.
std::string syncTicket(std::int64_t player);

} // namespace server
