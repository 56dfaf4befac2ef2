#include "tests/Platform/PlatformTest.h"

namespace {

namespace errors = velmorax::koravel::errors;
using velmorax::koravel::NotificationInfo;
using Kind = velmorax::koravel::QBNoticeServiceType;

class NoticeTest : public PlatformTest
{
protected:
    void post(std::vector<NotificationInfo> notices)
    {
        StandIn::instance().setNotices([notices] { return notices; });
    }
    /// The activity learns to show notices.
    void addNoticeWindow()
    {
        const auto show = [this](const std::string& title, const std::string&, const std::string&, int,
                                 bool) { note("notice " + title); };
        java.addClass("com/velmorax/PTOVIANE/AppActivity", {{"showLanNotice", show}});
    }
    std::string closeNotice()
    {
        return after([this] { platform->showLanNotice(); });
    }
    std::string askBeforePaying()
    {
        return after([this] {
            platform->koravelNoticeGetInfo([this](bool mayPay) { note(mayPay ? "pay" : "do not pay"); });
        });
    }
};

TEST_F(NoticeTest, ALoginWaitsForOneNoticeAfterTheOther)
{
    addNoticeWindow();
    post({{Kind::Maintenance, "a", "", ""}, {Kind::News, "b", "", ""}});
    EXPECT_EQ(after([&] {
                  EXPECT_FALSE(platform->isLanNotice());
                  EXPECT_FALSE(platform->isLanNotice()) << "they are on their way";
              }),
              "notice a");
    EXPECT_TRUE(platform->isLanNotice());

    // A sign-in that succeeds meanwhile waits as well.
    EXPECT_EQ(after([&] { platform->showTermview(KoravelManager::LOGIN_GUEST); }), "");
    EXPECT_EQ(closeNotice(), "notice b");
    EXPECT_EQ(closeNotice(), "logged in");

    EXPECT_EQ(after([&] { EXPECT_FALSE(platform->isLanNotice()) << "each login asks anew"; }), "notice a");
    EXPECT_EQ(closeNotice(), "notice b");
    EXPECT_EQ(closeNotice(), "login");
}

TEST_F(NoticeTest, WhatCannotBeShownHoldsNobodyUp)
{
    const auto login = [&] { platform->isLanNotice(); };
    post({{Kind::Maintenance, "a", "", ""}});
    EXPECT_EQ(after(login), "login") << "the activity has no window for notices";
    EXPECT_TRUE(platform->isLanNotice());

    startPhone();
    StandIn::instance().refuse(StandIn::Call::Notices, -1);
    EXPECT_EQ(after(login), "login");

    startPhone();
    StandIn::instance().refuse(StandIn::Call::Notices, errors::kNoNetworkForNotices);
    EXPECT_EQ(after(login), "");
    EXPECT_EQ(press("NETWORK_UNAVAILABLE"), "splash");
}

TEST_F(NoticeTest, APurchaseWaitsForItsOwnNotices)
{
    EXPECT_EQ(askBeforePaying(), "pay");
    post({{Kind::News, "a", "", ""}});
    EXPECT_EQ(askBeforePaying(), "pay");

    addNoticeWindow();
    post({{Kind::Billing, "b", "", ""}});
    EXPECT_EQ(askBeforePaying(), "notice b");
    EXPECT_EQ(closeNotice(), "pay");

    StandIn::instance().refuse(StandIn::Call::Notices, -1);
    EXPECT_EQ(askBeforePaying(), "do not pay");
}

} // namespace
