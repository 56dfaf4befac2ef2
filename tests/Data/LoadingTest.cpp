/*
 * Runs the loading of the game's data against a local server and checks what is fetched, what is
 * kept and what happens when replies are late, broken or absent. The fixture fills the server's
 * sections, and DataMgr::initialize() is then called until it reports that all is loaded. A start
 * of the program is played by data->reset(), which leaves the copies in the phone folder in place.
 * Replies are spoilt in the order in which the requests come, so a test depends on the order in
 * which DataMgr asks.
 */
#include "Base/SoundMgr.h"
#include "Data/DataMgr.h"
#include "Data/DdrMgr.h"
#include "Data/ResidentInfo.h"
#include "Events/EventMgr.h"
#include "Toolkit/ScreenHost.h"
#include "engine/Json.h"
#include "tests/Data/DownloadTest.h"
#include "tests/Folders.h"

#include <httplib.h>

#include <map>
#include <set>

namespace {

namespace fs = std::filesystem;

// Takes the place of the screen, so that a message that would restart the game is kept in a list
// for the tests to read.
class TestStage : public ScreenHost
{
public:
    TestStage() { becomeCurrent(); }
    Layer* hostLayer() override { return nullptr; }
    void onCloseUI(UILayer*) override {}
    void openGemShopUI() override {}
    void msgAndRestart(const std::string& message, const std::string&) override
    {
        messages.push_back(message);
    }

    std::vector<std::string> messages;
};

class LoadingTest : public DownloadTest
{
protected:
    // The server has to reread its samples after the files are put there, and DataMgr is reset
    // because it is shared with the tests before.
    LoadingTest()
    {
        for (const std::string section : {"exp", "object", "item"})
            folder.put("data/base/" + section + ".json", "[]");
        folder.put("data/base/factor_list.json", R"({"TSURI_OPEN_FLAG_KR": 1, "HOUSEING_OPEN_FLAG_KR": 1})");
        folder.put("data/lang/en/texts.json",
                   R"([{"id": "SERVER_UNAVAILABLE_RESTART", "type": "", "name": "off"}])");
        folder.put("import_from_local.json", R"({"character": [{"id": 4, "name": "yuna"}]})");
        server.reloadSamples();
        data->reset();
    }

    bool loads()
    {
        return reaches([this] { return data->initialize(); });
    }
    /// Copies of the server's files that have changed since the last call.
    std::set<std::string> fetched()
    {
        std::set<std::string> names;
        for (const auto& file : fs::directory_iterator(phone)) {
            const auto time = file.last_write_time();
            // The time just read replaces the remembered one in the same step, so each call also
            // sets the base for the next. A file not seen before has the default time in the map
            // and so counts as changed. A file that was removed is not reported.
            if (std::exchange(m_copies[file.path().filename()], time) != time)
                names.insert(file.path().filename());
        }
        return names;
    }

    DataMgr* const data = DataMgr::instance();
    TestStage stage;

private:
    std::map<std::string, fs::file_time_type> m_copies;
};

using Names = std::set<std::string>;

TEST_F(LoadingTest, FetchesEachFileOnceAndAgainWhenItsVersionChanges)
{
    // The first reply comes a second late, yet no step may take half a second: initialize() has to
    // return while it waits.
    server.spoilNext({.lateSeconds = 1});
    ASSERT_TRUE(loads());
    EXPECT_LT(longestStep, 0.5) << "the game stood still";
    // The names carry the country, the language or both, so copies for another setting do not get
    // mixed up with these.
    EXPECT_EQ(fetched(), (Names{"event_from_db_KR.json", "house_from_db.json", "import_from_db.json",
                                "lang_from_db_en.json", "notice_from_db_en_KR.json", "tsuri_from_db.json"}));
    const int version = data->loadedVersion(DataMgr::BASE_INFO);
    EXPECT_GT(version, 0);
    EXPECT_EQ(EnvMgr::instance()->baseInfoVersion, version);
    // This row comes from import_from_local.json, which is not among the fetched files.
    EXPECT_EQ(data->getCharacter(4)->name, "yuna");

    data->reset(); // as after a start of the program
    ASSERT_TRUE(loads());
    // The copies have the versions that the server reports, so none is written again.
    EXPECT_EQ(fetched(), Names{});
    EXPECT_EQ(data->loadedVersion(DataMgr::BASE_INFO), version);

    folder.put("data/event/BINGO.json", "[]");
    server.reloadSamples();
    data->reset();
    ASSERT_TRUE(loads());
    // A new event changes the version of the event section alone, and the other copies stay.
    EXPECT_EQ(fetched(), Names{"event_from_db_KR.json"});

    EnvMgr::instance()->serverDomain = "https://localhost:1";
    EXPECT_TRUE(data->initialize()) << "all is loaded, and still the server was asked";
}

TEST_F(LoadingTest, TheFirstVersionMayBeZero)
{
    ASSERT_TRUE(loads());
    // The reply is built by hand: the other sections get just the versions that are loaded, so
    // that the notices with their 0 are the one open question. A 0 has to count as a version,
    // unlike the -1 of a section that was not loaded.
    std::string versions = R"({"noticeinfo_version": 0)";
    for (const auto& [name, file] : {std::pair{"baseinfo", DataMgr::BASE_INFO},
                                     {"langinfo", DataMgr::LANG_INFO},
                                     {"eventinfo", DataMgr::EVENT_INFO},
                                     {"tsuriinfo", DataMgr::TSURI_INFO},
                                     {"houseinfo", DataMgr::HOUSE_INFO}})
        versions += ", \"" + std::string(name) + "_version\": " + std::to_string(data->loadedVersion(file));
    Files::write(phone + "notice_from_db_en_KR.json", R"({"noticeinfo_version": 0, "noticeinfo": []})");
    // Takes note of the copy written by hand, which would otherwise show up as fetched below.
    fetched();
    server.spoilNext({.text = versions + "}"});
    data->reset();
    ASSERT_TRUE(loads());
    EXPECT_EQ(fetched(), Names{});
    EXPECT_EQ(data->loadedVersion(DataMgr::NOTICE_INFO), 0);
}

TEST_F(LoadingTest, FeaturesReadTheirShare)
{
    folder.put("data/event/BINGO_MISSION.json", R"({"event": {}})");
    server.reloadSamples();
    server.setEvents("BINGO_MISSION");
    ASSERT_TRUE(loads());
    EXPECT_EQ(EventMgr::instance()->records(EventList::BINGO_MISSION).size(), 1u);
    EXPECT_GT(data->loadedVersion(DataMgr::EVENT_INFO), 0);
    EXPECT_GT(data->loadedVersion(DataMgr::NOTICE_INFO), 0);
}

TEST_F(LoadingTest, GoesOnWithoutNoticesAndOutOfBrokenReplies)
{
    ASSERT_TRUE(loads());
    const std::string notices = phone + "notice_from_db_en_KR.json";
    data->reset();
    Files::write(phone + "lang_from_db_en.json", "{broken");
    fs::remove(notices);
    // An empty entry lets its reply pass unharmed. The language file is cut short, then refused,
    // and arrives on the third try; the notices are refused three times. A change in the number of
    // requests would move the damage to another file.
    server.spoilNext({}); // the versions
    server.spoilNext({.text = "{\"langinfo_version\""});
    server.spoilNext({});
    server.spoilNext({.status = 500});
    server.spoilNext({}); // the third time it comes
    server.spoilNext({});
    for (int i = 0; i < 3; ++i)
        server.spoilNext({.status = 404});
    EXPECT_TRUE(loads());
    EXPECT_FALSE(fs::exists(notices));
    // After the third refusal the notices are given up, while the sections after them still load
    // and the player sees no message.
    EXPECT_EQ(data->loadedVersion(DataMgr::NOTICE_INFO), -1);
    EXPECT_GT(data->loadedVersion(DataMgr::HOUSE_INFO), 0);
    EXPECT_TRUE(stage.messages.empty());
}

TEST_F(LoadingTest, VersionsUnderABadStatusDoNotCountAndAFailedDownloadLeavesNoCopy)
{
    ASSERT_TRUE(loads());
    data->reset();
    // The versions come with a bad status and are ignored, so the session goes on with the copies
    // it has.
    server.spoilNext({.status = 503});
    ASSERT_TRUE(loads());
    EXPECT_EQ(linesWith("langinfo_version failure."), 1);

    folder.put("data/event/BINGO.json", "[]");
    server.reloadSamples();
    data->reset();
    server.spoilNext({});
    for (int i = 0; i < 3; ++i)
        server.spoilNext({.status = 500});
    ASSERT_TRUE(loads());
    // The outdated copy is gone too, although loading went on without the new one.
    EXPECT_FALSE(fs::exists(phone + "event_from_db_KR.json"));
}

TEST_F(LoadingTest, AFetchHasAFreshConnectionAndItsTimeLimit)
{
    httplib::Server http;
    std::set<int> ports;
    http.Get("/", [&](const httplib::Request& got, httplib::Response&) { ports.insert(got.remote_port); });
    // The port is bound before the listener starts, so the address is known and the client cannot
    // come too early.
    const std::string address = "http://127.0.0.1:" + std::to_string(http.bind_to_any_port("127.0.0.1"));
    std::jthread listener([&] { http.listen_after_bind(); });
    zunoCurl client;
    EXPECT_TRUE(client.performGet(address));
    EXPECT_TRUE(client.performFetch(address));
    EXPECT_TRUE(client.performDownload(address, phone + "nothing"));
    http.stop();
    // The join ends the thread that writes to the set before the set is read here.
    listener.join();
    // A connection that is used again keeps its port, so three ports mean that each call opened
    // its own.
    EXPECT_EQ(ports.size(), 3U);

    client.setAuthorities(server.authorityFile());
    server.spoilNext({.lateSeconds = 30});
    EXPECT_FALSE(client.performFetch(server.address() + "/farm_vlumo/api/version", 0.2));
}

TEST_F(LoadingTest, AnUnreachableServerEndsTheSession)
{
    ASSERT_TRUE(loads());
    data->reset();
    folder.put("data/base/item.json", "[]");
    server.reloadSamples();
    EnvMgr::instance()->serverDomain = "https://localhost:1";
    // Polling has to stop at a message as well, since initialize() does not succeed without the
    // server. Should the wait merely run out, the check of the messages below still fails.
    EXPECT_FALSE(reaches([this] { return data->initialize() || !stage.messages.empty(); }) &&
                 stage.messages.empty());
    // The text is the name stored under SERVER_UNAVAILABLE_RESTART, so it has to be readable from
    // the copy of the language file without a server.
    EXPECT_EQ(stage.messages, std::vector<std::string>{"off"});

    EnvMgr::instance()->serverDomain = server.address();
    EXPECT_TRUE(loads()) << "old failures counted in the next session";
}

TEST_F(LoadingTest, ATransferThatStandsStillIsTriedAgain)
{
    // The limit is global, so the last line puts it back for the tests after this one. The checks
    // between are EXPECT rather than ASSERT, so a failure does not skip that line.
    g_mostStillSeconds = 0.2;
    server.spoilNext({.stalled = true}); // the first file
    server.spoilNext({});
    server.spoilNext({.stalled = true}); // the versions
    EXPECT_TRUE(loads());
    EXPECT_LT(longestStep, 0.5);
    g_mostStillSeconds = 20;
}

/// Everything that a player gets from the server that belongs to the game.
TEST_F(LoadingTest, TheSampleWorldArrivesWithItsPack)
{
    const server::GameServer world(folder.path + "world");
    EnvMgr::instance()->serverDomain = world.address();
    EnvMgr::instance()->authorities = world.authorityFile();
    SoundMgr::g_voice = "en";
    Files::setPackagePath(packageFolder());
    data->setSearchPath();
    // Before the pack is there, the picture comes from the package.
    EXPECT_TRUE(Files::find("title_bg.png").starts_with(packageFolder()));

    ASSERT_TRUE(loads());
    EXPECT_FALSE(data->m_items.empty());
    DdrMgr* packs = DdrMgr::instance();
    ASSERT_TRUE(reaches([&] { return packs->initialize(); }));
    EXPECT_GT(packs->getTotalDownloadSize(), 0);
    ASSERT_TRUE(reaches([&] { return packs->extractDdrs(); }));
    // The search path is set again after the unpacking, and from then on the picture in the phone
    // folder goes before the one in the package.
    data->setSearchPath();
    EXPECT_TRUE(Files::find("title_bg.png").starts_with(phone));
    // Any line in the log fails the test, so the whole sample world has to load without a
    // complaint.
    for (const std::string& line : Log::lines())
        ADD_FAILURE() << line;
}

} // namespace
