// What the game makes of a home reply: of the server's own, and of one that is out of order.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Comm/SslComm.h"
#include "Data/FileMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "Platform/ADRewardMgr.h"
#include "Social/SocialMgr.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"

#include <json/writer.h>

namespace {

// Ids of two other players in the server's sample world: one is visited, the other is removed from
// it.
constexpr std::int64_t kUncle = 200, kMina = 201;

// Tests take a real home reply from the server, change some of it and hand it to the game as the
// answer to its next request. homeOf() gets the reply, show() delivers it, and expectOnMap()
// compares the map with it.
class HomeReplyTest : public FarmTest
{
protected:
    static std::int64_t me() { return EnvMgr::instance()->userId; }
    static const MapLayer& map() { return *Stage::g_stage->mapLayer(); }
    static InventoryMgr& wallet() { return *InventoryMgr::instance(); }
    static int idOf(const char* code) { return DataMgr::instance()->getObject(code)->id; }

    /// As the server would send it.
    Json::Value homeOf(std::int64_t user)
    {
        Json::Value request;
        Json::Value& action = request["actions"][0];
        action["name"] = "user_home_get";
        action["data"]["user_list"][0] = user;
        action["login_id"] = me();
        action["serial"] = ++m_serial;
        request["baseinfo_version"] = EnvMgr::instance()->baseInfoVersion.load();
        // A copy, so the request made here goes out under the player's session without touching
        // the game's own cookies.
        Cookies cookies = Comm::instance()->getCookies();
        // Kept before the request and put back after it, because the server notes the high serial
        // used here in the session.
        const Json::Value session = player()["session"];
        const Json::Value reply = parsed(server().reply("action", json::compact(request), cookies));
        // Or the game's next serials would count as repeated.
        server().use([&](server::World& world) { world.player(me())["session"] = session; });
        // A refused home would have no lists, and the tests would then compare the map with
        // nothing.
        EXPECT_TRUE(reply["result"][0]["data"]["user_home_list"][0]["result"].asBool()) << reply;
        return reply["result"][0]["data"]["user_home_list"][0];
    }
    /// Without his station: its train calls for help, and would take a link of its own.
    Json::Value unclesHome()
    {
        server().use([](server::World& world) {
            const server::Farm farm = world.player(kUncle).farm();
            for (const server::Id id : farm.objects().idsWith("object_id", idOf("station_normal")))
                farm.remove(id);
        });
        return homeOf(kUncle);
    }
    void answerNext(const char* action, const char* list, const Json::Value& entry)
    {
        // Requests still under way are let finish first, so that the prepared reply meets the
        // request the test sends next.
        settle();
        Json::Value reply;
        reply["error_code"] = 0;
        reply["result"][0]["name"] = action;
        reply["result"][0]["data"][list][0] = entry;
        server().spoilNext({.text = json::compact(reply), .action = action});
    }
    void show(std::int64_t user, const Json::Value& home)
    {
        answerNext("user_home_get", "user_home_list", home);
        Comm::instance()->getUserHome(user, false);
        // A missing stage ends the wait as well, so a home that throws the player out does not run
        // into the time limit here.
        until("the farm is shown", [] { return !Stage::g_stage || !Stage::g_stage->isLoading(); });
        settle();
    }

    /// Animals aside, the map has all of these and nothing else of the server's.
    static void expectOnMap(const Json::Value& home)
    {
        int count = 0;
        for (const char* list : {"map_object_list", "map_static_object_list"}) {
            for (const Json::Value& record : home[list]) {
                // A record with a parent is an animal, which belongs to its parent and is no map
                // object of its own.
                if (json::integer(record, "parent_client_action_id") != 0)
                    continue;
                ++count;
                const MapObject* object = map().getMapObject(record["client_action_id"].asInt64());
                ASSERT_TRUE(object) << record;
                EXPECT_EQ(object->objectId(), record["object_id"].asInt());
                EXPECT_EQ(object->tilePos(), (Point{record["pos_x"].asFloat(), record["pos_y"].asFloat()}));
                // A record without a list of items counts as an empty one, so the queue must then
                // be empty too.
                EXPECT_EQ(object->queue().size(), record["map_item_list"].size());
            }
        }
        // Guards against a reply with hardly any records, for which the comparison would mean
        // little.
        EXPECT_GT(count, 10);
        // Counts the objects whose id is not zero, which are those of the server. This catches
        // extra and doubled objects, which the loop above cannot see. The mystery box has no such
        // id and may stand there besides.
        EXPECT_EQ(std::ranges::count_if(map().getMapObjects(), &MapObject::clientActionId), count);
    }

private:
    int m_serial = 1'000'000; // far from the game's own
};

TEST_F(HomeReplyTest, TheLoginBuildsTheFarmAndCountsWhatStandsOnItOnce)
{
    enterFarm();
    const auto boxes = [] {
        return std::ranges::count(map().getMapObjects(), MapObjectKind::MysteryBox, &MapObject::kind);
    };
    EXPECT_EQ(boxes(), 0);

    Json::Value home = homeOf(me());
    home["mystery_box"]["server_action_id"] = 5;
    // The first round checks the farm as the login built it, the second after the same home has
    // arrived again. Counts that were added up instead of replaced would be doubled in the second
    // round.
    for (int arrival = 0; arrival < 2; ++arrival) {
        expectOnMap(home);
        EXPECT_EQ(wallet().getLevel(), home["user_status"]["level"].asInt());
        EXPECT_EQ(wallet().getCurrency(CURRENCY_COIN), home["user_currency"]["coin"].asInt());
        // The loops below would pass without a single check if either list were empty.
        ASSERT_FALSE(home["inven_item_list"].empty() || home["inven_object_list"].empty());
        for (const Json::Value& item : home["inven_item_list"])
            EXPECT_EQ(wallet().getCount(item["item_id"].asInt()), item["item_count"].asInt());
        for (const Json::Value& kind : home["inven_object_list"]) {
            const ObjectCount count = wallet().getObjectCount(kind["object_id"].asInt());
            EXPECT_EQ(count.mapped, kind["mapped_count"].asInt()) << kind;
            EXPECT_EQ(count.mappable, kind["mappable_count"].asInt()) << kind;
        }
        show(me(), home);
        EXPECT_EQ(boxes(), 1) << "each farm gets its own";
    }

    // A box is there already from the last reply, so this must not add a second one.
    Stage::g_stage->showMysteryBox();
    ASSERT_EQ(boxes(), 1);
    MapObject* box = map().getMapObjectByObjectId(idOf("mystery_box"));
    EXPECT_TRUE(map().isEnablePos(box));
    Stage::g_stage->hideMysteryBox();
    // The box does not vanish with the call, so its end is waited for.
    until("the box is gone", [&] { return boxes() == 0; });
}

TEST_F(HomeReplyTest, AVisitLeavesThePlayersBelongingsAlone)
{
    enterFarm();
    // All that belongs to the player is noted before the visit and compared after it.
    const int level = wallet().getLevel(), coins = wallet().getCurrency(CURRENCY_COIN);
    const auto silo = wallet().getSiloItems();
    const int fields = wallet().getObjectCountMapped(idOf("field"));
    const int siloGrade = wallet().getStoreGrade(Item::SILO);

    const std::string friendCode = EnvMgr::instance()->friendCode;
    const auto plantedCrops = [] {
        std::set<int> crops;
        for (const Item* item : DataMgr::instance()->getItemList(Item::SILO))
            if (Stage::g_stage->isPlantedCrop(item->id))
                crops.insert(item->id);
        return crops;
    };
    const std::set<int> planted = plantedCrops();
    // If nothing were planted, the same empty set after the visit would prove nothing.
    EXPECT_FALSE(planted.empty());

    // The uncle's home is filled with values that would show if they got into the player's own:
    // one coin, a silo of grade 9, three of each silo item, a share value of 5.
    Json::Value home = unclesHome();
    home["user_info"]["tree_help_count"] = 2;
    home["tsuri_enabled"] = true;
    home["user_currency"]["coin"] = 1;
    home["user_inventory"].append(parsed(R"({"type": "SILO", "grade": 9, "used_count": 0})"));
    home["user_house_share_data"] =
        parsed(R"({"GACHA_HOUSE_RESIDENT_TICKET": [{"share_data_id": 1, "share_data_val": 5}]})");
    for (const Item* item : DataMgr::instance()->getItemList(Item::SILO))
        home["inven_item_list"].append(
            parsed(R"({"item_count": 3, "item_id": )" + std::to_string(item->id) + "}"));
    show(kUncle, home);

    expectOnMap(home);
    EXPECT_EQ(EnvMgr::instance()->homeUserId, kUncle);
    // The level of the farm's owner goes to a place of its own, while getLevel() stays the
    // player's.
    EXPECT_EQ(wallet().getNeighborLevel(), home["user_status"]["level"].asInt());
    EXPECT_EQ(wallet().getLevel(), level);
    EXPECT_EQ(wallet().getCurrency(CURRENCY_COIN), coins);
    EXPECT_EQ(wallet().getSiloItems(), silo);
    EXPECT_EQ(wallet().getStoreGrade(Item::SILO), siloGrade);
    EXPECT_EQ(wallet().getObjectCountMapped(idOf("field")), fields);
    EXPECT_EQ(wallet().getUserHouseShareData(1), 0);
    // The two codes must differ, or the next check could not tell whose is kept.
    EXPECT_NE(friendCode, home["user_friend_code"].asString());
    EXPECT_EQ(EnvMgr::instance()->friendCode, friendCode);
    EXPECT_FALSE(EnvMgr::instance()->tsuriEnabled);
    EXPECT_EQ(plantedCrops(), planted);
    // His tree waits for help twice, but the link is not opened for it on a visit.
    EXPECT_FALSE(SslComm::instance()->isConnected());
}

TEST_F(HomeReplyTest, ABadRecordIsLoggedAndTheRestStands)
{
    enterFarm();
    const Json::Value sound = homeOf(me());
    const int fields = wallet().getObjectCountMapped(idOf("field"));
    // Makes a field that would be accepted at 20, 60 and then replaces one value, so that each
    // record has a single reason to be refused.
    const auto field = [&](std::int64_t id, const char* key, const Json::Value& value) {
        Json::Value record = parsed(R"({"reg_time": 5, "pos_x": 20, "pos_y": 60})");
        record["object_id"] = idOf("field");
        record["client_action_id"] = id;
        record[key] = value;
        return record;
    };
    // The id of an object that stands on the farm, used for the double and for the parent below.
    const std::int64_t taken = sound["map_object_list"][0]["client_action_id"].asInt64();
    // Each record goes with the line it must log. The map's height is the first row outside it.
    // The fourth position is 2 to the power of 32 plus 20: cut to 32 bits it would be 20 and look
    // sound, so the range has to be checked on the full number.
    const std::pair<Json::Value, std::string> cases[] = {
        {field(9001, "object_id", 77), "object is NULL."},
        {field(9002, "pos_x", -1), "9002 stands outside"},
        {field(9003, "pos_y", map().getMapHeight()), "9003 stands outside"},
        {field(9004, "pos_x", Json::Int64{(1LL << 32) + 20}), "9004 stands outside"},
        {field(taken, "is_flip", true), std::to_string(taken) + " is there twice"},
        {"no record", "object is NULL."},
    };
    Json::Value home = sound;
    for (const auto& [record, line] : cases) {
        // Put in front, so the sound records come after the bad ones and show that reading goes
        // on.
        home["map_static_object_list"].insert(0, record);
        expectFault(line);
    }
    // No line is announced for this one. It must simply not appear, neither on the map nor in the
    // count of fields.
    home["map_object_list"].append(
        field(9005, "parent_client_action_id", taken)); // only animals have a parent
    show(me(), home);

    expectOnMap(sound);
    EXPECT_EQ(wallet().getObjectCountMapped(idOf("field")), fields);
}

TEST_F(HomeReplyTest, TheFarmStandsWhicheverSectionIsMissingOrOfAnotherType)
{
    enterFarm();
    const Json::Value sound = homeOf(me());
    // Each section is once null and once a text, so both a missing value and one of the wrong type
    // are read.
    for (const Json::Value& instead : {Json::Value(), Json::Value("text")}) {
        Json::Value home;
        // The result and the map's own sections stay sound; without them there would be no farm to
        // compare.
        for (const std::string& key : sound.getMemberNames())
            home[key] = key == "result" || key.starts_with("map_") ? sound[key] : instead;
        // Lines of the login and of the round before would spoil the counts below.
        Log::clear();
        show(me(), home);
        expectOnMap(sound);
        EXPECT_TRUE(EnvMgr::instance()->isOwnHome());
        EXPECT_EQ(EnvMgr::instance()->syncPort, server().sync().port()) << "the one before stays";
        for (const char* line :
             {"no user_info", "no user_status", "no inven_item_list", "sync_server_info is empty."})
            EXPECT_EQ(linesWith(line), 1) << line;
    }

    // Here the map's own data is thinned out: one list is missing, and the records of the other
    // lack these five values. The objects must still stand where their records say.
    Json::Value bare = sound;
    bare.removeMember("map_static_object_list");
    for (Json::Value& record : bare["map_object_list"])
        for (const char* key : {"is_flip", "slot_count", "mastery_grade", "ribon_count", "map_item_list"})
            record.removeMember(key);
    Log::clear();
    show(me(), bare);
    expectOnMap(bare);
    EXPECT_EQ(linesWith("no map_static_object_list"), 1);
}

TEST_F(HomeReplyTest, ARefusedHomeEndsOnTheStartScreen)
{
    enterFarm();
    server().refuseNext("user_home_get");
    Comm::instance()->getUserHome(kUncle, false);
    // The refusal of a visit does not leave the player on his own farm: the stage is taken down.
    until("the farm is gone", [] { return !Stage::g_stage; });
    EXPECT_EQ(linesWith("GetUserHome failure."), 1);
}

TEST_F(HomeReplyTest, WhoeverWantsToSeeAFriendThatHasLeftTheGameIsToldAndStaysAtHome)
{
    enterFarm();
    // She is made a friend first, so that her absence from the list at the end is the work of the
    // reply.
    SocialMgr::instance()->registFollowing("", kMina, "Mina's Meadow", 24, false, 0, "");
    server().use([](server::World& world) { world.removePlayer(kMina); });
    Comm::instance()->getUserHome(kMina, false);
    untilShown(STR::get("FARM_IS_GONE"));
    // The own farm is loaded again after the message, so both its owner and the end of loading are
    // waited for.
    until("the player is at home",
          [] { return EnvMgr::instance()->isOwnHome() && !Stage::g_stage->isLoading(); });
    EXPECT_FALSE(SocialMgr::instance()->getFriendById(kMina));
    // Just the one visit was refused; the way back home went through.
    EXPECT_EQ(server().takeRefusals().size(), 1u);
}

TEST_F(HomeReplyTest, TheSyncLinkIsOpenWhileATreeWaitsForHelp)
{
    enterFarm();
    SslComm* link = SslComm::instance();
    // No tree waits for help yet, so the login alone opens no link.
    EXPECT_FALSE(link->isConnected());

    Json::Value home = homeOf(me());
    home["user_info"]["tree_help_count"] = 2;
    show(me(), home);
    ASSERT_EQ(server().sync().actions(1).size(), 1U);
    // The player listens to his own farm, and nobody else does.
    EXPECT_EQ(server().sync().listeners(me()), std::vector<std::int64_t>{me()});

    phone.sendToBackground();
    EXPECT_FALSE(link->isConnected());
    phone.bringToForeground();
    until("the link is back", [&] { return link->isConnected(); });
    // The return from the background opens a new link, which announces itself to the server again.
    EXPECT_EQ(server().sync().actions(2).size(), 2U);

    // While the tree still waits for help this call leaves the link open. The visit that follows
    // does close it.
    link->disconnectForTreeHelp();
    EXPECT_TRUE(link->isConnected());
    show(kUncle, unclesHome());
    EXPECT_FALSE(link->isConnected());
}

TEST_F(HomeReplyTest, RewardsLeftUnconfirmedAreAskedForOnce)
{
    // Written before the login, which finds the note and asks for the reward.
    FileMgr::instance()->saveFile("UserEventRewardCheckPuzzle", "1");
    enterFarm();
    // A second home reply in the same session must not ask again.
    show(me(), homeOf(me()));
    EXPECT_EQ(std::ranges::count(server().actions(), "user_event_reward_check_by_type"), 1);
}

TEST_F(HomeReplyTest, TheSmallRepliesTakeOnlyWhatIsMeantForThisFarm)
{
    enterFarm();
    const auto tellNickname = [this](std::int64_t user, const char* nickname) {
        Json::Value info = parsed(R"({"result": true})");
        info["user_id"] = user;
        info["nickname"] = nickname;
        answerNext("user_info_get", "result_list", info);
        Comm::instance()->getUserInfo();
        settle();
        return EnvMgr::instance()->homeNickname;
    };
    EXPECT_EQ(tellNickname(me(), "Renamed"), "Renamed");
    // The reply names another player than the one whose farm is shown, so the nickname from before
    // stays.
    EXPECT_EQ(tellNickname(kUncle, "Uncle"), "Renamed");

    answerNext("house_alarm_get", "result_list",
               parsed(R"({"result": true, "alarm_type": "GACHA", "type_id": 4})"));
    Comm::instance()->houseAlarmGet();
    settle();
    EXPECT_EQ(Stage::g_stage->m_houseAlarm.typeId, 4);

    // Set before the request below, which depends on this factor.
    DataMgr::instance()->setFactors(parsed(R"({"HOME_DATA_USE": 1})"));
    Json::Value ads = parsed(R"({"result": true, "rewarded_ad_list": [{"rewarded_ad_type": "NEW"},
        {"rewarded_ad_type": "MAIL", "next_visible_time": 77}, {"rewarded_ad_type": "ORDER_MASS", "next_visible_time": 88}]})");
    // The first two ads get the player's id and the third has none. So the unknown type is passed
    // over, MAIL takes its time of 77, and ORDER_MASS is refused and stays at 0.
    ads["rewarded_ad_list"][0]["user_id"] = ads["rewarded_ad_list"][1]["user_id"] = me();
    answerNext("user_home_data_get", "user_home_data_list", ads);
    Comm::instance()->req_user_home_data_get();
    // An entry that is not the player's ends the session, but what was read before it is kept.
    until("the farm is gone", [] { return !Stage::g_stage; });
    EXPECT_EQ(linesWith("User name unsame."), 1);
    EXPECT_EQ(ADRewardMgr::instance()->getADRewardVisibleTime(AD_REWARD_MAIL), 77);
    EXPECT_EQ(ADRewardMgr::instance()->getADRewardVisibleTime(AD_REWARD_ORDER_MASS), 0);
}

} // namespace
