// Who is logged in. A session lasts until its player logs in again, also over a restart of the server. The
// game proves it with two cookies, and numbers its actions from each login on.
#pragma once

#include "server/Actions.h"

namespace server {

/// The login itself is the action of that number. The cookies are those of the new session from now on.
void beginSession(World& world, std::int64_t player, std::int64_t serial, Cookies& cookies);
/// 0 when they belong to no session.
std::int64_t playerOf(World& world, const Cookies& cookies);
/// False for a number that was there before.
bool takeSerial(World& world, std::int64_t player, std::int64_t serial);

} // namespace server
