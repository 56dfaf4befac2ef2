// The ways into the game. Whoever comes for the first time gets a farm.
#include "engine/Json.h"
#include "server/Session.h"

#include <algorithm>
#include <cstdlib>
#include <string>

namespace server {
namespace {

namespace json = engine::json;

constexpr std::int64_t kFirstPlayer = 1001; // smaller numbers belong to the game's own people
constexpr std::int64_t kSecondsToThinkAgain = 7 * 24 * 60 * 60;
constexpr int kWrongToken = 400001;

Json::Value bad(const char* message)
{
    Json::Value entry;
    entry["result"] = false;
    entry["message"] = message;
    return entry;
}

// --- Who it is ---------------------------------------------------------------------------------------------

/// The platform's tokens begin with the key of their player.
std::string keyOf(const std::string& token)
{
    return token.substr(0, token.rfind('.'));
}

std::string cookie(const Call& call, const char* name)
{
    const auto found = call.cookies.find(name);
    return found == call.cookies.end() ? "" : found->second;
}

/// 0 for somebody without a farm.
std::int64_t playerWith(const Call& call, const std::string& key)
{
    return json::integer(json::member(call.world.state(), "accounts"), key);
}

std::int64_t newPlayer(const Call& call, const std::string& key)
{
    Json::Value& state = call.world.state();
    const std::int64_t player = std::max(json::integer(state, "last_player") + 1, kFirstPlayer);
    state["last_player"] = player;
    state["accounts"][key] = player;
    call.world.player(player) = call.world.sample("new_player");
    return player;
}

// --- Logging in --------------------------------------------------------------------------------------------

Json::Value welcome(const Call& call, std::int64_t player)
{
    beginSession(call.world, player, json::integer(call.data, "serial"), call.cookies);
    Json::Value data;
    data["result"] = "true";
    data["server_time"] = call.world.now();
    data["user_id"] = player;
    data["client_action_id"] =
        std::max<std::int64_t>(json::integer(call.world.player(player), "client_action_id"), 1);
    data["country_code"] = json::text(call.data, "country_code");
    data["wpq_event_is_active"] = false;
    return data;
}

Json::Value refuseLogin(int errorCode)
{
    Json::Value data;
    data["result"] = "false";
    data["error_code"] = errorCode;
    return data;
}

/// Whom the platform has signed in, as a guest or with another provider.
Json::Value login(const Call& call)
{
    const std::string key = keyOf(cookie(call, "user_token"));
    const std::string guest = json::text(call.data, "guest_mid");
    if (key.empty() || (!guest.empty() && guest != key))
        return refuseLogin(kWrongToken);
    const std::int64_t player = playerWith(call, key);
    return welcome(call, player != 0 ? player : newPlayer(call, key));
}

/// Any player, for those who know the "developer_password" of this world. Without one nobody gets in.
Json::Value loginDeveloper(const Call& call)
{
    const std::string id = cookie(call, "user_id");
    const std::string password = json::text(call.world.state(), "developer_password");
    const bool isKnown = json::member(call.world.state(), "players").isMember(id);
    if (!isKnown || password.empty() || cookie(call, "user_ticket") != password)
        return refuseLogin(kWrongToken);
    return welcome(call, std::atoll(id.c_str()));
}

// --- The account -------------------------------------------------------------------------------------------

Json::Value answer(const char* status)
{
    Json::Value data = good();
    data["status"] = status;
    return data;
}

/// Before anybody is logged in, only the platform's token tells whose account it may be.
bool isOwnAccount(const Call& call)
{
    const std::string key = json::text(call.data, "mid");
    return !key.empty() && key == keyOf(cookie(call, "user_token"));
}

Json::Value checkAccount(const Call& call)
{
    if (!isOwnAccount(call))
        return bad("This is another player's account.");
    const std::string key = json::text(call.data, "mid");
    const std::int64_t player = playerWith(call, key);
    if (player == 0)
        return answer("NONE");
    const std::int64_t end = json::integer(call.world.player(player), "deleted_at");
    if (end == 0)
        return answer("ACTIVATED");
    if (call.world.now() < end)
        return answer("PENDING");
    call.world.state()["accounts"].removeMember(key);
    call.world.state()["players"].removeMember(std::to_string(player));
    return answer("DELETED");
}

Json::Value restoreAccount(const Call& call)
{
    const std::int64_t player = playerWith(call, json::text(call.data, "mid"));
    if (!isOwnAccount(call) || player == 0)
        return bad("This is another player's account.");
    const bool wasPending = call.world.player(player).removeMember("deleted_at", nullptr);
    return answer(wasPending ? "REACTIVATED" : "ACTIVATED");
}

/// For good in a week.
Json::Value deleteAccount(const Call& call)
{
    if (playerWith(call, json::text(call.data, "mid")) != call.loginId)
        return resultList(bad("This is another player's account."));
    call.player()["deleted_at"] = call.world.now() + kSecondsToThinkAgain;
    return resultList(good());
}

Json::Value verifyToken(const Call& call)
{
    const bool isOwn = playerWith(call, keyOf(json::text(call.data, "koravel_token"))) == call.loginId;
    return resultList(isOwn ? good() : bad("This token belongs to another player."));
}

const AddActions kActions{{"login", loginDeveloper, For::Anybody},
                          {"login_guest_new", login, For::Anybody},
                          {"login_koravel", login, For::Anybody},
                          {"user_account_check", checkAccount, For::Anybody},
                          {"user_restore_account", restoreAccount, For::Anybody},
                          repeatable("user_delete_account", deleteAccount),
                          repeatable("verify_auth", verifyToken)};

} // namespace
} // namespace server
