// The secret shop on the farm: its keeper, the missions with their stamps, and what it sells.
#include "Shops/SecretShopMgr.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Data/Object.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Hud/MoneyHUD.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "MapObjects/MapObjectEditUI.h"
#include "Residents/ResidentDetailUI.h"
#include "Shops/SecretShopEvent.h"
#include "Shops/SecretShopMissionUI.h"
#include "Shops/SecretShopNPC.h"
#include "Shops/SecretShopUI.h"
#include "host/Playing.h"
#include "server/Deeds.h"
#include "server/House.h"
#include "tests/Events/SampleEventFiles.h"
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"
#include "tests/changeSample.h"

namespace {

// Product ids in the sample shop. Chest, lanterns and moonstone are set down on the farm, the rope
// comes without placing, and the last one is a resident.
constexpr int kLanterns = 41, kChest = 42, kMoonstone = 43, kRope = 44, kGreta = 45;

// Plays the shop on a grown farm. After enter() the way inside leads over missions finished at the
// server, a restart, a visit to the keeper and the scene he starts; openShop() takes all of these
// steps in that order.
class SecretShopTest : public FarmTest
{
protected:
    void enter(const char* events = "SECRET_SHOP")
    {
        phone.setFirstFarm("grown");
        phone.setEvents(events);
        enterFarm();
    }
    /// As the server counts them.
    void finishMissions()
    {
        server().use([](server::World& world) {
            const server::Player player = world.player(EnvMgr::instance()->userId);
            // The tests rely on this single coupon: it pays for exactly one rope.
            player.wallet().set(server::Currency::SecretCoupon, 1);
            // Ten deeds of each kind are enough for the missions of the sample, whatever their
            // order.
            for (int i = 0; i < 10; ++i) {
                countDeed(player, {"ORDER_DELIVER_COUNT"});
                countDeed(player, {"ITEM_GATHER_COUNT_OBJECT_TYPE", 1, {"ANIMAL"}});
                countDeed(player, {"ROADSHOP_REGISTER_COUNT"});
            }
        });
        // The deeds were counted at the server alone, so the client has to start again to learn of
        // them.
        restart();
    }
    static void visitKeeper()
    {
        const Node* keeper = shop().npc();
        // A tap needs its target on the screen, so the map is centred on the keeper first. His
        // position is relative to his parent, which is why the parent converts it.
        Stage::g_stage->mapLayer()->centerToNode(keeper->parent()->toWorld(keeper->position()), {}, 0, 0);
        wait(0.5);
        tap("silas");
    }
    /// Past the stamps and the scene that follows them.
    void openShop()
    {
        finishMissions();
        visitKeeper();
        untilShown("comment");
        // The button runs the keeper's talk by itself, and the shop opens at its end.
        tap("auto_btn");
        until("the shop", [] { return Stage::g_stage->shown<SecretShopUI>() != nullptr; });
        wait(0.5);
    }
    static void choose(int product)
    {
        // The product's id is part of the name of its node, so kChest is tapped as "product_42".
        tap("product_" + std::to_string(product));
        until("the question", [] { return Stage::g_stage->shown<SecretShopBuyPopup>() != nullptr; });
        wait(0.3);
    }
    /// All of them come to the same tile at first.
    static void setDown(int tilesAway)
    {
        wait(0.5);
        const MapObject& object = *Stage::g_stage->firstChild<MapObjectEditUI>()->mapObject();
        const MapLayer& map = *Stage::g_stage->mapLayer();
        // The drag starts on the tile where the object stands and ends the given number of tiles
        // further along y; with 0 it is confirmed where it is. Both points pass through the map,
        // since touches are given in screen positions.
        const Point tile = object.tilePos();
        const auto onScreen = [&map](Point at) { return map.getMap()->toWorld(map.centerOfTile(at)); };
        host::playing::press(onScreen(tile));
        host::playing::move(onScreen(tile + Point{0, static_cast<float>(tilesAway)}), 0.3);
        host::playing::release();
        wait(0.3);
        tap("ok_btn");
    }
    static SecretShopMgr& shop() { return *SecretShopMgr::instance(); }
    static int held(CURRENCY_TYPE currency) { return InventoryMgr::instance()->getCurrency(currency); }
    static SecretShopEvent& event() { return *EventMgr::instance()->getValidSecretShopEvent(); }
};

TEST_F(SecretShopTest, ItsKeeperLeadsToTheMissionsAndTheirStampsOpenIt)
{
    enter();
    ASSERT_TRUE(shop().npc());
    // The keeper calls for the player until the shop has been visited, as the end of this test
    // shows.
    EXPECT_TRUE(shop().npc()->hasNotice());
    visitKeeper();
    untilShown("comment");
    tap("auto_btn");
    // With open missions the same talk leads to the list of missions instead of the shop, and no
    // stamp is shown there yet.
    until("the missions", [] { return Stage::g_stage->shown<SecretShopMissionUI>() != nullptr; });
    wait(1);
    EXPECT_EQ(text("mission1"), "Ship 3 orders from the board.");
    EXPECT_FALSE(shows("stamp"));
    picture("secret-missions");
    Stage::g_stage->closeAllUI();

    finishMissions();
    EXPECT_TRUE(shop().isMissionComplete());
    // Finished missions do not open the shop by themselves; the player must have seen their stamps
    // first.
    EXPECT_FALSE(shop().shopOpenState());
    visitKeeper();
    untilShown("stamp");
    wait(1);
    picture("secret-stamps");
    // The order is fixed: the stamps, the message that the shop is open, then the keeper's scene,
    // by which time the list of missions has closed.
    untilShown(STR::get("SECRET_SHOP_OPEN"));
    wait(1);
    picture("secret-open");
    untilShown("comment");
    EXPECT_FALSE(Stage::g_stage->shown<SecretShopMissionUI>());
    EXPECT_TRUE(shop().shopOpenState());

    restart(); // in the middle of the scene: the stamps stay, and he calls no more once the player was inside
    EXPECT_TRUE(shop().shopOpenState());
    visitKeeper();
    until("the shop", [] { return Stage::g_stage->shown<SecretShopUI>() != nullptr; });
    tap("close");
    restart();
    EXPECT_FALSE(shop().npc()->hasNotice());
}

TEST_F(SecretShopTest, ObjectsArePaidWhenTheyStandAndTheResidentFollowsThem)
{
    enter();
    openShop();
    EXPECT_EQ(MoneyHUD::screenMode, MoneyHUD::SECRET_SHOP);
    // Three objects can be bought, and the count reaches 0 once each of them stands on the farm.
    EXPECT_EQ(shop().leftBuyDeco(), 3);
    picture("secret-shop");
    const int coins = held(CURRENCY_COIN);

    choose(kChest);
    picture("secret-question");
    tap("buy");
    wait(0.5);
    picture("secret-placing");
    // buying stays set while an object is in the player's hand. Cancelling clears it, and no coins
    // are taken.
    EXPECT_TRUE(shop().buying);
    tap("cancel_btn");
    EXPECT_FALSE(shop().buying);
    EXPECT_EQ(held(CURRENCY_COIN), coins);

    // Placing an object leads out of the shop, so every purchase begins with a new visit to the
    // keeper.
    const auto buy = [](int product) {
        visitKeeper();
        until("the shop", [] { return Stage::g_stage->shown<SecretShopUI>() != nullptr; });
        wait(0.5);
        choose(product);
        tap("buy");
    };
    buy(kChest);
    setDown(0);
    // The chest's 1500 coins are taken when it is set down, not when it is chosen.
    EXPECT_EQ(held(CURRENCY_COIN), coins - 1500);
    EXPECT_FALSE(shop().buying);

    buy(kLanterns); // piece by piece, until the player has enough
    setDown(2);
    setDown(0);
    // Another lantern is in the hand after each one set down. Two were placed at 55 coins each,
    // and the third is cancelled without charge.
    EXPECT_TRUE(shop().buying);
    tap("cancel_btn");
    EXPECT_EQ(held(CURRENCY_COIN), coins - 1500 - 2 * 55);

    buy(kRope); // for his only coupon
    untilShown(STR::get("JEWEL_EXCHANGE_COMPLETE"));
    tap("ok");
    EXPECT_EQ(held(CURRENCY_SECRET_COUPON), 0);

    const int gems = held(CURRENCY_GEM);
    buy(kMoonstone); // gems make up for the coupons
    setDown(5);
    // No coupon is left, so a further question offers to pay with gems, 20 of them for the
    // moonstone.
    tap("buy_btn");
    settle();
    EXPECT_EQ(held(CURRENCY_GEM), gems - 20);
    // With the last object bought, the keeper has news again, and the next visit goes on to the
    // resident.
    EXPECT_EQ(shop().leftBuyDeco(), 0);
    EXPECT_TRUE(shop().npc()->hasNotice());

    visitKeeper();
    wait(1);
    picture("secret-resident");
    choose(kRope);
    tap("buy");
    // Gems do not make up for the rope's missing coupon: the purchase is refused, and its question
    // stays open until it is cancelled.
    untilShown(STR::get("SECRET_SHOP_TOO_LITTLE"));
    tap("ok");
    tap("cancel");
    until("the shop alone", [] { return !Stage::g_stage->shown<SecretShopBuyPopup>(); });
    choose(kGreta);
    tap("buy");
    settle();
    wait(1);
    picture("secret-moved-in");
    EXPECT_TRUE(Stage::g_stage->shown<ResidentDetailUI>());
    // The moonstone's 20 gems and the resident's 25 make 45.
    EXPECT_EQ(held(CURRENCY_GEM), gems - 45);
    EXPECT_TRUE(shop().isBuyItem(kGreta));
    judge();
}

TEST_F(SecretShopTest, WhatNoLetterBringsIsBookedWithTheReplyAndNeverTwice)
{
    // Turns the rope into a currency that is credited directly: it now brings a coupon for 10
    // coins.
    changeSample(phone, folder, "event/SECRET_SHOP.json", [](Json::Value& shop) {
        for (Json::Value& product : shop["event"]["event_detail"][0]["reward"]["sell_product_list"])
            if (product["id"] == kRope) {
                product["product_type"] = "CURRENCY";
                // The old price names the coupon, so it must be copied before the next line
                // overwrites it with coins.
                product["product_id"] = product["price_id"];
                product["price_id"] = CURRENCY_COIN;
                product["price_value"] = 10;
            }
    });
    enter();
    openShop();
    const int coins = held(CURRENCY_COIN);
    const auto buy = [] {
        choose(kRope);
        tap("buy");
    };
    const auto goBack = [] {
        visitKeeper();
        until("the shop", [] { return Stage::g_stage->shown<SecretShopUI>() != nullptr; });
        wait(0.5);
    };
    ASSERT_EQ(held(CURRENCY_SECRET_COUPON), 1);
    Comm::instance()->getUserCurrency(); // one answer is older than the purchase, the other newer
    buy();
    Comm::instance()->getUserCurrency();
    settle();
    // One coupon was there and one was bought, so an answer about the wallet must neither swallow
    // the new one nor add it again.
    EXPECT_EQ(held(CURRENCY_SECRET_COUPON), 2);
    EXPECT_EQ(held(CURRENCY_COIN), coins - 10);
    tap("ok");

    goBack();
    // The reply is held back for 5 seconds, but the player restarts after 1. The fresh start gets
    // the third coupon from the server, and the wait of 6 lets the old reply's time pass, which
    // must not make it four.
    server().spoilNext({.heldSeconds = 5, .action = "secret_shop_buy_cost"});
    buy();
    wait(1);
    restart(); // before the reply
    wait(6);
    settle();
    EXPECT_EQ(held(CURRENCY_SECRET_COUPON), 3);

    goBack();
    // A refused purchase changes neither balance: three coupons remain, and the coins are down by
    // the two earlier purchases of 10.
    play("refuse secret_shop_buy_cost");
    buy();
    untilShown(STR::get("SERVER_UNAVAILABLE_RESTART"));
    ASSERT_TRUE(phone.returnToFarm());
    settle();
    EXPECT_EQ(held(CURRENCY_SECRET_COUPON), 3);
    EXPECT_EQ(held(CURRENCY_COIN), coins - 20);
    judge();
}

TEST_F(SecretShopTest, AThingForTheHouseCostsWhatTheNextOneCostsThere)
{
    // The price of 400 is expected, not written, so it has to agree with the sample's house data.
    // The increase and the pieces already placed are set up below.
    constexpr int kSofa = 700003, kPrice = 400, kIncrease = 50, kPlaced = 2;
    changeSample(phone, folder, "event/SECRET_SHOP.json", [](Json::Value& shop) {
        for (Json::Value& product : shop["event"]["event_detail"][0]["reward"]["sell_product_list"])
            if (product["id"] == kRope) {
                // Only the kind of product changes here. The event's own price stays as it was,
                // and yet the purchase must follow the price list of the house.
                product["product_type"] = "HOUSE_OBJECT";
                product["product_id"] = kSofa;
            }
    });
    // The sofa's price has to be of the rising kind, or the increase set below would not count.
    changeSample(phone, folder, "house/house_object_list.json", [](Json::Value& kinds) {
        for (Json::Value& kind : kinds)
            if (kind["object_id"] == kSofa)
                kind["price_make_type"] = "INCREASE";
    });
    changeSample(phone, folder, "house/house_object_price_make.json", [](Json::Value& prices) {
        for (Json::Value& price : prices)
            if (price["object_id"] == kSofa)
                price["increase"] = kIncrease;
    });
    enter();
    // This must come before openShop(), whose restart brings the furniture and the leaves to the
    // client.
    server().use([](server::World& world) {
        const server::Player player = world.player(EnvMgr::instance()->userId);
        server::House& house = moveIn(player);
        for (int i = 0; i < kPlaced; ++i) {
            // The ids come from the house's own counter, so a sofa bought later does not take one
            // that is in use.
            const server::Id id = ++house.lastId;
            player.records<server::Furniture>().put(id, {.id = id, .kind = kSofa, .house = 1});
        }
        player.wallet().set(server::Currency::Leaf, 1000);
    });
    openShop();
    choose(kRope);
    picture("secret-furniture");
    tap("buy");
    settle();
    // Two sofas are placed, so the third costs 400 + 2 * 50 = 500, and 500 of the 1000 leaves
    // remain.
    EXPECT_EQ(held(CURRENCY_LEAF), 1000 - kPrice - kPlaced * kIncrease);
    tap("ok");
    judge();
}

TEST_F(SecretShopTest, WhatIsInTheHandWhenItClosesIsNotSold)
{
    // The shop is already open and ends at 4000, which leaves time for the missions and lets the
    // clock step below carry the farm past its end.
    enter("SECRET_SHOP@-5..4000");
    openShop();
    const int coins = held(CURRENCY_COIN);
    choose(kChest);
    tap("buy");
    wait(0.5);
    Clock::advance(4000);
    settle();
    // The keeper has left, but the chest is still in the hand. Its price would be due on
    // confirming, so that is where the purchase has to be refused.
    EXPECT_FALSE(shop().npc());
    tap("ok_btn");
    untilShown(STR::get("COUPON_EVENT_CLOSE"));
    tap("ok");
    EXPECT_EQ(held(CURRENCY_COIN), coins);
    EXPECT_FALSE(shop().buying);
    judge();
}

TEST_F(SecretShopTest, TheNextShopDoesNotSellWhatIsStillInTheHand)
{
    // The second shop opens as the first one ends, so a valid shop exists the whole time and its
    // mere presence cannot tell that the chest's own shop has closed.
    enter("SECRET_SHOP@-5..4000,SECRET_SHOP@4000..9000");
    openShop();
    const int coins = held(CURRENCY_COIN), first = shop().eventId;
    choose(kChest);
    tap("buy");
    wait(0.5);
    for (SecretShopEvent* each : EventMgr::instance()->records<SecretShopEvent>(EventList::SECRET_SHOP))
        each->cameraMoveDone = true; // the way to its keeper would call the placing off
    Clock::advance(4000);
    settle();
    // The manager has moved on to the second event, while the chest was chosen in the first.
    // Confirming it must end as it does when no shop follows: with the notice, no charge and
    // buying cleared.
    EXPECT_NE(shop().eventId, first);
    tap("ok_btn");
    untilShown(STR::get("COUPON_EVENT_CLOSE"));
    tap("ok");
    EXPECT_EQ(held(CURRENCY_COIN), coins);
    EXPECT_FALSE(shop().buying);
    judge();
}

TEST_F(SecretShopTest, EachOpenMissionThatFitsCountsADeed)
{
    Json::Value sample = sampleEvent("SECRET_SHOP");
    // This is a reference into the sample, so the assignment changes the event that runSample() is
    // given below.
    Json::Value& missions = sample["event"]["event_detail"][0]["condition"]["activate_mission_info"] =
        parsed(R"([
        {"mission_id": 1, "mission_type": "ORDER_DELIVER_COUNT", "mission_condition": "NONE", "mission_count": 1},
        {"mission_id": 2, "mission_type": "ORDER_DELIVER_COUNT", "mission_condition": "NONE", "mission_count": 3},
        {"mission_id": 3, "mission_type": "ITEM_GATHER_COUNT_ITEM_ID", "mission_condition": 100002,
         "mission_count": 1},
        {"mission_id": 4, "mission_type": "LEVEL_UP", "mission_condition": "NONE", "mission_count": 15}])");
    ASSERT_EQ(missions.size(), 4u);
    // Without a saved state the missions begin with no progress.
    sample["state"] = {};
    SecretShopEvent& event = runSample<SecretShopEvent>(sample);
    const auto progress = [&event] {
        std::vector<int> all;
        for (const SecretShopEventMission& mission : event.missions)
            all.push_back(mission.progress);
        return all;
    };

    // Both orders count for mission 2, while mission 1 is complete after the first and stays at 1.
    // The item is not the one that mission 3 asks for. A level replaces the one before, so 13 and
    // then 14 leave 14, not 27.
    shop().updateMission("ORDER_DELIVER_COUNT", 1, "NONE");
    shop().updateMission("ORDER_DELIVER_COUNT", 1, "NONE");
    shop().updateMission("ITEM_GATHER_COUNT_ITEM_ID", 1, "100003");
    shop().updateMission("LEVEL_UP", 13, "NONE");
    shop().updateMission("LEVEL_UP", 14, "NONE");
    EXPECT_EQ(progress(), (std::vector{1, 2, 0, 14}));
    EXPECT_FALSE(shop().isMissionComplete());

    // The third order, the right item and level 15 complete the three missions that were still
    // open.
    shop().updateMission("ORDER_DELIVER_COUNT", 1, "NONE");
    shop().updateMission("ITEM_GATHER_COUNT_ITEM_ID", 1, "100002");
    shop().updateMission("LEVEL_UP", 15, "NONE");
    EXPECT_TRUE(shop().isMissionComplete());

    for (const int id : {1, 2, 3}) {
        EXPECT_FALSE(shop().shopOpenState());
        // Asking is what marks a stamp as seen: the first call for an id answers false, the second
        // true. The order of these lines therefore matters, and the shop stays closed until the
        // third id has been asked for.
        EXPECT_FALSE(shop().isStamp(id)) << "the player sees it now";
        EXPECT_TRUE(shop().isStamp(id));
    }
    EXPECT_TRUE(shop().shopOpenState()) << "no row shows the fourth";
}

} // namespace
