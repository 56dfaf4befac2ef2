#include "server/Session.h"

#include "engine/Json.h"

#include <openssl/rand.h>

#include <array>
#include <cstdlib>

namespace server {
namespace {

namespace json = engine::json;

constexpr const char* kPlayerCookie = "moor_player";
constexpr const char* kTicketCookie = "moor_ticket";

std::string newTicket()
{
    std::array<unsigned char, 16> bytes;
    RAND_bytes(bytes.data(), bytes.size());
    std::string text;
    for (const unsigned char byte : bytes)
        for (const int digit : {byte >> 4, byte & 15})
            text += "0123456789abcdef"[digit];
    return text;
}

std::string valueOf(const Cookies& cookies, const char* name)
{
    const auto found = cookies.find(name);
    return found == cookies.end() ? "" : found->second;
}

} // namespace

void beginSession(World& world, std::int64_t player, std::int64_t serial, Cookies& cookies)
{
    Json::Value& session = world.player(player)["session"];
    session["ticket"] = newTicket();
    session["serial"] = serial;
    cookies[kPlayerCookie] = std::to_string(player);
    cookies[kTicketCookie] = session["ticket"].asString();
}

std::int64_t playerOf(World& world, const Cookies& cookies)
{
    const std::string player = valueOf(cookies, kPlayerCookie);
    const std::string ticket = valueOf(cookies, kTicketCookie);
    const Json::Value& known = json::member(json::member(world.state(), "players"), player);
    const bool isKnown = !ticket.empty() && json::text(json::member(known, "session"), "ticket") == ticket;
    return isKnown ? std::atoll(player.c_str()) : 0;
}

bool takeSerial(World& world, std::int64_t player, std::int64_t serial)
{
    Json::Value& last = world.player(player)["session"]["serial"];
    if (serial <= json::integer(last))
        return false;
    last = serial;
    return true;
}

} // namespace server
