// A room is furnished with the finger, with the server as judge: things are taken from the store and bought,
// carried, turned and put away.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseMapObjectEditUI.h"
#include "House/Rooms/HouseMoneyHUD.h"
#include "House/Rooms/HouseScoreGauge.h"
#include "Inventory/InventoryMgr.h"
#include "host/FingerSight.h"
#include "host/VisibleNodes.h"
#include "tests/House/OwnHouseTest.h"

namespace {

namespace playing = host::playing;

constexpr const char* kSofa = "house_sofa"; // one of it waits in the store of a new house
constexpr const char* kChair = "house_oak_chair";

class FurnishingTest : public OwnHouseTest
{
protected:
    void SetUp() override
    {
        OwnHouseTest::SetUp();
        for (HouseResident* lodger : HouseResidentMgr::instance()->getHouseResidents())
            lodger->removeFromParent(); // he walks where he likes, and would take the finger
    }
    static int gems() { return InventoryMgr::instance()->getCurrency(CURRENCY_GEM); }
    // The edit UI has to be on the stage already, as its pointer is used at once. A null thing
    // means empty hands, which is what the tests look for after putting something away.
    static HouseMapObject* inHand() { return stage().firstChild<HouseMapObjectEditUI>()->mapObject(); }

    /// So many tiles from the corner of the walls, down to the right and down to the left.
    static Point at(int right, int left)
    {
        constexpr int kRoom = 10;
        const auto tiles = MapView::tileArrayAt(room().getTopTile(roomLayer::kWall), {kRoom, kRoom});
        // The tiles lie in runs of ten: right picks the run and left the place in it, so at(7, 5)
        // reads entry 75. Both have to be between 0 and 9.
        const auto [x, y] = tiles[static_cast<std::size_t>(right * kRoom + left)];
        return {static_cast<float>(x), static_cast<float>(y)};
    }
    static Point onScreen(Point tile) { return room().getMap()->toWorld(room().centerOfTile(tile)); }

    /// As the shop does.
    static HouseMapObject* offer(const std::string& code, Point tile)
    {
        // The thing comes back in hand and is not settled yet: the caller presses ok_btn to set it
        // down, or lets it go and it leaves the room again.
        EXPECT_TRUE(host::offerThing(code, onScreen(tile)));
        wait(0.3);
        return inHand();
    }
    // A press of 1.1 seconds picks the thing up, and after the release it stays in hand until a
    // button settles it. The return value is whatever is held then, so comparing it with the thing
    // asked for proves that the finger took the right one.
    static HouseMapObject* carry(const HouseMapObject* thing, Point to)
    {
        playing::press(host::placeOnScreen(*thing));
        wait(1.1);
        // The finger holds the thing at a visible spot that need not be its origin, so that
        // distance is added to the goal. If the origin is at (100, 100) and the touch at (110,
        // 80), the finger goes to the tile's centre plus (10, -20), and the origin lands on the
        // centre.
        playing::move(onScreen(to) + host::placeOnScreen(*thing) - thing->toWorld({}), 0.3);
        playing::release();
        wait(0.1);
        return inHand();
    }
};

TEST_F(FurnishingTest, AThingFromTheStoreIsCarriedTurnedAndStandsThereTheNextTime)
{
    HouseMapObject* sofa = offer(kSofa, at(4, 4));
    EXPECT_TRUE(shows("flip_btn"));
    EXPECT_FALSE(shows("box_btn")) << "it is not his yet";
    press("ok_btn");
    // Reading the list also empties it, so each later check in this test sees just what was sent
    // since the one before.
    EXPECT_EQ(sent(), Names{"house_object_poll"});
    EXPECT_EQ(countOf(kSofa).mapped, 1);
    EXPECT_EQ(countOf(kSofa).mappable, 0);
    // The id outlives the restart below, while the pointer to the sofa does not. It is how the
    // same piece is found again in the newly loaded room.
    const std::int64_t id = sofa->clientActionId();

    ASSERT_EQ(carry(sofa, at(7, 5)), sofa);
    // One button steps through the four ways to stand. From the front, unflipped, the presses give
    // flipped, then the back, then the back flipped; the last is the state expected after the
    // restart.
    for (const auto& [flipped, back] : {std::pair{true, false}, {false, true}, {true, true}}) {
        press("flip_btn");
        EXPECT_EQ(sofa->isFlipped(), flipped);
        EXPECT_EQ(sofa->showsBack(), back);
    }
    picture("furnishing-back");
    press("ok_btn");
    EXPECT_EQ(sent(), Names{"house_object_move"});
    // It is picked up and put back on its own tile with the same turn, so ok_btn finds no
    // difference to send.
    carry(sofa, at(7, 5));
    press("ok_btn");
    EXPECT_EQ(sent(), Names{}) << "nothing has changed";

    restart();
    enterHouse();
    const HouseMapObject* again = room().getMapObject(id);
    ASSERT_TRUE(again);
    EXPECT_EQ(again->tilePos(), at(7, 5));
    EXPECT_TRUE(again->isFlipped() && again->showsBack());
}

TEST_F(FurnishingTest, ATakenTileIsRefusedAndWhatIsLetGoThereGoesBack)
{
    offer(kSofa, at(4, 4));
    press("ok_btn");
    HouseMapObject* chair = offer(kChair, at(7, 7));
    press("ok_btn");
    // Drops what the two purchases sent, so that the empty lists below speak of the refused moves
    // alone.
    sent();
    ASSERT_EQ(carry(chair, at(4, 4)), chair);
    EXPECT_TRUE(chair->isInvalidPos());
    press("ok_btn");
    EXPECT_TRUE(shows(STR::get("INVALID_POSITION")));
    picture("furnishing-taken");
    press("cancel_btn");
    EXPECT_EQ(chair->tilePos(), at(7, 7));

    carry(chair, at(4, 4));
    // Losing the touch does the same as cancel_btn: the chair returns to the tile it was last set
    // down on, and nothing is sent.
    chair->onTouchLost();
    EXPECT_EQ(chair->tilePos(), at(7, 7));
    EXPECT_FALSE(chair->inMovable());
    EXPECT_EQ(sent(), Names{});

    offer(kChair, at(4, 4))->onTouchLost();
    EXPECT_EQ(countOf(kChair).mapped, 1) << "a new one leaves unbought";
    // The sofa and the first chair; the second chair was never set down and does not count.
    EXPECT_EQ(room().getMapObjectCount("HOUSE_TILE_DECO"), 2);
    EXPECT_EQ(sent(), Names{});
}

TEST_F(FurnishingTest, TheScoreOfOneThingHidesNoButtonOfTheNext)
{
    HouseMapObject* sofa = offer(kSofa, at(4, 4));
    press("ok_btn");
    ASSERT_EQ(carry(sofa, at(3, 3)), sofa);
    // The score of the first setting down must still be running when the sofa is in hand again.
    // Without this overlap the check of the buttons would prove nothing.
    ASSERT_TRUE(stage().firstChild<HouseScoreGauge>()->isCounting());
    picture("furnishing-score");
    for (const char* button : {"cancel_btn", "box_btn", "flip_btn", "ok_btn"})
        EXPECT_EQ(host::hiddenPart(*host::findVisible(button)->node), "");
}

TEST_F(FurnishingTest, AScreenOpensOnlyOverEmptyHands)
{
    for (const char* button : {"mission_btn", "tool_box_btn"}) {
        // The second round can offer the sofa again because opening the screen in the first has
        // put it back in the store, where there is just one.
        ASSERT_TRUE(offer(kSofa, at(4, 4)));
        press(button);
        EXPECT_FALSE(inHand()) << button;
        EXPECT_EQ(countOf(kSofa).mappable, 1);
        stage().closeAllUI();
        wait(0.5);
    }
    EXPECT_EQ(sent(), Names{});
}

TEST_F(FurnishingTest, AThingIsPaidOnceAndKeptWhenItIsPutAway)
{
    const int before = leaves();
    const int price = HouseMgr::instance()->getObject(kChair)->getNextObjectPrices(false).front().value;
    HouseMapObject* chair = offer(kChair, at(5, 5));
    EXPECT_EQ(leaves(), before) << "it is not bought yet";
    press("ok_btn");
    EXPECT_EQ(leaves(), before - price);
    EXPECT_EQ(sent(), Names{"house_object_deco_make"});

    // It is picked up where it stands, because box_btn belongs to a thing in hand that is already
    // his.
    carry(chair, at(5, 5));
    press("box_btn");
    EXPECT_EQ(countOf(kChair).mapped, 0);
    EXPECT_EQ(countOf(kChair).mappable, 1);
    EXPECT_FALSE(inHand());
    EXPECT_EQ(sent(), Names{"house_object_keep"});
    // The chair now comes out of the store, so setting it down costs nothing: one price in all has
    // been paid. The server's own count of leaves has to agree with the game's.
    offer(kChair, at(3, 3));
    press("ok_btn");
    EXPECT_EQ(leaves(), before - price);
    EXPECT_EQ(player()["currency"]["leaf"].asInt(), leaves());
}

TEST_F(FurnishingTest, WhatYieldsSomethingIsPutAwayOnlyWhenThePlayerHasAgreed)
{
    HouseMapObject* teapot = offer("house_teapot", at(5, 5));
    press("ok_btn");
    // The order matters: after "no" the teapot is still in the room, so the second round can lift
    // it again. Until an answer is given it counts as standing there, and either answer empties
    // the hand.
    for (const char* answer : {"no", "yes"}) {
        ASSERT_EQ(carry(teapot, at(3, 6)), teapot);
        press("box_btn");
        picture("furnishing-put-away");
        EXPECT_EQ(countOf("house_teapot").mapped, 1);
        press(answer);
        EXPECT_FALSE(inHand());
        EXPECT_EQ(countOf("house_teapot").mapped, answer == std::string("no") ? 1 : 0);
    }
}

TEST_F(FurnishingTest, GemsMakeUpForMissingLeavesOrTheThingLeavesUnbought)
{
    // Changed on the server's side, so the game has to restart to learn of it. One leaf is less
    // than the chair costs, which brings up the offer to pay with gems.
    changePlayer([](Json::Value& player) { player["currency"]["leaf"] = 1; });
    restart();
    enterHouse();
    // Read before the chair is offered. A thing that leaves unbought must not use up an id, so the
    // same number is expected at the end.
    const std::int64_t nextId = EnvMgr::instance()->houseClientActionId;
    offer(kChair, at(5, 5));
    press("ok_btn");
    wait(0.5);
    picture("furnishing-shortfall");
    press("close");
    EXPECT_EQ(room().getMapObjectCount("HOUSE_TILE_DECO"), 0);
    EXPECT_EQ(EnvMgr::instance()->houseClientActionId, nextId);
    EXPECT_EQ(sent(), Names{});
}

TEST_F(FurnishingTest, GemsAreTakenOnceWhateverBecomesOfTheReply)
{
    changePlayer([](Json::Value& player) { player["currency"]["leaf"] = 1; });
    // The reply comes at once, comes five seconds late, or is lost. The action is filled in below,
    // just before the button that sends it.
    const server::Trouble troubles[] = {{}, {.heldSeconds = 5}, {.dropped = true}};
    int bought = 0;
    for (server::Trouble trouble : troubles) {
        restart();
        enterHouse();
        const int before = gems();
        // The chairs go to 0, 2 and 4, side by side with a tile between, so none is refused for
        // standing on another.
        offer(kChair, at(2 * bought, 5));
        press("ok_btn");
        trouble.action = "house_object_deco_make_cost";
        server().spoilNext(trouble);
        press("buy_btn");
        EXPECT_LT(gems(), before);
        // The expected count rises within the check, to 1, 2 and 3. The macro evaluates each
        // argument once, so the next chair's place follows from it.
        EXPECT_EQ(countOf(kChair).mapped, ++bought);
        judge();
    }
}

TEST_F(FurnishingTest, GemsComeBackWhenTheServerRefusesTheThing)
{
    changePlayer([](Json::Value& player) { player["currency"]["leaf"] = 1; });
    restart();
    enterHouse();
    const int before = gems();
    offer(kChair, at(5, 5));
    press("ok_btn");
    server().refuseNext("house_object_deco_make_cost");
    press("buy_btn");
    untilShown(STR::get("SERVER_UNAVAILABLE_RESTART"));
    restart();
    // Asked after the restart, when the count is loaded afresh and no longer the one the game had
    // already lowered.
    EXPECT_EQ(gems(), before);
    enterHouse();
    EXPECT_EQ(countOf(kChair).mapped, 0);
    judge();
}

TEST_F(FurnishingTest, OnlyWhatWasSetDownIsPaidWhenThePlayerLeavesInTheMiddle)
{
    const int before = leaves();
    const int price = HouseMgr::instance()->getObject(kChair)->getNextObjectPrices(false).front().value;
    // He leaves right after the press, and then once more after 0.7 seconds. The second chair gets
    // a tile of its own, since the first is still standing.
    for (const double seconds : {0.0, 0.7}) {
        offer(kChair, at(5, seconds == 0 ? 5 : 7));
        press("ok_btn");
        wait(seconds);
        // This one is still in hand when the room is left, so it must be back in the store, unlike
        // the chair confirmed before it.
        offer(kSofa, at(2, 2));
        StageHouse::goToFarm(0);
        until("the farm is shown", [] { return Stage::g_stage && !Stage::g_stage->isLoading(); });
        enterHouse();
    }
    EXPECT_EQ(countOf(kChair).mapped, 2);
    EXPECT_EQ(countOf(kSofa).mappable, 1);
    EXPECT_EQ(leaves(), before - 2 * price);
    EXPECT_EQ(player()["currency"]["leaf"].asInt(), leaves());
}

TEST_F(FurnishingTest, ASuddenEndLeavesOnePriceAndOnePieceOrNeither)
{
    const int price = HouseMgr::instance()->getObject(kChair)->getNextObjectPrices(false).front().value;
    const int before = leaves();
    int column = 0;
    // Four rounds: the game or the server breaks off, each time once with a reply held back for 60
    // seconds and once with a 503.
    for (const bool isGameKilled : {true, false})
        for (server::Trouble trouble : {server::Trouble{.heldSeconds = 60}, {.status = 503}}) {
            offer(kChair, at(column++, 5));
            trouble.action = "house_object_deco_make";
            server().spoilNext(trouble);
            press("ok_btn");
            if (isGameKilled)
                Comm::instance()->cleanQ(); // it has no time for last words
            else
                phone.startServer(); // in place of the one that ran; only its disk is left
            enterFarm();
            enterHouse();
            // Price and piece must come together: with two chairs in the room exactly two prices
            // are gone, with none not a leaf. Which rounds succeed is left open here.
            EXPECT_EQ(leaves(), before - price * countOf(kChair).mapped) << column;
            EXPECT_EQ(room().getMapObjectCount("HOUSE_TILE_DECO"), countOf(kChair).mapped);
        }
    EXPECT_GE(countOf(kChair).mapped, 2) << "those whose replies came late";
}

TEST_F(FurnishingTest, NewFloorsAndWallsGlitter)
{
    for (const char* surface : {"house_pink_floor", "house_sea_wall"}) {
        const HouseObject* kind = HouseMgr::instance()->getObject(surface);
        // Floors and walls are laid by different calls, but the last argument means the same in
        // both: it tells a bought surface from one tried on, and just the bought one gets sparks.
        const auto lay = [&](bool isBought) {
            return HouseMapLayer::isFloor(kind) ? stage().placeFloor(kind, false, isBought)
                                                : stage().placeWall(kind, false, isBought);
        };
        EXPECT_TRUE(lay(false));
        wait(0.35);
        EXPECT_FALSE(shows("spark0")) << "it is only tried on";
        lay(true);
        wait(0.35);
        EXPECT_TRUE(shows("spark0"));
        picture(std::string("furnishing-") + surface);
        wait(2);
        EXPECT_FALSE(shows("spark0"));
    }
}

TEST_F(FurnishingTest, AFingerMovesTheRoomByItsFloorAndNeverTheDoormat)
{
    playing::press(onScreen(at(3, 3)));
    EXPECT_EQ(stage().focusedLayer(), &room());
    playing::release();

    HouseMapObject* doormat = nullptr;
    ASSERT_TRUE(room().getObjectNode(kind("house_frontdoor_mat")->id, doormat));
    playing::press(host::placeOnScreen(*doormat));
    // As long as the press with which carry lifts a thing, so the doormat had its chance to come
    // loose.
    wait(1.1);
    EXPECT_FALSE(doormat->inMovable());
    playing::release();
}

TEST_F(FurnishingTest, NewDataEndTheSessionWithAThingInHand)
{
    HouseMapObject* sofa = offer(kSofa, at(4, 4));
    press("ok_btn");
    ASSERT_EQ(carry(sofa, at(6, 6)), sofa);
    // No action is named, so the error meets whatever is asked next. The request below has nothing
    // to do with the sofa; the session has to end although it is still in hand.
    server().spoilNext({.errorCode = 1602});
    Comm::instance()->houseGetAchieve();
    untilShown(STR::get("SERVER_UPGRADE"));
}

} // namespace
