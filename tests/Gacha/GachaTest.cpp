// The gachas of the farm: what their cards tell, and what a pull takes from the player.
#include "tests/Gacha/GachaTest.h"
#include "Base/STR.h"
#include "Events/EventMgr.h"
#include "Gacha/GachaDetailUI.h"
#include "Gacha/GachaEvents.h"
#include "Gacha/GachaResults.h"
#include "tests/SampleData.h"

namespace {

TEST_F(GachaTest, EachCardTellsTheTermsOfItsEventAndGoesWithIt)
{
    // Only the first event is short. It runs for 600 seconds, some of which the login has used, so
    // its card says 9m, while those without a span still have 29 days.
    enter("GACHA_LIMIT_COUNT@0..600,GACHA_NON_OVERLAP,GACHA_STEP_UP,GACHA_DISCOUNT,GACHA_BONUS_REWARD");
    EventMgr* events = EventMgr::instance();
    // The counts are pulls already made. Step-up allows 10, so 6 leave "4 left"; the bonus gacha
    // allows 8, so 8 sell it out. The shop is open already and needs the refresh() to show them.
    events->getValidGachaStepUpEvent(15)->count = 6;
    events->getValidGachaDisCountEvent(16)->count = 1;
    events->getValidGachaBonusRewardEvent(18)->count = 8;
    shown<GachaShop>()->refresh();
    picture("gacha-shop-events");

    show(13);
    EXPECT_EQ(left(13), "5 left · 9m");
    EXPECT_EQ(left(14), "9 left · 29d");
    EXPECT_EQ(left(15), "4 left · 29d");
    show(16);
    EXPECT_EQ(left(16), "25% off · 29d");
    EXPECT_EQ(textOf(node("gacha_16"), "price"), "15");
    show(18);
    EXPECT_TRUE(isShown(node("gacha_18"), "sold_out"));

    show(13);
    // 510 + 61 = 571 of the 600 seconds are gone, so less than half a minute is left. The label
    // must still say 1m, not 0m.
    play("tap gacha_13\n until buy_btn 2\n clock +510\n wait 61");
    EXPECT_EQ(text("count_left"), "5 left · 1m") << "also in the last minute, and in the open popup";
    tap("close");
    untilGone("buy_btn");

    // 571 + 190 = 761 is past the end at 600, so the card has to leave a shop that stays open.
    play("clock +190\n wait 2");
    show(14);
    EXPECT_FALSE(shows("gacha_13"));
}

TEST_F(GachaTest, APullTakesThePriceOnceAndGemsMakeUpForMissingCoupons)
{
    enter();
    picture("gacha-shop");
    // 99 points do not reach the price: the tap on buy_btn brings a message, and the balance must
    // stay as it is.
    hold(CURRENCY_FRIENDSHIP_POINT, 99);
    play("tap gacha_3\n until list_btn 2\n wait 0.4");
    picture("gacha-friendship");
    play("tap buy_btn\n until ok 2\n tap ok\n wait 0.5");
    EXPECT_EQ(wallet()->getCurrency(CURRENCY_FRIENDSHIP_POINT), 99);

    // Three marbles are too few, so the popup asks for gems in place of the missing ones. The
    // marbles must go down to 0 and the gems by just the number shown.
    hold(CURRENCY_BLUE_MARBLE, 3);
    hold(CURRENCY_GEM, 1000);
    play("tap gacha_2\n until list_btn 2\n wait 0.4");
    picture("gacha-coupon");
    play("tap buy_btn\n until count_gem 2\n wait 0.4");
    const int gems = std::stoi(text("count_gem"));
    tap("buy_btn");
    wait(0.1);
    EXPECT_EQ(wallet()->getCurrency(CURRENCY_BLUE_MARBLE), 0);
    EXPECT_EQ(wallet()->getCurrency(CURRENCY_GEM), 1000 - gems);
    // One pull paid in two currencies is still one action. sent() settles first, so an action that
    // was waiting is counted too.
    EXPECT_EQ(sent("gacha_pick_cost"), 1);
}

TEST_F(GachaTest, AnEventThatHasEndedTakesNoPayment)
{
    enter("GACHA_DISCOUNT@0..600");
    hold(CURRENCY_GEM, 1000);
    show(16);
    play("tap gacha_16\n until pick_disCount 2\n wait 0.4");
    picture("gacha-discount");
    EXPECT_FALSE(shows("step4")) << "three pulls cost less";
    EXPECT_TRUE(shows("tag_1")) << "this is the first";
    // The event ends at 600 while its popup is open. The game has to notice this by itself: the
    // message comes, yet no action has gone to the server.
    play("clock +700\n wait 1\n tap pick_btn\n until ok 2");
    EXPECT_EQ(text("text"), STR::getError(90004).description);
    EXPECT_EQ(wallet()->getCurrency(CURRENCY_GEM), 1000);
    EXPECT_EQ(sent("gacha_discount_pick_cost"), 0);
}

TEST_F(GachaTest, EventsBringTheirTermsIntoThePopups)
{
    enter("GACHA_STEP_UP,GACHA_BONUS_REWARD");
    auto* steps = EventMgr::instance()->getValidGachaStepUpEvent(15);
    // Four pulls made give "Draw no. 5", since the popup names the next one. setClaimed(3) must
    // tick the first gift but not the second.
    steps->count = 4;
    steps->setClaimed(3);
    show(15);
    play("tap gacha_15\n until pick_count 2\n wait 0.4");
    picture("gacha-steps");
    EXPECT_EQ(text("pick_count"), "Draw no. 5");
    EXPECT_TRUE(shows("reward_check1"));
    EXPECT_FALSE(shows("reward_check2"));
    EXPECT_EQ(text("gift_pull3"), "10");
    EXPECT_FALSE(shows("gift4")) << "there are three";

    // Set before this gacha's popup opens, so that the popup is built with one pull made.
    EventMgr::instance()->getValidGachaBonusRewardEvent(18)->count = 1;
    play("tap close\n wait 0.5");
    show(18);
    play("tap gacha_18\n until bonus_icon 2\n wait 0.4");
    picture("gacha-bonus");
    EXPECT_TRUE(shows("lastBonus_icon"));
}

TEST_F(GachaTest, TheListOfPrizesMarksWhatThePlayerHas)
{
    enter("GACHA_NON_OVERLAP");
    show(14);
    play("tap gacha_14\n until reset_btn 2\n wait 0.4");
    picture("gacha-limited");
    play("tap list_btn\n until table_layer 2\n wait 0.5");
    picture("gacha-prizes");
    EXPECT_TRUE(isShown(node("item1"), "s_rare"));
    EXPECT_FALSE(isShown(node("item1"), "tick"));
    // The tick is expected on item1, so prize 510132 has to stand in that row of the list. The
    // list is open already and shows the change after refresh().
    EventMgr::instance()->setGachaNonOVerLapCount(
        parsed(R"({"gacha_id": 14, "condition": [{"id": 510132}]})"));
    shown<GachaDetailUI>()->refresh();
    EXPECT_TRUE(isShown(node("item1"), "tick"));
    play("tap close_list\n wait 0.5\n tap reset_btn\n until reset_yes 2\n wait 0.4");
    picture("gacha-reset");
}

TEST_F(GachaTest, APrizeIsRevealedByATouchAndLeadsToTheNextPull)
{
    enter();
    const Reward gem{.type = "CURRENCY_MAIL", .id = CURRENCY_GEM, .value = 1};
    Stage::g_stage->openResidentDetailUI(&gem, 0);
    play("until \"It is waiting in your mailbox.\" 5\n wait 0.6");
    picture("gacha-prize-by-mail");
    tap("prize_close");
    untilGone("prize_close");

    const Reward prize{.type = "ITEM", .id = 100001, .value = 3};
    Stage::g_stage->openCouponGachaDetailUI(&prize, 2);
    wait(0.5);
    picture("gacha-machine");
    // Looked at before the touch, or a screen that reveals the prize unasked would pass as well.
    EXPECT_FALSE(shows("one_more"));
    play("tap 30 30\n until one_more 3\n wait 0.6");
    picture("gacha-prize");
    EXPECT_EQ(text("count"), "+3");
    EXPECT_FALSE(shows("by_mail"));
    // The wait is the check: play() throws if no popup with a list_btn opens.
    play("tap one_more\n until list_btn 2");
}

} // namespace
