// What pulls bring, and that one pull has one price and one prize, whatever happens meanwhile.
#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Gacha/ChoiceGachaUI.h"
#include "Gacha/EventGachaPopups.h"
#include "Gacha/GachaEvents.h"
#include "Gacha/farmGachas.h"
#include "Residents/Resident.h"
#include "Residents/ResidentDetailUI.h"
#include "Residents/ResidentMgr.h"
#include "Toolkit/MsgBox.h"
#include "tests/Gacha/GachaTest.h"

namespace {

// The server refuses with this code, and the game shows the same text when it finds by itself that
// an event has ended.
constexpr int kOver = 90004;
constexpr int kMina = 550001, kPierre = 550006, kIsla = 550018;
constexpr int kChoice = 17, kChoicePrice = 60;

class PullTest : public GachaTest
{
protected:
    /// How far he has come; 0 for one whom the player does not have.
    static int standing(int id)
    {
        // Grade 2 with 1 point gives 201. Two standings are told apart for certain only while the
        // points stay below 100.
        const Resident* resident = ResidentMgr::instance()->getResidentFromId(id);
        return resident ? 100 * resident->grade + resident->levelUpExp : 0;
    }
    void choose(const char* resident)
    {
        show(kChoice);
        // Pierre's card is the sign that the choice is open, whoever is wanted. It ends with the
        // resident's popup open and nothing paid yet.
        play("tap gacha_17\n until card_pierre 3\n wait 0.5\n scroll-to card_" + std::string(resident) +
             "\n tap card_" + resident + "\n until price_img 3\n wait 0.4");
    }
};

TEST_F(PullTest, OneThatIsOverGivesBackAllThatWasTaken)
{
    enter("GACHA_STEP_UP");
    struct
    {
        int gacha;
        const char* action;
        const char* taps;
    } const pulls[] = {
        {4, "gacha_pick", "tap buy_btn"},
        {2, "gacha_pick_cost", "tap buy_btn\n until count_gem 2\n wait 0.4\n tap buy_btn"},
        {15, "gacha_step_up_pick_cost", "tap pick_btn"},
    };
    hold(CURRENCY_BLUE_MARBLE, 3);
    // The server gets the same three marbles as the game, or judge() would find the two at odds.
    changePlayer([](Json::Value& player) { player["currency"]["blue_marble"] = 3; });
    // Paid and free gems are kept apart here: a price given back to the wrong kind would leave
    // their sum right.
    const auto held = [] {
        return std::tuple(wallet()->getCurrency(CURRENCY_COIN), wallet()->getCurrency(CURRENCY_BLUE_MARBLE),
                          wallet()->getPaidGem(), wallet()->getFreeGem());
    };
    const auto before = held();
    for (const auto& pull : pulls) {
        SCOPED_TRACE(pull.action);
        server().refuseNext(pull.action, kOver);
        show(pull.gacha);
        play("tap gacha_" + std::to_string(pull.gacha) + "\n until list_btn 2\n wait 0.4\n " + pull.taps);
        // The price goes at once, before the refusal is shown. Without this check, a pull that
        // took nothing would look like one that was given back.
        EXPECT_NE(held(), before);
        untilShown("ok");
        EXPECT_EQ(text("text"), STR::getError(kOver).description);
        settle();
        EXPECT_EQ(held(), before);
        tap("ok");
        wait(0.4);
    }
    // The refused pull must not count either: the card offers all 10 again.
    EXPECT_EQ(EventMgr::instance()->getValidGachaStepUpEvent(15)->count, 0);
    EXPECT_EQ(left(15), "10 left · 29d");
    judge();
}

TEST_F(PullTest, AfterARefusalTheOpenPopupCountsAnew)
{
    enter("GACHA_LIMIT_COUNT,GACHA_BONUS_REWARD");
    struct
    {
        int gacha;
        const char* action;
        const char* button;
        const char* left;
    } const pulls[] = {{13, "gacha_pick_cost", "buy_btn", "5 left · 29d"},
                       {18, "gacha_pick", "pick_btn", "8 left · 29d"}};
    for (const auto& pull : pulls) {
        SCOPED_TRACE(pull.action);
        const std::string open =
            "tap gacha_" + std::to_string(pull.gacha) + "\n until list_btn 2\n wait 0.4\n ";
        server().refuseNext(pull.action, kOver);
        // After the refusal the game asks for its events again. Holding that reply for 3 seconds
        // leaves time to open the popup once more with a count that is not yet right.
        server().spoilNext({.heldSeconds = 3, .action = "user_event_all_get"});
        show(pull.gacha);
        play(open + "tap " + pull.button + "\n until ok 2\n tap ok\n wait 0.4\n " + open);
        // Makes sure that the reply is still out; otherwise the next check would prove nothing.
        EXPECT_TRUE(server().isHoldingReply());
        EXPECT_NE(text("count_left"), pull.left);
        settle();
        // The popup has not been opened again since the last look, so it must have renewed its
        // label by itself.
        EXPECT_EQ(text("count_left"), pull.left);
        play("tap close\n wait 0.4");
    }
}

TEST_F(PullTest, AnEndBeforeTheReplyLeavesOnePriceAndOnePrizeOrNeither)
{
    const char* kAction = "gacha_choice_pick_cost";
    const server::Trouble ends[] = {
        {.action = kAction}, {.dropped = true, .action = kAction}, {.repeated = true, .action = kAction}};
    for (const server::Trouble& end : ends) {
        enter("GACHA_CHOICE");
        // Read anew in each round, as the round before may have brought a pull.
        const int gems = wallet()->getCurrency(CURRENCY_GEM), before = standing(kIsla);
        choose("isla");
        server().spoilNext(end);
        tap("select");
        EXPECT_EQ(wallet()->getCurrency(CURRENCY_GEM), gems - kChoicePrice);
        restart();
        settle();
        // 1 if Isla has moved on, else 0. Both ends are allowed, but price and prize go together:
        // with a pull the gems are down by 60, without one by nothing. A request charged twice
        // would be down by 120 and fail.
        const int pulls = standing(kIsla) != before;
        EXPECT_EQ(wallet()->getCurrency(CURRENCY_GEM), gems - pulls * kChoicePrice);
        judge();
    }
}

TEST_F(PullTest, AChoiceIsPaidForOnlyWhileHeCanGainFromIt)
{
    enter("GACHA_CHOICE@0..600");
    const int gems = wallet()->getCurrency(CURRENCY_GEM);
    choose("pierre");
    picture("gacha-choice");
    // The test rests on the sample farm here: were Pierre not at his highest level, he could still
    // gain, and there would be no reason to turn the pull down.
    ASSERT_TRUE(ResidentMgr::instance()->isMaxLevel(kPierre));
    play("tap select\n until ok 2\n tap ok\n wait 0.4");
    EXPECT_TRUE(shown<ChoiceGachaPopup>());

    // Now Isla, who can still gain, so that only the end of the event at 600 stands in the way.
    play("tap close\n wait 0.4\n scroll-to card_isla\n tap card_isla\n until price_img 3\n clock +700\n wait "
         "1");
    play("tap select\n until ok 2");
    EXPECT_EQ(text("text"), STR::getError(kOver).description);
    EXPECT_FALSE(shown<ChoiceGachaPopup>() || shown<ChoiceGachaUI>());
    EXPECT_EQ(wallet()->getCurrency(CURRENCY_GEM), gems);
    // Covers both attempts: neither the full resident nor the ended event has led to a request.
    EXPECT_EQ(sent("gacha_choice_pick_cost"), 0);
}

TEST_F(PullTest, AnEventThatEndsAsThePlayerPaysGivesThePriceBack)
{
    enter("GACHA_STEP_UP@0..600,GACHA_DISCOUNT@0..600,GACHA_CHOICE@0..600");
    const int gems = wallet()->getCurrency(CURRENCY_GEM);
    choose("isla");
    // Opened over the choice popup, so that all three stand open when their events end.
    for (const int id : {15, 16})
        farmGachas::openPopup(*DataMgr::instance()->getGachaInfoById(id));
    play("wait 0.4\n clock +700");
    // No refusal is ordered from the server: it shares the test clock, which is past 600. The
    // price must first be gone and then come back with the refusal.
    const auto pay = [&](GachaPurchase& popup) {
        popup.objectPurchased(true); // the popup has asked already whether the event runs
        EXPECT_LT(wallet()->getCurrency(CURRENCY_GEM), gems);
        play("until ok 3");
        EXPECT_EQ(text("text"), STR::getError(kOver).description);
        play("tap ok\n settle");
        EXPECT_EQ(wallet()->getCurrency(CURRENCY_GEM), gems);
    };
    // In the reverse order of opening, so the last one opened pays first.
    pay(*shown<GachaPopupDisCount>());
    pay(*shown<GachaPopupStepUp>());
    pay(*shown<ChoiceGachaPopup>());
}

TEST_F(PullTest, AResultThatOutlivesItsEventLeadsToNoFurtherPull)
{
    enter("GACHA_STEP_UP@0..600");
    ResidentDetailUI::setNeedOneBtn(true); // by a letter whose resident had no screen
    show(15);
    play("tap gacha_15\n until pick_count 2\n wait 0.4\n tap pick_btn\n until one_more 6\n wait 0.4");
    // Read after the first pull is paid, so that only the price of a second one would show.
    const int gems = wallet()->getCurrency(CURRENCY_GEM);
    play("clock +700\n wait 1\n tap one_more\n until ok 2");
    EXPECT_EQ(text("text"), STR::getError(kOver).description);
    tap("ok");
    EXPECT_EQ(sent("gacha_step_up_pick_cost"), 1);
    EXPECT_EQ(wallet()->getCurrency(CURRENCY_GEM), gems);
    judge();
}

TEST_F(PullTest, TicketsOrGemsBringAResidentWithOneTap)
{
    enter();
    // One ticket on both sides pays for the first round. The second has none left and costs 3
    // gems, by another action, so each action is counted once.
    changePlayer([](Json::Value& player) { player["currency"]["gacha_resident_ticket"] = 1; });
    hold(CURRENCY_GACHA_RESIDENT_TICKET, 1);
    for (const auto& [action, price] : {std::pair("gacha_pick", 1), std::pair("gacha_pick_cost", 3)}) {
        show(1);
        play("tap gacha_1\n until list_btn 2\n wait 0.4");
        EXPECT_EQ(text("price_1"), std::to_string(price));
        // Tapped by position, since a tap by name would first wait for the button. The second tap
        // lands on the same spot whatever is there by then, and must not start another pull.
        const Point button = middleOf(node("buy_btn"));
        const std::string twice = std::to_string(button.x) + " " + std::to_string(button.y);
        play("tap " + twice + "\n tap " + twice + "\n until prize_close 5\n wait 0.4");
        EXPECT_EQ(sent(action), 1);
        play("tap prize_close\n wait 0.4");
    }
    judge();
}

TEST_F(PullTest, ALevelWonCountsUpToWhereHeStands)
{
    enter();
    Resident& mina = *ResidentMgr::instance()->getResidentFromId(kMina);
    // This is where the count has to end. The screen starts at level 1 with 0 points, fills up the
    // points of that level and goes on to 1 in level 2.
    mina.grade = 2;
    mina.levelUpExp = 1;
    const int first = mina.info()->getLevelUpExp(1), second = mina.info()->getLevelUpExp(2);
    const auto count = [](int exp, int of) { return std::to_string(exp) + "/" + std::to_string(of); };

    Stage::g_stage->openResidentDetailUI(ResidentDetailUI::MODE_LEVEL_UP, kMina, 1, 0);
    wait(0.3);
    play("tap 20 20\n wait 0.5");
    EXPECT_EQ(text("grade"), "Lv.1");
    EXPECT_EQ(text("exp"), count(0, first));
    mina.levelUpExp = 0; // what he gains later is none of its business
    wait(3);
    EXPECT_EQ(text("grade"), "Lv.2");
    // Still 1, though he now holds 0: the screen keeps to where he stood when it opened.
    EXPECT_EQ(text("exp"), count(1, second));
    EXPECT_FALSE(shows("one_more"));
    play("tap 20 20\n wait 0.3");
    EXPECT_TRUE(shown<ResidentDetailUI>());
}

} // namespace
