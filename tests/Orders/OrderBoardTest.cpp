/*
 * Follows orders from the board to the truck and back: goods leave the stock when an order is
 * shipped, and the reward is paid when it is claimed after the run. The game does not wait for the
 * server with these changes, so several tests refuse a request and check that goods, gems and
 * rewards are put back. Others feed records straight into Order, or alter the orders in OrderMgr
 * and let the board show them. The farm is the same each time and events are off unless a test
 * names them, so the expected amounts can be fixed.
 */
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Mystery/GachaItemMixEventMgr.h"
#include "Orders/OrderBoardUI.h"
#include "Orders/OrderMgr.h"
#include "Orders/OrderTruck.h"
#include "Orders/Truck.h"
#include "Progress/MasteryRibbonUI.h"
#include "Progress/RibbonGauge.h"
#include "engine/Json.h"
#include "server/Actions.h"
#include "tests/FarmTest.h"

#include <algorithm>

namespace {

constexpr int kWheat = 100001, kEgg = 100020;

// Slot 1 of this farm wants 8 wheat and 2 bread for 125 coins and 17 stars; slot 2 wants 2 eggs more than it
// has.
class OrderBoardTest : public FarmTest
{
protected:
    // Farm and events have to be set before the farm is entered. With "none" the plain amounts
    // hold, such as 125 coins for slot 1.
    void enter(const std::string& events = "none")
    {
        phone.setFirstFarm("grown");
        phone.setEvents(events);
        enterFarm();
        settle();
    }
    // The slot is selected before the tap, so the board opens with that order in its panel.
    void openOn(int slot)
    {
        OrderBoardUI::setSelectedSlot(slot);
        play("tap object:order_truck\n wait 1");
    }
    static Order& order(int slot) { return OrderMgr::instance()->boardOrder(slot); }
    static int held(CURRENCY_TYPE currency) { return InventoryMgr::instance()->getCurrency(currency); }
    static int stock(int item) { return InventoryMgr::instance()->getCount(item); }
    // The order is passed by value and the record is laid over it, so a caller can hand in an
    // earlier state, such as an order being deleted, and keep its own copy.
    static Order read(const std::string& text, Order into = {})
    {
        Json::Value record;
        EXPECT_TRUE(json::parse(text, record));
        into.setFromJson(record);
        return into;
    }
};

TEST_F(OrderBoardTest, RecordsAddUpTheirGoodsAndBonusesAndRoundTheWaitAfterDeleting)
{
    enter();
    // Either line of 4 eggs could be served from the 6 in stock, but together they ask for 8. The
    // order is therefore short, and nothing may be taken. Of the five rewards the two coin bonuses
    // become one, which leaves four.
    const Order twice = read(R"({"server_action_id": 1,
        "order_items": [{"item_id": 100020, "item_count": 4}, {"item_id": 100020, "item_count": 4}],
        "rewards": [{"type": "CURRENCY", "id": 2, "value": 100}, {"type": "CURRENCY", "id": 2, "value": 10, "is_bonus": true},
                    {"type": "CURRENCY", "id": 2, "value": 5, "is_bonus": true},
                    {"type": "ITEM", "id": 100001, "value": 1}, {"type": "CURRENCY", "id": 1, "value": 1}]})");
    EXPECT_EQ(twice.decreaseInventory(), Order::SHORT);
    EXPECT_EQ(stock(kEgg), 6);
    EXPECT_EQ(twice.m_rewards.size(), 4u);
    // Adding the two largest values would overflow an int and could turn negative, so the sum has
    // to be held at a positive figure. A negative count of goods becomes 0.
    const Order absurd = read(R"({"server_action_id": 1,
        "order_items": [{"item_id": 100020, "item_count": 2147483647}, {"item_id": 100020, "item_count": -9}],
        "rewards": [{"type": "ETC", "id": 1, "value": 2147483647}, {"type": "ETC", "id": 1, "value": 2147483647}]})");
    EXPECT_GT(absurd.getTotalExp(true), 0);
    EXPECT_EQ(absurd.m_items.back().m_itemCount, 0);
    EXPECT_EQ(twice.getTotalCoin(false), 100);
    // 100 plain coins and the bonuses of 10 and 5 make 115.
    EXPECT_EQ(twice.getTotalCoin(true), 115);
    EXPECT_EQ(OrderTruck::getRewardItemCode(twice), "coin")
        << "what follows an unknown kind is not looked at";

    const std::int64_t now = EnvMgr::instance()->serverNow();
    // The wait after a deletion is rounded to tens of seconds: 37 gives 40 and 32 gives 30, while
    // the half, 35, goes down to 30. A time that has already passed gives an order that is ready
    // at once.
    for (const auto& [wait, rounded] : {std::pair{37, 40}, {35, 30}, {32, 30}, {-13, -10}}) {
        Order deleted;
        deleted.m_isDeleting = true;
        const Order next =
            read(R"({"server_action_id": 1, "reg_time": )" + std::to_string(now + wait) + "}", deleted);
        EXPECT_EQ(next.m_regTime - now, rounded);
        EXPECT_EQ(next.getStatus(), wait > 0 ? Order::NOT_AVAILABLE : Order::READY);
    }
}

TEST_F(OrderBoardTest, BonusesAreShownAndPaidAsTheServerReckonsThemAndTheShipmentIsCounted)
{
    enter("EVENT_REWARD_UP,PRODUCT_BONUS_UP,ORDER_COUNT");
    const int coins = held(CURRENCY_COIN);
    openOn(1);
    // 125 * 1.5 is 187.5, and the bonus for the bread adds 19, which makes 206.5.
    EXPECT_EQ(text("label_order_coin"), "206.5"); // half as much again, and 15 % for the bread
    EXPECT_EQ(text("label_order_exp"), "20");
    picture("order-board-bonus");
    play("tap menu_ship\n wait 1");
    EXPECT_EQ(stock(kWheat), 52);
    // The shipment counts for the event when the truck leaves. The same check after the reward
    // shows that claiming does not count it again.
    EXPECT_EQ(EventMgr::instance()->getValidOrderCountEvent()->count, 1);

    // There is one truck for the whole board, so the button of another slot also says that it is
    // away.
    openOn(3);
    EXPECT_EQ(text("lbl_ship"), "On its way");
    EXPECT_EQ(held(CURRENCY_COIN), coins) << "nothing is paid while the truck is away";
    play("until \"Send off\" 30\n tap close\n wait 1\n tap order_reward\n wait 3");
    // The label shows half a coin, but whole coins are paid: 206.5 becomes 206.
    EXPECT_EQ(held(CURRENCY_COIN), coins + 206);
    judge();
    EXPECT_EQ(EventMgr::instance()->getValidOrderCountEvent()->count, 1);
}

TEST_F(OrderBoardTest, AShortfallIsBoughtAndTheRewardOutlastsARestart)
{
    enter();
    const int gems = held(CURRENCY_GEM), marbles = held(CURRENCY_BLUE_MARBLE);
    openOn(2);
    // The red figure is what the player has, 6 eggs, not the 8 that are asked for.
    EXPECT_EQ(text("label_cur_count_red"), "6");
    play("press sprite_order_item\n wait 0.3");
    picture("order-item-info");
    play("release\n tap menu_ship\n wait 0.5\n tap buy_btn\n wait 1");
    // The 2 missing eggs cost 2 gems and go straight into the order: 6 + 2 - 8 = 0.
    EXPECT_EQ(held(CURRENCY_GEM), gems - 2);
    EXPECT_EQ(stock(kEgg), 0);
    judge();
    play("look object:order_truck\n tap order_reward\n wait 3");
    EXPECT_EQ(held(CURRENCY_BLUE_MARBLE), marbles + 1);
    judge();
}

TEST_F(OrderBoardTest, TheLastOfACropIsShippedOnlyAfterAQuestion)
{
    enter();
    constexpr int kPineapple = 100018;
    // The order asks for the whole stock while none is planted, so shipping it would leave the
    // player without a seed. The truck must not leave before he has answered.
    order(1).m_items = {{kPineapple, "pineapple", stock(kPineapple)}};
    ASSERT_FALSE(Stage::g_stage->isPlantedCrop(kPineapple));
    openOn(1);
    play("tap menu_ship\n wait 1\n expect icon_item_1");
    EXPECT_FALSE(Order::m_delivering);
}

TEST_F(OrderBoardTest, ADeletedOrderIsFollowedAfterAWaitThatGemsEnd)
{
    enter();
    const int gems = held(CURRENCY_GEM);
    const std::int64_t first = order(1).m_serverActionId;
    openOn(1);
    // The place of the bin is noted while its button is still there, to be compared with the
    // button that appears after the deletion.
    const Point bin = node("menu_delete")->toWorld({10, 10});
    play("tap menu_delete\n wait 2\n expect-not menu_ship");
    EXPECT_FALSE(node("menu_express")->hit(bin)) << "a quick second tap would pay";
    EXPECT_NE(text("label_order_blank_remain"), "");
    EXPECT_NE(order(1).m_serverActionId, first);
    picture("order-board-waiting");
    // Paying 3 gems ends the first wait. The second deletion below is waited out by moving the
    // clock 300 seconds on, and costs nothing.
    play("tap menu_express\n wait 2\n expect menu_ship");
    EXPECT_EQ(held(CURRENCY_GEM), gems - 3);

    play("tap menu_delete\n wait 2\n clock +300\n wait 2\n expect menu_ship");
    judge();
}

TEST_F(OrderBoardTest, WhatTheServerRefusesIsTakenBack)
{
    enter();
    const int gems = held(CURRENCY_GEM), coins = held(CURRENCY_COIN);
    expectFault("order_deliver_cost failure.");
    openOn(2);
    // By the time the refusal arrives the eggs are bought, the stock is used and the truck has
    // left. All of that has to be undone: 6 eggs again, the gems back, and no reward to claim.
    play("refuse order_deliver_cost\n tap menu_ship\n wait 0.5\n tap buy_btn\n wait 1\n settle");
    EXPECT_TRUE(Stage::g_stage->truck()->isParked());
    EXPECT_FALSE(Order::m_delivering || shows("order_reward"));
    EXPECT_FALSE(Stage::g_stage->refreshLevelByExp()) << "the level that was fetched again is no new one";
    EXPECT_EQ(stock(kEgg), 6);
    EXPECT_EQ(held(CURRENCY_GEM), gems);
    EXPECT_EQ(order(2).getStatus(), Order::SHORT);
    EXPECT_FALSE(Stage::g_stage->orderTruck()->claimReward());
    EXPECT_EQ(held(CURRENCY_COIN), coins);

    // A refusal may come when the next order has left, and a refused reward is paid only once in the end.
    OrderMgr& orders = *OrderMgr::instance();
    Object& mill = *DataMgr::instance()->getObject(500005);
    const int wheat = stock(kWheat), ribbons = mill.ribbonCount;
    // Two shipments are noted one after the other, without taking goods from the stock, so that
    // what comes back can be counted.
    for (const int slot : {1, 2}) {
        orders.deliveredOrder() = order(slot);
        orders.noteShipment({});
    }
    // The older shipment is the one taken back: the 8 wheat of slot 1 return, while the eggs of
    // slot 2 stay at 6. The answer is false here, where a newer order has already taken its place
    // on the truck.
    EXPECT_FALSE(orders.takeBackShipment());
    EXPECT_EQ(std::pair(stock(kWheat), stock(kEgg)), std::pair(wheat + 8, 6));
    orders.deliveredOrder().m_rewards = {{.type = "RIBON", .id = mill.id, .value = 1}};
    expectFault("order_reward failure.");
    play("refuse order_reward");
    ASSERT_TRUE(Stage::g_stage->orderTruck()->claimReward());
    // The ribbon is counted at once, before the server has answered, and taken off again when the
    // refusal comes in.
    EXPECT_EQ(mill.ribbonCount, ribbons + 1);
    settle();
    EXPECT_EQ(mill.ribbonCount, ribbons);
    // Closing this screen is what would send the ribbon flying to the gauge, so the check has to
    // come after it.
    Stage::g_stage->shown<MasteryRibbonUI>()->close();
    play("wait 1");
    EXPECT_FALSE(Stage::g_stage->firstChild<RibbonGauge>()->isOpen())
        << "no ribbon flies that was taken back";
    // The orders were altered by hand above. The restart brings the server's own state back before
    // the last refusal is tried.
    restart();

    openOn(1);
    // When the paid end of the wait is refused, the order must go on waiting: the button for it is
    // still there and the gems are whole.
    play("tap menu_delete\n wait 2\n refuse order_regenerate_cost\n tap menu_express\n wait 2\n expect "
         "menu_express");
    EXPECT_EQ(held(CURRENCY_GEM), gems);
    judge();
}

TEST_F(OrderBoardTest, AnAbsenceEndsTheRunAndALateReplyBringsNoClaimedRewardBack)
{
    enter();
    const int coins = held(CURRENCY_COIN);
    openOn(1);
    // The truck is still on its way when the game is left. Eleven seconds of absence are enough
    // for its run to be over on return.
    play("tap menu_ship\n wait 2\n away 11\n wait 1");
    EXPECT_TRUE(Stage::g_stage->truck()->isParked());
    // The reward is asked for again and then claimed before that answer arrives. The reply still
    // names the reward, but must not make it claimable once more, so 125 coins are paid a single
    // time.
    Comm::instance()->getDeliveredReward({1});
    EXPECT_TRUE(Stage::g_stage->orderTruck()->claimReward());
    settle();
    EXPECT_FALSE(Stage::g_stage->orderTruck()->claimReward());
    EXPECT_EQ(held(CURRENCY_COIN), coins + 125);
    judge();
}

TEST_F(OrderBoardTest, TheTruckShowsTheBestRewardAndPaysEachKind)
{
    enter("GACHA_ITEM_MIX,USER_CURRENCY_ORDER");
    const Object* bakery = DataMgr::instance()->getObject("bakery");
    const int gems = held(CURRENCY_GEM), marbles = held(CURRENCY_BLUE_MARBLE);
    // The rewards are listed from the least to the best, and their values run from 1 to 7, so each
    // amount paid below can be traced to its own entry.
    const std::pair<Reward, const char*> rising[] = {
        {{.type = "ETC", .id = 1, .value = 1}, "star"},
        {{.type = "CURRENCY", .id = CURRENCY_BLUE_MARBLE, .value = 2}, "coupon"},
        {{.type = "RIBON", .id = bakery->id, .value = 3}, "ribbon"},
        {{.type = "CURRENCY", .id = CURRENCY_GEM, .value = 4}, "gem"},
        {{.type = "EVENT_CURRENCY", .id = 3, .value = 5}, "mixgahca_item_03"},
        {{.type = "EVENT_CURRENCY", .id = 2, .value = 6}, "mixgahca_item_02"},
        {{.type = "CURRENCY", .id = CURRENCY_EVENT, .value = 7}, "event_summer_paper_ship"}};
    Order& delivered = OrderMgr::instance()->deliveredOrder();
    // No shipment is made in this test, so the delivered order gets its id and slot by hand.
    delivered.m_serverActionId = delivered.m_slot = 1;
    for (const auto& [reward, code] : rising) {
        // The earlier rewards stay in the order, so the icon has to change to the better one in
        // each round.
        delivered.m_rewards.insert(delivered.m_rewards.begin(), reward);
        Stage::g_stage->refreshOrderBoard(); // a missing icon is a fault
        EXPECT_EQ(OrderTruck::getRewardItemCode(delivered), code);
    }
    ASSERT_TRUE(Stage::g_stage->orderTruck()->claimReward());
    EXPECT_EQ(held(CURRENCY_BLUE_MARBLE), marbles + 2);
    EXPECT_EQ(bakery->ribbonCount, 3);
    EXPECT_EQ(held(CURRENCY_GEM), gems + 4);
    EXPECT_EQ(GachaItemMixEventMgr::instance()->getItem(3), 5);
    EXPECT_EQ(GachaItemMixEventMgr::instance()->getItem(2), 6);
    EXPECT_EQ(held(CURRENCY_EVENT), 7);
}

TEST_F(OrderBoardTest, TheTruckFetchesTheOrdersWhenAnEventStartsAndWhenItEnds)
{
    // The event runs from second 100 to second 200. The first jump of 105 lands inside it and the
    // second, at 210, after its end, so each round crosses one edge.
    enter("USER_CURRENCY_ORDER@100..200");
    const auto fetches = [this] { return std::ranges::count(server().actions(), "order_get"); };
    for (int change = 0; change < 2; ++change) {
        const auto before = fetches();
        play("clock +105\n wait 0.5\n settle");
        EXPECT_GT(fetches(), before);
    }
}

TEST_F(OrderBoardTest, ARibbonOrderIsAnnouncedAndLeadsToTheBoard)
{
    // The server has to be stopped while its actions are exchanged. The replacement answers the
    // request with the list of orders and changes nothing.
    phone.stopServer();
    const server::ReplaceActions granted{
        server::each("order_make_ribon_cost", "order_list", [](const server::Call&) {})};
    phone.startServer();
    enter();
    Comm::instance()->makeRibbonOrderCost(1, 1);
    settle();
    // The mark of a running request has to be cleared by the answer.
    EXPECT_FALSE(Comm::instance()->m_ribbonCostRequested);
    tap("ok");
    untilShown("menu_ship");
    // Stopped before the replacement goes out of scope, so the server does not run while its
    // actions are put back.
    phone.stopServer();
}

TEST_F(OrderBoardTest, SlotsOfANewLevelAreFetchedWhenTheBoardOpens)
{
    enter();
    // An emptied slot 9 looks as it does when a new level has just opened it, and opening the
    // board has to fetch its order.
    order(9).reset();
    openOn(1);
    EXPECT_TRUE(shows("order_ui_9"));
}

TEST_F(OrderBoardTest, ThePanelLetsGoOfAnOrderThatTheServerHasReplaced)
{
    enter();
    openOn(1);
    Comm::instance()->deleteOrders({1}); // behind the board's back
    play("wait 2\n expect menu_express\n expect-not menu_ship");
}

TEST_F(OrderBoardTest, ARefusedShipmentCountsForNoEventAndNoAchievement)
{
    enter("ORDER_COUNT");
    expectFault("order_deliver failure.");
    openOn(1);
    play("refuse order_deliver\n tap menu_ship\n wait 2\n settle");
    // The truck has already left when the refusal comes, and still the event must stand at 0.
    EXPECT_EQ(EventMgr::instance()->getValidOrderCountEvent()->count, 0);
    judge();
}

TEST_F(OrderBoardTest, TheFiguresFollowAnEventThatBeginsAndEndsWhileTheBoardIsOpen)
{
    // The event runs from second 30 to second 45 while the board stays open. Its rate lifts the
    // coins from 125 to 125 * 1.5 = 187.5, and they fall back without another tap.
    enter("EVENT_REWARD_UP@30..45");
    openOn(1);
    EXPECT_EQ(text("label_order_coin"), "125");
    play("until 187.5 40");
    EXPECT_EQ(text("label_order_coin"), "187.5");
    play("until-not 187.5 20");
    EXPECT_EQ(text("label_order_coin"), "125");
}

TEST_F(OrderBoardTest, RibbonsAndEventCurrencyHaveTheirRows)
{
    enter();
    for (Order& hanging : OrderMgr::instance()->boardOrders()) // one may have come by chance
        std::erase_if(hanging.m_rewards, [](const Reward& reward) { return reward.type == "RIBON"; });
    order(1).m_rewards.push_back({.type = "RIBON", .id = 500005, .value = 2});
    openOn(1);
    // The amount appears under two labels, and both have to follow the order.
    EXPECT_EQ(text("label_order_ribbon"), "2");
    EXPECT_EQ(text("label_ribbon"), "2");

    // The ribbon is replaced and not joined by another reward, so its rows have to vanish. The
    // order was changed behind the board, which therefore needs the refresh and a new tap on the
    // slot.
    order(1).m_rewards.back() = {.type = "CURRENCY", .id = CURRENCY_EVENT, .value = 1200};
    Stage::g_stage->refreshOrderBoard();
    play("tap order_ui_1\n wait 1\n expect-not label_order_ribbon\n expect-not label_ribbon");
    EXPECT_EQ(text("label_order_eventCurrency"), "1,200");
    EXPECT_EQ(text("label_eventCurrency"), "1,200");
    picture("order-board-event-currency");
}

} // namespace
