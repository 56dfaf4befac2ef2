// The doors behind which lodgers live, the screens in which the player chooses them, and the popups that tell
// how long something takes.
#include "Base/EnvMgr.h"
#include "House/Residents/HouseProductProgress.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentCollectionUI.h"
#include "House/Residents/HouseResidentEditPopupUI.h"
#include "House/Residents/HouseResidentEditUI.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseBuildingTileDeco.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Shops/HouseBuyObjectUI.h"
#include "server/House.h"
#include "server/Lodgers.h"
#include "tests/House/HouseTest.h"

namespace {

// Plays through the doors of the lodgers and the popups for rewards that take time, by tapping
// buttons in the running game. moveIn prepares the house with the cat already behind door 1 and
// the hamster in store; openDoors then shows the screen on which doors are filled, emptied and
// bought. The tests check the state in the managers after the taps. Time passes by moving the
// clock, so a wait of hours takes one step.
constexpr int kCat = 750001, kHamster = 750002;
constexpr int kTeaCorner = 700005;

class LodgerDoorsTest : public HouseTest
{
protected:
    static HouseResidentMgr& lodgers() { return *HouseResidentMgr::instance(); }
    static HouseResident* lodger(int id) { return lodgers().getHouseResidentFromId(id); }
    static int leaves() { return HouseInventoryMgr::instance()->getCurrency(CURRENCY_LEAF); }

    // Runs the work on the server's record of the current player; the client does not learn of the
    // change by itself.
    template <class Work>
    void onServer(Work work)
    {
        server().use([&](server::World& world) { work(world.player(EnvMgr::instance()->userId)); });
    }
    /// With a hamster in store.
    void moveIn(int leaves = 5000)
    {
        enterFarm();
        goInto(0);
        onServer([=](server::Player player) {
            server::grantLodger(player, kHamster);
            player.wallet().set(server::Currency::Leaf, leaves);
        });
        // The client gets the same number as the server, so that both judge a purchase alike.
        HouseInventoryMgr::instance()->setCurrency(CURRENCY_LEAF, leaves, 0);
        // The house is entered a second time so that the client hears of the hamster granted in
        // between.
        goInto(0);
        wait(2);
    }
    static void openDoors()
    {
        house().openHouseResidentUI();
        wait(0.6);
    }
};

TEST_F(LodgerDoorsTest, OneMovesInIsChangedForAnotherAndMovesOut)
{
    moveIn();
    openDoors();
    picture("lodger-doors");
    // Door 2 is empty, so it leads straight to the collection. A door with somebody behind it
    // opens a popup with "release" and "change" instead.
    tap("door_2");
    wait(0.6);
    picture("lodger-collection");
    tap("card_" + lodger(kHamster)->info()->uiFile);
    wait(0.6);
    picture("lodger-popup-select");
    tap("select");
    wait(0.6);
    EXPECT_EQ(lodger(kHamster)->slot, 2);
    // The choice closes the collection and leaves the screen of the doors open beneath it.
    EXPECT_FALSE(shown<HouseResidentCollectionUI>());
    EXPECT_TRUE(shown<HouseResidentEditUI>());

    tap("door_1");
    wait(0.6);
    picture("lodger-popup-placed");
    tap("release");
    wait(0.6);
    EXPECT_EQ(lodger(kCat)->slot, HouseResident::kNoSlot);

    tap("door_2");
    wait(0.6);
    tap("change");
    wait(0.6);
    tap("card_" + lodger(kCat)->info()->uiFile);
    wait(0.6);
    tap("select");
    wait(0.6);
    EXPECT_EQ(lodger(kCat)->slot, 2);
    // The change puts the cat where the hamster was, and the hamster goes back into store without
    // a tap of his own.
    EXPECT_EQ(lodger(kHamster)->slot, HouseResident::kNoSlot);
    tap("close");
    wait(4);
    judge();
}

TEST_F(LodgerDoorsTest, AnotherDoorIsPaidOnceAndGemsMakeUpForMissingLeaves)
{
    moveIn(700);
    openDoors();
    const int doors = lodgers().getSlotCount();
    tap("upgrade_btn");
    wait(0.5);
    picture("lodger-another-door");
    tap("upgrade");
    wait(0.6);
    EXPECT_EQ(lodgers().getSlotCount(), doors + 1);
    // The door costs 500 of the 700 leaves.
    EXPECT_EQ(leaves(), 200);

    tap("upgrade_btn");
    wait(0.5);
    tap("upgrade");
    wait(0.6);
    // The 200 leaves left are too few for the next step, so the offer to pay with gems comes up.
    // Accepting it uses up those leaves as well.
    ASSERT_TRUE(shown<HouseBuyObjectUI>());
    picture("lodger-door-for-gems");
    tap("buy_btn");
    wait(0.8);
    EXPECT_TRUE(shown<HouseResidentEditUI>());
    EXPECT_EQ(leaves(), 0);
    EXPECT_EQ(lodgers().getSlotCount(), doors + 1) << "there is no further grade";
    EXPECT_EQ(HouseMgr::instance()->m_houseGrade, 3);
    judge();
}

TEST_F(LodgerDoorsTest, AtATouchHeTellsHowLongHisRewardTakes)
{
    moveIn();
    // Starts the reward afresh, so that there is a time left to show.
    lodger(kCat)->resetReward();
    house().openHouseResidentProgressUI(lodger(kCat));
    wait(0.4);
    ASSERT_TRUE(shown<HouseProductProgress>());
    picture("lodger-progress");
    tap("info_button");
    wait(0.6);
    EXPECT_FALSE(shown<HouseProductProgress>());
    ASSERT_TRUE(shown<HouseResidentEditPopupUI>());
    picture("lodger-info");
    tap("close");
    wait(0.5);

    house().openHouseResidentProgressUI(lodger(kCat));
    // Moves the clock by just the seconds that are left; the open popup has to close by itself.
    play("clock +" + std::to_string(lodger(kCat)->rewardEndTime() - EnvMgr::instance()->serverNow()));
    wait(0.3);
    EXPECT_FALSE(shown<HouseProductProgress>()) << "his time is up";
}

TEST_F(LodgerDoorsTest, FurnitureYieldsOneRewardAfterTheOther)
{
    moveIn();
    play("offer house_teapot 330 160\n wait 0.5\n tap ok_btn\n wait 3");
    // The piece is looked up at each call, because entering the house again builds the room anew.
    // It gives null when the piece is not there or is of another class.
    const auto tea = [] {
        HouseMapObject* piece = nullptr;
        room().getObjectNode(kTeaCorner, piece);
        return dynamic_cast<HouseBuildingTileDeco*>(piece);
    };
    ASSERT_TRUE(tea());
    play("tap thing:house_teapot\n wait 0.5");
    ASSERT_TRUE(shown<HouseBuildingProgress>());
    picture("furniture-progress");
    play("tap 450 60\n wait 0.3");
    EXPECT_FALSE(shown<HouseBuildingProgress>());

    const int before = leaves();
    // Four hours make the first reward due. The tap that takes it moves currentIndex from 0 to 1.
    play("clock +14400\n wait 2");
    picture("furniture-yields-leaves");
    play("tap thing:house_teapot\n wait 1.5");
    EXPECT_EQ(leaves(), before + 10);
    EXPECT_EQ(tea()->yield().currentIndex, 1);
    picture("furniture-yields-cakes");
    settle();
    // Entering again shows whether the server has kept the turn too and does not offer the first
    // reward a second time.
    goInto(0);
    wait(2);
    EXPECT_EQ(tea()->yield().currentIndex, 1) << "the first has been taken";
    play("tap thing:house_teapot\n wait 1.5");
    // The piece has two rewards in turn, so after index 1 it goes back to 0, and the new end lies
    // ahead. The clock was not moved between the two taps.
    EXPECT_EQ(tea()->yield().currentIndex, 0);
    EXPECT_GT(tea()->yield().end, EnvMgr::instance()->serverNow());
    judge();
}

} // namespace
