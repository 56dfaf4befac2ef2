#include "server/Routes.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "server/Actions.h"
#include "server/GameServer.h"
#include "server/Session.h"

#include <algorithm>
#include <cctype>
#include <exception>
#include <sstream>

namespace server {
namespace {

namespace json = engine::json;

constexpr const char* kJson = "application/json";
constexpr int kUnreadable = 400;
constexpr int kNotLoggedIn = 401;
constexpr int kRepeated = 150001;
constexpr int kLoginExpired = 400002;
constexpr int kUnknownAction = 404;
constexpr int kNotFound = 404;
constexpr int kFailed = 500;

/// What was done before is not done twice, where that would matter.
Json::Value carryOut(World& world, const std::string& name, const Json::Value& request,
                     const Json::Value& data, Cookies& cookies)
{
    const NamedAction* action = findAction(name);
    if (!action) {
        engine::Log::write("Server: no action is called " + name);
        throw Refusal{kUnknownAction};
    }
    Json::Value result;
    result["name"] = name;
    const std::int64_t loginId = json::integer(request, "login_id");
    if (action->who == For::Players) {
        if (loginId == 0 || loginId != playerOf(world, cookies))
            throw Refusal{kNotLoggedIn};
        if (!takeSerial(world, loginId, json::integer(request, "serial")) && !action->isRepeatable) {
            result["error_code"] = kRepeated;
            return result;
        }
    }
    result["data"] = action->carryOut({world, loginId, data, cookies});
    return result;
}

/// The body is a list of named actions, or else the data of the one action that the address names.
Json::Value carryOutAll(World& world, const std::string& addressed, const Json::Value& body, Cookies& cookies)
{
    if (!body.isMember("actions"))
        return carryOut(world, addressed, body, body, cookies);
    Json::Value results(Json::arrayValue);
    for (const Json::Value& action : json::list(body, "actions"))
        results.append(
            carryOut(world, json::text(action, "name"), action, json::member(action, "data"), cookies));
    return results;
}

std::string replyTo(GameServer& server, const std::string& addressed, const std::string& text,
                    Cookies& cookies)
{
    Json::Value body;
    if (!json::parse(text, body) || !body.isObject())
        return refusal(kUnreadable);
    Json::Value reply;
    reply["error_code"] = 0;
    try {
        server.use([&](World& world) { reply["result"] = carryOutAll(world, addressed, body, cookies); });
    } catch (const Refusal& refused) {
        return refusal(refused.errorCode);
    } catch (const std::exception& fault) {
        engine::Log::write("Server: " + addressed + " failed: " + fault.what());
        return refusal(kFailed);
    }
    return json::compact(reply);
}

Cookies cookiesOf(const httplib::Request& request)
{
    Cookies cookies;
    std::istringstream text(request.get_header_value("Cookie"));
    for (std::string name, value; std::getline(text >> std::ws, name, '=') && std::getline(text, value, ';');)
        cookies[name] = value;
    return cookies;
}

void answerActions(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    const Cookies sent = cookiesOf(request);
    Cookies cookies = sent;
    response.set_content(replyTo(server, request.matches[1], request.body, cookies), kJson);
    for (const auto& [name, value] : cookies)
        if (const auto known = sent.find(name); known == sent.end() || known->second != value)
            response.set_header("Set-Cookie", name + "=" + value + "; Path=/; Secure; HttpOnly");
}

// --- Away and back -----------------------------------------------------------------------------------------

void setAway(GameServer& server, const httplib::Request& request, httplib::Response& response, bool isAway)
{
    Json::Value reply;
    server.use([&](World& world) {
        if (const std::int64_t player = playerOf(world, cookiesOf(request))) {
            world.player(player)["away"] = isAway;
            reply["server_time"] = world.now();
        } else {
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
    setAway(server, request, response, false);
}

// --- Downloads ---------------------------------------------------------------------------------------------

void answerVersions(GameServer& server, const httplib::Request&, httplib::Response& response)
{
    response.set_content(json::compact(versions(server.samples().data)), kJson);
}

void answerInfoFile(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    std::string topic = request.matches[1];
    topic.front() = static_cast<char>(std::tolower(topic.front()));
    response.set_content(json::compact(infoFile(server.samples().data, topic, request.matches[2])), kJson);
}

void answerPackList(GameServer& server, const httplib::Request&, httplib::Response& response)
{
    response.set_content(json::compact(packList(server.archives(), server.address())), kJson);
}

void answerPack(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    const std::string archive = engine::Files::read(server.archives() + "/" + request.matches[1].str());
    if (archive.empty())
        response.status = kNotFound;
    else
        response.set_content(archive, "application/zip");
}

// --- For developers ----------------------------------------------------------------------------------------

void showWorld(GameServer& server, const httplib::Request&, httplib::Response& response)
{
    Json::Value shown;
    server.use([&](World& world) {
        shown["clock"] = world.now();
        shown["state"] = world.state();
    });
    response.set_content(json::indented(shown), kJson);
}

/// Takes what showWorld() gives, or a part of it, and "seed".
void setWorld(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    Json::Value wanted;
    if (!json::parse(request.body, wanted) || !wanted.isObject()) {
        response.status = kUnreadable;
        return;
    }
    server.use([&](World& world) {
        if (wanted.isMember("clock"))
            world.setNow(json::integer(wanted, "clock"));
        if (wanted.isMember("seed"))
            world.seed(static_cast<std::uint32_t>(json::integer(wanted, "seed")));
        if (wanted["state"].isObject())
            world.state() = wanted["state"];
    });
    showWorld(server, request, response);
}

/// Spoils the next reply, or the next "times" ones.
void makeTrouble(GameServer& server, const httplib::Request& request, httplib::Response& response)
{
    Json::Value wanted;
    if (!json::parse(request.body, wanted) || !wanted.isObject()) {
        response.status = kUnreadable;
        return;
    }
    const Trouble trouble{.errorCode = static_cast<int>(json::integer(wanted, "error_code")),
                          .lateSeconds = json::real(wanted, "late"),
                          .dropped = json::flag(wanted, "dropped"),
                          .twice = json::flag(wanted, "twice"),
                          .text = json::text(wanted, "text"),
                          .status = json::number(wanted, "status"),
                          .halved = json::flag(wanted, "halved"),
                          .stalled = json::flag(wanted, "stalled")};
    for (std::int64_t times = std::max<std::int64_t>(json::integer(wanted, "times"), 1); times > 0; --times)
        server.spoilNext(trouble);
}

constexpr Route kRoutes[] = {
    {"POST", "/farm_vlumo/api/(\\w+)", answerActions},
    {"GET", "/farm_vlumo/api/enteredBackground", answerBackground},
    {"GET", "/farm_vlumo/api/enteredForeground_new/\\d+", answerForeground},
    {"GET", "/farm_vlumo/api/version", answerVersions},
    {"GET", "/farm_vlumo/api/get(Base|Lang|Notice|Event|Tsuri|House)Info/([\\w-]*).*", answerInfoFile},
    {"GET", "/farm_vlumo/api/getDdrInfo/2/android/[\\w-]+/[sh]d", answerPackList},
    {"GET", "/cdn/([\\w-]+\\.zip)", answerPack},
    {"GET", "/developer/world", showWorld},
    {"POST", "/developer/world", setWorld},
    {"POST", "/developer/trouble", makeTrouble},
};

} // namespace

std::span<const Route> routes()
{
    return kRoutes;
}

std::string refusal(int errorCode)
{
    Json::Value reply;
    reply["error_code"] = errorCode;
    reply["result"] = Json::arrayValue;
    return json::compact(reply);
}

} // namespace server
