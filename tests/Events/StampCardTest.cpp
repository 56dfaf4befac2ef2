// The card with a stamp for each day, and the question for a review.
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/PuzzleEvent.h"
#include "Retention/ComebackLoginBonusUI.h"
#include "Retention/LoginStampEvent.h"
#include "Retention/LoginStampUI.h"
#include "Retention/ReviewEvent.h"
#include "Retention/ReviewEventUI.h"
#include "Shell/GameApp.h"
#include "tests/FarmTest.h"

#include <algorithm>

namespace {

// Every test sets the farm and the events on the phone before enterFarm(), since both are read at
// login. The helpers look at the live game, not at the server, so judge() at the end of most tests
// compares the two.
class StampCardTest : public FarmTest
{
protected:
    static int coins() { return InventoryMgr::instance()->getCurrency(CURRENCY_COIN); }
    // Counts stamps that are earned, which comes before they are received: a stamp counts here as
    // soon as its day has begun, even if its reward is still unpaid. The event is used without a
    // null check, so LOGIN must be among the phone's events.
    static int stamps()
    {
        return static_cast<int>(std::ranges::count(EventMgr::instance()->getValidLoginStampEvent()->stamps,
                                                   true, &LoginStamp::isEarned));
    }
    /// Through all boards and shows of a login.
    void answerBoards()
    {
        // The first hint may take a while after the login, so it gets a long wait. After that
        // either a hint or an ok button may be next, in any number, and the loop goes on until
        // neither is shown.
        play("until tap_hint 20\n tap tap_hint\n wait 3");
        while (shows("tap_hint") || shows("ok"))
            play(shows("ok") ? "tap ok\n wait 1" : "tap tap_hint\n wait 2");
    }
};

/// The judge compares what the stamps have brought with the server's books.
TEST_F(StampCardTest, ADayBringsOneStampAndItsReward)
{
    phone.setFirstFarm("grown");
    phone.setEvents("LOGIN,USER_CURRENCY_LOGIN,USER_CURRENCY_PUZZLE");
    enterFarm();
    answerBoards();
    // Read after the boards are answered, so that the 200 expected below are those of the stamp
    // card alone.
    const int before = coins();
    tap("loginStamp_btn");
    Comm::instance()->getUserCurrency(); // its answer brings what the server has paid
    wait(1);
    picture("stamp-card");
    // Opening the card does not mark the stamp received at once, so the test waits for the flag
    // and then lets the show finish before it counts the coins.
    until("the stamp is on the card",
          [] { return EventMgr::instance()->getValidLoginStampEvent()->stamps[0].isReceived; });
    wait(3);
    EXPECT_EQ(coins() - before, 200);
    judge();
}

/// Who is back has two boards, and may leave the game between them.
TEST_F(StampCardTest, TwoBoardsBringOneStampADayAndAllFiveArePaid)
{
    phone.setFirstFarm("returning");
    phone.setEvents("LOGIN,COMEBACK_LOGIN_BONUS,USER_CURRENCY_LOGIN,USER_CURRENCY_PUZZLE");
    enterFarm();
    // Answers the first board only and restarts as soon as the ok button is there, so the second
    // one is left open when the game ends.
    play("until tap_hint 20\n tap tap_hint\n until ok 10\n settle");
    restart();
    untilShown("tap_hint");
    ASSERT_TRUE(shown<ComebackLoginBonusUI>());
    // Two sessions on the same day, still one stamp.
    EXPECT_EQ(stamps(), 1);
    answerBoards();
    // 86400 seconds are one day. The first day is done above, so four rounds bring the stamps from
    // 1 to 5, and each restart is the first login of its day.
    for (int day = 2; day <= 5; ++day) {
        play("clock +86400");
        restart();
        answerBoards();
        EXPECT_EQ(stamps(), day);
    }
    tap("loginStamp_btn");
    const auto isPaid = [] {
        return std::ranges::all_of(EventMgr::instance()->getValidLoginStampEvent()->stamps,
                                   &LoginStamp::isReceived);
    };
    until("all stamps are on the card", isPaid);
    // Each tap in the corner moves the card's show on or closes it. The limit of 12 keeps a card
    // that won't close from hanging the test; the check below then fails instead.
    for (int i = 0; i < 12 && shown<LoginStampUI>(); ++i)
        play("wait 2\n tap 30 30");
    EXPECT_FALSE(shown<LoginStampUI>());
    EXPECT_EQ(EventMgr::instance()->getValidPuzzleEvent()->getCurrency(EVENT_PUZZLE_1), 1)
        << "the points of a stamp have earned it";
    judge();
}

/// On the same phone, while the game runs on.
TEST_F(StampCardTest, TheNextPlayerFindsNothingOfTheLastOne)
{
    phone.provider = "Google";
    phone.setFirstFarm("grown");
    phone.setEvents("LOGIN,USER_CURRENCY_LOGIN,LIMITED_SHOP");
    enterFarm();
    answerBoards();
    // The first player has to receive his stamp, or the check on the next player's card would
    // prove nothing.
    play("tap loginStamp_btn\n wait 5\n tap 30 30\n wait 1");
    EXPECT_TRUE(EventMgr::instance()->getValidLoginStampEvent()->stamps[0].isReceived);
    GameApp::instance()->leaveAccount();
    // The process keeps running through this change of account, so whatever the managers held of
    // the first player would still be there for the guest.
    play("until str_guest 20\n wait 1\n tap str_guest\n wait 1\n tap \"Yes\"");
    answerBoards();
    // The guest has earned the stamp of his own first day but has not opened the card, so it must
    // not be received. A flag left over from the first player would show here.
    EXPECT_EQ(stamps(), 1);
    EXPECT_FALSE(EventMgr::instance()->getValidLoginStampEvent()->stamps[0].isReceived);
    judge();
}

/// The first login ended before its gift was taken.
TEST_F(StampCardTest, ASessionThatStartsAnewCountsNoSecondStamp)
{
    phone.setFirstFarm("grown");
    phone.setEvents("LOGIN,USER_CURRENCY_LOGIN");
    enterFarm();
    untilShown("tap_hint");
    EXPECT_EQ(stamps(), 1);
    // Logs in again while the board of the first login is still open. The day's stamp is counted
    // by then, and the second login must leave it at one.
    GameApp::instance()->relogin();
    wait(3);
    answerBoards();
    EXPECT_EQ(stamps(), 1);
}

TEST_F(StampCardTest, NewsOfACampaignWaitsUntilNothingElseIsShown)
{
    phone.setFirstFarm("grown");
    phone.setEvents("REVIEW");
    enterFarm();
    // The order matters: the review window is up first, so the campaign that follows has to wait
    // behind it and its link button stays hidden until the window is closed.
    Stage::g_stage->present(ReviewEventUI::createFromUIFile());
    Stage::g_stage->openItemGetEventUI("https://tobbinmoor.example/stickers");
    wait(1);
    EXPECT_FALSE(shows("link_btn"));
    tap("close_btn");
    untilShown("link_btn");
    wait(0.5);
    picture("campaign");
    tap("link_btn");
    wait(0.5);
    EXPECT_FALSE(shows("link_btn"));
}

TEST_F(StampCardTest, AReviewIsThankedForOnce)
{
    phone.setFirstFarm("grown");
    phone.setEvents("REVIEW");
    enterFarm();
    const int gems = InventoryMgr::instance()->getCurrency(CURRENCY_GEM);
    // The same question is answered twice. Five gems in all, not ten, show that the second answer
    // pays nothing.
    for (int i = 0; i < 2; ++i) {
        Stage::g_stage->present(ReviewEventUI::createFromUIFile());
        wait(0.6);
        picture("review");
        tap("review_btn");
        settle();
    }
    EXPECT_EQ(InventoryMgr::instance()->getCurrency(CURRENCY_GEM) - gems, 5);
    judge();
}

TEST_F(StampCardTest, ARefusedReviewLeavesNoGemsBehind)
{
    phone.setFirstFarm("grown");
    phone.setEvents("REVIEW");
    enterFarm();
    // Announced before the tap, because the refusal will write this line to the log.
    expectFault("UserEventRewardCheckByType failed");
    const int gems = InventoryMgr::instance()->getCurrency(CURRENCY_GEM);
    Stage::g_stage->present(ReviewEventUI::createFromUIFile());
    wait(0.6);
    // Refuses one request of this name. It is set up after the window is open and before the tap
    // that sends the request.
    server().refuseNext("user_event_reward_check_by_type");
    tap("review_btn");
    settle();
    EXPECT_EQ(InventoryMgr::instance()->getCurrency(CURRENCY_GEM), gems);
    untilShown(STR::get("REQUEST_REFUSED"));
    EXPECT_FALSE(EventMgr::instance()->getValidReviewEvent()->getAlready) << "he may try again";
}

} // namespace
