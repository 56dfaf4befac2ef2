// The shop of the house: what it lists, and how a floor is tried on, bought, sent back and laid again.
#include "House/Shops/HouseShop.h"
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Data/FileMgr.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseMapObjectEditUI.h"
#include "House/Rooms/HouseMoneyHUD.h"
#include "House/Shops/HouseSetListUI.h"
#include "Shops/SecretShopEvent.h"
#include "Shops/SecretShopMgr.h"
#include "Toolkit/SimpleTimer.h"
#include "tests/House/OwnHouseTest.h"
#include "tests/SampleData.h"

namespace {

// --- What it lists -----------------------------------------------------------------------------------------

constexpr const char* kSeenFile = "house_new_marked_list";

// Gives HouseMgr a small catalogue written out in the test and reads back the list it makes,
// without opening a stage. HouseMgr is a singleton, so the constructor loads the catalogue again
// for each test.
class HouseShopListTest : public EngineTest
{
protected:
    HouseShopListTest()
    {
        // The entries differ in what keeps them off the list: 4 has no is_visible, 5 is of a type
        // that gets no place here, and 9 is on the shop list but names no object. The order_seq of
        // 2 and 3 runs against their ids, so the sorting shows.
        const std::string file = R"({"house_object_list": [
            {"object_id": 1, "object_code": "rug", "object_type": "HOUSE_RUG_DECO", "is_visible": true, "price_make_type": "STATIC"},
            {"object_id": 2, "object_code": "oak", "object_type": "HOUSE_TILE", "is_visible": true},
            {"object_id": 3, "object_code": "tiles", "object_type": "HOUSE_TILE", "is_visible": true},
            {"object_id": 4, "object_code": "cup", "object_type": "HOUSE_TILE"},
            {"object_id": 5, "object_code": "tree", "object_type": "TREE", "is_visible": true}],
          "house_object_price_make": [{"object_id": 1, "type": "CURRENCY", "type_id": 17, "value": 40}],
          "house_json_factor_list": {"HOUSE_SHOP_DECO_OBJECT_NEW_LIST": [1, 3, 4, 70]},
          "house_shop_list": [
            {"object_id": 1, "is_visible": true, "order_seq": 1}, {"object_id": 2, "is_visible": true, "order_seq": 9},
            {"object_id": 3, "is_visible": true, "order_seq": 2}, {"object_id": 4, "order_seq": 0},
            {"object_id": 5, "is_visible": true}, {"object_id": 9, "is_visible": true}]})";
        EXPECT_TRUE(house->initInfo(parsed(file)));
        // Seen marks outlive a test in this file; an id left in it would no longer be marked as
        // new.
        FileMgr::instance()->removeFile(kSeenFile);
    }

    // Fillers are kept as 0, so the result also shows the shape of the rows.
    std::vector<int> listed() const
    {
        std::vector<int> ids;
        for (const HouseShopItem& item : house->getShopItems())
            ids.push_back(item.objectId());
        return ids;
    }
    std::vector<int> marked() const
    {
        std::vector<int> ids;
        for (const auto* items : {&house->getShopItems(), &house->getRoomCoinShopItems()})
            for (const HouseShopItem& item : *items)
                if (item.isNew)
                    ids.push_back(item.markId());
        return ids;
    }

    HouseMgr* house = HouseMgr::instance();
};

TEST_F(HouseShopListTest, EachCategoryBeginsARowAndHiddenThingsAreThereWhileSomeAreInStore)
{
    using Ids = std::vector<int>;
    // Rows are four wide, and a category fills up its last row with zeros: the floors 3 and 2,
    // with order_seq 2 and 9, make {3, 2, 0, 0}, and the rug begins the next row as {1, 0, 0, 0}.
    EXPECT_EQ(listed(), (Ids{3, 2, 0, 0, 1, 0, 0, 0}));
    const HouseObject* cup = house->getObject("cup");
    const struct
    {
        int stored;
        Ids expected;
    } steps[] = {{2, {3, 2, 4, 0, 1, 0, 0, 0}}, {1, {3, 2, 4, 0, 1, 0, 0, 0}}, {0, {3, 2, 0, 0, 1, 0, 0, 0}}};
    // A hidden thing stands behind the visible ones of its category: the cup comes after 2
    // although its order_seq is 0. It takes the place of a filler, so the length stays 8. Going
    // from 2 to 1 in store must neither remove nor double it.
    for (const auto& [stored, expected] : steps) {
        house->arrangeInvisibleObject(cup, stored);
        EXPECT_EQ(listed(), expected) << stored;
    }
    // Unlike the hidden cup, a visible thing stays on the list with none in store.
    house->arrangeInvisibleObject(house->getObject("rug"), 0);
    EXPECT_TRUE(house->getShopItem(1));
    // A filler cannot be found by its id 0. The eight places have the indexes 0 to 7, so -1 and 8
    // give nothing.
    EXPECT_FALSE(house->getShopItem(0) || house->getShopItemIdx(-1) || house->getShopItemIdx(8));
}

TEST_F(HouseShopListTest, WhatTheMasterDataCallNewIsMarkedUntilItHasBeenSeenAlsoAfterARestart)
{
    // Offer 70 is used up with 3 of 3 bought. Offer 71 has no goods_limit, which counts as 0, and
    // the purchase noted for 5 matches no offer here.
    house->setRoomCoinShopItems(parsed(R"({"shop_list": [{"shop_id": 70, "goods_limit": 3},
            {"shop_id": 71, "price_default": {"type": "CURRENCY", "type_id": 17, "value": 5}}],
        "shop_user_buy_list": {"value": [{"shop_id": 70, "count": 3}, {"shop_id": 5, "count": 1}]}})"));
    EXPECT_TRUE(house->getRoomCoinShopItem(70)->isSoldOut());
    EXPECT_TRUE(house->getRoomCoinShopItem(71)->isSoldOut()) << "a limit of 0 allows none";
    EXPECT_EQ(house->getRoomCoinShopItem(71)->price.id, 17);
    house->checkNewMarkList();
    // Of the new ids 1, 3, 4 and 70, the cup 4 is missing because it is hidden. The order is that
    // of the two lists, 3 before 1, not that of the master data.
    EXPECT_EQ(marked(), (std::vector{3, 1, 70}));

    house->getShopItem(3)->isNewSeen = true;
    house->addCheckedNewMarkList(3);
    house->addCheckedNewMarkList(2); // nobody calls it new
    // With the marks wiped, checkNewMarkList has to work them out again; the second visit shows
    // that repeating it changes nothing.
    house->clearNewMarks();
    for (int visit = 0; visit < 2; ++visit) {
        house->checkNewMarkList();
        EXPECT_EQ(marked(), (std::vector{1, 70}));
    }
    // The file holds 3 but not 2, for an id that the master data do not call new is not recorded
    // as seen.
    EXPECT_EQ(parsed(FileMgr::instance()->loadFile(kSeenFile)), parsed(R"({"list": [3]})"));
}

TEST_F(HouseShopListTest, TheSecretShopSellsAThingForTheHouseAtThePriceOfItsKind)
{
    SecretShopEventProductList product;
    product.productType = "HOUSE_OBJECT";
    // Thing 1 has a price entry of 40. Thing 2 exists without a price and 9 does not exist; both
    // must come out as no price.
    for (const auto& [id, price] : {std::pair(1, 40), {2, 0}, {9, 0}}) {
        product.productId = id;
        const PriceList prices = SecretShopMgr::instance()->getObjectPrice(product);
        EXPECT_EQ(prices.empty() ? 0 : prices.front().value, price) << id;
    }
}

// --- From the shop into the room ---------------------------------------------------------------------------

constexpr const char* kFloor = "house_parquet_floor";

// Works the shop by its buttons in the player's own house. tryOn builds on openShop and choose and
// then presses buy_btn, which lays a floor on trial but puts furniture into the hand.
class HouseShopTest : public OwnHouseTest
{
protected:
    void openShop()
    {
        press("shop_btn");
        settle();
        // A failed ASSERT leaves this helper but not the test that called it.
        ASSERT_TRUE(stage().shown<HouseShop>());
        wait(0.5);
    }
    /// It may be far down on the shelves.
    void choose(const std::string& code)
    {
        // The indicator serves to bring the shelf with the thing into view and is taken away again
        // before the press.
        stage().shown<HouseShop>()->activateIndicator(kind(code)->id, 0);
        stage().shown<HouseShop>()->deactivateIndicator();
        wait(0.3);
        press(code);
        wait(0.5);
    }
    void tryOn(const std::string& code)
    {
        openShop();
        choose(code);
        press("buy_btn");
        wait(0.5);
    }

    // Looks the floor up at each call, so a test sees the one that lies there now. The pointer is
    // not checked: a house with a floor has to be open.
    static const HouseMapObject& floor() { return *stage().getCurrentCountTypeObject("HOUSE_TILE"); }
    void setLeaves(int count)
    {
        // The number is written into the player's record and reaches the game through the restart.
        changePlayer([=](Json::Value& player) { player["currency"]["leaf"] = count; });
        restart();
        enterHouse();
    }
};

TEST_F(HouseShopTest, AThingGoesIntoTheHandAndIsPaidWhenItIsSetDown)
{
    openShop();
    EXPECT_FALSE(shows("option_btn"));
    picture("house-shop");
    press("help_btn");
    wait(0.4);
    picture("house-shop-help");
    press("ok_btn");
    choose("house_sea_bed");
    picture("house-shop-question");
    // Taken before buy_btn, because that press moves the bed into the hand without a charge; the
    // ok_btn further down sends the request and takes the price.
    const int before = leaves();
    press("buy_btn");
    wait(0.3);
    EXPECT_FALSE(stage().shown<HouseShop>());
    EXPECT_TRUE(shows("option_btn"));
    EXPECT_EQ(leaves(), before);
    const HouseMapObject* bed = stage().firstChild<HouseMapObjectEditUI>()->mapObject();
    ASSERT_TRUE(bed && bed->codeContains("sea_bed"));
    press("ok_btn");
    EXPECT_EQ(sent(), Names{"house_object_deco_make"});
    EXPECT_EQ(leaves(), before - kind("house_sea_bed")->makePrices.front().value);
    judge();
}

TEST_F(HouseShopTest, GoodsForRoomCoinsHaveATabWhileThereAreAny)
{
    HouseInventoryMgr::instance()->setCurrency(CURRENCY_ROOM_COIN, 30, 0);
    openShop();
    // The list is changed directly in the manager, so the stage's callback is called by hand to
    // bring the open shop up to date.
    HouseMgr::instance()->setRoomCoinShopItems({});
    stage().onHouseShopRoomCoinGet();
    EXPECT_FALSE(shows("roomcoin_shop_tab"));
    // Three cases: 0 of 3 bought, a price of 90 that is more than the 30 coins held but still
    // shown, and 2 of 2 bought, which reads as sold out.
    HouseMgr::instance()->setRoomCoinShopItems(parsed(R"({"shop_list": [
        {"shop_id": 1, "goods": {"type": "CURRENCY", "id": 1, "value": 5}, "price_default": {"type": "CURRENCY", "id": 19, "value": 20}, "goods_limit": 3},
        {"shop_id": 2, "goods": {"type": "HOUSE_OBJECT", "id": 700151, "value": 1}, "price_default": {"type": "CURRENCY", "id": 19, "value": 90}, "goods_limit": 1},
        {"shop_id": 3, "goods": {"type": "CURRENCY", "id": 17, "value": 50}, "price_default": {"type": "CURRENCY", "id": 19, "value": 5}, "goods_limit": 2}],
        "shop_user_buy_list": {"value": [{"shop_id": 3, "count": 2}]}})"));
    stage().onHouseShopRoomCoinGet();
    press("roomcoin_shop_tab");
    wait(0.3);
    picture("house-shop-room-coins");
    EXPECT_TRUE(shows("0/3") && shows("20") && shows("90") && shows(STR::get("SHOP_SOLD_OUT")));
    press("shop_tab");
    EXPECT_FALSE(shows("0/3"));
}

// Buys the offers of the sample data for room coins. openGoods goes through the shop and its coin
// tab to the popup of the chosen goods, where buy_btn pays.
class RoomCoinTest : public HouseShopTest
{
protected:
    void openGoods(const std::string& goods)
    {
        openShop();
        press("roomcoin_shop_tab");
        wait(0.4);
        press(goods);
        wait(0.5);
    }
    static int roomCoins() { return HouseInventoryMgr::instance()->getCurrency(CURRENCY_ROOM_COIN); }
};

constexpr const char* kLeaves = "goods_403";
// Both numbers must match the offer in the sample data. Two of it cost 4 coins and bring 60
// leaves.
constexpr int kLeavesPrice = 2, kLeavesInOne = 30;
constexpr const char* kPlanks = "goods_405";
constexpr int kPlank = 100130;

TEST_F(RoomCoinTest, ThePlayerChoosesHowManyHeTakesAndPaysWhenHeGetsThem)
{
    const int coins = roomCoins(), before = leaves();
    openGoods(kLeaves);
    // The popup begins with a count of one, so one press makes it two. The label tells what would
    // be left, before anything is paid.
    press("count_add");
    picture("house-room-coins");
    EXPECT_EQ(text("lbl_afroomcoin"), std::to_string(coins - 2 * kLeavesPrice));
    press("buy_btn");
    settle();
    wait(0.5);
    picture("house-room-coins-spent");
    // The label belongs to the popup, so its absence tells that the popup has closed.
    EXPECT_FALSE(shows("lbl_afroomcoin"));
    EXPECT_TRUE(shows("2/5"));
    EXPECT_EQ(roomCoins(), coins - 2 * kLeavesPrice);
    EXPECT_EQ(leaves(), before + 2 * kLeavesInOne);
    judge();
}

TEST_F(RoomCoinTest, AGameThatEndsInAPurchaseLeavesItWholeOrUndone)
{
    const int coins = roomCoins(), before = leaves();
    openGoods(kLeaves);
    press("buy_btn");
    // Nothing waits between the press and the restart, so the purchase may or may not have got
    // through; both ends are accepted.
    restart();
    enterHouse();
    // The coins decide which case it was, and the leaves must agree: 2 coins less and 30 leaves
    // more, or both as before.
    const bool isBought = roomCoins() != coins;
    EXPECT_EQ(roomCoins(), coins - (isBought ? kLeavesPrice : 0));
    EXPECT_EQ(leaves(), before + (isBought ? kLeavesInOne : 0));
}

TEST_F(RoomCoinTest, GoodsOfYesterdayCostNothingAndTodaysCome)
{
    const int coins = roomCoins();
    openGoods(kLeaves);
    // Without its timers the game is not told that the day changes and still offers yesterday's
    // goods when buy_btn is pressed.
    SimpleTimer::instance()->cleanUp(); // a game that has not noticed
    play("clock +86400");
    press("buy_btn");
    settle();
    wait(0.5);
    EXPECT_FALSE(shows("lbl_afroomcoin") || stage().isPacketLoadingVisible());
    EXPECT_TRUE(shows("0/5"));
    EXPECT_EQ(roomCoins(), coins);
    judge();
}

TEST_F(RoomCoinTest, TheOpenShopGoesOnWithTheGoodsOfTheNextDay)
{
    openGoods(kLeaves);
    press("buy_btn");
    untilShown("1/5");
    // Here the timers still run, so the step of one day must bring the new goods without a press.
    // The 1/5 before it makes sure that 0/5 is not the old text.
    play("clock +86400");
    untilShown("0/5");
}

TEST_F(RoomCoinTest, AFullBarnIsExpandedFromTheHouse)
{
    changePlayer([](Json::Value& player) { player["items"][std::to_string(kPlank)] = 5000; });
    restart();
    enterHouse();
    openGoods(kPlanks);
    press("buy_btn");
    wait(0.5);
    picture("house-barn-full");
    // The purchase that found no room has added nothing.
    EXPECT_EQ(HouseInventoryMgr::instance()->getCount(kPlank), 5000);
    const int capacity = InventoryMgr::instance()->getStoreMaxCount(Item::BARN);
    press("btn_expand");
    wait(0.8);
    picture("house-barn-expanding");
    press("btn_expand_ok");
    wait(0.5);
    EXPECT_GT(InventoryMgr::instance()->getStoreMaxCount(Item::BARN), capacity);
    judge();
}

TEST_F(HouseShopTest, ASetTellsWhichOfItsPiecesThePlayerHas)
{
    openShop();
    choose("house_sea_bed");
    press("set_btn");
    wait(0.5);
    picture("house-set");
    EXPECT_TRUE(shows(STR::getHouseDecoSet(4)) && shows("set_bonus") && !shows("tick") && !shows("place"));
    press("tip_btn");
    wait(0.4);
    picture("house-set-help");
    press("ok_btn");
    // The piece goes straight into the inventory, so the open list has to be refreshed by hand to
    // show its tick.
    HouseInventoryMgr::instance()->adjustObjectCount(kind("house_sea_bed")->id, 0, 1, 1);
    stage().shown<HouseSetListUI>()->refresh();
    wait(0.1);
    EXPECT_TRUE(shows("tick") && !shows("place"));
    press("close_list");
    wait(0.4);
    EXPECT_TRUE(shows("buy_btn"));
}

TEST_F(HouseShopTest, AFloorIsTriedOnSentBackBoughtAndThenChangedForNothing)
{
    const HouseObject* old = floor().object();
    // The id tells this piece from another of its kind: after "no" the same floor must lie there
    // again, not a new copy.
    const std::int64_t oldId = floor().clientActionId();
    const int before = leaves();
    tryOn(kFloor);
    EXPECT_EQ(floor().object(), kind(kFloor));
    EXPECT_FALSE(shows("shop_btn"));
    picture("house-floor-tried");
    press("no");
    wait(0.5);
    EXPECT_EQ(floor().object(), old);
    EXPECT_EQ(floor().clientActionId(), oldId);
    EXPECT_TRUE(shows("shop_btn") && shows("option_btn"));
    // sent() gives the actions since it was last asked, so the later checks see just the purchase
    // and then just the change.
    EXPECT_EQ(sent(), Names{});

    tryOn(kFloor);
    press("yes");
    EXPECT_EQ(sent(), Names{"house_object_deco_make"});
    EXPECT_EQ(leaves(), before - kind(kFloor)->makePrices.front().value);
    // mapped counts what is laid in the room and mappable what is in store: the old floor is kept
    // when the new one takes its place.
    EXPECT_EQ(countOf(kFloor).mapped, 1);
    EXPECT_EQ(countOf(old->code).mappable, 1);

    // The player owns this floor already, so buy_btn lays it at once: no "yes" is pressed, and the
    // request is a change instead of a purchase.
    tryOn(old->code);
    EXPECT_EQ(sent(), Names{"house_object_poll"});
    EXPECT_EQ(countOf(kFloor).mappable, 1);
    EXPECT_EQ(countOf(old->code).mapped, 1);
    judge();
    restart();
    enterHouse();
    // Compared by number, since `old` points to a record from before the restart.
    EXPECT_EQ(floor().objectId(), 700001);
}

TEST_F(HouseShopTest, GemsMakeUpForAFloorOrTheOldOneComesBack)
{
    setLeaves(1);
    const HouseObject* old = floor().object();
    // "close" comes first because it must leave all as it was: the second turn starts again with
    // the old floor and one leaf.
    for (const char* answer : {"close", "buy_btn"}) {
        tryOn(kFloor);
        press("yes");
        wait(0.5);
        picture("house-floor-shortfall");
        press(answer);
        wait(0.5);
        EXPECT_TRUE(shows("shop_btn"));
        // The std::string makes this a comparison of texts; two plain pointers would be compared
        // by address.
        const bool isBought = answer != std::string("close");
        EXPECT_EQ(floor().object(), isBought ? kind(kFloor) : old);
        EXPECT_EQ(sent(), isBought ? Names{"house_object_deco_make_cost"} : Names{});
    }
    // The one leaf is spent as well, and gems cover the rest.
    EXPECT_EQ(leaves(), 0);
    judge();
}

} // namespace
