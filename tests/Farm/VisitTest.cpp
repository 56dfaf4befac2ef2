// From the login to the own farm, to the neighbour and back: what is asked for, and what is left behind.
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Comm/SslComm.h"
#include "Data/FileMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "Toolkit/UILayer.h"
#include "engine/TileMap.h"
#include "tests/FarmTest.h"
#include "tests/heapBytes.h"

#include <thread>

#include <netinet/in.h>
#include <poll.h>

namespace {

std::vector<Weak<Node>> allUnder(const Node* root)
{
    std::vector<Weak<Node>> nodes(root->children().begin(), root->children().end());
    for (const Ref<Node>& child : root->children())
        std::ranges::move(allUnder(child), std::back_inserter(nodes));
    return nodes;
}

class VisitTest : public FarmTest
{
protected:
    static std::int64_t me() { return EnvMgr::instance()->userId; }
    static MapLayer& map() { return *Stage::g_stage->mapLayer(); }

    /// In long frames, for the loading screen stays for seconds.
    static void goTo(std::int64_t user)
    {
        Comm::instance()->getUserHome(user, false);
        until("the farm is shown", [] {
            Engine::frame(0.5);
            return !Stage::g_stage->isLoading();
        });
        settle();
    }

    /// Leaves the oldest object of these kinds.
    void thinOut(std::int64_t user, std::set<int> kinds)
    {
        server().use([&](server::World& world) {
            const server::Farm farm = world.player(user).farm();
            std::vector<server::Id> others;
            for (const server::PlacedObject& object : farm.objects().all())
                if (kinds.erase(object.kind) == 0)
                    others.push_back(object.id);
            for (const server::Id id : others)
                farm.remove(id);
        });
    }

    /// For a peer that the frames do not wait for.
    static bool comesTrue(const std::function<bool()>& isSo)
    {
        for (int left = 1000; left > 0 && !isSo(); --left)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return isSo();
    }
};

TEST_F(VisitTest, TheLoginAsksForEachThingOnce)
{
    enterFarm();
    wait(5);
    settle();
    const std::vector<std::string> asked = server().actions();
    EXPECT_EQ(std::ranges::count(asked, "user_home_get"), 1);
    for (const char* inTheHome : {"user_currency_get", "user_status_get"})
        EXPECT_EQ(std::ranges::count(asked, inTheHome), 0) << inTheHome;
}

TEST_F(VisitTest, OnAnothersFarmTapsOpenOnlyWhatVisitorsMaySee)
{
    phone.setFirstFarm("grown");
    enterFarm();
    server().use([](server::World& world) { world.player(EnvMgr::kUncleId).become("grown"); });
    goTo(EnvMgr::kUncleId);
    std::set<std::string> codes;
    for (const MapObject* object : map().getMapObjects())
        if (object->object() && object->isVisible())
            codes.insert(object->object()->code);
    EXPECT_TRUE(codes.contains("fishing_boat_normal") && codes.contains("mine"));

    std::map<std::string, std::string> opened;
    for (const std::string& code : codes) {
        tap("object:" + code);
        wait(0.3);
        if (const UILayer* screen = shown<UILayer>())
            opened[code] = className(*screen);
        Stage::g_stage->closeAllUI();
    }
    const std::map<std::string, std::string> forVisitors{{"billboard", "BillboardUI"},
                                                         {"resident_list", "ResidentBookUI"},
                                                         {"roadside_shop", "RoadsideShopUI"},
                                                         {"station_normal", "MassOrderUI"}};
    EXPECT_EQ(opened, forVisitors);
}

TEST_F(VisitTest, AHundredVisitsAndReturnsLeaveMemoryWhereItWas)
{
    if (!heapBytesAreExact())
        GTEST_SKIP() << "Run it by ctest, or see tests/heapBytes.h.";
    // The server's journal fills up, and a few pictures are shown for the first time: 100 to 160 kB, also
    // after 300 visits.
    constexpr int kSlack = 200'000;

    phone.setFirstFarm("grown");
    enterFarm();
    // Field, coop, chicken, bakery, fruit tree, house, silo, fence, rock, plot. The benchmark has a full
    // farm.
    for (const std::int64_t user : {me(), EnvMgr::kUncleId})
        thinOut(user, {500001, 500002, 500025, 500010, 500021, 500034, 500038, 510301, 520021, 540010});
    const auto travel = [](int visits) {
        for (; visits > 0; --visits) {
            goTo(EnvMgr::kUncleId);
            goTo(me());
        }
        Log::clear();
    };
    // On the map, crops grow meanwhile.
    const auto nodesBesideMap = [] {
        return allUnder(Stage::g_stage).size() - allUnder(map().getMap()).size();
    };
    travel(20); // until the loading screen has shown its tips and figures
    const std::vector<Weak<Node>> firstFarm = allUnder(map().getMap());
    const std::size_t nodes = nodesBesideMap();
    const std::int64_t heap = heapBytes();

    travel(100);
    EXPECT_LT(heapBytes() - heap, kSlack);
    EXPECT_EQ(nodesBesideMap(), nodes);
    for (const Weak<Node>& node : firstFarm)
        EXPECT_TRUE(!node || dynamic_cast<TileLayer*>(node.get())) << className(*node);
}

TEST_F(VisitTest, TheSyncServerHearsThePlayerComeAndGo)
{
    phone.setFirstFarm("grown");
    enterFarm();
    server().use([](server::World& world) {
        const server::Farm farm = world.player(me()).farm();
        farm.object(farm.objects().idsWith("object_id", 500021).front()).asksForHelp = true;
    });
    const auto isHeard = [this] { return !server().sync().listeners(me()).empty(); };
    const auto isGone = [&] { return !isHeard(); };

    goTo(me());
    until("he is heard", isHeard);
    phone.sendToBackground();
    EXPECT_FALSE(SslComm::instance()->isConnected());
    until("he has left the line", isGone);
    phone.bringToForeground();
    until("the link is back", [] { return SslComm::instance()->isConnected(); });
    until("he is heard", isHeard);
    settle();
    goTo(EnvMgr::kUncleId);
    until("he has left the line", isGone);
}

TEST_F(VisitTest, ASyncServerThatNeverAnswersHoldsNobodyUp)
{
    const int mute = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{
        .sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    ASSERT_EQ(::bind(mute, reinterpret_cast<sockaddr*>(&address), size), 0);
    ::listen(mute, 1);
    ::getsockname(mute, reinterpret_cast<sockaddr*>(&address), &size);

    enterFarm();
    EnvMgr::instance()->syncPort = ntohs(address.sin_port);
    SslComm::instance()->connectForTreeHelp();
    // Had the game waited for the handshake, it would have given up by now, and hung up.
    const int caller = ::accept(mute, nullptr, nullptr);
    const auto hasHungUp = [caller] {
        pollfd line{caller, POLLRDHUP, 0};
        return ::poll(&line, 1, 0) > 0;
    };
    play("key back\n until no 1\n wait 0.3\n tap no");
    EXPECT_FALSE(hasHungUp());

    thinOut(EnvMgr::kUncleId, {500034}); // only the house: a train that calls for help would take a new link
    goTo(EnvMgr::kUncleId);
    EXPECT_FALSE(SslComm::instance()->isConnected());
    EXPECT_TRUE(comesTrue(hasHungUp));
    ::close(caller);
    ::close(mute);
}

TEST_F(VisitTest, TheFarmToolBringsBackWhatItHasSaved)
{
    enterFarm();
    Stage* stage = Stage::g_stage;
    const std::size_t objects = map().getMapObjects().size();
    const Point house = map().m_house->tilePos();
    stage->saveLocal();
    const std::string saved = FileMgr::instance()->loadFile("save_data.txt");
    map().m_house->removeFromMap();

    FileMgr::instance()->saveFile("save_data.txt", saved.substr(0, saved.size() / 2));
    expectFault("Data is incorrect.");
    stage->loadLocal();
    EXPECT_EQ(map().getMapObjects().size(), objects - 1);

    FileMgr::instance()->saveFile("save_data.txt", saved);
    stage->loadLocal();
    EXPECT_EQ(map().getMapObjects().size(), objects);
    ASSERT_TRUE(map().m_house);
    EXPECT_EQ(map().m_house->tilePos(), house);
    EXPECT_TRUE(shows("Zoom:0"));
    wait(6); // the way from the login is gone again, and replaces the map with the labels on it
    EXPECT_FALSE(stage->isLoading());
}

} // namespace
