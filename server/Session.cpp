/*
 * Keeps a player's login in his "session" record: the ticket's fingerprint, the last action number
 * and the times of requests and deeds. beginSession() writes the record and the cookies that
 * playerOf() checks later. The noted times bound the dates that believedDate() accepts, and
 * results are kept under their action numbers.
 */
#include "server/Session.h"

#include "server/Secrets.h"

#include <cstdlib>

namespace server {
namespace {

constexpr const char* kPlayerCookie = "moor_player";
constexpr const char* kTicketCookie = "moor_ticket";
constexpr const char* kResults = "results";

} // namespace

std::string cookie(const Cookies& cookies, const char* name)
{
    const auto found = cookies.find(name);
    return found == cookies.end() ? "" : found->second;
}

void beginSession(Player player, std::int64_t serial, Cookies& cookies)
{
    const std::string ticket = newSecret();
    // Replaces the whole record, so the times noted in the session before go with it. The ticket
    // itself goes only into the cookie.
    player["session"] = record({{"ticket", fingerprint(ticket)},
                                {"serial", std::max<std::int64_t>(serial, 0)},
                                {"request_at", player.world().now()},
                                {"began_at", player.world().now()}});
    // Numbers start again with a login, and an old result would answer a new action of the same
    // number.
    forgetResults(player);
    cookies[kPlayerCookie] = std::to_string(player.id());
    cookies[kTicketCookie] = ticket;
}

Id playerOf(World& world, const Cookies& cookies)
{
    // Text without a number gives 0.
    const Id id = std::strtoll(cookie(cookies, kPlayerCookie).c_str(), nullptr, 10);
    if (!world.hasPlayer(id))
        return 0;
    return fitsFingerprint(cookie(cookies, kTicketCookie), json::text(world.player(id)["session"], "ticket"))
               ? id
               : 0;
}

Time sessionStart(Player player)
{
    return json::integer(player["session"], "began_at");
}

void noteRequest(Player player)
{
    Json::Value& session = player["session"];
    // Must come before the next line, which overwrites the time it saves.
    session["earlier_request_at"] = json::integer(session, "request_at");
    session["request_at"] = player.world().now();
}

void noteLeaving(Player player)
{
    player["session"]["left_at"] = player.world().now();
}

Time believedDate(Player player, Time said)
{
    // The request before it can have been on its way for as long, and held this one up.
    constexpr Time kLongestQueued = 2 * kTimeInTransit;
    const Json::Value& session = player["session"];
    const Time now = player.world().now();
    // With a session begun at 1000, an earlier request at 5000 and now 10000, 5100 is within 240
    // of that request and stands. 7000 is near neither moment and becomes 9760; 10050 becomes
    // 10000.
    const auto hasWaitedSince = [&](const char* moment) {
        const Time since = json::integer(session, moment);
        return since - kLongestQueued <= said && said <= since + kLongestQueued;
    };
    // After the earlier request the line may have been down, and nobody can play then.
    const Time earliest = hasWaitedSince("earlier_request_at") || hasWaitedSince("left_at")
                              ? sessionStart(player)
                              : std::max(now - kLongestQueued, sessionStart(player));
    return std::min(std::max(said, earliest), now);
}

Time latestDeed(Player player)
{
    return std::max(json::integer(player["session"], "latest_deed_at"), sessionStart(player));
}

void noteDeed(Player player, Time when)
{
    // The latest deed never moves back within a session.
    const Time latest = std::max(when, latestDeed(player));
    player["session"]["latest_deed_at"] = latest;
}

void noteArrival(Player player, Time when)
{
    // A time still to come counts as now.
    noteDeed(player, std::min(when, player.world().now()) - World::kClockTolerance);
}

bool takeSerial(Player player, std::int64_t serial)
{
    Json::Value& last = player["session"]["serial"];
    // Numbers must rise but may skip: after 5, 8 is taken, and then 6 is refused.
    if (serial <= json::integer(last))
        return false;
    last = serial;
    return true;
}

Json::Value keptResult(Player player, std::int64_t serial)
{
    return player.world().store().get({player.id(), kResults, serial});
}

void keepResult(Player player, std::int64_t serial, const Json::Value& result)
{
    player.world().store().set({player.id(), kResults, serial}, result);
}

void forgetResults(Player player)
{
    Store& store = player.world().store();
    // search() writes pending changes first, so results kept in this same transaction are found
    // too.
    for (const Id kept : store.search().ids(player.id(), kResults))
        store.erase({player.id(), kResults, kept});
}

Time endOfAccount(Player player)
{
    return json::integer(player["deleted_at"]);
}

} // namespace server
