// Who lives in the rooms of the house: how they come and go, and what they give their player and his
// visitors.
#include "server/Lodgers.h"
#include "Base/EnvMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Residents/HouseResidentRewardShop.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Visits/HouseVisitRewardGauge.h"
#include "Toolkit/MsgBox.h"
#include "server/House.h"
#include "tests/FindNodes.h"
#include "tests/House/HouseTest.h"
#include "tests/changeSample.h"

#include <algorithm>

namespace {

// Checks the rules for lodgers at the managers themselves, mostly without the screens: who may
// take a place, what a lodger leaves behind, what his shop costs and what he gives to visitors.
// moveIn makes the common start with the cat in slot 1 and the hamster in store. Client and server
// each keep their own state, so tests change or read the server through onServer, and let requests
// settle before comparing the two.
constexpr int kCat = 750001, kHamster = 750002;
constexpr std::int64_t kMina = 201;

class LodgersTest : public HouseTest
{
protected:
    static HouseResidentMgr& lodgers() { return *HouseResidentMgr::instance(); }
    static HouseResident* lodger(int id) { return lodgers().getHouseResidentFromId(id); }
    static int leaves() { return HouseInventoryMgr::instance()->getCurrency(CURRENCY_LEAF); }

    // Hands back what the work returns, so a test can also read a value from the server with it.
    template <class Work>
    auto onServer(Work work)
    {
        return server().use(
            [&](server::World& world) { return work(world.player(EnvMgr::instance()->userId)); });
    }
    int slotOnServer(int id)
    {
        return onServer([=](server::Player player) { return server::lodgerOf(player, id).slot; });
    }
    /// With a hamster in store.
    void moveIn()
    {
        enterFarm();
        goInto(0);
        onServer([](server::Player player) { server::grantLodger(player, kHamster); });
        goInto(0);
    }
    // The slot is not an argument of pollHouseResident but is taken from m_targetSlot, which has
    // to be set first.
    static bool place(int id, int slot)
    {
        lodgers().m_targetSlot = slot;
        return lodgers().pollHouseResident(lodger(id), true);
    }
};

TEST_F(LodgersTest, TheyLiveWhereThePlayerHasPutThem)
{
    moveIn();
    ASSERT_TRUE(lodgers().getDisposedFromId(kCat));
    EXPECT_EQ(lodger(kCat)->slot, 1);
    EXPECT_TRUE(lodger(kCat)->isShown());
    ASSERT_EQ(lodgers().getUndisposedCount(), 2);
    EXPECT_TRUE(lodgers().existNewHouseResident());
    picture("lodgers-one");

    EXPECT_TRUE(place(kHamster, 2));
    // A lodger who has just got his place starts on the tile that the room sets aside for
    // residents.
    EXPECT_EQ(room().tileUnder(lodger(kHamster)->position()), room().roomInfo()->residentPos);
    // He waits to be introduced, and the flag falls once introduceHouseResidents has run its
    // course.
    EXPECT_TRUE(lodger(kHamster)->waitsForHello);
    lodgers().introduceHouseResidents(true);
    wait(4);
    picture("lodgers-two");
    EXPECT_FALSE(lodger(kHamster)->waitsForHello);
    EXPECT_TRUE(lodgers().keepHouseResident(lodger(kCat)));
    EXPECT_FALSE(lodger(kCat)->isRunning());
    // The requests have to be answered before the server is asked, or it could still hold the old
    // slots.
    settle();
    EXPECT_EQ(slotOnServer(kHamster), 2);
    // On the server -1 stands for a lodger in store.
    EXPECT_EQ(slotOnServer(kCat), -1);
    judge();

    goInto(0);
    EXPECT_EQ(lodgers().getHouseResidentCount(), 1);
    EXPECT_EQ(lodger(kHamster)->slot, 2);
    EXPECT_EQ(HouseMgr::instance()->getRoomScore(false),
              onServer([](server::Player player) { return server::roomScore(player); }));
}

TEST_F(LodgersTest, WhatCannotBeChangesAndSendsNothing)
{
    moveIn();
    EXPECT_FALSE(lodgers().pollHouseResident(lodger(kCat), true)) << "he has a place";
    // Slots begin at 1, and getSlotCount() itself is already out of range. Slot 1 is valid but
    // taken by the cat.
    for (const int slot : {-1, 0, 1, lodgers().getSlotCount()}) {
        EXPECT_FALSE(place(kHamster, slot)) << slot;
        // Each refusal reports a fault, which is accounted for once per turn. The cat above is
        // refused without one.
        expectFault("Assert failed: pollHouseResident failure.");
    }
    EXPECT_FALSE(lodgers().keepHouseResident(lodger(kHamster)));
    expectFault("Assert failed: keepHouseResident failure.");
    settle();
    EXPECT_EQ(lodgers().getHouseResidentCount(), 1);
    EXPECT_EQ(lodgers().getUndisposedCount(), 2);
    judge();
}

TEST_F(LodgersTest, WhoMovesOutLeavesBehindWhatHeHasForThePlayer)
{
    moveIn();
    play("clock +7300");
    until("his leaves", [] { return lodger(kCat)->hasRewardBalloon(); });
    // Worked out before the change, because placing the hamster gathers the cat's reward.
    const int expected = leaves() + lodger(kCat)->reward.value;
    lodgers().m_targetSlot = 1;
    // This is the manager's own place, not the helper above: it puts the hamster into a taken slot
    // and moves the cat out, where pollHouseResident would refuse.
    EXPECT_TRUE(lodgers().place(kHamster));
    EXPECT_EQ(lodger(kHamster)->slot, 1);
    EXPECT_EQ(leaves(), expected);
    settle();
    judge();
}

TEST_F(LodgersTest, ADecorationIsPaidInLeavesAndGivenOnce)
{
    // The sample is changed before the game enters the farm. A reward value of 3 must still give
    // one piece, as the count at the end shows.
    changeSample(phone, folder, "house/house_resident_list.json", [](Json::Value& kinds) {
        kinds[0]["deco_list_conf"]["1"]["reward"]["value"] = 3; // for achievements; it is one piece
    });
    moveIn();
    const HouseResidentDeco& deco = lodger(kCat)->info()->decoList.front();
    const int piece = static_cast<int>(deco.rewards.front().id);
    // A kind of which nothing is held may have no entry at all, which counts as 0.
    const auto stored = [&] {
        const auto& counts = HouseInventoryMgr::instance()->getObjectCounts();
        const auto count = counts.find(piece);
        return count == counts.end() ? 0 : count->second.mappable;
    };
    const int before = stored();
    const auto open = [] {
        house().present(HouseResidentRewardShop::createFromUIFile(kCat), houseZ::kScreen);
        wait(0.5);
    };
    wait(2);
    const std::string row = "deco_" + HouseMgr::instance()->getObject(piece)->code;
    // The button is looked for within the row of this decoration.
    const auto exchange = [&] { tapOn(node(row), "btn_exchange"); };
    // Adds the difference, which may be negative, to end one leaf short: at a price of 100 with 40
    // held it adds 59 and makes 99. The server is set to the same number.
    HouseInventoryMgr::instance()->addCurrency(CURRENCY_LEAF, deco.price - 1 - leaves());
    onServer([&](server::Player player) { player.wallet().set(server::Currency::Leaf, deco.price - 1); });
    open();
    picture("lodger-decorations");
    exchange();
    wait(0.5);
    picture("lodger-decorations-short-of-leaves");
    ASSERT_TRUE(shown<MsgBox>());
    EXPECT_EQ(stored(), before);
    tap("ok");
    wait(0.5);

    // One more leaf makes the exact price, with the shop still open. The exchange must then
    // succeed and leave 0.
    HouseInventoryMgr::instance()->addCurrency(CURRENCY_LEAF, 1);
    onServer([&](server::Player player) { player.wallet().set(server::Currency::Leaf, deco.price); });
    exchange();
    wait(0.5);
    picture("lodger-decorations-one-given");
    EXPECT_EQ(leaves(), 0);
    EXPECT_EQ(stored(), before + 1);
    EXPECT_TRUE(deco.exchanged);
    EXPECT_TRUE(text("lbl_deco_count").starts_with("1/"));
    judge();
}

TEST_F(LodgersTest, OnVisitsTheyGiveLeavesUntilTheDaysLimit)
{
    enterFarm();
    goInto(0);
    const int before = leaves();
    const int each = HouseMgr::instance()->m_factors.socialVisitResidentRewardLeaf;
    goInto(kMina);
    const auto& hosts = lodgers().getHouseResidents();
    const auto giver = std::ranges::find_if(hosts, [](const auto& host) { return host->hasRewardBalloon(); });
    ASSERT_NE(giver, hosts.end());
    // Keeps the lodger himself, so the later steps do not depend on the iterator into the list.
    const Ref<HouseResident> host = *giver;
    wait(5);
    picture("lodger-visit-balloon");
    tap("lodger:" + host->info()->name);
    wait(0.9);
    EXPECT_TRUE(shown<HouseVisitRewardGauge>());
    wait(0.5);
    picture("lodger-visit-gauge");
    EXPECT_EQ(leaves(), before + each);
    // The day's sum starts from nothing, so after one gift it equals that gift.
    EXPECT_EQ(lodgers().visitRewardToday(), each);
    settle();
    EXPECT_EQ(onServer([](server::Player player) { return player.wallet().count(server::Currency::Leaf); }),
              before + each);

    // Sets the day's sum to its limit. The balloons already up are hidden first, so the last check
    // depends on showVisitReward alone, which must bring none back.
    lodgers().setVisitRewardInfo(HouseMgr::instance()->m_factors.socialVisitResidentRewardMaxLeaf);
    lodgers().hideAllVisitReward();
    lodgers().showVisitReward();
    EXPECT_TRUE(std::ranges::none_of(hosts, [](const auto& one) { return one->hasRewardBalloon(); }));
}

} // namespace
