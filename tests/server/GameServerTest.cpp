// The server as it is reached over the wire.
#include "engine/Clock.h"
#include "engine/Durations.h"
#include "server/Agenda.h"
#include "server/Downloads.h"
#include "tests/Folders.h"
#include "tests/server/ActionTest.h"

#include <httplib.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <filesystem>
#include <regex>

#include <netinet/in.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;
namespace json = engine::json;
using server::GameServer;

// Talks to a running server through its sockets and checks what lies around the actions:
// encryption, restarts, limits, file permissions, ordered troubles and a quick end. client builds
// a connection that trusts the authority in the home folder and carries the player's cookies; post
// and reply send through it, and counts reads the ping counts from the answer. A ping serves as a
// probe, since its count tells whether a request was carried out once, twice or not at all.
// Calling start again brings the server back on the same home folder, so what was saved there must
// carry over.
constexpr const char* kActions = "/farm_vlumo/api/actions";

class GameServerTest : public ActionTest
{
protected:
    std::string batchOf(std::initializer_list<const char*> names)
    {
        std::vector<Json::Value> actions;
        for (const char* name : names)
            actions.push_back(game.action(name));
        return batch(actions);
    }

    httplib::Client client(const Game& asking) const { return client(asking, server->address()); }
    httplib::Client client(const Game& asking, const std::string& address) const
    {
        httplib::Client made(address);
        // The authority is loaded from disk for each client, so one that was replaced at a restart
        // is picked up.
        made.set_ca_cert_path(home + "/authority.pem");
        std::string cookies;
        for (const auto& [name, value] : asking.cookies)
            cookies += name + "=" + value + "; ";
        made.set_default_headers({{"Cookie", cookies}});
        return made;
    }
    httplib::Result post(const std::string& path, const std::string& body)
    {
        httplib::Client sending = client(game);
        // Paths of the developer need the secret. It is read from its file on each post, because a
        // restart may replace it.
        if (path.starts_with("/developer/"))
            sending.set_bearer_token_auth(engine::Files::read(home + "/developer.secret"));
        return sending.Post(path, body, "application/json");
    }
    Json::Value reply(const std::string& path, const std::string& body)
    {
        const httplib::Result result = post(path, body);
        return parsed(result ? result->body : "no reply: " + httplib::to_string(result.error()));
    }

    /// The count in each result of a reply.
    static std::vector<int> counts(const Json::Value& reply)
    {
        std::vector<int> found;
        for (const Json::Value& result : json::list(reply, "result"))
            found.push_back(result["data"]["result_list"][0]["count"].asInt());
        return found;
    }

    static int portOf(const std::string& address)
    {
        return std::stoi(address.substr(address.rfind(':') + 1));
    }
    /// Whoever calls there says nothing yet.
    static int connectedTo(const std::string& address)
    {
        // Opens a bare TCP line and starts no TLS handshake. The caller has to close it. EXPECT
        // does not return early, so the descriptor comes back even if connecting failed.
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        place.sin_port = htons(static_cast<std::uint16_t>(portOf(address)));
        const int line = ::socket(AF_INET, SOCK_STREAM, 0);
        EXPECT_EQ(::connect(line, reinterpret_cast<sockaddr*>(&place), sizeof place), 0);
        return line;
    }

    // Read from the player's state and not by a request, so looking adds no ping.
    std::int64_t pings() { return json::integer(player(), "pings"); }
};

using Counts = std::vector<int>;

TEST_F(GameServerTest, ShowsItsPicturesInEachLanguage)
{
    httplib::Client reader = client(game);
    for (const std::string language : {"en", "ja", "ko", "th", "zh-tw"}) {
        const httplib::Result found = reader.Get("/images/notice_market_" + language + ".png");
        ASSERT_TRUE(found) << language;
        EXPECT_EQ(found->status, 200) << language;
    }
}

TEST_F(GameServerTest, ItsGoodsCarryTheirEnglishNamesForALanguageThatLacksThem)
{
    const Json::Value base =
        server->use([](server::World& world) { return server::infoFile(world, "base", "ko"); });
    EXPECT_EQ(json::text(base["item"][0], "item_name"), "Wheat");
    for (const Json::Value& item : base["item"])
        EXPECT_FALSE(json::text(item, "item_name").empty()) << json::compact(item);
}

TEST_F(GameServerTest, ABrowserCanOpenEachLinkAndNothingElse)
{
    httplib::Client browser(server->pages());
    const auto status = [&](const std::string& path) {
        const httplib::Result found = browser.Get(path);
        return found ? found->status : 0;
    };
    server->setEvents("MISSION_STICKER,SHOP_GEM_BONUS,notices");
    for (const std::string language : {"en", "ja", "ko", "th", "zh-tw"}) {
        std::string files;
        server->use([&](server::World& world) {
            files = json::compact(server::infoFile(world, "notice", language)) +
                    json::compact(server::infoFile(world, "event", language));
        });
        // Group 1 holds the whole link and group 2 its path, which is what status asks for. The
        // count of two keeps the loop from passing on files without links.
        const std::regex link("\"(" + server->pages() + "(/[^\"]+))\"");
        const std::sregex_iterator links(files.begin(), files.end(), link);
        EXPECT_EQ(std::distance(links, {}), 2) << files;
        for (auto found = links; found != std::sregex_iterator(); ++found)
            EXPECT_EQ(status((*found)[2]), 200) << found->str();
        EXPECT_EQ(status("/odds/" + language), 200);
    }
    // French is not among the five languages, so the next best wish wins: Korean at 0.8 before
    // English at 0.5.
    const httplib::Result page = browser.Get("/stickers", {{"Accept-Language", "fr, ko;q=0.8, en;q=0.5"}});
    ASSERT_TRUE(page);
    const std::regex picture("src=\"([^\"]+)\"");
    const std::sregex_iterator pictures(page->body.begin(), page->body.end(), picture);
    EXPECT_EQ(std::distance(pictures, {}), 6);
    EXPECT_EQ(status((*pictures)[1]), 200);
    EXPECT_NE(page->body.find("마을 스티커"), std::string::npos);

    // What the other port serves is closed here, and so is a path that climbs out of the image
    // folder.
    for (const char* closed : {"/farm_vlumo/api/version", "/developer/world", "/images/../authority.pem"})
        EXPECT_EQ(status(closed), 404) << closed;
    // The server may hang up before it has taken the whole body, so a missing reply is as good as
    // a 404.
    const httplib::Result sent = browser.Post("/stickers", std::string(100'000, ' '), "text/plain");
    EXPECT_TRUE(!sent || sent->status == 404);
}

TEST_F(GameServerTest, CarriesOutAListOfActionsInOrder)
{
    const Json::Value answer = reply(kActions, batchOf({"ping", "ping"}));
    EXPECT_EQ(answer["error_code"], 0);
    EXPECT_EQ(answer["result"][1]["name"], "ping");
    EXPECT_EQ(counts(answer), (Counts{1, 2}));
}

TEST_F(GameServerTest, TakesABareBodyForTheActionOfItsAddress)
{
    const Json::Value answer = reply("/farm_vlumo/api/ping", json::compact(game.action("ping")));
    EXPECT_EQ(answer["result"]["data"]["result_list"][0]["count"], 1);
    EXPECT_EQ(pings(), 1);
}

TEST_F(GameServerTest, RemembersPlayersAndAuthorityAfterARestart)
{
    reply(kActions, batchOf({"ping"}));
    const std::string authority = engine::Files::read(server->authorityFile());
    start();
    EXPECT_EQ(counts(reply(kActions, batchOf({"ping"}))), Counts{2});
    EXPECT_EQ(engine::Files::read(server->authorityFile()), authority);
}

TEST_F(GameServerTest, IsTrustedAlsoOnceTheDevicesClockHasBeenSetRight)
{
    // One day after the epoch and 4,102,444,800 / 86,400 = 47,482 days after it. The certificate
    // must be valid at both times.
    for (const std::time_t clock : {std::time_t{86'400}, std::time_t{4'102'444'800}}) {
        httplib::Client asking = client(game);
        // Moves the time at which this client checks the certificate; the server's clock stays as
        // it is.
        X509_VERIFY_PARAM_set_time(SSL_CTX_get0_param(asking.ssl_context()), clock);
        EXPECT_TRUE(asking.Get("/stickers")) << clock;
    }
}

TEST_F(GameServerTest, GoesOnFromTheLastRequestWhenTheDevicesClockHasBeenSetBack)
{
    const auto now = [this] { return server->use([](server::World& world) { return world.now(); }); };
    reply(kActions, batchOf({"ping"}));
    const std::int64_t before = now();
    // 400 days back, in microseconds. The restarted server must take up the time of the last
    // request, or now would lie 400 days behind before.
    engine::Clock::hold(engine::Clock::microseconds() - 400 * engine::kDay * 1'000'000);
    start();
    EXPECT_NEAR(static_cast<double>(now()), static_cast<double>(before), 10);
    // The clock is shared by the whole process, so it would stay held for the tests that follow.
    engine::Clock::runFreely();
}

TEST_F(GameServerTest, KeepsNothingOfARejectedRequest)
{
    Json::Value foreign = game.action("ping");
    foreign["login_id"] = 200;
    // The foreign action comes second and still undoes the ping before it: a list is refused as a
    // whole.
    EXPECT_EQ(reply(kActions, batch({game.action("ping"), foreign}))["error_code"], 401);
    EXPECT_EQ(reply(kActions, "{broken")["error_code"], 400);
    EXPECT_EQ(reply(kActions, R"({"actions": [7]})")["error_code"], 401);
    EXPECT_EQ(pings(), 0);
}

TEST_F(GameServerTest, SlowAndEndlessCallersKeepNobodyOut)
{
    // If each open line kept a worker busy until it spoke, 300 of them could hold up the ping for
    // longer than the four seconds allowed.
    std::vector<int> silent(300);
    for (int& socket : silent)
        socket = connectedTo(server->address());
    const auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(counts(reply(kActions, batchOf({"ping"}))), Counts{1});
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(4));
    for (const int socket : silent)
        ::close(socket);

    const std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context(SSL_CTX_new(TLS_client_method()),
                                                                    SSL_CTX_free);
    const std::unique_ptr<BIO, decltype(&BIO_free_all)> line(BIO_new_ssl_connect(context.get()),
                                                             BIO_free_all);
    BIO_set_conn_hostname(line.get(), ("127.0.0.1:" + std::to_string(portOf(server->address()))).c_str());
    ASSERT_GT(BIO_puts(line.get(), "GET /farm_vlumo/api/version HTTP/1.1\r\n"), 0);
    // The BIO connects and shakes hands at its first write. Before that there is no socket on
    // which to set the timeout.
    const timeval patience{1, 0}; // nobody reads what comes after the end
    ::setsockopt(static_cast<int>(BIO_get_fd(line.get(), nullptr)), SOL_SOCKET, SO_SNDTIMEO, &patience,
                 sizeof patience);
    // One header is 6 + 1000 + 2 = 1008 bytes, so 50,000 of them are about 50 MB. The loop ends
    // early once the server hangs up or a write stalls for a second.
    constexpr int kFarTooMuch = 50'000;
    const std::string header = "More: " + std::string(1000, 'x') + "\r\n";
    int sent = 0;
    while (sent < kFarTooMuch && BIO_puts(line.get(), header.c_str()) > 0)
        ++sent;
    EXPECT_LT(sent, kFarTooMuch);
}

TEST_F(GameServerTest, TheProgramEndsAtOnceWhoeverWaitsAndWhateverIsUnderWay)
{
    server.reset();
    int output[2];
    ASSERT_EQ(pipe(output), 0);
    const pid_t program = fork();
    if (program == 0) {
        dup2(output[1], STDOUT_FILENO);
        execl(serverProgram().c_str(), "tobbinmoor-server", home.c_str(), nullptr);
        // Reached if execl fails. _exit leaves at once, without running the clean-up of the copied
        // test process.
        _exit(127);
    }
    // While this end stayed open, reading would not notice that the program has died, and the loop
    // below would wait forever.
    close(output[1]);
    std::string address;
    // The first line of output is the address. Waiting for it also means waiting until the program
    // has come up.
    for (char letter = 0; read(output[0], &letter, 1) == 1 && letter != '\n';)
        address += letter;

    const int silent = connectedTo(address);
    std::thread busy([&] {
        httplib::Client sending = client(game, address);
        // One batch of 4000 pings keeps the server at work while the signal comes. The result is
        // ignored, as the line may be cut.
        std::vector<Json::Value> pings(4000);
        std::ranges::generate(pings, [&] { return game.action("ping"); });
        sending.Post(kActions, batch(pings), "application/json");
    });
    std::this_thread::sleep_for(std::chrono::milliseconds(100)); // they take longer
    const auto start = std::chrono::steady_clock::now();
    kill(program, SIGTERM);
    int status = -1;
    // A status of 0 means that the program ended by itself with code 0; death by the signal would
    // give another value.
    waitpid(program, &status, 0);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(2));
    EXPECT_EQ(status, 0);
    // The thread holds address by reference, so it must end before this test does.
    busy.join();
    close(silent);
    close(output[0]);
}

TEST_F(GameServerTest, IsNotTrustedUnderAnotherAuthority)
{
    const GameServer other(folder.path + "other");
    httplib::Client client(server->address());
    client.set_ca_cert_path(other.authorityFile());
    EXPECT_EQ(client.Post(kActions).error(), httplib::Error::SSLServerVerification);
}

TEST_F(GameServerTest, KeepsItsSecretsFromOthers)
{
    const std::string seen = server->developerSecret();
    // Lets others read the file, after which the secret may be known. The next start must
    // therefore make a new one.
    fs::permissions(home + "/developer.secret", fs::perms::others_read, fs::perm_options::add);
    start();
    EXPECT_NE(server->developerSecret(), seen);
    // A missing file reports unknown permissions, which have these bits set, so it fails here as
    // well.
    for (const char* name : {"authority.key", "developer.secret", "world.db", "world.db-wal"}) {
        const fs::perms perms = fs::status(home + "/" + name).permissions();
        EXPECT_EQ(perms & (fs::perms::group_all | fs::perms::others_all), fs::perms::none) << name;
    }
}

TEST_F(GameServerTest, OpensItsInsideOnlyForTheSecret)
{
    const std::string path = "/developer/player/" + std::to_string(game.player);
    // Nothing, a wrong word, and the right secret with one character more, which a comparison of
    // just the beginning would let in.
    for (const std::string& secret :
         {std::string(), std::string("guessed"), server->developerSecret() + "0"}) {
        httplib::Client stranger = client(game);
        stranger.set_bearer_token_auth(secret);
        EXPECT_EQ(stranger.Get(path)->status, 401);
        const httplib::Result result = stranger.Post(path, R"({"pings": 5})", "application/json");
        EXPECT_TRUE(!result || result->status == 401); // it may hang up before the body is sent
    }
    EXPECT_EQ(pings(), 0);
}

TEST_F(GameServerTest, ReplacesABrokenAuthority)
{
    server.reset();
    engine::Files::write(home + "/authority.pem", "broken");
    start();
    EXPECT_EQ(counts(reply(kActions, batchOf({"ping"}))), Counts{1});
}

TEST_F(GameServerTest, DeletesOnlyTheArchivesThatItMade)
{
    // Two packs meet three files that are already there. spring.zip is empty and must be built
    // anew, while winter.zip and holidays.jpg hold somebody's own data and must stay, although a
    // pack is called winter too.
    folder.put("packs/spring/a.png", "a");
    folder.put("packs/winter/a.png", "a");
    for (const char* name : {"holidays.jpg", "winter.zip"})
        folder.put(std::string("server/packs/") + name, "mine");
    folder.put("server/packs/spring.zip", ""); // as a power cut has left it
    start();
    EXPECT_GT(fs::file_size(home + "/packs/spring.zip"), 0);
    fs::remove_all(folder.path + "packs");
    start();
    EXPECT_FALSE(fs::exists(home + "/packs/spring.zip"));
    for (const char* name : {"holidays.jpg", "winter.zip"})
        EXPECT_EQ(engine::Files::read(home + "/packs/" + name), "mine");
}

TEST_F(GameServerTest, LimitsABodyAfterInflatingIt)
{
    httplib::Client packing = client(game);
    packing.set_compress(true);
    const auto status = [&](const char* path, std::size_t padding) {
        // Blanks before JSON are legal and compress to almost nothing, so 3,000,000 of them travel
        // as a small body. The limit lies between the two sizes and counts what comes out.
        const auto result =
            packing.Post(path, std::string(padding, ' ') + batchOf({"ping"}), "application/json");
        return result ? result->status : 0;
    };
    EXPECT_EQ(status(kActions, 500'000), 200);
    EXPECT_EQ(status(kActions, 3'000'000), 413);
    EXPECT_NE(status("/farm_vlumo/elsewhere", 3'000'000), 200);
    EXPECT_EQ(pings(), 1);
}

TEST_F(GameServerTest, SendsAReplyOnceHoweverManyRangesAreAskedFor)
{
    const char* path = "/farm_vlumo/api/version";
    const auto whole = client(game).Get(path);
    // Each of the three ranges covers the whole body, so honouring them would send it three times.
    const auto ranges = client(game).Get(path, {{"Range", "bytes=0-,0-,0-"}});
    ASSERT_TRUE(whole && ranges);
    EXPECT_EQ(ranges->body, whole->body);
}

TEST_F(GameServerTest, SpoilsOneReplyAfterTheOther)
{
    // Troubles wait in line and each request uses up one. The error code keeps the ping from being
    // carried out: 0. The dropped reply still counts: 1. The doubled one tells of a single ping
    // twice: 2. The broken text hides the third, so the last answer says 4.
    server->spoilNext({.errorCode = 1410});
    server->spoilNext({.dropped = true});
    server->spoilNext({.twice = true});
    server->spoilNext({.text = "{\"result\""});

    EXPECT_EQ(reply(kActions, batchOf({"ping"}))["error_code"], 1410);
    EXPECT_EQ(pings(), 0);
    EXPECT_FALSE(post(kActions, batchOf({"ping"})));
    EXPECT_EQ(pings(), 1);
    EXPECT_EQ(counts(reply(kActions, batchOf({"ping"}))), (Counts{2, 2}));
    EXPECT_EQ(post(kActions, batchOf({"ping"}))->body, "{\"result\"");
    EXPECT_EQ(counts(reply(kActions, batchOf({"ping"}))), Counts{4});
}

TEST_F(GameServerTest, ATroubleWaitsForItsAction)
{
    // A trouble bound to an action lets other requests pass: the first ping is unharmed, the batch
    // with mail_get is spoilt. Its ping is still carried out once, which makes 2. The refusal
    // likewise holds for one request.
    server->spoilNext({.repeated = true, .action = "mail_get"});
    server->refuseNext("user_info_get", 31005);
    EXPECT_EQ(counts(reply(kActions, batchOf({"ping"}))), Counts{1});
    EXPECT_EQ(reply(kActions, batchOf({"ping", "mail_get"}))["result"][0]["error_code"], 150001);
    EXPECT_EQ(pings(), 2);
    EXPECT_EQ(codes(act("user_info_get")), Codes{31005});
    EXPECT_EQ(codes(act("user_info_get")), Codes{0});
    EXPECT_TRUE(server->takeRefusals().empty()) << "it was ordered";
}

TEST_F(GameServerTest, DoesWhatItHasPlannedWithoutBeingAsked)
{
    static std::atomic<int> done;
    const server::Errand wave{"wave", [](server::Player) { ++done; }};
    change([&](server::Player player) { wave.plan(player, player.world().now() + 60); });
    EXPECT_EQ(done, 0);
    // Sixty seconds later the errand is due. No request is sent, so the loop waits in real time,
    // for ten seconds at most.
    server->advanceClock(60);
    const auto patience = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (done == 0 && std::chrono::steady_clock::now() < patience)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(done, 1);
}

TEST_F(GameServerTest, IsLateAndStillEndsAtOnce)
{
    using Clock = std::chrono::steady_clock;
    server->spoilNext({.lateSeconds = 0.2});
    auto start = Clock::now();
    reply(kActions, batchOf({"ping"}));
    EXPECT_GE(Clock::now() - start, std::chrono::milliseconds(200));

    server->spoilNext({.lateSeconds = 60});
    std::thread asking([this] { post(kActions, batchOf({"ping"})); });
    // The first request made one ping, so 2 means that the second has been carried out and just
    // its reply is waiting. By then the thread is also done with server, which is reset next.
    while (pings() < 2)
        std::this_thread::yield();
    start = Clock::now();
    server.reset();
    EXPECT_LT(Clock::now() - start, std::chrono::seconds(10));
    asking.join();
}

TEST_F(GameServerTest, IsSetFromOutside)
{
    // 1,999,990,000 + 10,000 gives the 2e9 expected below, with a minute of slack for the time
    // that passes. The farm is for players who log in from now on: the new one starts above level
    // 40.
    reply("/developer/world", R"({"clock": 1999990000, "advance": 10000, "seed": 5, "farm": "grown"})");
    reply("/developer/player/" + std::to_string(game.player), R"({"pings": 41})");
    EXPECT_EQ(post("/developer/world", R"({"farm": "no such"})")->status, 400);
    EXPECT_GT(server->player(logIn("finn.other.1").player)["status"]["level"].asInt(), 40);
    const Json::Value answer = reply(kActions, batchOf({"ping"}));
    EXPECT_EQ(counts(answer), Counts{42});
    EXPECT_NEAR(answer["result"][0]["data"]["result_list"][0]["server_time"].asDouble(), 2e9, 60);

    post("/developer/trouble", R"({"error_code": 401, "times": 2})");
    for (const int code : {401, 401, 0})
        EXPECT_EQ(reply(kActions, batchOf({"ping"}))["error_code"], code);
}

TEST_F(GameServerTest, AnswersManyAtOnce)
{
    // The logins are finished before the first thread starts, since a growing vector could move
    // the games that the threads refer to.
    std::vector<Game> games;
    for (int i = 0; i < 8; ++i)
        games.push_back(logIn(std::to_string(i) + ".secret.1"));
    std::vector<std::thread> players;
    for (Game& playing : games) {
        players.emplace_back([&] {
            for (int turn = 0; turn < 5; ++turn)
                client(playing).Post(kActions, batch({playing.action("ping")}), "application/json");
        });
    }
    for (std::thread& playing : players)
        playing.join();
    for (const Game& played : games)
        EXPECT_EQ(server->player(played.player)["pings"], 5);
}

} // namespace
