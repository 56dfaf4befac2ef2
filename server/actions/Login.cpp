// The ways into the game. Whoever comes for the first time gets a farm.
#include "server/Agenda.h"
#include "server/Events.h"
#include "server/Secrets.h"
#include "server/Session.h"
#include "server/Texts.h"
#include "server/Train.h"

#include <cstdlib>

namespace server {
namespace {

constexpr Time kTimeToThinkAgain = 7 * kDay;
constexpr int kWrongToken = 400001;
const std::string kSecretOf = "secret of "; ///< and the key of somebody whose farm is gone
constexpr std::size_t kLongestToken = 256, kLongestLanguage = 16;

// --- Who it is ---------------------------------------------------------------------------------------------

/// The platform's tokens read KEY.SECRET.ANYTHING. Other players may know the key; the secret is the same in
/// all tokens of a player, and the server knows it from his first login on.
struct Token
{
    std::string key;
    std::string secret;

    explicit Token(const std::string& text)
    {
        const std::size_t first = text.find('.');
        const std::size_t last = text.rfind('.');
        if (first == last || text.size() > kLongestToken)
            return;
        key = text.substr(0, first);
        secret = text.substr(first + 1, last - first - 1);
    }
};

Token tokenOf(const Call& call)
{
    return Token(cookie(call.cookies, "user_token"));
}

Json::Value& playerIdOf(World& world, const std::string& key)
{
    return world["player of " + key];
}

/// 0 for somebody without a farm. Refuses a token that is forged.
Id playerWith(World& world, const Token& token)
{
    require(!token.key.empty() && !token.secret.empty(), kWrongToken, "This is no token.");
    const Id id = playerWithKey(world, token.key);
    const Json::Value& secret =
        id != 0 ? json::member(world.player(id)["account"], "secret") : world[kSecretOf + token.key];
    require((id == 0 && secret.isNull()) || fitsFingerprint(token.secret, json::text(secret)), kWrongToken,
            "This token is not the player's.");
    return id;
}

Player newPlayer(World& world, const Token& token)
{
    const Player player = world.addPlayer(world.setup.firstFarm);
    player["account"]["mid"] = token.key;
    player["account"]["secret"] = fingerprint(token.secret);
    playerIdOf(world, token.key) = player.id();
    return player;
}

/// True when he has withdrawn and his time to think again is over. Nothing is left of him then.
bool removeIfOver(Player player)
{
    if (endOfAccount(player) == 0 || player.world().now() < endOfAccount(player))
        return false;
    // The key stays his own, whoever else comes to know it.
    player.world()[kSecretOf + json::text(player["account"], "mid")] = player["account"]["secret"];
    player.world().removePlayer(player.id());
    return true;
}

const Errand kEndOfAccount{"account_ends", [](Player player) { removeIfOver(player); }};

// --- Logging in --------------------------------------------------------------------------------------------

Json::Value welcome(const Call& call, Player player)
{
    require(endOfAccount(player) == 0, kForbidden, "This player has withdrawn.");
    player["account"]["language"] = json::text(call.data, "language_code").substr(0, kLongestLanguage);
    beginSession(player, json::integer(call.data, "serial"), call.cookies);
    player.settleNewLand(); // before the game hears which id is free
    makeNeighboursTrains(player);
    return record({{"result", "true"},
                   {"server_time", call.world.now()},
                   {"user_id", player.id()},
                   {"client_action_id", player.nextClientId()},
                   {"country_code", json::text(call.data, "country_code")},
                   {"cdn_url", call.world.setup.address + "/cdn/"},
                   {"wpq_event_is_active", hasCampaign(player)}});
}

/// Whom the platform has signed in, as a guest or with another provider.
Json::Value login(const Call& call)
{
    const Token token = tokenOf(call);
    const std::string guest = json::text(call.data, "guest_mid");
    require(guest.empty() || guest == token.key, kWrongToken, "This is another guest's token.");
    const Id id = playerWith(call.world, token);
    const bool isNew = id == 0 || removeIfOver(call.world.player(id));
    const Player player = isNew ? newPlayer(call.world, token) : call.world.player(id);
    player["account"]["is_guest"] = !guest.empty();
    Json::Value reply = welcome(call, player);
    if (isNew && call.world.setup.firstFarm == "new") // until he has chosen a name
        player["nickname"] = textFor(player, "farm_name", "MY_FARM");
    return reply;
}

/// Any player, for those who know the developers' secret.
Json::Value loginDeveloper(const Call& call)
{
    const Id id = std::strtoll(cookie(call.cookies, "user_id").c_str(), nullptr, 10);
    const bool knowsSecret =
        fitsFingerprint(cookie(call.cookies, "user_ticket"), fingerprint(call.world.setup.developerSecret));
    require(knowsSecret && call.world.hasPlayer(id), kWrongToken, "The player or the secret is wrong.");
    return welcome(call, call.world.player(id));
}

// --- The account -------------------------------------------------------------------------------------------

Json::Value answer(const char* status)
{
    return record({{"result", true}, {"status", status}});
}

/// Before anybody is logged in, only the platform's token tells whose account it may be.
Id askedAccount(const Call& call)
{
    const Token token = tokenOf(call);
    require(json::text(call.data, "mid") == token.key, kForbidden, "This is another player's account.");
    return playerWith(call.world, token);
}

Json::Value checkAccount(const Call& call)
{
    const Id id = askedAccount(call);
    if (id != 0 && !removeIfOver(call.world.player(id)))
        return answer(endOfAccount(call.world.player(id)) == 0 ? "ACTIVATED" : "PENDING");
    // Who comes back too late hears so once. Then he may begin anew.
    Json::Value& former = playerIdOf(call.world, json::text(call.data, "mid"));
    return answer(std::exchange(former, Json::nullValue).isNull() ? "NONE" : "DELETED");
}

Json::Value restoreAccount(const Call& call)
{
    const Player player = call.world.player(askedAccount(call));
    const Time end = endOfAccount(player);
    require(end == 0 || call.world.now() < end, kNotNow, "It is too late for that.");
    player["deleted_at"] = Json::nullValue;
    return answer(end == 0 ? "ACTIVATED" : "REACTIVATED");
}

void deleteAccount(const Call& call)
{
    require(call.text("mid") == json::text(call.player["account"], "mid"), kForbidden,
            "This is another player's account.");
    // A guest is not asked again: if the game ends before his phone has forgotten him, he starts anew.
    const bool isGuest = json::flag(call.player["account"], "is_guest");
    const Time end = call.world.now() + (isGuest ? 0 : kTimeToThinkAgain);
    call.player["deleted_at"] = end;
    kEndOfAccount.plan(call.player, end + kTimeInTransit); // the game may ask once more how this went
}

void verifyToken(const Call& call)
{
    require(playerWith(call.world, Token(call.text("koravel_token"))) == call.player.id(), kWrongToken,
            "This token belongs to another player.");
}

const AddActions kActions{{"login", loginDeveloper, For::Anybody},
                          {"login_guest_new", login, For::Anybody},
                          {"login_koravel", login, For::Anybody},
                          {"user_account_check", checkAccount, For::Anybody},
                          {"user_restore_account", restoreAccount, For::Anybody},
                          once("user_delete_account", deleteAccount),
                          once("verify_auth", verifyToken)};

} // namespace

Id playerWithKey(World& world, const std::string& key)
{
    const Id id = json::integer(playerIdOf(world, key));
    return world.hasPlayer(id) ? id : 0;
}

void endOldAccounts(World& world)
{
    for (const Id id : world.store().search().owners("deleted_at"))
        removeIfOver(world.player(id));
}

} // namespace server
