// Who is logged in. A session lasts until its player logs in again, also over a restart of the server. The
// game proves it with two cookies, and numbers its actions from each login on.
#pragma once

#include "server/Actions.h"

namespace server {

/// The longest that a request is on its way, with all its retries.
constexpr Time kTimeInTransit = 120;

/// Empty when there is none of that name.
std::string cookie(const Cookies& cookies, const char* name);

/// The login itself is the action of that number. The cookies are those of the new session from now on.
void beginSession(Player player, std::int64_t serial, Cookies& cookies);
/// 0 when they belong to no session.
Id playerOf(World& world, const Cookies& cookies);
/// Whom the platform knows under that key; 0 when he has no farm.
Id playerWithKey(World& world, const std::string& key);
Time sessionStart(Player player);
/// A new request of his has come.
void noteRequest(Player player);
/// He has left the game for a while, and what it has not sent yet comes when he is back.
void noteLeaving(Player player);
/// When that happened which the game dates to this moment. Time in which nothing was heard of him cannot be
/// filled with deeds afterwards.
Time believedDate(Player player, Time said);
/// The latest moment that the game has named in this session; at first, its start.
Time latestDeed(Player player);
void noteDeed(Player player, Time when);
/// He has taken something that was not to be had before that time: nothing that he does next, and may have
/// needed it for, can be dated earlier.
void noteArrival(Player player, Time when);

/// False for a number that was there before.
bool takeSerial(Player player, std::int64_t serial);
/// For a game that asks again because the reply was lost. Null when the result is not kept any more.
Json::Value keptResult(Player player, std::int64_t serial);
void keepResult(Player player, std::int64_t serial, const Json::Value& result);
/// The game goes on to a request only when it has the reply to the one before.
void forgetResults(Player player);

/// When the account of a player who has withdrawn ends for good; 0 for all others.
Time endOfAccount(Player player);
/// Those that a server of before has kept.
void endOldAccounts(World& world);

} // namespace server
