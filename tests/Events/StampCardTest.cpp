// The card with a stamp for each day, and the question for a review.
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Retention/LoginStampEvent.h"
#include "Retention/LoginStampUI.h"
#include "Retention/ReviewEvent.h"
#include "Retention/ReviewEventUI.h"
#include "tests/FarmTest.h"

namespace {

class StampCardTest : public FarmTest
{
protected:
    static int coins() { return InventoryMgr::instance()->getCurrency(CURRENCY_COIN); }
};

/// The judge compares what the stamps have brought with the server's books.
TEST_F(StampCardTest, ADayBringsOneStampAndItsReward)
{
    phone.setFirstFarm("grown");
    phone.setEvents("LOGIN,USER_CURRENCY_LOGIN,USER_CURRENCY_PUZZLE");
    enterFarm();
    play("until tap_hint 20\n tap tap_hint\n wait 3"); // the board of this login
    while (shows("tap_hint") || shows("ok"))
        play(shows("ok") ? "tap ok\n wait 1" : "tap tap_hint\n wait 2");
    const int before = coins();
    tap("loginStamp_btn");
    wait(1);
    picture("stamp-card");
    until("the stamp is on the card",
          [] { return EventMgr::instance()->getValidLoginStampEvent()->stamps[0].isReceived; });
    wait(3);
    EXPECT_EQ(coins() - before, 200);
    judge();
}

TEST_F(StampCardTest, NewsOfACampaignWaitsUntilNothingElseIsShown)
{
    phone.setFirstFarm("grown");
    phone.setEvents("REVIEW");
    enterFarm();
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

} // namespace
