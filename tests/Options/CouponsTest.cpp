// The player enters the codes of coupons; what they bring waits in his mailbox.
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Options/OptionCoupon.h"

#include "tests/FarmTest.h"

namespace {

class CouponsTest : public FarmTest
{
protected:
    void enter(const std::string& events)
    {
        phone.setFirstFarm("grown");
        phone.setEvents(events);
        enterFarm();
        open();
    }
    static void open()
    {
        Stage::g_stage->presentOnTop(OptionCoupon::createFromUIFile());
        wait(0.5);
    }
    static void offer(const std::string& code)
    {
        // Clears what an earlier code left behind, as several are offered on the same screen.
        shown<CouponEdit>()->reset();
        tap("coupon_edit");
        TextInput::type(code);
        tap("btn_get");
        // Gives the tap time to send its request; otherwise settle() might find nothing to wait
        // for.
        wait(0.1);
        settle();
        wait(0.5);
    }
    std::size_t mails() { return player()["mail"].size(); }
};

// Goes through a wrong code, a code with two rewards, the same one again, and the last one left.
TEST_F(CouponsTest, EachRewardIsShownAndTheLastCodeClosesTheScreen)
{
    enter("COUPON_OFFLINE");
    const std::size_t before = mails();
    offer("nonsense");
    EXPECT_TRUE(shows("lbl_error_desc"));
    EXPECT_EQ(shown<CouponEdit>()->getCouponNum(), "nonsense");
    picture("coupon-refused");

    // This code brings two rewards, shown one after the other; btn_ok leads from the first to the
    // second.
    offer("hello-moor");
    EXPECT_EQ(text("lbl_item_name"), "Gems(+10)");
    picture("coupon-reward");
    tap("btn_ok");
    wait(0.5);
    EXPECT_NE(text("lbl_item_name"), "Gems(+10)");
    tap("btn_ok");
    wait(0.5);
    EXPECT_FALSE(shows("lbl_item_name") || shows("lbl_error_desc"));
    EXPECT_EQ(mails(), before + 2);
    // Case and dash do not matter, so this is the code from above once more, and it is refused as
    // used.
    offer("HELLOMOOR");
    EXPECT_TRUE(shows("lbl_error_desc"));

    // The space is ignored too. With this code none are left, so the screen closes, but only after
    // the reward has been confirmed.
    offer("SUNNY DAY");
    ASSERT_TRUE(OptionCoupon::shown()) << "it does not close over a reward";
    tap("btn_ok");
    wait(0.5);
    EXPECT_FALSE(OptionCoupon::shown());
    // Two mails from the first code and one from the second.
    EXPECT_EQ(mails(), before + 3);
}

// Two events run side by side and both are asked. No error may show as long as one of them
// accepts, and the loading sign has to be gone once the answers are in.
TEST_F(CouponsTest, ACodeGoesToEveryEventAndOneSuccessIsEnough)
{
    enter("COUPON_OFFLINE,COUPON_OFFLINE");
    offer("SUNNYDAY");
    EXPECT_FALSE(Stage::g_stage->isPacketLoadingVisible());
    EXPECT_FALSE(shows("lbl_error_desc"));
    tap("btn_ok");
    wait(0.5);
    EXPECT_TRUE(OptionCoupon::shown());
}

TEST_F(CouponsTest, AnEventThatHasEndedTakesNoCode)
{
    enter("COUPON_OFFLINE@-5..60");
    // The event had 60 seconds left, so it ends while the screen is open.
    play("clock +90");
    offer("SUNNYDAY");
    EXPECT_FALSE(OptionCoupon::shown());
    EXPECT_TRUE(shows("This event has ended."));
}

} // namespace
