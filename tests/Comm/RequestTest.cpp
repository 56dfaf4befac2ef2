// What the requests of the player, his device and his account carry, as it arrives at a server.
#include "Base/EnvMgr.h"
#include "Comm/CommSend.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Platform/AppActivity.h"
#include "Platform/KoravelManager.h"
#include "Shops/SecretShopMgr.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "host/jni/JavaMachine.h"
#include "koravel/StandIn.h"
#include "tests/EngineTest.h"
#include "tests/SampleData.h"
#include "tests/SampleEvents.h"
#include "tests/TestFolder.h"

#include <httplib.h>

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

namespace {

using velmorax::koravel::StandIn;

/// Notes what it gets, and is content with all of it.
class Listener
{
public:
    // What a test compares. The path is the last part of the address, such as "actions" or
    // "login", and the body is the parsed JSON.
    struct Request
    {
        std::string path;
        std::string cookies;
        Json::Value body;
    };

    // The port is bound here, before the thread starts, so address() is right as soon as the
    // object exists.
    Listener() : m_port(m_http.bind_to_any_port("127.0.0.1"))
    {
        m_http.Post("/farm_vlumo/api/(\\w+)", [this](const httplib::Request& got, httplib::Response& reply) {
            Request request{got.matches[1], got.get_header_value("Cookie"), {}};
            json::parse(got.body, request.body);
            // The result list is empty, so the game learns nothing from a reply. A test that needs
            // a changed session sets it by hand.
            reply.set_content(R"({"error_code": 0, "result": []})", "application/json");
            // The handler runs on a thread of the server while next() reads the queue on that of
            // the test, so both take the lock.
            std::lock_guard lock(m_mutex);
            m_requests.push_back(std::move(request));
            m_arrived.notify_one();
        });
        // Started last, when the route is registered and the members that the handler uses have
        // been constructed.
        m_thread = std::thread([this] { m_http.listen_after_bind(); });
    }
    // Stopping makes listen_after_bind() return. Without it the join would not end, and a thread
    // destroyed unjoined would terminate the program.
    ~Listener()
    {
        m_http.stop();
        m_thread.join();
    }

    std::string address() const { return "http://localhost:" + std::to_string(m_port); }
    // Takes the oldest request out of the queue, so each call gives the next one in order of
    // arrival. If nothing comes within 20 seconds the test fails and gets an empty request instead
    // of hanging.
    Request next()
    {
        std::unique_lock lock(m_mutex);
        // The condition is checked before waiting too, so a request that arrived earlier is not
        // missed.
        if (!m_arrived.wait_for(lock, std::chrono::seconds(20), [this] { return !m_requests.empty(); })) {
            ADD_FAILURE() << "nothing arrives";
            return {};
        }
        Request request = std::move(m_requests.front());
        m_requests.pop_front();
        return request;
    }

private:
    // Must stay above m_port, whose initialiser binds this server: members are initialised in the
    // order of their declaration.
    httplib::Server m_http;
    int m_port;
    std::mutex m_mutex;
    std::condition_variable m_arrived;
    std::deque<Request> m_requests;
    std::thread m_thread;
};

class RequestTest : public EngineTest
{
protected:
    // Puts the game into the state of user 7 on his own farm without any login. The expected data
    // in the tests come from here: the id 7, "key of 7" and "ad 1". Koravel is started, but nobody
    // is signed in to it.
    RequestTest()
    {
        Files::setWritablePath(folder.path);
        java.addClass("com/velmorax/PTOVIANE/AppActivity", {{"getADid", [] { return std::string("ad 1"); }}});
        AppActivity::connect(java.machine());
        StandIn::instance().restart();
        KoravelManager::instance()->koravelInitialize();
        StandIn::instance().finish();

        EnvMgr* session = EnvMgr::instance();
        session->serverDomain = server.address();
        session->userId = 7;
        session->homeUserId = 7;
        session->mid = "key of 7";
    }
    void TearDown() override
    {
        comm->cleanQ();
        StandIn::instance().restart();
        EngineTest::TearDown();
        resetSingletons();
        // The Java machine dies with the fixture, so AppActivity must let go of it before that.
        AppActivity::connect(nullptr);
    }

    // Only for tests that need a Koravel account. The callback ignores the outcome, and finish()
    // comes before the caller reads the user key or the access token.
    void signInAsGuest()
    {
        StandIn::instance().signIn(velmorax::koravel::AuthProvider::Guest, [](bool, const auto&) {});
        StandIn::instance().finish();
    }
    // Sends what is queued and returns what the server got. Calling it after each action keeps
    // every action in a request of its own.
    Listener::Request sent()
    {
        comm->flush();
        return server.next();
    }

    TestFolder folder;
    host::JavaMachine java;
    Listener server;
    // Taken before the constructor's body sets the server's address and the ids, so these must be
    // read from EnvMgr later than that.
    Comm* comm = Comm::instance();
};

TEST_F(RequestTest, EachActionCarriesItsData)
{
    // With this factor at 0 userAdSet() refuses to send, as a later test shows.
    DataMgr::instance()->setFactors(parsed(R"({"AD_RECEIVE": 1})"));
    SampleEvents events;
    // Several calls do not take an event id but use that of the running event: limitedShopBuy(2)
    // sends event 6 with shop 2, and loginStampReward sends event 4. Without the events these
    // calls return false.
    events.add("USER_CURRENCY_LOGIN", 4);
    events.add("COUPON_OFFLINE", 5, R"({"count": 1})");
    events.add("LIMITED_SHOP", 6);
    events.add("EVENT_BUILDING", 8);
    // The secret shop adds its event and product to the position it is given: {"pos_x": 2} becomes
    // {"pos_x": 2, "event_id": 11, "id": 12}. Buying and buying at a cost send the same data and
    // differ in name alone.
    SecretShopMgr::instance()->eventId = 11;
    SecretShopMgr::instance()->productId = 12;
    const Json::Value placed = parsed(R"({"pos_x": 2})");
    const std::string secret = R"({"secret_shop_buy_list": [{"pos_x": 2, "event_id": 11, "id": 12}]})";
    const std::string mystery = R"({"event_id_list": [{"event_id": 3, "key": 9}]})";
    const std::string device = KoravelManager::instance()->getDeviceToken();
    // Each row holds a call, the name it must send and its data, where "null" expects no value.
    // Some data change on the way: the tutorial state 1003 travels as the text "1,003", and the
    // error text "Oh!" as Base64. For the two mysteryPay calls the first argument chooses whether
    // the name ends in _cost.
    const struct
    {
        std::function<bool()> make;
        const char* name;
        std::string data;
    } cases[] = {
        {[&] { return comm->getUserStatus(); }, "user_status_get", R"({"user_list": [7]})"},
        {[&] { return comm->getUserCurrency(); }, "user_currency_get", R"({"user_list": [7]})"},
        {[&] { return comm->getUserHome(9, false); }, "user_home_get", R"({"user_list": [9]})"},
        {[&] { return comm->getUserHome(7, true); }, "user_home_first_get", R"({"user_list": [7]})"},
        {[&] { return comm->userNicknameSave("Mina"); }, "user_nickname_save",
         R"({"nickname_list": ["Mina"]})"},
        {[&] { return comm->userProfileMsgSave("Hello"); }, "user_profile_comments_save",
         R"({"comments": "Hello"})"},
        {[&] { return comm->userPushDeviceSet(); }, "user_push_device_set",
         R"({"user_push_config_list": [{"device_type": "gcm", "device_id": ")" + device + "\"}]}"},
        {[&] { return comm->userPushConfigSet(true, 6); }, "user_push_config_set",
         R"({"user_push_config_list": [{"activate": true, "push_off": 6}]})"},
        {[&] { return comm->userPushGet(9); }, "user_push_get", R"({"user_list": [9]})"},
        {[&] { return comm->userLinkMessageSet(false); }, "user_link_message_set",
         R"({"link_message_list": [false]})"},
        {[&] { return comm->userAdSet(); }, "user_ad_config_set",
         R"({"ad_config_list": [{"mid": "key of 7", "ad_type": "ADID", "ad_id": "ad 1"}]})"},
        {[&] { return comm->userTargetGroupGet(); }, "user_target_group_get", "null"},
        {[&] { return comm->userEventGet(9); }, "user_event_get", R"({"event_id_list": [9]})"},
        {[&] { return comm->getEventShareData(); }, "user_event_share_data_get", R"({"user_list": [7]})"},
        {[&] { return comm->orderEveryDeliver(5, 10, 2); }, "order_every_deliver",
         R"({"data": {"event_id": 5, "item_id": 10, "item_count": 2}})"},
        {[&] { return comm->eventTutorialUpdate(9, 1003); }, "event_tutorial_update",
         R"({"event_id_list": [{"event_id": 9, "tutorial_state": "1,003"}]})"},
        {[&] { return comm->loginStampReward({}); }, "user_currency_login_reward",
         R"({"reward_info": {"event_id": 4}})"},
        {[&] {
             // A list of rewards is added to the event id only when it is not empty: the row
             // before, with {}, sends the event alone.
             return comm->loginStampReward({1, 2});
         },
         "user_currency_login_reward", R"({"reward_info": {"event_id": 4, "reward_list": [1, 2]}})"},
        {[&] { return comm->couponSend("A1", 5); }, "user_coupon_register",
         R"({"data": {"user_id": 7, "coupon_num": "A1", "event_id": 5}})"},
        {[&] { return comm->bingoMissionReward({4}); }, "bingo_mission_reward", R"({"mission_list": [4]})"},
        {[&] { return comm->bingoMissionLineReward({"row1"}); }, "bingo_line_reward",
         R"({"line_list": ["row1"]})"},
        {[&] { return comm->bingoMissionTotalReward(); }, "bingo_total_reward", "null"},
        {[&] { return comm->secretShopBuy(placed); }, "secret_shop_buy", secret},
        {[&] { return comm->secretShopBuyCost(placed); }, "secret_shop_buy_cost", secret},
        {[&] { return comm->limitedShopBuy(2); }, "limited_shop_buy",
         R"({"limited_shop_buy_list": [{"event_id": 6, "shop_id": 2}]})"},
        {[&] { return comm->limitedShopMissionReward(2); }, "limited_shop_mission_reward",
         R"({"event_id_list": [{"event_id": 6, "mission_id": 2}]})"},
        {[&] { return comm->eventBuildingShopBuy(2); }, "event_building_shop_buy",
         R"({"event_building_shop_product_list": [{"event_id": 8, "shop_id": 2}]})"},
        {[&] { return comm->eventBuildingShopNotice(1); }, "event_building_shop_notice",
         R"({"event_building_shop_notice_list": [{"event_id": 8, "shop_notice_flag": 1}]})"},
        {[&] { return comm->mysteryObjectRewardGet(3, 9); }, "mystery_object_reward_get", mystery},
        {[&] { return comm->mysteryObjectOthersRewardGet(3, 9); }, "mystery_object_others_reward_get",
         mystery},
        {[&] { return comm->mysteryPayObjectRewardGet(true, 3, 9); }, "mystery_pay_object_reward_get_cost",
         mystery},
        {[&] { return comm->mysteryPayObjectOthersRewardGet(false, 3, 9); },
         "mystery_pay_object_others_reward_get", mystery},
        {[&] { return comm->tsuriBaitEquip(2); }, "tsuri_bait_equip", R"({"bait_id": 2})"},
        {[&] { return comm->tsuriBoostUse(201, 5, true); }, "tsuri_boost_use",
         R"({"boost_info": {"boost_id": 201, "start_time": 5, "is_equipped": true}})"},
        {[&] { return comm->tsuriRodRepairCost(2); }, "tsuri_rod_repair_cost", R"({"rod_instance_id": 2})"},
        {[&] { return comm->tsuriAccessoryRepairCost(2); }, "tsuri_slot_accessory_repair_cost",
         R"({"accessory_client_id": 2})"},
        {[&] {
             return comm->houseGachaStepUpPickCost(3, {9});
         },
         "house_gacha_step_up_pick_cost", R"({"event_gacha_list": [{"event_id": 3, "gacha_id": 9}]})"},
        {[&] { return comm->errorWrite("Oh!", true); }, "error_write",
         R"({"user_id": 7, "error_msg": "T2gh"})"},
        {[&] { return comm->getUserInfo(); }, "user_info_get", "null"},
        {[&] { return comm->withdrawal(); }, "user_delete_account", R"({"mid": "key of 7"})"},
    };
    std::int64_t serial = 0;
    for (const auto& [make, name, data] : cases) {
        EXPECT_TRUE(make()) << name;
        // The row's action is alone in its request, so it stands at index 0.
        const Json::Value action = sent().body["actions"][0];
        EXPECT_EQ(action["name"], name);
        EXPECT_EQ(json::member(action, "data"), data == "null" ? Json::Value() : parsed(data)) << name;
        EXPECT_EQ(action["login_id"], 7) << name;
        // The first serial is taken as it comes, and each later one must be exactly one higher. A
        // call that queued two actions, or used up a number without sending, would show here.
        serial = serial == 0 ? action["serial"].asInt64() : serial + 1;
        EXPECT_EQ(action["serial"], serial) << name;
    }
    EXPECT_TRUE(comm->m_userHomeRequested);
    // The id was sent by userAdSet() above, so this checks that sending it leaves no trace in the
    // log.
    EXPECT_EQ(linesWith("ad 1"), 0) << "the advertising id is nobody's business";
}

TEST_F(RequestTest, AnEmptyListTravelsAsNullAndNoDataAsNothing)
{
    // An empty list keeps the key "data" with null in it, while an action without data has no such
    // key. The table above cannot tell the two apart, as it compares values only.
    sendFarmAction("order_deliver", listOfAll("slot_list", std::vector<int>()));
    const Json::Value empty = sent().body["actions"][0];
    EXPECT_TRUE(empty.isMember("data") && empty["data"].isNull());
    sendFarmAction("mail_get", {}, false);
    EXPECT_FALSE(sent().body["actions"][0].isMember("data"));
}

TEST_F(RequestTest, WhatMakesNoSenseIsNotSent)
{
    DataMgr::instance()->setFactors(parsed(R"({"AD_RECEIVE": 0})"));
    // User 7 is now on the farm of 200, which is what makes getUserInfo() refuse.
    EnvMgr::instance()->homeUserId = 200;
    EXPECT_FALSE(comm->userAdSet());
    EXPECT_FALSE(comm->getUserInfo()) << "this is somebody else's farm";
    EXPECT_FALSE(comm->userUnlock(""));
    EXPECT_FALSE(comm->loginStampReward({1}) || comm->welcomeMissionReward(1)) << "their events do not run";
    EXPECT_FALSE(comm->couponSend("A1", 5) || comm->limitedShopBuy(2) || comm->limitedShopMissionReward(2) ||
                 comm->eventBuildingShopBuy(2) || comm->eventBuildingShopNotice(1));
    // These return true yet queue nothing, so a caller cannot take true as a sign that something
    // was sent.
    EXPECT_TRUE(comm->bingoMissionReward({}) && comm->bingoMissionLineReward({}))
        << "nothing to claim is no fault";
    EXPECT_FALSE(comm->login(0, "ticket"));
    EXPECT_FALSE(comm->login(7, ""));
    EXPECT_FALSE(comm->koravelVerifyAuth(false)) << "nobody is signed in";
    // One valid action is sent to bring out whatever the calls above have queued. A size of 1
    // proves that they left nothing.
    comm->getUserStatus();
    EXPECT_EQ(sent().body["actions"].size(), 1u);
}

TEST_F(RequestTest, AnActionWithoutARowIsAFault)
{
    // Both calls fail an assertion and queue nothing: the first name has no row, and the second
    // may not be asked. So two assertions are logged and getUserStatus() is alone in the request.
    sendFarmAction("a_deed_of_later");
    sendFarmAction("resident_get"); // only the server tells it
    comm->getUserStatus();
    EXPECT_EQ(sent().body["actions"].size(), 1u);
    EXPECT_EQ(linesWith("Assert failed"), 2);
}

TEST_F(RequestTest, AnUnlockedFeatureIsOpenAtOnce)
{
    EnvMgr::instance()->homeUserId = 7;
    InventoryMgr::instance()->clear();
    // The names are case-sensitive: "coupon" unlocks nothing, "COUPON" does.
    comm->userUnlock("coupon");
    EXPECT_FALSE(InventoryMgr::instance()->isCouponUnlocked());
    comm->userUnlock("COUPON");
    // No reply has been awaited, so it is the call itself that opens the feature in the inventory.
    EXPECT_TRUE(InventoryMgr::instance()->isCouponUnlocked());
    EXPECT_FALSE(InventoryMgr::instance()->isNpcOrderUnlocked());
    comm->userUnlock("ORDER_NPC");
    EXPECT_TRUE(InventoryMgr::instance()->isNpcOrderUnlocked());
}

TEST_F(RequestTest, ALoginBeginsASession)
{
    // Queued only to be dropped: the login starts the numbers anew at 1, and an action of the
    // session before has no place in them.
    comm->getUserStatus();
    comm->login(7, "ticket");
    Listener::Request login = sent();
    if (login.path == "actions") // it was quicker than the login that drops it
        login = sent();
    EXPECT_EQ(login.path, "login");
    // A login with a ticket names the user in its cookies. The guest login below sends his access
    // token there instead, and his key in the body.
    EXPECT_EQ(login.cookies, "user_id=7; user_ticket=ticket");
    EXPECT_EQ(login.body["serial"], 1);
    EXPECT_EQ(login.body["device_type"], "android");
    EXPECT_FALSE(login.body.isMember("guest_mid"));

    signInAsGuest();
    const std::string key = KoravelManager::instance()->getUserKey();
    EnvMgr::instance()->platformCountryCode = "de";
    comm->loginZuno();
    login = sent();
    EXPECT_EQ(login.path, "login_guest_new");
    EXPECT_EQ(login.cookies, "user_token=" + KoravelManager::instance()->getAccessToken());
    EXPECT_EQ(login.body["guest_mid"], key);
    EXPECT_EQ(login.body["login_type"], "GUEST");
    EXPECT_EQ(login.body["country_code"], "de");
    // The second login starts from 1 again, whatever the first one had used.
    EXPECT_EQ(login.body["serial"], 1);

    comm->withdrawalCancel();
    // Restoring an account goes to a path of its own rather than among the actions, and names the
    // user by his key, as there is no login id yet.
    const Listener::Request restore = sent();
    EXPECT_EQ(restore.path, "user_restore_account");
    EXPECT_EQ(restore.body["mid"], key);
    EXPECT_FALSE(restore.body.isMember("login_id"));
    comm->getUserStatus(); // nobody has been let in yet
    // Set by hand, since the listener's empty reply to the login brings no user id.
    EnvMgr::instance()->userId = 7;
    comm->getUserStatus();
    const Json::Value first = sent().body["actions"][0];
    EXPECT_EQ(first["login_id"], 7);
    // The guest login was 1. Neither the restored account nor the status asked for without a user
    // has used up a number, so this action is 2.
    EXPECT_EQ(first["serial"], 2) << "the account has no part in the numbers";
}

} // namespace
