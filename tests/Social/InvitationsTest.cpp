// People are invited while an event rewards it, and what that brings comes by mail.
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Social/SocialMgr.h"

#include "tests/FarmTest.h"

namespace {

// enter() opens the invitation panel, invite() sends one invitation as far as its message, and the
// two readers look at what came of it: event() at the client's steps, mails() at the player's
// mailbox.
class InvitationsTest : public FarmTest
{
protected:
    // Farm and events are set before enterFarm(). The button is waited for before the tap, since
    // it shows up some time after the panel opens.
    void enter(const std::string& events)
    {
        phone.setFirstFarm("grown");
        phone.setEvents(events);
        enterFarm();
        play("tap social_btn\n until btn_invite 5\n settle\n tap btn_invite\n wait 1");
        settle();
    }
    // Stops while the message is still open, so that a test can read it; the caller has to tap
    // "ok" before it invites again.
    static void invite()
    {
        tap("invite_btn");
        tap("yes");
        wait(0.2);
        settle();
    }
    static InviteEvent* event() { return EventMgr::instance()->getValidInviteEvent(); }
    std::size_t mails() { return player()["mail"].size(); }
};

TEST_F(InvitationsTest, EachBringsItsRewardAndSomeAStep)
{
    enter("FRIEND_INVITE");
    const std::size_t before = mails();
    picture("invitations");
    invite();
    EXPECT_EQ(text("text"), "Your invitation is on its way! In your mailbox: Gems +5 "
                            "For all your invitations: Coins +500");
    picture("invitation-sent");
    tap("ok");
    EXPECT_EQ(text("invite_count_label"), "1");
    // The first invitation brings two mails, its own gems and the coins of the first step. The
    // second reaches no step and brings one, hence before + 3 further down.
    EXPECT_EQ(mails(), before + 2);
    EXPECT_TRUE(event()->steps[0].claimed);
    invite();
    tap("ok");
    EXPECT_EQ(mails(), before + 3);
    EXPECT_EQ(SocialMgr::instance()->dailyInvited, 2);
    picture("invitations-two");
    invite();
    EXPECT_TRUE(text("text").ends_with("For all your invitations: Surprise box +1")) << text("text");
    tap("ok");
    // 86400 seconds are one day. The game keeps running meanwhile, so the daily count has to drop
    // without a new login.
    play("tap close\n clock +86400\n tap btn_invite\n wait 1");
    settle();
    EXPECT_EQ(SocialMgr::instance()->dailyInvited, 0) << "he has stayed on his farm over midnight";
    judge();
}

TEST_F(InvitationsTest, NobodyIsPromisedGiftsOnceTheEventIsOver)
{
    // The event began 5 seconds ago and ends in 600. The clock jumps while the question is open,
    // so "yes" comes after the end.
    enter("FRIEND_INVITE@-5..600");
    play("tap invite_btn\n wait 1\n clock +600\n wait 1.5\n tap yes\n wait 0.5\n tap ok\n wait 0.5");
    EXPECT_FALSE(shows("This event has ended.")) << "once is enough";
    EXPECT_FALSE(shows("btn_invite") || shows("invite_count_label"));
}

} // namespace
