/*
 * Plays the visits of the three people who come to the farm with an order, from their walk in to
 * their pay or their dismissal. A test enters the farm, brings the visits due by moving the clock,
 * talks to a visitor by his place and then compares coins, stock and the text on the screen.
 * Changes to a visit are made in the server's data and need a restart before the game knows them.
 * Places count from 1, while the ids of the first visits are 101 to 103.
 */
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "GemShop/ConfirmSpendUI.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Mystery/GachaItemMixEventMgr.h"
#include "Orders/NPCOrderUI.h"
#include "Orders/OrderAsk.h"
#include "Orders/OrderMgr.h"
#include "engine/Json.h"
#include "tests/FarmTest.h"

#include <algorithm>

namespace {

// The grown farm has 6 of each. Its visitors want 3 loaves for 85 coins, 8 eggs for 180, and 10 corn.
class VisitorsTest : public FarmTest
{
protected:
    // Farm and events are chosen before the farm is entered.
    void enter(const char* events = "none")
    {
        phone.setFirstFarm("grown");
        phone.setEvents(events);
        enterFarm();
        settle();
    }
    void letAllStand() { play("clock +100\n until visitor:3 10"); }
    // Replaces one member of the first visit with the given JSON. The clock moves on afterwards,
    // so the visitors stand in their places when this returns.
    void changeFirstVisit(const char* key, const char* json)
    {
        changePlayer([&](Json::Value& player) {
            ASSERT_TRUE(engine::json::parse(json, player["visitors"]["order_list"][0][key]));
        });
        restart();
        letAllStand();
    }
    void talkTo(int place)
    {
        // The wait lets the window finish opening, as touches during the opening do nothing.
        tap("visitor:" + std::to_string(place));
        wait(0.5);
    }
    // Place 1 is index 0. A place outside the list throws, because at() checks the range.
    static OrderNpc& order(int place) { return OrderMgr::instance()->m_orderNpcs.at(place - 1); }
    static int coins() { return InventoryMgr::instance()->getCurrency(CURRENCY_COIN); }
    static int stock(const char* code) { return InventoryMgr::instance()->getCount(std::string(code)); }
    static Point point(const char* name) { return Stage::g_stage->mapLayer()->getNPCOrderPoint(name); }
};

TEST_F(VisitorsTest, HeWalksInAsksNowAndThenAndLeavesByTheRoad)
{
    enter();
    play("look visitor:1");
    until("he sets out", [] { return order(1).m_npcActor != nullptr; });
    const Ref<NPC> visitor = order(1).m_npcActor;
    wait(0.1);
    const int farBehind = visitor->z();
    // He cannot be selected while he walks in.
    EXPECT_FALSE(visitor->isSelected(visitor->toWorld({0, 20})));
    untilShown("visitor:1");
    EXPECT_EQ(visitor->position(), point("npc_order_end1"));
    // His z grows on the way, so he is drawn further to the front when he stands than when he set
    // out.
    EXPECT_GT(visitor->z(), farBehind);

    // He stands silent for about 3 seconds and must then ask within the next 4.5.
    wait(2.9);
    EXPECT_FALSE(shown<OrderAsk>());
    until(
        "he asks", [] { return shown<OrderAsk>(); }, 4.5);
    wait(0.5);
    // He wants 3 loaves and 6 are in stock, so his wish is shown as one that can be met.
    EXPECT_TRUE(shows("icon_complete"));
    host::playing::tap(visitor->toWorld({0, 82})); // the balloon
    wait(0.5);
    tap("npc_wait");
    wait(0.1);
    EXPECT_EQ(visitor->animationManager()->running(), "wait");

    talkTo(1);
    tap("npc_no");
    wait(0.8);
    // Shortly after the refusal he is still in his place, but he can no longer be selected.
    EXPECT_EQ(visitor->position(), point("npc_order_end1"));
    EXPECT_FALSE(visitor->isSelected(visitor->toWorld({0, 20})));
    until("he has gone", [&] { return !visitor->parent(); });
    EXPECT_EQ(visitor->position(), point("npc_order_out"));
    EXPECT_EQ(stock("bread"), 6);
    judge();
}

TEST_F(VisitorsTest, ThoseDueTogetherSetOutOneByOneAndWalkRoundWhoStands)
{
    enter();
    const std::int64_t now = EnvMgr::instance()->serverNow();
    // Visitor 3 has been due for 31 seconds and is put straight into his place. Visitor 2, due for
    // 30, still walks in. One call does not start everybody, hence the repeated calls.
    order(1).m_regTime = order(2).m_regTime = now - 30;
    order(3).m_regTime = now - 31;
    OrderMgr* orders = OrderMgr::instance();
    orders->startOrderNpcs();
    EXPECT_FALSE(order(2).m_isStarted);
    orders->startOrderNpcs();
    orders->startOrderNpcs();
    EXPECT_EQ(order(2).m_npcActor->state(), NPC::ARRIVING);
    EXPECT_EQ(order(3).m_npcActor->state(), NPC::STANDING);
    untilShown("visitor:1");

    const Ref<NPC> last = order(3).m_npcActor;
    play("clock +40");
    orders->deleteOrderNpc(103);
    // He is moving, so his position is compared with a margin of 3 and not for equality. The stops
    // have to be passed in this order.
    for (const char* stop : {"npc_order_via2", "npc_order_via3", "npc_order_out"})
        until(stop, [&] { return last->position().distanceTo(point(stop)) < 3; });
}

TEST_F(VisitorsTest, ADragFromHimMovesTheMapAndATouchDuringTheOpeningDoesNothing)
{
    enter();
    letAllStand();
    play("drag visitor:1 visitor:2 0.3\n wait 1");
    EXPECT_FALSE(shown<NPCOrderUI>());
    // The second tap falls into the opening of the window and must not close it. The same tap half
    // a second later does.
    play("tap visitor:1\n tap 4 4");
    EXPECT_TRUE(shown<NPCOrderUI>());
    play("wait 0.5\n tap 4 4");
    EXPECT_FALSE(shown<NPCOrderUI>());
}

TEST_F(VisitorsTest, GemsBuyWhatIsMissingAndOnlyWhatHeWantsIsTaken)
{
    enter();
    letAllStand();
    const int before = coins();
    talkTo(2);
    EXPECT_EQ(text("have_count"), "6");
    tap("npc_yes");
    tap("buy_btn");
    untilGone("npc_yes");
    // He wants 8 eggs and 6 are there. Gems buy the missing 2, and 6 + 2 - 8 leaves none.
    EXPECT_EQ(stock("egg"), 0);
    EXPECT_EQ(coins(), before + 180);
    settle();
    EXPECT_EQ(std::ranges::count(server().actions(), "order_npc_deliver_cost"), 1);
    judge();
}

TEST_F(VisitorsTest, TheLastSeedIsSoldOnlyAfterAQuestion)
{
    enter();
    // Without objects on the farm no corn is growing, so the 40 that he wants are the last there
    // is.
    changePlayer([](Json::Value& player) { player["objects"] = Json::objectValue; });
    changeFirstVisit("order_items", R"([{"item_id": 100002, "item_count": 40}])");
    talkTo(1);
    tap("npc_yes");
    ASSERT_TRUE(shown<ConfirmSpendUI>());
    // Going back from the question must leave both the corn and the visit as they were.
    play("wait 0.5\n key back\n wait 0.5");
    EXPECT_EQ(stock("corn"), 40);
    EXPECT_FALSE(order(1).m_isClosed);
}

TEST_F(VisitorsTest, GemsAndItemsAreRewardsToo)
{
    enter();
    changeFirstVisit("rewards", R"([{"type": "CURRENCY", "id": 1, "value": 2},
                                    {"type": "ITEM", "id": 100020, "value": 3}])");
    talkTo(1);
    EXPECT_EQ(text("reward_count"), "2");
    tap("npc_yes");
    untilGone("npc_yes");
    // Three eggs are added to the 6 in stock. The count on the screen above belongs to the first
    // reward, the currency.
    EXPECT_EQ(stock("egg"), 9);
    judge();
}

TEST_F(VisitorsTest, WhatAnEventShowsIsWhatIsPaid)
{
    const struct
    {
        const char* event;
        const char* shown;
        int coins;
    } cases[] = {
        {"PRODUCT_BONUS_UP", "111", 111}, {"USER_CURRENCY_ORDER", "2", 0}, {"GACHA_ITEM_MIX", "2", 0}};
    enter();
    // Each round uses up the first visit and its bread, so both are put back before the next event
    // is tried.
    const Json::Value visits = player()["visitors"];
    for (const auto& [event, amount, gain] : cases) {
        SCOPED_TRACE(event);
        changePlayer([&](Json::Value& player) {
            player["visitors"] = visits;
            player["items"]["100030"] = 6;
        });
        phone.setEvents(event);
        restart();
        letAllStand();
        Stage::g_stage->closeAllUI();
        const int before = coins();
        talkTo(1);
        EXPECT_EQ(text("reward_count"), amount);
        picture(std::string("visitor-") + event);
        tap("npc_yes");
        untilGone("npc_yes");
        EXPECT_EQ(coins() - before, gain);
        // The count that the game reached by itself must still hold after judge().
        const int toMix = GachaItemMixEventMgr::instance()->getItem(4);
        judge();
        EXPECT_EQ(GachaItemMixEventMgr::instance()->getItem(4), toMix);
    }
}

TEST_F(VisitorsTest, TheOpenOrderFollowsAnEventFromItsStartToItsEnd)
{
    // The event runs from 200 to 260. The steps put the clock a little past 100, then past 210 and
    // then past 270: before it, within it and after it. The window stays open throughout, so the
    // reward has to change in place, while his remark stays the same.
    enter("PRODUCT_BONUS_UP@200..260");
    letAllStand();
    talkTo(1);
    const std::string remark = text("comment");
    EXPECT_EQ(text("reward_count"), "85");
    play("clock +110\n wait 1");
    EXPECT_EQ(text("reward_count"), "111");
    play("clock +60\n wait 1");
    EXPECT_EQ(text("reward_count"), "85");
    EXPECT_EQ(text("comment"), remark);
}

TEST_F(VisitorsTest, AReplyThatWasOnItsWayDoesNotBringBackWhoWasSentAway)
{
    enter();
    letAllStand();
    // The request is sent before visit 101 is deleted and answered afterwards. The late answer
    // must not put him back.
    Comm::instance()->getNpcOrders({101});
    OrderMgr::instance()->deleteOrderNpc(101);
    settle();
    EXPECT_FALSE(shows("visitor:1"));

    talkTo(2);
    // Now the visit goes while its window is open. Accepting it must simply close the window.
    OrderMgr::instance()->deleteOrderNpc(102);
    tap("npc_yes");
    EXPECT_FALSE(shows("npc_yes"));
    judge();
}

TEST_F(VisitorsTest, OneWhoWantsOnlyWhatTheGameDoesNotKnowStaysAway)
{
    enter();
    // The fault is announced before the restart that causes it. Waiting for the visitors still
    // works without the first, because it looks for the third.
    expectFault("Invalid item id.");
    changeFirstVisit("order_items", R"([{"item_id": 42, "item_count": 1}])");
    EXPECT_FALSE(shows("visitor:1"));
    EXPECT_TRUE(order(1).m_isClosed);
}

TEST_F(VisitorsTest, ANewPlayerHasVisitorsOnHisFirstDayAndThreeMoreAfterTheLast)
{
    enterFarm();
    settle();
    letAllStand();
    // The next visits are recognised by higher ids than this one.
    const std::int64_t first = order(1).m_serverActionId;
    for (int place = 1; place <= 3; ++place) {
        talkTo(place);
        tap("npc_no");
    }
    until("the next are known", [&] { return order(1).m_serverActionId > first; });
    EXPECT_GT(order(1).m_regTime, EnvMgr::instance()->serverNow() + 60);
    judge();
}

} // namespace
