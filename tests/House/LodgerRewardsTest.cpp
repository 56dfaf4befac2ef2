// What a lodger has for his player: leaves in time, and more while an event runs. It makes him grow.
#include "Base/EnvMgr.h"
#include "Events/EventMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "Shops/LimitedShopEvent.h"
#include "tests/House/HouseTest.h"

namespace {

// Collects what the cat yields over time and compares purses, grade and requests before and after.
// tapAfter is the common step: it moves the clock on, expects a balloon, taps the cat and expects
// the balloon gone. The event tests set their events before entering the farm, and there the same
// tap has to bring the event's money as well.
constexpr int kCat = 750001;

class LodgerRewardsTest : public HouseTest
{
protected:
    // Asked for at each use, so a test does not hold on to a lodger from before the house was
    // entered anew.
    static HouseResident& cat() { return *HouseResidentMgr::instance()->getHouseResidentFromId(kCat); }
    static int held(CURRENCY_TYPE type) { return HouseInventoryMgr::instance()->getCurrency(type); }
    // Counts all requests of this name that the server has had so far, after letting those under
    // way finish.
    std::ptrdiff_t sent(const std::string& action)
    {
        settle();
        return std::ranges::count(server().actions(), action);
    }
    void tapAfter(int seconds)
    {
        play("clock +" + std::to_string(seconds) + "\n wait 2");
        EXPECT_TRUE(cat().hasRewardBalloon());
        tap("lodger:house_cat");
        wait(1);
        EXPECT_FALSE(cat().hasRewardBalloon());
    }
};

TEST_F(LodgerRewardsTest, EachLeafThatHeGivesTakesHimOn)
{
    enterFarm();
    goInto(0);
    const HouseResidentInfo& kind = *cat().info();
    int expected = held(CURRENCY_LEAF);
    // A gift is worth one point, so the grade stays 1 until as many gifts are taken as the first
    // entry of levelUpExps asks for. The last one brings grade 2 and sets the points back to 0.
    for (int gift = 0; gift < kind.levelUpExps.front(); ++gift) {
        EXPECT_EQ(cat().grade, 1);
        expected += kind.autoGenRewards.at(1).value;
        tapAfter(kind.autoGenRewards.at(1).time);
        EXPECT_EQ(held(CURRENCY_LEAF), expected);
    }
    EXPECT_EQ(cat().grade, 2);
    EXPECT_EQ(cat().levelUpExp, 0);
    picture("lodger-level-up");
    wait(6);
    tap("lodger:house_cat");
    wait(1);
    EXPECT_EQ(held(CURRENCY_LEAF), expected) << "nothing is due yet";
    // As many requests as gifts: the tap with nothing due has sent none.
    EXPECT_EQ(sent("house_resident_autogen_gather"), kind.levelUpExps.front());
    judge();
}

TEST_F(LodgerRewardsTest, OneTapTakesWhatTheEventAndHeHave)
{
    phone.setEvents("USER_CURRENCY_RESIDENT");
    enterFarm();
    goInto(0);
    const int leaves = held(CURRENCY_LEAF), eventMoney = held(CURRENCY_EVENT);
    tapAfter(7300);
    // The values are read after the tap, so the check relies on the next reward being worth as
    // much as the one taken.
    EXPECT_EQ(held(CURRENCY_LEAF), leaves + cat().reward.value);
    EXPECT_EQ(held(CURRENCY_EVENT), eventMoney + cat().eventReward.value);
    EXPECT_GT(cat().eventReward.end, EnvMgr::instance()->serverNow());
    EXPECT_EQ(sent("resident_event_autogen_gather_house"), 1);
    judge();
}

TEST_F(LodgerRewardsTest, AShopEventsRewardIsClaimedAndStartsAnew)
{
    phone.setEvents("LIMITED_SHOP@-5..10000,USER_CURRENCY_RESIDENT");
    enterFarm();
    // Finds the event at each call and does not check for null, so it may be asked only while the
    // shop event runs.
    const auto purse = [] { return EventMgr::instance()->getValidLimitedShopEvent()->normalBalance; };
    const auto before = purse();
    goInto(0);
    tapAfter(7300);
    EXPECT_EQ(purse(), before + cat().eventReward.value);
    EXPECT_GT(cat().eventReward.end, EnvMgr::instance()->serverNow());
    EXPECT_EQ(sent("resident_event_autogen_gather_house"), 1);

    play("clock +2500\n wait 2"); // the shop has gone, and the other event has its turn
    tapAfter(7300);
    judge();
}

} // namespace
