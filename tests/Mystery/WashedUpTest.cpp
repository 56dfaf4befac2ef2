// What two events leave on the beach: what it costs, what it gives, and that each gives it once.
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Mystery/MysteryEvents.h"
#include "Mystery/MysteryObject.h"
#include "Mystery/MysteryObjectShowUI.h"
#include "Mystery/MysteryPayObjectOpenUI.h"
#include "tests/FarmTest.h"

#include <algorithm>

namespace {

// Keys of chests in the event's reward list, not object ids.
constexpr int kOpenChest = 1, kLockedChest = 3;

class WashedUpTest : public FarmTest
{
protected:
    void enter(const std::string& events)
    {
        phone.setFirstFarm("grown");
        phone.setEvents(events);
        enterFarm();
        settle();
    }
    static int held(CURRENCY_TYPE currency) { return InventoryMgr::instance()->getCurrency(currency); }
    // Follows the pointer without a check, so it may be called only while the event runs. The last
    // test asks the manager itself for that reason.
    static MysteryPayObjectEvent& chests() { return *EventMgr::instance()->getValidMysteryPayObjectEvent(); }
    /// Wherever it lies.
    static void touch(MapObject* object)
    {
        // A failed ASSERT leaves this helper only; the test that called it goes on.
        ASSERT_TRUE(object);
        // Calls the handler directly, so the object need not be in view or free of other things in
        // front of it.
        object->onTouched(nullptr);
        wait(0.5);
    }
    static void touchChest(int key) { touch(Stage::g_stage->findMysteryPayObject(key)); }
    void takePrize()
    {
        play("until tap_hint 10\n tap tap_hint\n wait 2");
        settle();
    }
    long opened(const char* action) { return settle(), std::ranges::count(server().actions(), action); }
};

TEST_F(WashedUpTest, AGiftGivesItsEventMoneyOnce)
{
    enter("USER_CURRENCY_MYSTERY_OBJECT,USER_CURRENCY_PUZZLE");
    MysteryObjectEvent& gifts = *EventMgr::instance()->getValidMysteryObjectEvent();
    // The player's level equals the one asked for, the lowest that may still take a gift.
    gifts.m_level = InventoryMgr::instance()->getLevel(); // just enough
    // What he holds plus what still lies on the beach. Taking a gift moves its value from one part
    // to the other, so the sum must not change; a gift booked twice would raise it.
    const auto inAll = [&] {
        int sum = held(CURRENCY_EVENT);
        for (const auto& [key, reward] : gifts.m_data.reward)
            sum += reward.value;
        return sum;
    };
    wait(6); // the camera shows him the puzzle
    const int before = inAll();
    ASSERT_EQ(gifts.m_data.reward.size(), 5u);
    touch(Stage::g_stage->findMysteryObject(1));
    picture("gift-prize");
    EXPECT_GT(held(CURRENCY_EVENT), 0) << "booked by the touch";
    takePrize();
    EXPECT_EQ(gifts.m_data.reward.size(), 4u);
    EXPECT_EQ(inAll(), before);
    EXPECT_EQ(opened("mystery_object_reward_get"), 1);
    judge();
}

// Tries the locked chest first without gems, then with them, and the open one last.
TEST_F(WashedUpTest, SomeChestsAreOpenAndTheOthersAskForGems)
{
    enter("MYSTERY_PAY_OBJECT");
    const int gems = held(CURRENCY_GEM);
    touchChest(kLockedChest);
    picture("chest-locked");
    play("tap close_box\n wait 0.5");
    // Takes all gems away, so btn_open may neither send a request nor bring the balance below
    // zero. The restart further down gives the true balance back.
    InventoryMgr::instance()->addCurrency(CURRENCY_GEM, -gems);
    touchChest(kLockedChest);
    play("tap btn_open\n wait 1");
    EXPECT_EQ(opened("mystery_pay_object_reward_get_cost"), 0);
    EXPECT_EQ(held(CURRENCY_GEM), 0);
    restart();
    settle();
    // A copy, because opening the chest removes its entry from the list.
    const Reward prize = chests().m_data.reward.at(kLockedChest);
    touchChest(kLockedChest);
    play("tap btn_open\n until tap_hint 10\n wait 0.5");
    picture("chest-prize");
    // The chest costs 4. If its prize is gems as well, they come on top: from 100, a prize of 10
    // leaves 106.
    EXPECT_EQ(held(CURRENCY_GEM), gems - 4 + (prize.id == CURRENCY_GEM ? prize.value : 0));
    takePrize();
    EXPECT_FALSE(chests().m_data.reward.contains(kLockedChest));

    touchChest(kOpenChest);
    takePrize();
    // Two chests have been opened by now, but a paid one does not count as free.
    EXPECT_EQ(chests().m_data.freeCount, 1);
    EXPECT_EQ(opened("mystery_pay_object_reward_get"), 1);
    EXPECT_EQ(opened("mystery_pay_object_reward_get_cost"), 1);
    judge();
}

// Ends the game right after the touch, without settling, and expects the next start to know of the
// opening all the same.
TEST_F(WashedUpTest, AChestThatIsOpenedJustBeforeHeQuitsStaysOpen)
{
    enter("MYSTERY_PAY_OBJECT");
    touchChest(kOpenChest);
    enterFarm(); // the game has ended before it would have told the server
    EXPECT_FALSE(chests().m_data.reward.contains(kOpenChest));
    EXPECT_EQ(chests().m_data.freeCount, 1);
    judge();
}

TEST_F(WashedUpTest, WhatIsOpenWhenTheEventEndsIsGivenAllTheSame)
{
    // Began five seconds ago and ends in 40. The 60 given to until() below leave room for that.
    enter("MYSTERY_PAY_OBJECT@-5..40");
    touchChest(kOpenChest);
    untilShown("tap_hint");
    until(
        "the end", [] { return !EventMgr::instance()->getValidMysteryPayObjectEvent(); }, 60);
    untilShown("OK");
    tap("OK");
    wait(2);
    EXPECT_FALSE(shows("tap_hint") || shows("object:mystery_pay_object"));
    judge();
}

} // namespace
