/*
 * Runs an SslComm against a SyncServer on localhost over real sockets and looks at both ends: what
 * the server was told, and what the link hands to processResult. TestLink turns pushes into words
 * in one string, so a test can read what arrived and in which order. The fixture points EnvMgr at
 * the server's port and authority file before it makes the link. Holding a Use keeps the link
 * wanted, and dropping the last one closes it. Waiting goes through becomes(), since frames and
 * network keep different clocks.
 */
#include "Comm/SslComm.h"
#include "Base/EnvMgr.h"
#include "engine/Json.h"
#include "server/Certificates.h"
#include "server/SyncServer.h"
#include "server/SyncTicket.h"
#include "tests/EngineTest.h"
#include "tests/TestFolder.h"

#include <atomic>
#include <thread>

#include <dlfcn.h>
#include <netdb.h>

namespace {

/// While it lives, each name has two addresses, and only this machine's usual one answers.
struct RefusingAddress
{
    RefusingAddress() { isFirst = true; }
    ~RefusingAddress() { isFirst = false; }
    static inline std::atomic<bool> isFirst = false;
};

} // namespace

/// Stands before the system's own.
extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* hints, addrinfo** found)
{
    // RTLD_NEXT finds the definition after this one; an ordinary lookup by name could come back
    // here and recurse without end.
    static const auto system = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (!RefusingAddress::isFirst)
        return system(host, service, hints, found);
    const int fault = system("127.0.0.2", service, hints, found);
    return fault != 0 ? fault : system("127.0.0.1", service, hints, &(*found)->ai_next);
}

namespace {

/// Knows two more pushes than the game's own.
class TestLink : public SslComm
{
public:
    explicit TestLink(std::string& notes) : m_notes(notes) {}

private:
    void processResult(const Json::Value& push) override
    {
        if (push["name"] == "note")
            m_notes += json::text(push["data"], "text") + " ";
        else if (push["name"] == "leave")
            forcedDisconnect();
        else
            SslComm::processResult(push);
    }

    // Only a reference: the string belongs to the fixture and must outlive the link.
    std::string& m_notes;
};

class SslCommTest : public EngineTest
{
protected:
    SslCommTest()
    {
        EnvMgr* session = EnvMgr::instance();
        session->syncHost = "localhost";
        session->syncPort = server.port();
        session->authorities = server::authorityFile(folder.path);
        session->userId = 7;
        session->homeUserId = 200;
        link = inScene<TestLink>(notes);
        link->setTicket(server::syncTicket(7));
    }
    void TearDown() override
    {
        // The members die in reverse order, notes before link, so the link is let go here while
        // the string and the server still exist.
        link = nullptr;
        EngineTest::TearDown();
    }

    /// The pump runs once a second of the game; the connection lives in real time.
    template <class Condition>
    bool becomes(const Condition& condition)
    {
        // At least four seconds of real time, 2000 rounds of 2 ms, before it gives up.
        for (int i = 0; i < 2000 && !condition(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            frames(30);
        }
        return condition();
    }
    static std::string note(const std::string& text)
    {
        // The text goes in unescaped, so it must hold no quotes or backslashes.
        return R"({"result": [{"name": "note", "data": {"text": ")" + text + R"("}}]})";
    }
    SslComm::Use connect()
    {
        // The server's list goes on growing over several connections, so only an increase proves a
        // new entry.
        const std::size_t before = server.actions(0).size();
        SslComm::Use use = link->connect();
        EXPECT_GT(server.actions(before + 1).size(), before) << "it enters the home";
        return use;
    }
    void enter()
    {
        const std::size_t before = server.actions(0).size();
        link->homeEnter();
        ASSERT_GT(server.actions(before + 1).size(), before);
    }

    TestFolder folder;
    server::SyncServer server{folder.path};
    Ref<SslComm> link;
    std::string notes;
};

TEST_F(SslCommTest, PushesArriveWholeHoweverTheyAreCut)
{
    const auto market = connect();
    // This second use enters no second time: the two actions counted below are one entry and one
    // heartbeat.
    const auto train = link->connect();
    const Json::Value home = server.actions(1)[0]["data"]["home_info_list"][0];
    EXPECT_EQ(home["login_id"], 7);
    EXPECT_EQ(home["user_id"], 200);

    const std::string third = note("third") + "\r\n";
    server.sendText(note("first") + "\r\nno record\r\n" + note("second") + "\r\n" + third.substr(0, 20));
    EXPECT_TRUE(becomes([&] { return notes == "first second "; })) << notes;
    // The third note goes out as 20 characters, then all but the last, then "\n". After the second
    // piece it ends in a bare "\r", which must not yet count as the end of a line.
    server.sendText(third.substr(20, third.size() - 21));
    frames(60);
    EXPECT_EQ(notes, "first second ");
    server.sendText("\n");
    EXPECT_TRUE(becomes([&] { return notes == "first second third "; })) << notes;

    server.push("heart_beat", {});
    EXPECT_TRUE(becomes([&] { return server.actions(0).size() == 2; }));
    EXPECT_EQ(server.actions(2).back()["data"]["heartbeat"][0]["heartbeat"], "8gw");
}

TEST_F(SslCommTest, ClosingAndOpeningAtOnceEndsInAnOpenLink)
{
    auto market = connect();
    SslComm::Use train;
    for (int i = 0; i < 3; ++i) {
        link->forcedDisconnect();
        EXPECT_FALSE(link->isConnected());
        // The new use is there before the assignment drops the old one, so a use of a closed link
        // is given back while the next link is open.
        train = connect();
        EXPECT_TRUE(link->isConnected());
    }
    market = nullptr;
    EXPECT_TRUE(link->isConnected()) << "a use of the link before counts for nothing";
    link->connectForTreeHelp();
    link->disconnectForTreeHelp();
    link->disconnectForTreeHelp();
    EXPECT_TRUE(link->isConnected()) << "nobody gives back what another took";
    train = nullptr;
    EXPECT_FALSE(link->isConnected());
    EXPECT_FALSE(link->needReconnect());
}

TEST_F(SslCommTest, NothingIsHeardOfAFarmThatWasLeft)
{
    auto market = connect();
    // Both lines go out in one text, so the late note may already lie in the buffer when the first
    // one closes the link.
    server.sendText(R"({"result": {"name": "leave"}})"
                    "\r\n" +
                    note("late") + "\r\n");
    EXPECT_TRUE(becomes([&] { return !link->isConnected(); }));
    market = connect();
    server.sendText(note("new") + "\r\n");
    EXPECT_TRUE(becomes([&] { return !notes.empty(); }));
    EXPECT_EQ(notes, "new ");
}

TEST_F(SslCommTest, TheBackgroundOnlyPausesIt)
{
    auto market = connect();
    // The note that was cut off must be forgotten with the connection; glued to the next text it
    // would spoil "after".
    server.sendText(note("before") + "\r\n" + note("cut off").substr(0, 20));
    EXPECT_TRUE(becomes([&] { return notes == "before "; }));
    link->temporaryDisconnect();
    EXPECT_TRUE(link->needReconnect());
    EXPECT_TRUE(link->reconnect());
    EXPECT_FALSE(link->needReconnect());
    enter();
    server.sendText(note("after") + "\r\n");
    EXPECT_TRUE(becomes([&] { return notes == "before after "; })) << notes;
    market = nullptr;
    // With the last use gone there is nothing to reconnect for.
    EXPECT_FALSE(link->reconnect());
}

TEST_F(SslCommTest, ALineThatBreaksIsMendedWhenTheServerIsBack)
{
    // A server of its own, because the fixture's cannot be taken away in the middle of a test.
    auto before = std::make_unique<server::SyncServer>(folder.path);
    const int port = EnvMgr::instance()->syncPort = before->port();
    const auto market = link->connect();
    EXPECT_TRUE(becomes([&] { return !before->listeners(200).empty(); }));
    before = nullptr;
    EXPECT_TRUE(becomes([&] { return !link->isConnected(); }));

    server::SyncServer after(folder.path, port);
    // The link knows only the old port, so the new server has to get the same one.
    ASSERT_EQ(after.port(), port);
    EXPECT_TRUE(becomes([&] { return after.listeners(200) == std::vector<std::int64_t>{7}; }));
}

TEST_F(SslCommTest, AnAddressThatRefusesGivesWayToTheNext)
{
    const RefusingAddress first;
    const auto market = link->connect();
    EXPECT_TRUE(becomes([&] { return !server.listeners(200).empty(); }));
}

TEST_F(SslCommTest, AStrangersCertificateEndsTheConnection)
{
    // Puts a file there so that the folder exists for the new identity.
    folder.put("stranger/x", "");
    server::makeLocalIdentity(folder.path + "stranger/");
    EnvMgr::instance()->authorities = server::authorityFile(folder.path + "stranger/");
    const auto market = link->connect();
    EXPECT_TRUE(becomes([&] { return !link->isConnected(); }));
    // The certificate is refused before the link has told the server anything.
    EXPECT_TRUE(server.actions(0).empty());
}

} // namespace
