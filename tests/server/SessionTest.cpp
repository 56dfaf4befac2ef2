// Who may do what at the game server, and how often.
#include "engine/Json.h"
#include "server/GameServer.h"
#include "tests/TestFolder.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <map>

namespace {

namespace json = engine::json;

/// Logs in with a token of the platform, and keeps the cookies that it gets.
class Phone
{
public:
    Phone(const server::GameServer& server, const std::string& token) : m_client(server.address())
    {
        m_client.set_ca_cert_path(server.authorityFile());
        m_cookies["user_token"] = token;
        player = ask("login_guest_new", R"({"serial": 1})")["result"]["data"]["user_id"].asInt();
    }

    Json::Value ask(const std::string& path, const std::string& body)
    {
        std::string cookies;
        for (const auto& [name, value] : m_cookies)
            cookies += name + "=" + value + "; ";
        const auto result =
            m_client.Post("/farm_vlumo/api/" + path, {{"Cookie", cookies}}, body, "application/json");
        const auto [first, last] = result->headers.equal_range("Set-Cookie");
        for (auto header = first; header != last; ++header) {
            const std::string& text = header->second;
            const std::size_t middle = text.find('=');
            m_cookies[text.substr(0, middle)] = text.substr(middle + 1, text.find(';') - middle - 1);
        }
        Json::Value reply;
        EXPECT_TRUE(json::parse(result->body, reply));
        return reply;
    }
    Json::Value act(const char* name, int player, int serial, const Json::Value& data = {})
    {
        Json::Value action;
        action["name"] = name;
        action["login_id"] = player;
        action["serial"] = serial;
        action["data"] = data;
        Json::Value body;
        body["actions"].append(action);
        return ask("actions", json::compact(body));
    }
    /// Gives the error code of the reply, or else of its result.
    int setMessages(int player, int serial, bool on)
    {
        Json::Value data;
        data["link_message_list"].append(on);
        const Json::Value reply = act("user_link_message_set", player, serial, data);
        return reply["error_code"] != 0 ? reply["error_code"].asInt()
                                        : json::number(reply["result"][0], "error_code");
    }

    int player = 0;

private:
    httplib::Client m_client;
    std::map<std::string, std::string> m_cookies;
};

TEST(SessionTest, PlayersActForThemselvesAndOnlyOnce)
{
    const TestFolder folder;
    server::GameServer server(folder.path + "server");
    const auto getsMessages = [&](int player) {
        bool on = false;
        server.use(
            [&](server::World& world) { on = json::flag(world.player(player)["settings"], "link_message"); });
        return on;
    };
    Phone mina(server, "mina.1"), finn(server, "finn.1");
    EXPECT_NE(mina.player, finn.player);

    EXPECT_EQ(mina.setMessages(mina.player, 2, true), 0);
    EXPECT_EQ(mina.setMessages(mina.player, 2, false), 150001);
    EXPECT_TRUE(getsMessages(mina.player)) << "the second one was a repetition";
    const Json::Value answer = mina.act("user_info_get", mina.player, 2)["result"][0];
    EXPECT_TRUE(answer["data"]["result_list"][0]["link_message"].asBool()) << "a question may be repeated";
    EXPECT_EQ(finn.setMessages(mina.player, 3, false), 401);
    EXPECT_EQ(finn.setMessages(finn.player, 2, true), 0);

    Phone newPhone(server, "mina.2");
    EXPECT_EQ(newPhone.player, mina.player);
    EXPECT_EQ(newPhone.setMessages(mina.player, 2, false), 0) << "a login starts the count anew";
    EXPECT_EQ(mina.setMessages(mina.player, 3, true), 401) << "she plays on the other phone now";
    const Json::Value account = mina.ask("user_account_check", R"({"mid": "finn"})")["result"]["data"];
    EXPECT_FALSE(account.isMember("status")) << "it is none of her business";
}

} // namespace
