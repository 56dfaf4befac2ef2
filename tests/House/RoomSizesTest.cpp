// Larger rooms: how one is bought, and what moves along.
#include "Comm/Comm.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseMapMgr.h"
#include "House/Shops/HouseExpandShop.h"
#include "House/Shops/HouseExpandShopPopupUI.h"
#include "House/Shops/HouseGachaThemePreview.h"
#include "Toolkit/MsgBox.h"
#include "tests/House/OwnHouseTest.h"
#include "tests/heapBytes.h"

namespace {

// Buys rooms of another size, moves the player between them and looks into rooms that a gacha
// shows, by pressing the same buttons as a player. The helpers go through the size shop and set
// things down, while thing(), side() and coins() read what the game holds at that moment. Buying
// and moving are separate steps: a bought size stays owned when the move is declined, and moving
// costs nothing more. Going larger carries the things along, going back puts them in the store.
// The tests restart the game or enter the house again where the server's record has to be seen.
constexpr const char* kSofa = "house_sofa";
constexpr const char* kPicture = "house_oak_wall_picture";

class RoomSizesTest : public OwnHouseTest
{
protected:
    // A failed ASSERT ends this helper but not the test that called it.
    void openSizes()
    {
        press("expand_btn");
        wait(0.5);
        ASSERT_TRUE(stage().shown<HouseExpandShop>());
    }
    // For a size the player already owns: there buy_btn leads straight to the question in the
    // MsgBox. For a new one the first buy_btn buys, and a second is needed to move.
    void moveInto(const char* card)
    {
        openSizes();
        press(card);
        wait(0.5);
        press("buy_btn");
        wait(0.5);
        ASSERT_TRUE(shown<MsgBox>());
        press("ok");
        wait(0.5);
    }
    void setDown(const std::string& code, const char* place)
    {
        play("offer " + code + " " + place + "\n wait 0.5\n tap ok_btn\n wait 2");
    }
    // The count is changed on the server, so the game has to restart to read it, and the restart
    // leads out of the house.
    void setCoins(int count)
    {
        changePlayer([=](Json::Value& player) { player["currency"]["coin"] = count; });
        restart();
        enterHouse();
    }
    // Gives null when the room holds no such thing, which the tests use as the sign that it was
    // put away. The code itself must be a known one.
    static const HouseMapObject* thing(const std::string& code)
    {
        HouseMapObject* found = nullptr;
        room().getObjectNode(kind(code)->id, found);
        return found;
    }
    static int coins() { return HouseInventoryMgr::instance()->getCurrency(CURRENCY_COIN); }
    // The side of the room on show, which during a gacha preview is not the one the player lives
    // in.
    static int side() { return room().roomInfo()->expandSize; }
};

TEST_F(RoomSizesTest, ThePlayerMovesWithAllHeHasAndBackByWayOfTheStore)
{
    setDown(kSofa, "250 110");
    setDown(kPicture, "400 230");
    const HouseMapObject* sofa = thing(kSofa);
    ASSERT_TRUE(sofa && thing(kPicture));
    const Point place = sofa->tilePos(), onMap = sofa->position();
    const std::int64_t id = sofa->clientActionId(), floorId = room().floor()->clientActionId();
    // Without a lodger the loop over them further down would check nothing.
    ASSERT_FALSE(HouseResidentMgr::instance()->getHouseResidents().empty());
    const int before = coins(), score = HouseMgr::instance()->m_lastRoomScore;

    openSizes();
    picture("room-sizes");
    press("room_size_12");
    wait(0.5);
    picture("room-size-bought");
    press("buy_btn");
    wait(0.5);
    picture("room-size-moving");
    press("cancel"); // it stays his
    wait(0.5);
    EXPECT_EQ(side(), 10);
    EXPECT_EQ(coins(), before - 12'000);
    picture("room-size-owned");
    press("close");
    wait(0.3);

    moveInto("room_size_12");
    wait(2);
    picture("room-larger");
    EXPECT_FALSE(stage().shown<HouseExpandShop>());
    EXPECT_EQ(side(), 12);
    // The same node has to be handed over, not a copy. The pointer is not used after the restart,
    // which builds the room anew.
    EXPECT_EQ(thing(kSofa), sofa);
    EXPECT_EQ(sofa->tilePos(), place);
    // Tile and place on the map are both compared, as a larger map could keep the one and shift
    // the other.
    EXPECT_EQ(sofa->position(), onMap);
    EXPECT_EQ(sofa->clientActionId(), id);
    EXPECT_EQ(room().floor()->clientActionId(), floorId);
    EXPECT_GT(HouseMgr::instance()->m_lastRoomScore, score) << "there is more floor";
    // A lodger still tied to the former layer would walk in a room that is no longer shown.
    for (const HouseResident* lodger : HouseResidentMgr::instance()->getHouseResidents())
        EXPECT_EQ(lodger->mapView(), &room());
    play("press thing:house_sofa\n wait 1.3\n release\n wait 0.3");
    picture("room-larger-sofa");
    EXPECT_TRUE(shows("box_btn")) << "it can be moved there";
    press("ok_btn");
    judge();

    // Reads the room back from the server, so the move is seen to have been stored and not just
    // displayed.
    restart();
    enterHouse();
    EXPECT_EQ(side(), 12);
    EXPECT_TRUE(thing(kSofa));
    moveInto("room_size_10");
    wait(2);
    picture("room-smaller");
    EXPECT_EQ(side(), 10);
    EXPECT_FALSE(thing(kSofa) || thing(kPicture));
    // What stood in the larger room is no longer mapped but can be set down again, so nothing is
    // lost.
    EXPECT_EQ(countOf(kSofa).mapped, 0);
    EXPECT_GT(countOf(kSofa).mappable, 0);
    EXPECT_EQ(coins(), before - 12'000);
    EXPECT_FALSE(HouseMapMgr::instance()->existMapLayer(1, 0, 2)) << "the old room is gone";
    judge();
}

TEST_F(RoomSizesTest, GemsMakeUpForCoinsOrNothingIsBought)
{
    setCoins(11'000);
    // The refusal comes first, as buying would use up the 11,000 coins. The price is 12,000, so
    // gems stand in for 1,000 and the coins fall to 0.
    for (const char* answer : {"close", "buy_btn"}) {
        openSizes();
        press("room_size_12");
        wait(0.5);
        press("buy_btn");
        wait(0.5);
        picture("room-size-shortfall");
        press(answer);
        wait(0.5);
        const bool isBought = answer != std::string("close");
        EXPECT_EQ(coins(), isBought ? 0 : 11'000);
        EXPECT_EQ(stage().shown<HouseExpandShopChangeUI>() != nullptr, isBought);
        EXPECT_FALSE(stage().shown<HouseExpandShopBuyUI>());
        // Declining leaves the shop open, and it has to be closed before openSizes() can begin
        // again.
        if (!isBought)
            press("close");
        wait(0.5);
    }
    press("cancel");
    judge();
}

TEST_F(RoomSizesTest, ASuddenEndLeavesTheRoomWhollyOldOrWhollyNew)
{
    openSizes();
    press("room_size_12");
    wait(0.5);
    press("buy_btn");
    wait(0.5);
    press("cancel");
    press("close");
    wait(0.5);
    // Four rounds: the game or the server ends, each with an answer held for 60 s, far longer than
    // the move takes, and with a 503.
    for (const bool isGameKilled : {true, false})
        for (server::Trouble trouble : {server::Trouble{.heldSeconds = 60}, {.status = 503}}) {
            // A round may end in either room, so the larger one and its sofa are restored only
            // where needed.
            if (side() == 10)
                moveInto("room_size_12");
            if (!thing(kSofa))
                setDown(kSofa, "250 110");
            trouble.action = "house_expand_change";
            // Lets the requests of the preparation be answered first, so the trouble meets the
            // move back.
            settle();
            server().spoilNext(trouble);
            moveInto("room_size_10");
            if (isGameKilled)
                Comm::instance()->cleanQ();
            else
                phone.startServer();
            enterFarm();
            enterHouse();
            // Which room it is stays open, but sofa and count must agree with it: side 10 means
            // none mapped, side 12 means one.
            EXPECT_EQ(thing(kSofa) == nullptr, side() == 10);
            EXPECT_EQ(countOf(kSofa).mapped, side() == 10 ? 0 : 1);
        }
    judge();
}

// --- Rooms that gachas show --------------------------------------------------------------------------------

constexpr int kSeaRoom = 202;

TEST_F(RoomSizesTest, ARoomThatIsLookedAtChangesNothingOfTheOwnOne)
{
    openSizes();
    press("room_size_12");
    wait(0.5);
    press("buy_btn");
    wait(0.5);
    press("buy_btn");
    wait(0.5);
    press("ok");
    const HouseMapLayer* own = &room();
    const int score = HouseMgr::instance()->getRoomScore(false);
    stage().openGacha();
    play(
        "until gacha_202 5\n wait 0.5\n tap gacha_202\n until list_btn 4\n wait 0.5\n tap list_btn\n wait 1");
    ASSERT_TRUE(stage().shown<HouseGachaThemePreview>());
    // The preview shows a room of 10 while the player's own size remains 12, and the score must
    // follow the latter.
    EXPECT_EQ(side(), 10);
    EXPECT_EQ(HouseInventoryMgr::instance()->getCurrentExpandItem()->expandSize, 12);
    EXPECT_EQ(HouseMgr::instance()->getRoomScore(false), score);
    stage().shown<HouseGachaThemePreview>()->close();
    wait(0.5);
    EXPECT_EQ(&room(), own);
    EXPECT_EQ(room().m_touchLockCount, 0) << "fingers move it";
    judge();
}

TEST_F(RoomSizesTest, ManyRoomsToLookAtLeaveMemoryWhereItWas)
{
    if (!heapBytesAreExact())
        GTEST_SKIP() << "Run it by ctest, or see tests/heapBytes.h.";
    constexpr int kSlack = 200'000;
    constexpr int kKept = 4;
    HouseGachaInfo gacha = *HouseMgr::instance()->getGachaInfoById(kSeaRoom);
    std::int64_t heap = 0;
    for (int visit = 1; visit <= 20; ++visit) {
        // A new theme number at each visit makes it a room not seen before. The record is a local
        // copy, so the game's own list stays as it is, and it outlives each preview that was given
        // its address.
        gacha.themeId = 1000 + visit;
        stage().openTheme(&gacha);
        wait(0.5);
        ASSERT_TRUE(stage().shown<HouseGachaThemePreview>());
        stage().shown<HouseGachaThemePreview>()->close();
        wait(0.5);
        // Log lines pile up with each visit and would be counted as growth.
        Log::clear();
        // The first four visits may fill what is kept. The sixteen after them may together add
        // less than 200,000 bytes, or 12,500 each.
        if (visit == kKept)
            heap = heapBytes();
    }
    EXPECT_LT(heapBytes() - heap, kSlack);
}

} // namespace
