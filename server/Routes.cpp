/*
 * Matches HTTP requests to handlers and turns what GameServer gives back into HTTP responses. The
 * groups of a path reach its handler as request.matches, so a pattern in kRoutes and the handler
 * beside it must agree on the number of groups and on what they admit. Handlers that need the
 * World itself reach it through server.use(); setAway() and changeForTest() learn from the cookies
 * who is playing. Developer addresses that change something go through changeBy(), which applies a
 * JSON object and then answers with one of the views.
 */
#include "server/Routes.h"

#include "engine/Files.h"
#include "server/Billing.h"
#include "server/GameServer.h"
#include "server/Session.h"
#include "server/Train.h"

#include <algorithm>
#include <cctype>
#include <exception>
#include <sstream>

namespace server {
namespace {

constexpr const char* kJson = "application/json";
constexpr int kBadRequest = 400;
constexpr int kNotAllowed = 403;
constexpr int kNotFound = 404;
// Goes into the "error_code" of a reply's body, not into the HTTP status as the three above do.
constexpr int kLoginExpired = 400002;

void answerActions(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    const Cookies sent = cookiesOf(request);
    // reply() works on this copy, so that the cookies as they came are still there for the
    // comparison below.
    Cookies cookies = sent;
    response.set_content(server.reply(request.matches[1], request.body, cookies), kJson);
    // Only a cookie that is new or has another value goes back. httplib's set_header() adds a
    // header instead of replacing one, so several cookies can be set in one response.
    for (const auto& [name, value] : cookies)
        if (const auto known = sent.find(name); known == sent.end() || known->second != value)
            response.set_header("Set-Cookie", name + "=" + value + "; Path=/; Secure; HttpOnly");
}

void answerStore(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    Json::Value receipt, reply;
    json::parse(request.body, receipt);
    try {
        server.use([&](World& world) { takeReceipt(world, fromJson<Receipt>(receipt)); });
        // Reached only if takeReceipt() has not thrown, so a reply has either "taken" or
        // "refused", never both.
        reply["taken"] = true;
    } catch (const Refusal& refusal) {
        response.status = kNotAllowed;
        reply["refused"] = refusal.what();
    }
    response.set_content(json::compact(reply), kJson);
}

// --- Away and back -----------------------------------------------------------------------------------------

void setAway(GameServer& server, const httplib::Request& request, httplib::Response& response, bool isAway)
{
    Json::Value reply;
    server.use([&](World& world) {
        // The id is 0 when the cookies lead to no player. That has to be tested before
        // world.player() is asked for him.
        const Id player = playerOf(world, cookiesOf(request));
        if (player != 0 && endOfAccount(world.player(player)) == 0) {
            world.player(player)["away"] = isAway;
            if (isAway)
                noteLeaving(world.player(player));
            reply["server_time"] = world.now();
            // The boxes are looked up in both directions, but they go into the reply only when he
            // comes back and there are some; otherwise the key "order_items" is absent.
            if (const Json::Value boxes = watchedTrainBoxes(world.player(player)); !isAway && !boxes.isNull())
                reply["order_items"] = boxes;
        } else {
            // The HTTP status stays as it is; the game finds the expired login in the body.
            reply["error_code"] = kLoginExpired;
        }
    });
    response.set_content(json::compact(reply), kJson);
}

void answerBackground(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    setAway(server, request, response, true);
}

void answerForeground(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    // The digits at the end of this path are not captured. Whose return it is follows from the
    // cookies alone.
    setAway(server, request, response, false);
}

// --- Downloads ---------------------------------------------------------------------------------------------

void answerVersions(GameServer& server, const httplib::Request&, httplib::Response& response)
{
    const Json::Value all = server.use([](World& world) { return versions(world); });
    response.set_content(json::compact(all), kJson);
}

void answerInfoFile(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    std::string topic = request.matches[1];
    // The path has the topic with a capital, as in "getBaseInfo", while infoFile() is given
    // "base". The pattern admits only the listed words, so the topic is never empty and front() is
    // allowed. The second group, however, may be empty.
    topic.front() = static_cast<char>(std::tolower(topic.front()));
    const Json::Value file =
        server.use([&](World& world) { return infoFile(world, topic, request.matches[2]); });
    response.set_content(json::compact(file), kJson);
}

/// Those with Japanese voices are only for who reads or hears that language. Readers of Chinese hear it, too.
bool isFor(const std::string& language, const Json::Value& pack)
{
    // A key that ends in "_ja" is left out for "en" and kept for "ja" and "zh-tw". Keys with any
    // other ending pass for each language.
    return !json::text(pack, "key").ends_with("_ja") || language == "ja" || language == "zh-tw";
}

void answerPackList(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    Json::Value list = packList(server.archives(), server.address());
    // Begins as an array and not as null, so that the game gets [] even when no pack is left for
    // the language.
    Json::Value packs(Json::arrayValue);
    for (const Json::Value& pack : list["ddrinfo"])
        if (isFor(request.matches[1], pack))
            packs.append(pack);
    list["ddrinfo"] = packs;
    response.set_content(json::compact(list), kJson);
}

void answerFile(const std::string& path, const char* type, httplib::Response& response)
{
    // An empty result stands for a missing file, so a file without content is answered with 404 as
    // well.
    const std::string content = engine::Files::read(path);
    if (content.empty())
        response.status = kNotFound;
    else
        response.set_content(content, type);
}

void answerPack(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    // The pattern admits neither a slash nor a second dot in the name, so it can only be an entry
    // of this very folder. Keep that in mind when widening the pattern.
    answerFile(server.archives() + "/" + request.matches[1].str(), "application/zip", response);
}

void answerImage(GameServer&, const httplib::Request& request, httplib::Response& response)
{
    // No slash is added here, since sampleImagesFolder() ends with one. Both image addresses share
    // this handler, and the folder after "stickers" is not captured, so equal file names give the
    // same picture.
    answerFile(sampleImagesFolder() + request.matches[1].str(), "image/png", response);
}

// --- The test addresses of the game's developer options ----------------------------------------------------

using TestChange = void (*)(const Player& player, const httplib::Match& numbers);

/// The first number is that of the player, who can only be the one who is logged in.
template <TestChange change>
void changeForTest(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    // With the test addresses switched off, the answer is 404 whoever asks. Id 0 is ruled out
    // before the comparison, because the path may contain 0 and would then fit a request without a
    // login. The pattern's limit of 18 digits keeps std::stoll() within 64 bits. The body is "{}"
    // in each case; only the status tells the outcome.
    server.use([&](World& world) {
        const Id player = playerOf(world, cookiesOf(request));
        if (!world.setup.hasTestAddresses)
            response.status = kNotFound;
        else if (player == 0 || player != std::stoll(request.matches[1]))
            response.status = kNotAllowed;
        else
            change(world.player(player), request.matches);
    });
    response.set_content("{}", kJson);
}

// Sets back only these two values; what earlier levels have brought him stays with him.
void resetLevel(const Player& player, const httplib::Match&)
{
    player["status"]["level"] = 1;
    player["status"]["exp"] = 0;
}

/// With all that the levels bring.
void addLevels(const Player& player, const httplib::Match& numbers)
{
    // Each turn credits just what is lacking: with 100 needed and 30 there, it is 70. Level and
    // experience are read anew every time, as the credit before may have changed them. If the need
    // is not above what he has, the turn passes without effect, and the loop still ends after the
    // given number of turns.
    for (int left = std::stoi(numbers[2]); left > 0; --left)
        if (const std::int64_t need = player.world().data().expNeeded(player.level()); need > player.exp())
            player.credit({Goods::exp(need - player.exp())});
}

void setMoney(const Player& player, const httplib::Match& numbers)
{
    // Replaces the balances instead of adding to them. The pattern allows nine digits, and
    // 999999999 still fits an int.
    player.wallet().set(Currency::Coin, std::stoi(numbers[2]));
    player.wallet().set(Currency::Gem, std::stoi(numbers[3]));
}

// --- For developers ----------------------------------------------------------------------------------------

using Answer = decltype(Route::answer);
using Change = void (*)(GameServer& server, const httplib::Request& request, const Json::Value& wanted);

/// Takes a JSON object, and says what is wrong with it or else shows the outcome.
template <Change change, Answer show>
void changeBy(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    // Stands for a body that cannot be parsed or is an array, a number or the like; an exception
    // puts its own words in its place. Only success returns early, so both kinds of failure end in
    // the 400 below.
    std::string fault = "The body is no JSON object.";
    try {
        if (Json::Value wanted; json::parse(request.body, wanted) && wanted.isObject()) {
            change(server, request, wanted);
            show(server, request, response);
            return;
        }
    } catch (const std::exception& failure) {
        fault = failure.what();
    }
    response.status = kBadRequest;
    response.set_content(fault + "\n", "text/plain");
}

void showWorld(GameServer& server, const httplib::Request&, httplib::Response& response)
{
    // The record is made inside use() and handed out as a value, so the text can be written
    // without touching the world again.
    const Json::Value shown = server.use([](World& world) {
        return record(
            {{"clock", world.now()}, {"farm", world.setup.firstFarm}, {"players", toJson(world.players())}});
    });
    response.set_content(json::indented(shown), kJson);
}

void setWorld(GameServer& server, const httplib::Request&, const Json::Value& wanted)
{
    // Settings whose key is absent stay as they are, which is why isMember() is asked first. The
    // samples are reloaded before anything else is set, and the events come last, after the clock
    // has been moved.
    if (json::flag(wanted, "reload"))
        server.reloadSamples();
    if (wanted.isMember("farm"))
        server.setFirstFarm(json::text(wanted, "farm"));
    if (wanted.isMember("test_addresses"))
        server.allowTestAddresses(json::flag(wanted, "test_addresses"));
    server.use([&](World& world) {
        if (wanted.isMember("clock"))
            world.setNow(json::integer(wanted, "clock"));
        // Comes after "clock", so the two can be combined: a clock of 1000 with an advance of 60
        // first sets 1000 and then moves on from there by 60.
        world.advanceClock(json::integer(wanted, "advance"));
        if (wanted.isMember("seed"))
            world.seed(static_cast<std::uint32_t>(json::integer(wanted, "seed")));
    });
    if (wanted.isMember("events"))
        server.setEvents(json::text(wanted, "events"));
}

void showPlayer(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    response.set_content(json::indented(server.player(std::stoll(request.matches[1]))), kJson);
}

/// Takes topics as showPlayer() gives them.
void setPlayer(GameServer& server, const httplib::Request& request, const Json::Value& wanted)
{
    // changeBy() calls showPlayer() next with the same request, so the outcome shown is that of
    // the same id.
    server.use([&](World& world) { world.player(std::stoll(request.matches[1])).restore(wanted); });
}

void showRefusals(GameServer& server, const httplib::Request&, httplib::Response& response)
{
    Json::Value shown(Json::arrayValue);
    for (const auto& [action, errorCode, message] : server.takeRefusals())
        shown.append(record({{"action", action}, {"error_code", errorCode}, {"message", message}}));
    response.set_content(json::indented(shown), kJson);
}

/// Spoils the next reply, or refuses the next entry of the "action"; so many "times".
void makeTrouble(GameServer& server, const httplib::Request&, const Json::Value& wanted)
{
    // Designated initializers have to follow the order in which Trouble declares its members.
    const Trouble trouble{.errorCode = json::number(wanted, "error_code"),
                          .lateSeconds = json::real(wanted, "late"),
                          .dropped = json::flag(wanted, "dropped"),
                          .twice = json::flag(wanted, "twice"),
                          .text = json::text(wanted, "text"),
                          .status = json::number(wanted, "status"),
                          .halved = json::flag(wanted, "halved"),
                          .stalled = json::flag(wanted, "stalled"),
                          .repeated = json::flag(wanted, "repeated"),
                          .action = json::text(wanted, "action")};
    // A missing, zero or negative "times" counts as 1. With "refuse", only the action and that
    // code are used, and the other keys have no effect.
    for (int times = std::max(json::number(wanted, "times"), 1); times > 0; --times) {
        if (wanted.isMember("refuse"))
            server.refuseNext(trouble.action, json::number(wanted, "refuse"));
        else
            server.spoilNext(trouble);
    }
}

// Group \w+ of the first pattern takes no slash, so the billing address does not fall to
// answerActions(). The limits on digits belong to the std::stoi() and std::stoll() calls in the
// handlers: raising them would let those throw.
constexpr Route kRoutes[] = {
    {"POST", "/farm_vlumo/api/(\\w+)", answerActions},
    {"POST", "/farm_vlumo/api/billing/koravel_(?:package_)?callback", answerStore},
    {"GET", "/farm_vlumo/api/enteredBackground", answerBackground},
    {"GET", "/farm_vlumo/api/enteredForeground_new/\\d+", answerForeground},
    {"GET", "/farm_vlumo/api/version", answerVersions},
    {"GET", "/farm_vlumo/api/get(Base|Lang|Notice|Event|Tsuri|House)Info/([\\w-]*).*", answerInfoFile},
    {"GET", "/farm_vlumo/api/getDdrInfo/2/android/([\\w-]+)/[sh]d", answerPackList},
    {"GET", "/farm_vlumo/api/reset_user/(\\d{1,18})/1", changeForTest<resetLevel>},
    {"GET", "/farm_vlumo/api/level_up/(\\d{1,18})/(\\d{1,3})", changeForTest<addLevels>},
    {"GET", "/farm_vlumo/api/set_user/(\\d{1,18})/(\\d{1,9})/(\\d{1,9})", changeForTest<setMoney>},
    {"GET", "/cdn/([\\w-]+\\.zip)", answerPack},
    {"GET", "/cdn/stickers/\\w+/(\\w+\\.png)", answerImage},
    {"GET", "/images/([\\w-]+\\.png)", answerImage},
    {"GET", "/developer/world", showWorld},
    {"POST", "/developer/world", changeBy<setWorld, showWorld>},
    {"GET", "/developer/player/(\\d{1,18})", showPlayer},
    {"POST", "/developer/player/(\\d{1,18})", changeBy<setPlayer, showPlayer>},
    {"GET", "/developer/refusals", showRefusals},
    {"POST", "/developer/trouble", changeBy<makeTrouble, showWorld>},
};

} // namespace

std::span<const Route> routes()
{
    // The span refers to a table that lives as long as the program, so callers may keep it.
    return kRoutes;
}

Cookies cookiesOf(const httplib::Request& request)
{
    Cookies cookies;
    std::istringstream text(request.get_header_value("Cookie"));
    // From "a=1; b=2" come a with 1 and b with 2; std::ws skips the blank after the semicolon. A
    // value may itself contain "=", because only the first one ends the name. Of two cookies with
    // one name the later counts, and without the header the map stays empty.
    for (std::string name, value; std::getline(text >> std::ws, name, '=') && std::getline(text, value, ';');)
        cookies[name] = value;
    return cookies;
}

} // namespace server
