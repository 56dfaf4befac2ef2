// Objects are held, dragged, turned, stored and bought on a small farm, with the server as judge.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/IsometricMapUtil.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "MapObjects/MapObjectEditUI.h"
#include "Residents/Resident.h"
#include "Shops/SecretShopMgr.h"
#include "Toolkit/MsgBox.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/View.h"
#include "server/Farm.h"
#include "tests/FarmTest.h"

namespace {

namespace playing = host::playing;
using Names = std::vector<std::string>;

// These tiles repeat the places in layOut, so a change there has to be made here too.
constexpr Point kScarecrow{30, 69};
constexpr Point kField{30, 72};
/// With room all around it.
constexpr Point kFree{31, 64};

/// In the place of all that the sample farm has in its middle.
void layOut(const server::Farm& farm)
{
    // Clears what stands on the land but keeps the plots, the built-in objects and the fixed
    // buildings, which the sample farm brings itself.
    for (const server::Id id : farm.objects().ids()) {
        const std::string& type = DataMgr::instance()->getObject(farm.object(id).kind)->type;
        if (type != "EXPAND" && type != "BUILTIN" && type != "FIXED_BUILDING")
            farm.remove(id);
    }
    const std::tuple<const char*, int, int> objects[] = {{"house", 27, 75},
                                                         {"deco_obj_scarecrow", 30, 69},
                                                         {"field", 30, 72},
                                                         {"bakery", 28, 66},
                                                         {"chicken_coop", 21, 68},
                                                         {"deco_link_road_stone", 29, 80},
                                                         {"deco_obj_daisies", 29, 79},
                                                         {"deco_obj_daisies", 28, 81}};
    // Counted up before each use, so the eight objects get the ids 5001 to 5008.
    server::Id id = 5000;
    for (const auto& [code, x, y] : objects)
        farm.place({.id = ++id,
                    .kind = DataMgr::instance()->getObject(code)->id,
                    .placedAt = 1,
                    .x = x,
                    .y = y,
                    .isOpen = true,
                    .openableAt = 1,
                    .openedAt = 1});
}

class MovingTest : public FarmTest
{
protected:
    // The farm is laid out on the server after the player has entered, and becomes visible only
    // with the restart inside comeBackWith.
    void SetUp() override
    {
        enterFarm();
        server().use([](server::World& world) { layOut(world.player(EnvMgr::instance()->userId).farm()); });
        comeBackWith(10'000);
    }
    // Makes the server part of each test: a request it has refused fails the test even when all
    // checks on the client have passed.
    void TearDown() override
    {
        for (const auto& refused : server().takeRefusals())
            ADD_FAILURE() << "the server has refused " << refused.action;
        FarmTest::TearDown();
    }

    static Stage& stage() { return *Stage::g_stage; }
    static MapLayer& map() { return *stage().mapLayer(); }
    static InventoryMgr& inventory() { return *InventoryMgr::instance(); }
    static Object* kindOf(const std::string& code) { return DataMgr::instance()->getObject(code); }
    static int coins() { return inventory().getCurrency(CURRENCY_COIN); }
    static int nextPriceOf(const std::string& code)
    {
        return kindOf(code)->getNextObjectPrices(false)[0].value;
    }
    // Depends on the present scroll and zoom, so a point has to be worked out anew after the map
    // has moved.
    static Point onScreen(Point tile) { return map().getMap()->toWorld(map().centerOfTile(tile)); }
    // Reads through the edit popup without testing for it, so the stage must have one even when
    // nothing is held. A null object inside it means an empty hand.
    static MapObject* inHand() { return stage().firstChild<MapObjectEditUI>()->mapObject(); }

    static void lookAt(Point tile)
    {
        map().centerToNode(onScreen(tile), {0, -30}, 0, 0);
        wait(0.1);
    }

    /// The finger stays down.
    static MapObject* hold(Point tile)
    {
        // Resting for 1.1 seconds is enough to fill the ring and pick the object up. The caller
        // has to release the finger.
        playing::press(onScreen(tile));
        wait(1.1);
        return map().getMapObject(tile);
    }

    // Leaves the object in the hand, unconfirmed, so a test still has to press a button. With the
    // same tile twice it just picks the object up.
    static MapObject* carry(Point from, Point to)
    {
        MapObject* object = hold(from);
        playing::move(onScreen(to), 0.3);
        playing::release();
        wait(0.1);
        return object;
    }

    /// As the shop does.
    static MapObject* offer(const std::string& code, Point tile, bool inRows = false)
    {
        // The callback runs once the object is placed. In a row it asks the stage for the next
        // piece, which then becomes the object in hand.
        MapObject* object = stage().addMapObjectByTilePos(kindOf(code), tile, [=](MapObject* placed) {
            if (inRows)
                stage().addLinkMapObject(placed);
        });
        stage().setFocusedLayer(object);
        wait(0.3);
        return object;
    }

    // The names come in the order of this list, so expected values have to be written as cancel,
    // box, flip, ok.
    static Names buttons()
    {
        Names visible;
        for (const std::string name : {"cancel", "box", "flip", "ok"})
            if (shows(name + "_btn"))
                visible.push_back(name);
        return visible;
    }

    /// The actions about objects that have reached the server since the last call.
    Names sent()
    {
        settle();
        Names all = server().actions();
        std::erase_if(all, [](const std::string& name) { return !name.starts_with("object_"); });
        // The exchange stores the new length and hands back the old one, where the result begins.
        // If one action was seen before and there are three now, the last two are returned. This
        // relies on the server's list never getting shorter.
        return {all.begin() + std::exchange(m_seen, std::ssize(all)), all.end()};
    }

    void comeBackWith(int coins, int level = 8)
    {
        changePlayer([=](Json::Value& player) {
            player["currency"]["coin"] = coins;
            player["status"]["level"] = level;
        });
        restart();
        // A restart brings a new view, so the map is moved back to the tiles the tests touch.
        lookAt({30, 66});
    }

private:
    std::ptrdiff_t m_seen = 0;
};

// --- Moving ------------------------------------------------------------------------------------------------

TEST_F(MovingTest, OnlyAFingerThatRestsFillsTheRing)
{
    playing::tap(onScreen(kScarecrow));
    wait(1.5);
    EXPECT_FALSE(inHand());

    playing::press(onScreen(kScarecrow));
    // Long enough for the ring to show, too short to fill it.
    wait(0.6);
    EXPECT_TRUE(stage().isMapObjectEditProgressShowing());
    picture("moving-ring");
    // A finger that moves away ends the ring. It stays down for another second, past the time a
    // hold needs, to prove that the ring does not start again.
    playing::move(onScreen(kScarecrow) + Point{40, 0}, 0.1);
    wait(1);
    playing::release();
    EXPECT_FALSE(inHand());
    EXPECT_FALSE(stage().isMapObjectEditProgressShowing());

    MapObject* held = hold(kScarecrow);
    EXPECT_EQ(inHand(), held);
    EXPECT_FALSE(stage().isMapObjectEditProgressShowing());
}

TEST_F(MovingTest, ItStandsAfterARestartWhereItWasLeft)
{
    carry(kScarecrow, kFree);
    tap("flip_btn");
    picture("moving-free");
    tap("ok_btn");
    EXPECT_FALSE(inHand());
    // Place and flip travel in a single request, sent when the move is confirmed.
    EXPECT_EQ(sent(), Names{"object_move"});

    restart();
    ASSERT_TRUE(map().getMapObject(kFree));
    EXPECT_TRUE(map().getMapObject(kFree)->isFlipped());
    EXPECT_FALSE(map().getMapObject(kScarecrow));
}

TEST_F(MovingTest, ATakenTileIsRefusedAndCancellingPutsItBack)
{
    MapObject* scarecrow = carry(kScarecrow, kField);
    EXPECT_TRUE(scarecrow->isInvalidPos());
    tap("flip_btn");
    // A tap beside the object would normally set it down. On a taken tile it only brings the
    // message, and the object stays in hand.
    playing::tap(onScreen(kFree) + Point{90, 0});
    EXPECT_TRUE(shows(STR::get("INVALID_POSITION")));
    // Waits for the first message to go, or the check after the ok button could be met by the old
    // one.
    until("that is read", [] { return !shows(STR::get("INVALID_POSITION")); });
    tap("ok_btn");
    EXPECT_TRUE(shows(STR::get("INVALID_POSITION")));
    EXPECT_EQ(inHand(), scarecrow);
    picture("moving-taken");

    // Cancelling has to undo the flip and the drawing order as well as the tile, and sends
    // nothing.
    tap("cancel_btn");
    EXPECT_EQ(scarecrow->tilePos(), kScarecrow);
    EXPECT_FALSE(scarecrow->isFlipped() || scarecrow->isInvalidPos() || scarecrow->inMovable());
    EXPECT_EQ(scarecrow->z(), scarecrow->calcZOrder());
    EXPECT_EQ(sent(), Names{});
}

TEST_F(MovingTest, WhatIsLetGoAtAnEdgeComesOutFromUnderTheButtons)
{
    const Size screen = View::designSize();
    for (const Point edge : {Point{25, 160}, Point{screen.width - 25, 30}, Point{200, screen.height - 20}}) {
        const MapObject* scarecrow = hold(kScarecrow);
        playing::move(edge, 0.4);
        playing::release();
        wait(1);
        // Leaves 90 points free at the left and the right, 40 at the lower end of y and 50 at the
        // upper, where the object must not come to rest.
        const Rect clear{{90, 40}, {screen.width - 180, screen.height - 90}};
        EXPECT_TRUE(clear.contains(scarecrow->toWorld({}))) << edge.x << " " << edge.y;
        for (const char* button : {"cancel_btn", "ok_btn"}) {
            const Point place = node(button)->parent()->toWorld(node(button)->position());
            EXPECT_TRUE(place.x > 0 && place.x < screen.width && place.y < screen.height - 60) << button;
        }
        tap("cancel_btn");
        // Bringing the object clear may have scrolled the map, so the view is set again before the
        // next round.
        lookAt(kScarecrow);
    }
}

TEST_F(MovingTest, ATapElsewhereSetsItDownAndAPanDoesNot)
{
    MapObject* scarecrow = carry(kScarecrow, kFree);
    const Point beside = onScreen(kFree) + Point{130, -20};
    const Point popupBefore = shown<MapObjectEditUI>()->position();
    // A pan beside the object scrolls the map and must carry the popup along without ending the
    // move. The popup has to go left by more than 30 of the 60 points.
    playing::drag(beside, beside + Point{-60, 0}, 0.5);
    wait(1);
    ASSERT_EQ(inHand(), scarecrow);
    EXPECT_LT(shown<MapObjectEditUI>()->position().x, popupBefore.x - 30);

    playing::tap(beside);
    EXPECT_FALSE(inHand());
    EXPECT_EQ(sent(), Names{"object_move"});

    // Picked up and confirmed on its own tile, the object has not changed, so no request is due.
    carry(kFree, kFree);
    tap("ok_btn");
    EXPECT_EQ(sent(), Names{});
}

TEST_F(MovingTest, TheGripHoldsAtAnyZoom)
{
    map().setZoom(0.5f);
    lookAt({28, 66});
    // The distance from the bakery's tile to a point on its roof, measured after zooming because
    // it shrinks with the map.
    const Point grip = onScreen({28, 64}) - onScreen({28, 66}); // the roof
    playing::press(onScreen({28, 66}) + grip);
    wait(1.1);
    ASSERT_EQ(inHand(), map().getMapObject(Point{28, 66}));
    // The finger goes to the free tile plus the same distance. If the grip were forgotten, the
    // object would jump to the finger and stand on another tile.
    playing::move(onScreen(kFree) + grip, 0.3);
    EXPECT_EQ(inHand()->tilePos(), kFree);
    playing::release();
}

TEST_F(MovingTest, WhatInterruptsAMoveLeavesNothingOnATakenTile)
{
    MapObject* scarecrow = carry(kScarecrow, kField);
    // A lost touch puts the object back from a taken tile.
    scarecrow->onTouchLost();
    EXPECT_EQ(scarecrow->tilePos(), kScarecrow);

    carry(kScarecrow, kFree);
    // Closing the popups is no confirmation: even from a free tile the object returns to where it
    // stood.
    stage().closeAllUI();
    EXPECT_EQ(scarecrow->tilePos(), kScarecrow);
    EXPECT_FALSE(stage().isMapObjectEditUIVisible());

    Touch cancelled(0, onScreen(kFree));
    carry(kScarecrow, kFree);
    // After a cancelled touch the object must still be the focused one. None of the three
    // interruptions may send a move.
    stage().onTouchCancelled(&cancelled, nullptr);
    EXPECT_EQ(stage().focusedLayer(), scarecrow);
    EXPECT_EQ(sent(), Names{});
}

TEST_F(MovingTest, EachKindHasItsButtons)
{
    // The buttons tell what a kind allows: a road cannot be turned, a field cannot be stored, and
    // a pasture can do neither.
    const std::pair<Point, Names> owned[] = {{kScarecrow, {"cancel", "box", "flip", "ok"}},
                                             {{29, 80}, {"cancel", "box", "ok"}},
                                             {kField, {"cancel", "flip", "ok"}},
                                             {{21, 68}, {"cancel", "ok"}}};
    for (const auto& [tile, expected] : owned) {
        lookAt(tile);
        // Picks the object up directly, without a finger or the wait for the ring.
        map().getMapObject(tile)->setMovable();
        wait(0.3);
        EXPECT_EQ(buttons(), expected) << inHand()->object()->code;
    }
    picture("moving-pasture");
    lookAt(kFree);
    offer("deco_obj_bench", kFree);
    // An object that is still for sale has no box button, as it is not yet owned and cannot be
    // stored.
    EXPECT_EQ(buttons(), (Names{"cancel", "flip", "ok"}));
    offer("deco_link_fence", kFree);
    EXPECT_EQ(buttons(), (Names{"cancel", "ok"}));

    // One level below the usual 8, a new field can only be confirmed, and its price is not shown.
    comeBackWith(1000, 7);
    offer("field", kFree);
    EXPECT_EQ(buttons(), Names{"ok"});
    EXPECT_FALSE(shown<EditPriceUI>());
}

TEST_F(MovingTest, TheGuideLiesOnTheFootprintHoweverItIsTurned)
{
    // Added to the client's map alone, since this test is about drawing and asks nothing of the
    // server.
    MapObject* board = map().addMapObject(kindOf("billboard"));
    board->setTilePos(static_cast<int>(kFree.x), static_cast<int>(kFree.y));
    for (const bool flipped : {false, true}) {
        board->setFlip(flipped);
        board->showEditGuide(true);
        TileList drawn, covered = MapLayer::tileArrayAt(kFree, board->footprint());
        const Node* firstRow = board->topNode()->childByTag(1)->children()[0]->children()[0];
        for (const Ref<Node>& picture : firstRow->children()) {
            // Turns the place of each guide picture back into the tile it lies on, so the
            // comparison does not depend on how the guide is nested or flipped.
            const Point tile =
                map().tileUnder(map().convertToMapSpace(firstRow->toWorld(picture->position())));
            drawn.emplace_back(tile.x, tile.y);
        }
        // The order is free, but a tile that is missing, doubled or outside the footprint fails.
        EXPECT_TRUE(std::ranges::is_permutation(drawn, covered)) << flipped;
    }
}

// --- Buying and storing ------------------------------------------------------------------------------------

TEST_F(MovingTest, ANewObjectIsPaidWhenItIsConfirmedAndNotBefore)
{
    const int before = coins(), price = nextPriceOf("deco_obj_daisies");
    for (const Point tile : {kFree, kScarecrow}) {
        const MapObject* daisies = offer("deco_obj_daisies", tile);
        // Unlike an owned object, a new one is not set down by a tap elsewhere, so nobody buys by
        // accident. The message appears only when its tile is taken.
        playing::tap(onScreen(kFree) + Point{130, 0});
        EXPECT_EQ(inHand(), daisies);
        EXPECT_EQ(shows(STR::get("INVALID_POSITION")), tile == kScarecrow);
        tap("cancel_btn");
        EXPECT_FALSE(inHand() || map().getMapObject(kFree));
    }
    EXPECT_EQ(coins(), before);

    offer("deco_obj_daisies", kFree);
    tap("flip_btn");
    tap("ok_btn");
    EXPECT_EQ(coins(), before - price);
    // The flip goes along with the purchase, so there is no move request besides it.
    EXPECT_EQ(sent(), Names{"object_deco_make"});

    // Turning it back is a change, for the server knows it turned.
    carry(kFree, kFree);
    tap("flip_btn");
    tap("ok_btn");
    restart();
    ASSERT_TRUE(map().getMapObject(kFree));
    EXPECT_FALSE(map().getMapObject(kFree)->isFlipped());
    // Turning an object that is already paid for costs nothing more.
    EXPECT_EQ(coins(), before - price);
}

TEST_F(MovingTest, AFirstBuildingHasNoMasteryAndASecondSharesThatOfItsKind)
{
    const auto mastery = [] {
        return std::pair(kindOf("feed_mill")->masteryGrade, kindOf("feed_mill")->ribbonCount);
    };
    const auto build = [](Point tile) {
        lookAt(tile);
        const MapObject* mill = offer("feed_mill", tile);
        tap("ok_btn");
        settle();
        return mill->clientActionId();
    };
    comeBackWith(10'000, 40);
    // Mastery is kept in the record of the kind, which is shared, so values from another farm can
    // linger there. The first building of one's own has to reset them to zero.
    kindOf("feed_mill")->masteryGrade = kindOf("feed_mill")->ribbonCount = 4; // seen on a friend's farm
    const server::Id first = build(kFree);
    EXPECT_EQ(mastery(), std::pair(0, 0));

    // Raises the first mill on the server only. After the restart the second mill must leave the
    // kind's values at those of the first.
    server().use([=](server::World& world) {
        server::PlacedObject& mill = world.player(EnvMgr::instance()->userId).farm().object(first);
        mill.masteryGrade = 2;
        mill.ribbons = 3;
    });
    restart();
    build({26, 60});
    EXPECT_EQ(inventory().getObjectCountMapped(kindOf("feed_mill")->id), 2);
    EXPECT_EQ(mastery(), std::pair(2, 3));
    judge();
}

TEST_F(MovingTest, WhatWasStoredComesBackForNothing)
{
    const int before = coins(), id = kindOf("deco_obj_daisies")->id;
    lookAt({29, 74});
    carry({29, 79}, {29, 79});
    tap("box_btn");
    EXPECT_FALSE(map().getMapObject(Point{29, 79}));
    EXPECT_EQ(inventory().getObjectCountMappable(id), 1);

    lookAt(kFree);
    // While the secret shop is buying, the stored piece is not used and the price is paid.
    SecretShopMgr::instance()->buying = true;
    offer("deco_obj_daisies", {31, 62});
    tap("ok_btn");
    const int afterBuying = coins();
    EXPECT_LT(afterBuying, before);

    // With the flag off, the same offer takes the piece from the store instead, sent as
    // object_poll and without a price.
    SecretShopMgr::instance()->buying = false;
    offer("deco_obj_daisies", kFree);
    tap("ok_btn");
    EXPECT_EQ(sent(), (Names{"object_keep", "object_deco_make", "object_poll"}));
    // The first round checks the running client, the second what the server gives back after a
    // restart. Two daisies stood there, one was stored, one bought and the stored one returned,
    // which makes 3.
    for (int visit = 0; visit < 2; ++visit, restart()) {
        EXPECT_EQ(coins(), afterBuying);
        EXPECT_EQ(inventory().getObjectCountMapped(id), 3);
        EXPECT_EQ(inventory().getObjectCountMappable(id), 0);
    }
}

TEST_F(MovingTest, GemsPayWhatIsMissingOrTheObjectGoesAgain)
{
    comeBackWith(3);
    const int gems = inventory().getCurrency(CURRENCY_GEM);
    // The id the next object will get. The field bought later must bear it, which shows that the
    // declined attempt has used none up.
    const std::int64_t id = EnvMgr::instance()->clientActionId;
    offer("field", kFree, true);
    tap("ok_btn");
    // Closes the offer to pay with gems. The field disappears and the 3 coins remain.
    stage().closeCurUI();
    wait(0.5);
    EXPECT_FALSE(map().getMapObject(kFree) || inHand());
    EXPECT_EQ(coins(), 3);

    MapObject* field = offer("field", kFree, true);
    tap("ok_btn");
    tap("buy_btn");
    EXPECT_EQ(field->clientActionId(), id);
    EXPECT_TRUE(inHand()) << "the row goes on";
    EXPECT_EQ(sent(), Names{"object_make_cost"});
    const int gemsLeft = inventory().getCurrency(CURRENCY_GEM);
    EXPECT_LT(gemsLeft, gems);
    // The coins are spent first and the gems cover only the rest.
    EXPECT_EQ(coins(), 0);

    restart();
    EXPECT_TRUE(map().getMapObject(kFree));
    EXPECT_EQ(inventory().getCurrency(CURRENCY_GEM), gemsLeft);
    EXPECT_EQ(coins(), 0);
}

TEST_F(MovingTest, ASignThatNeedsGemsStillTakesThePlaceOfTheOldOne)
{
    comeBackWith(10'000, 40);
    offer("deco_obj_signpost", kFree);
    tap("ok_btn");
    settle();
    comeBackWith(3, 40);
    const auto exchange = [] {
        // The new sign is offered in exchange for the old one, so both are involved until the
        // player decides.
        stage().changeSingDecoration(kindOf("deco_obj_sign_arbour"), map().getOldSignObject());
        tap("ok_btn");
    };

    exchange();
    // Declining must bring the old sign back, visible and on its tile, and return the player to
    // the normal screen.
    stage().closeCurUI();
    wait(1);
    EXPECT_EQ(map().getMapObject(kFree)->object()->code, "deco_obj_signpost");
    EXPECT_TRUE(map().getMapObject(kFree)->isVisible());
    EXPECT_TRUE(shows("shop_btn"));

    exchange();
    tap("buy_btn");
    // The first action is the purchase of the old sign at the start, which had not been asked for
    // yet.
    EXPECT_EQ(sent(), (Names{"object_deco_make", "object_deco_change_cost"}));
    EXPECT_FALSE(map().getMapObjectByObjectId(kindOf("deco_obj_signpost")->id));
    judge();
}

TEST_F(MovingTest, ATreeIsNotSoldForGemsAndNothingWithoutAPrice)
{
    comeBackWith(3);
    offer("apple_tree", kFree);
    tap("ok_btn");
    wait(0.4);
    // A tree brings a plain refusal here, where a field would bring the offer to pay with gems.
    EXPECT_TRUE(shows(STR::get("NOT_ENOUGH_COINS")));
    EXPECT_FALSE(map().getMapObject(kFree));
    tap("ok");

    Object* bench = kindOf("deco_obj_bench");
    bench->makePriceRule = Object::BY_COUNT;
    // Narrows the first price to an owner of exactly five benches. The farm has none, so no price
    // fits and the object must not be placed.
    bench->makePrices[0].objectCountMin = bench->makePrices[0].objectCountMax = 5;
    offer("deco_obj_bench", kFree);
    tap("ok_btn");
    EXPECT_FALSE(map().getMapObject(kFree));
    EXPECT_EQ(sent(), Names{});
}

// --- Rows --------------------------------------------------------------------------------------------------

TEST_F(MovingTest, FieldsAreOfferedInARowAtThePriceThatIsTaken)
{
    const int id = kindOf("field")->id;
    // Lowers the limit until exactly three more fields are allowed. With 1 on the farm and a limit
    // of 20 the surplus is 16, and the new limit 4.
    const int surplus = inventory().getObjectCountMax(id) - inventory().getObjectCountMapped(id) - 3;
    inventory().adjustObjectCount(id, {.max = -surplus});
    TutorialMgr::g_tutorialOn = false;
    offer("field", kFree, true);
    const Point tick = node("ok_btn")->parent()->toWorld(node("ok_btn")->position());
    // The next field appears one tile away, and its tick is shifted by the same distance. The
    // point halfway between lies on both, so a hurried second tap hits the new tick.
    const Point onBothTicks = tick + (onScreen({30, 65}) - onScreen(kFree)) * 0.5f;
    playing::tap(onBothTicks);
    wait(0.15);
    playing::tap(onBothTicks); // not meant for the next one
    ASSERT_TRUE(inHand());
    EXPECT_EQ(inHand()->tilePos(), (Point{30, 65}));

    // The player turns the row to the lower right.
    playing::drag(onScreen({30, 65}), onScreen({31, 65}), 0.3);
    map().setZoom(0.8f);
    wait(0.3);
    picture("moving-row");
    const Node* price = node("price");
    // Ten units of the label must remain ten on the screen although the map is zoomed to 0.8.
    EXPECT_NEAR(price->toWorld({10, 0}).x - price->toWorld({}).x, 10, 0.01);
    const int shownPrice = std::stoi(text("price")), before = coins();
    tap("ok_btn");
    EXPECT_EQ(coins(), before - shownPrice);
    ASSERT_TRUE(inHand());
    EXPECT_EQ(inHand()->tilePos(), (Point{32, 66}));

    tap("ok_btn");
    EXPECT_FALSE(inHand()) << "he may own no more";
    EXPECT_EQ(sent(), Names(3, "object_make"));
    // Gives back what was taken from the limit before the client and the server are compared.
    inventory().adjustObjectCount(id, {.max = surplus});
    judge();
}

TEST_F(MovingTest, ARowOfFieldsTurnsWhereTheLandEnds)
{
    constexpr Point kShore{16, 68};
    TutorialMgr::g_tutorialOn = false;
    lookAt(kShore);
    // Starts one tile before the shore and heads for it, so that the row has to change its
    // direction when the land ends.
    offer("field", IsometricMapUtil::getNextTilePos(kShore, IsometricMapUtil::UP_RIGHT), true);
    for (const char* next : {"at the shore", "round the corner"}) {
        tap("ok_btn");
        ASSERT_TRUE(inHand());
        EXPECT_FALSE(inHand()->isInvalidPos()) << next;
    }
}

TEST_F(MovingTest, ABeginnersFieldThatAppearsOnFlowersGoesElsewhereOrAway)
{
    comeBackWith(10'000, 7);
    inventory().adjustObjectCount(kindOf("field")->id, {.mapped = 7}); // the next one has its fixed place
    const MapObject* field = offer("field", kScarecrow);
    EXPECT_TRUE(field->isInvalidPos());
    // A new object follows the finger at once, without the hold that an owned one needs.
    playing::drag(onScreen(kScarecrow), onScreen(kFree), 0.3);
    EXPECT_EQ(field->tilePos(), kFree);
    // On free land a beginner's field offers only ok, but one that appeared on a taken tile can be
    // declined, even after it was moved to a free one.
    tap("cancel_btn");
    EXPECT_FALSE(inHand());
}

TEST_F(MovingTest, ABeginnerCanDeclineTheNextFieldOnceNoLessonAsksForIt)
{
    comeBackWith(10'000, 7);
    for (const auto& [tile, isLesson] : {std::pair(kFree, true), {Point{26, 60}, false}}) {
        // The lesson counts as open while this flag is missing, so it is cleared or set before
        // each round.
        TutorialMgr::g_tutorialFlags.erase("CHICKEN_OPEN");
        if (!isLesson)
            TutorialMgr::g_tutorialFlags.insert("CHICKEN_OPEN");
        lookAt(tile);
        offer("field", tile, true);
        EXPECT_EQ(buttons(), Names{"ok"}) << "he has asked for it";
        tap("ok_btn");
        wait(0.3);
        // The first field was asked for and can only be confirmed. The one that follows by itself
        // can be declined, and shows its price, once no lesson needs it.
        EXPECT_EQ(buttons(), isLesson ? Names{"ok"} : (Names{"cancel", "flip", "ok"}));
        EXPECT_EQ(shown<EditPriceUI>() != nullptr, !isLesson);
        stage().cancelMove();
    }
    EXPECT_EQ(sent(), Names(2, "object_make"));
}

TEST_F(MovingTest, AFenceGoesOnAwayFromTheLastUntilAKindThatIsNotSoldIsUsedUp)
{
    offer("deco_link_fence", kFree, true);
    tap("ok_btn");
    playing::drag(onScreen({30, 65}), onScreen({31, 63}), 0.3);
    tap("ok_btn");
    ASSERT_TRUE(inHand());
    // The second fence was dragged to the upper right of the first, so the row goes on that way:
    // {31, 64}, {31, 63}, {32, 62}.
    EXPECT_EQ(inHand()->tilePos(), (Point{32, 62}));

    // Hidden from the shop, the kind cannot be bought again and none is stored, so the row ends
    // with the third fence.
    kindOf("deco_link_fence")->visible = false;
    tap("ok_btn");
    EXPECT_FALSE(inHand());
    EXPECT_EQ(sent(), Names(3, "object_deco_make"));
    judge();
}

TEST_F(MovingTest, OnlyTheFourAnimalsAreKnown)
{
    EXPECT_FALSE(stage().addActor("cows", {}));
    // An unknown animal counts as having no room. So does the cow, since the farm has no pasture
    // for it, while the chicken coop has space.
    EXPECT_TRUE(stage().isPastureFull("cows"));
    EXPECT_TRUE(stage().isPastureFull("cow"));
    EXPECT_FALSE(stage().isPastureFull("chicken"));
    EXPECT_FALSE(stage().addActorToEmptyPasture("cow"));
}

// --- Popups ------------------------------------------------------------------------------------------------

class Board : public UILayerModaless
{
public:
    // Reaches 50 points to either side of its position and from 10 to 70 above it, which the cases
    // below are worked out from.
    Board() { m_contentsRect = {-50, 10, 100, 60}; }
};

TEST_F(MovingTest, APopupKeepsToTheScreenAndTakesTheMapAlong)
{
    const auto board = make<Board>();
    const Size screen = View::designSize();
    // At {20, -30} the board would reach from -30 in x and -20 in y, so it moves to {50, -10},
    // where both edges are at 0. In the far corner it ends at the right edge but 50 points below
    // the top.
    const std::pair<Point, Point> cases[] = {
        {{200, 100}, {200, 100}},
        {{20, -30}, {50, -10}},
        {{screen.width, screen.height}, {screen.width - 50, screen.height - 120}}};
    for (const auto& [wanted, expected] : cases) {
        const Point before = map().getMapPosition();
        EXPECT_EQ(stage().adjustUIAndMapPos(board, wanted), expected - wanted);
        EXPECT_EQ(board->position(), expected);
        wait(1);
        // The map glides by the same distance as the board, so the board still points at what it
        // belongs to.
        EXPECT_LT((map().getMapPosition() - before).distanceTo(expected - wanted), 0.5);
    }

    lookAt({28, 66});
    MapObject* bakery = map().getMapObject(Point{28, 66});
    const auto worker = make<Resident>();
    worker->setPosition(20, 5);
    bakery->topNode()->addChild(worker);
    bakery->setFlip(true);
    stage().adjustResidentUIAndMapPos(board, worker);
    // The worker is a child of the flipped top node, so its 20 points to the right count as 20 to
    // the left.
    EXPECT_EQ(board->position(), map().getObjectPosOnLayer(bakery->position() + Point{-20, 5}));
}

TEST_F(MovingTest, ADraggedFingerIsReportedOnceForEachTile)
{
    EXPECT_TRUE(stage().refreshTouchedTilePos(onScreen(kFree)));
    // Five points further is still the same tile, so there is nothing new to report.
    EXPECT_FALSE(stage().refreshTouchedTilePos(onScreen(kFree) + Point{5, 0}));
    EXPECT_TRUE(stage().refreshTouchedTilePos(onScreen(kField)));
    EXPECT_EQ(stage().touchedTilePos(), kField);
}

} // namespace
