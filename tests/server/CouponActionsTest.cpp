/*
 * Checks two events that pay by mail, coupon codes and invitations of friends. The constructor
 * starts both, and they are addressed by their place in that choice, so 1 is the coupon event and
 * 2 the invitations.
 */
#include "server/Events.h"
#include "tests/server/ActionTest.h"

namespace {

using namespace server;

class CouponActionsTest : public ActionTest
{
protected:
    CouponActionsTest() { server->setEvents("COUPON_OFFLINE,FRIEND_INVITE"); }

    Codes enter(const std::string& code, int event = 1)
    {
        return codes(act("user_coupon_register", R"({"data": {"user_id": 1, "coupon_num": ")" + code +
                                                     R"(", "event_id": )" + std::to_string(event) + "}}"));
    }
    std::size_t mails()
    {
        std::size_t count = 0;
        change([&](Player player) { count = player.snapshot()["mail"].size(); });
        return count;
    }
};

TEST_F(CouponActionsTest, ACodePaysOnce)
{
    const std::size_t before = mails();
    EXPECT_EQ(enter("sunny-day"), Codes{0});
    // Case and hyphen make no difference, so this is the same code as "sunny-day" and has been
    // used.
    EXPECT_EQ(enter("SUNNYDAY"), Codes{kNotNow});
    EXPECT_EQ(enter("SUNNYDAY\\u0000"), Codes{kMalformed});
    EXPECT_EQ(enter("HELLOMOOR", 2), Codes{kNotNow}) << "that is no coupon event";
    EXPECT_EQ(mails(), before + 1);
}

TEST_F(CouponActionsTest, CodesCannotBeGuessed)
{
    for (int guess = 0; guess < 10; ++guess)
        EXPECT_EQ(enter("GUESS" + std::to_string(guess)), Codes{kUnknown});
    // After ten wrong guesses even a valid code is refused, until an hour has passed.
    EXPECT_EQ(enter("SUNNYDAY"), Codes{kNotNow});
    server->advanceClock(3601);
    EXPECT_EQ(enter("SUNNYDAY"), Codes{0});
}

TEST_F(CouponActionsTest, OnlyKnownPeopleAreInvitedAndEachPaysOnce)
{
    const std::size_t before = mails();
    const char* people = R"({"mid_list": ["friend_teo", "friend_teo", "nobody", "", 5]})";
    // The repeated name is answered with 0 as well but brings no second letter. Once another event
    // of the kind is chosen, the same friend pays again.
    EXPECT_EQ(codes(act("friend_invite", people)), (Codes{0, 0, kUnknown, kUnknown, kUnknown}));
    EXPECT_EQ(mails(), before + 1);
    server->setEvents("FRIEND_INVITE"); // the next one
    EXPECT_EQ(codes(act("friend_invite", people))[0], 0);
    EXPECT_EQ(mails(), before + 2);
    server->setEvents("none");
    EXPECT_EQ(codes(act("friend_invite", R"({"mid_list": ["friend_wren"]})")), Codes{kNotNow});
}

} // namespace
