// No farm is lost: not to another player, a full disk, a damaged file or a second server.
#include "tests/server/ActionTest.h"

#include <csignal>
#include <filesystem>

#include <sys/resource.h>

namespace {

namespace fs = std::filesystem;
using namespace server;

// Stores whatever the request brings, unchecked, to stand for an action that takes no care of its
// input.
void keepAll(const Call& call)
{
    call.player["kept"] = call.data;
}

// Defined at namespace scope, so the action is known before the first test starts a server.
const AddActions kActions{once("test_keep_all", keepAll)};

/// No file can grow meanwhile.
class FullDisk
{
public:
    // A write beyond the limit raises SIGXFSZ, which by default ends the process. Ignored, it lets
    // the write fail with an error that the server can report.
    FullDisk() : m_handler(std::signal(SIGXFSZ, SIG_IGN))
    {
        getrlimit(RLIMIT_FSIZE, &m_limit);
        // Just the soft limit drops to 0. An ordinary process could not raise a lowered hard limit
        // again, and the destructor would fail to restore it.
        const rlimit none{0, m_limit.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
    }
    ~FullDisk()
    {
        // The limit goes back first, so that no write can meet the old handler while files still
        // cannot grow.
        setrlimit(RLIMIT_FSIZE, &m_limit);
        std::signal(SIGXFSZ, m_handler);
    }

private:
    void (*m_handler)(int);
    rlimit m_limit;
};

class ServerStoreTest : public ActionTest
{
protected:
    // Tries to start a second server on the folder and returns its complaint. A server that does
    // start is gone again at the end of the `try` block, and the text returned then matches none
    // of the expected ones.
    std::string faultAtStart(const std::string& path)
    {
        try {
            const GameServer other(path);
        } catch (const std::runtime_error& fault) {
            return fault.what();
        }
        return "it started";
    }

    const std::string file = home + "/world.db";
};

TEST_F(ServerStoreTest, DeepNestingHarmsNobody)
{
    const Json::Value before = player()["objects"];
    constexpr int kLevels = 192; // about as many as a request may have
    const std::string deep = std::string(kLevels, '[') + std::string(kLevels, ']');
    // The nesting sits in a field that the settings do not know; the action succeeds and keeps
    // just the two known ones.
    const std::string settings =
        R"({"user_push_config_list": [{"activate": true, "push_off": 1, "x": )" + deep + "}]}";
    EXPECT_EQ(codes(act("user_push_config_set", settings)), Codes{0});
    EXPECT_EQ(player()["settings"], parsed(R"({"activate": true, "push_off": 1})"));
    EXPECT_EQ(codes(act("test_keep_all", deep)), Codes{kFailed}) << "not even through a careless action";

    // After a new start the player comes from the store, so this checks what was written and not
    // what was in memory.
    start();
    EXPECT_EQ(player()["objects"], before);
    EXPECT_FALSE(player().isMember("kept"));
}

TEST_F(ServerStoreTest, WhatCannotBeSavedIsNotConfirmed)
{
    // The same request is sent twice. The failed attempt must not use it up, and the count must
    // end at 1, not 2.
    const std::string request = batch({game.action("ping")});
    Json::Value reply;
    {
        // The inner block ends the shortage before the request is repeated.
        const FullDisk full;
        reply = send(game, request);
    }
    EXPECT_EQ(reply["error_code"], 500);
    // The change is undone in memory too, not just missing on disk.
    EXPECT_FALSE(player().isMember("pings"));

    EXPECT_EQ(codes(send(game, request)["result"][0]["data"]), Codes{0});
    start();
    EXPECT_EQ(player()["pings"], 1);
}

TEST_F(ServerStoreTest, WhatIsConfirmedOutlivesACrash)
{
    act("ping");
    // Copied while the server is running, so the copy has what a sudden end would leave, without
    // an orderly close. Its own folder lets a second server open it beside the first.
    fs::copy(home, folder.path + "as it was", fs::copy_options::recursive);
    EXPECT_EQ(GameServer(folder.path + "as it was").player(game.player)["pings"], 1);
}

TEST_F(ServerStoreTest, ADamagedStoreIsReportedAndLeftAsItIs)
{
    server.reset();
    const std::string whole = engine::Files::read(file);
    // Empty, no database at all, cut in half, short by 100 bytes, and intact for 4096 bytes with
    // filler after them. The last needs a store of at least 4096 bytes, or the subtraction wraps
    // around.
    const std::string damaged[] = {"", "{}", whole.substr(0, whole.size() / 2),
                                   whole.substr(0, whole.size() - 100),
                                   whole.substr(0, 4096) + std::string(whole.size() - 4096, 'x')};
    for (const std::string& content : damaged) {
        engine::Files::write(file, content);
        EXPECT_TRUE(faultAtStart(home).starts_with("the store " + file)) << content.size();
        // Compared inside `EXPECT_TRUE`, so that a failure prints the size and not the whole
        // store.
        EXPECT_TRUE(engine::Files::read(file) == content) << content.size();
    }
    engine::Files::write(file, whole);
    start();
    EXPECT_EQ(codes(act("ping")), Codes{0});
}

TEST_F(ServerStoreTest, WhatIsMissingOrSpoiledInAUsedFolderIsNotReplacedInSilence)
{
    server.reset();
    const std::string secret = home + "/developer.secret";
    const std::string whole = engine::Files::read(secret);
    // Empty, one character short, one line break too many, and the wrong characters: even a small
    // deviation has to stop the start.
    for (const std::string& spoiled : {std::string(), whole.substr(1), whole + "\n", std::string(32, 'x')}) {
        engine::Files::write(secret, spoiled);
        EXPECT_TRUE(faultAtStart(home).starts_with(secret + " does not hold")) << spoiled;
    }
    engine::Files::write(secret, whole);
    // The secret still lies in the folder, which marks it as used; a new, empty store must not
    // take the place of the missing one.
    fs::rename(file, file + ".away");
    EXPECT_TRUE(faultAtStart(home).starts_with("the store " + file + " has vanished"));
    fs::rename(file + ".away", file);
    start();
    EXPECT_EQ(codes(act("ping")), Codes{0});
}

TEST_F(ServerStoreTest, OneFolderHasOneServer)
{
    EXPECT_EQ(faultAtStart(home), "another server runs in " + home);
    // Going past the server straight to the store fails as well, and the running server goes on
    // answering.
    EXPECT_THROW(Database{file}, StoreFault);
    EXPECT_EQ(codes(act("ping")), Codes{0});

    server.reset();
    // Now the store is held without a server, so the start gets past the check on the folder and
    // fails at the lock of the store itself.
    const Database intruder(file);
    EXPECT_TRUE(faultAtStart(home).ends_with("locked"));
}

TEST_F(ServerStoreTest, TheClockDoesNotGoBackAtARestart)
{
    const auto now = [this] { return server->use([](World& world) { return world.now(); }); };
    const Time before = now();
    server->advanceClock(3600);
    start();
    // Not an exact match, because time may pass during the restart.
    EXPECT_GE(now(), before + 3600);
}

} // namespace
