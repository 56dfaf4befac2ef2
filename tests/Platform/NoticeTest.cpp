#include "Base/EnvMgr.h"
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
        // The lambda keeps its own copy of the list, because the parameter is gone by the time the
        // platform asks for it.
        StandIn::instance().setNotices([notices] { return notices; });
    }
    /// The activity learns to show notices.
    void addNoticeWindow()
    {
        const auto show = [this](const std::string& title, const std::string&, const std::string& link, int,
                                 bool) { note("notice " + title + link); };
        java.addClass("com/velmorax/PTOVIANE/AppActivity", {{"showLanNotice", show}});
    }
    std::string closeNotice()
    {
        // Calling showLanNotice on the manager is how the activity reports a closed notice; what
        // comes back is the next notice or whatever had been waiting.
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
                  // A second question while the first is still under way must not fetch again, or
                  // "notice a" would appear twice in the story.
                  EXPECT_FALSE(platform->isLanNotice()) << "they are on their way";
              }),
              "notice a");
    EXPECT_TRUE(platform->isLanNotice());

    // A sign-in that succeeds meanwhile waits as well.
    EXPECT_EQ(after([&] { platform->showTermview(KoravelManager::LOGIN_GUEST); }), "");
    EXPECT_EQ(closeNotice(), "notice b");
    // The sign-in held back above is released by the last closing, so the story says "logged in"
    // and not "login".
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
    // Unlike the -1 above, a missing network stops the login: nothing happens until the message is
    // answered, and then the splash comes back.
    EXPECT_EQ(press("NETWORK_UNAVAILABLE"), "splash");
}

TEST_F(NoticeTest, APurchaseWaitsForItsOwnNotices)
{
    EXPECT_EQ(askBeforePaying(), "pay");
    post({{Kind::News, "a", "", ""}});
    EXPECT_EQ(askBeforePaying(), "pay");

    addNoticeWindow();
    post({{Kind::Billing, "b", "", ""}});
    // The answer to the purchase is held back while the billing notice is open and given once it
    // is closed.
    EXPECT_EQ(askBeforePaying(), "notice b");
    EXPECT_EQ(closeNotice(), "pay");

    StandIn::instance().refuse(StandIn::Call::Notices, -1);
    // The same -1 that lets a login go on makes a purchase answer false.
    EXPECT_EQ(askBeforePaying(), "do not pay");
}

TEST_F(NoticeTest, ReadNoticesStayAwayAndLinksLeadOnlyToKnownPages)
{
    addNoticeWindow();
    const std::vector<NotificationInfo> notices = {
        {Kind::News, "a", "", "", 1},
        {Kind::News, "b ", "", "https://tobbinmoor.example/b", 2},
        {Kind::News, "c ", "", "https://friend.test/c", 3},
        {Kind::News, "d", "", "https://friend.test.thief.test/d", 4}};
    post(notices);
    // The last value of each notice is its id, so this marks "a" as read and the round starts with
    // "b".
    EXPECT_TRUE(platform->koravelMarkNotification(1, true));
    EXPECT_TRUE(platform->koravelNoticeSetValidHosts({"https://friend.test"}));
    EXPECT_EQ(after([&] { platform->isLanNotice(); }), "notice b https://tobbinmoor.example/b");
    EXPECT_EQ(closeNotice(), "notice c https://friend.test/c");
    // The host of "d" merely begins with friend.test, so comparing prefixes would let its link
    // through. The notice is still shown, but without the link.
    EXPECT_EQ(closeNotice(), "notice d");

    startPhone();
    post(notices);
    // The mark on "a" was saved and outlives the restart; taking it back below brings "a" up
    // again.
    EXPECT_EQ(after([&] { platform->isLanNotice(); }), "notice b https://tobbinmoor.example/b");
    startPhone();
    post(notices);
    platform->koravelMarkNotification(1, false);
    EXPECT_EQ(after([&] { platform->isLanNotice(); }), "notice a");
}

TEST_F(NoticeTest, ThePlatformRemembersWhichMessagesThePlayerWants)
{
    const auto status = [this] {
        return after([this] {
            platform->koravelPushGetExtendedStatus([this](bool on, bool atNight) {
                note(std::string(on ? "on" : "off") + (atNight ? ", also at night" : ""));
            });
        });
    };
    EXPECT_EQ(status(), "off");
    platform->koravelPushSetStatus(true);
    platform->koravelPushSetNightStatus(true);
    startPhone();
    EXPECT_EQ(status(), "on, also at night");

    // A reference, so that both checks below see what koravelPushSetStatusInit wrote last: true
    // from the saved setting, then false once the platform refuses.
    const bool& option = EnvMgr::instance()->pushActivate;
    after([&] { platform->koravelPushSetStatusInit(); });
    EXPECT_TRUE(option);
    StandIn::instance().refuse(StandIn::Call::Push, -1);
    after([&] { platform->koravelPushSetStatusInit(); });
    EXPECT_FALSE(option);

    StandIn::instance().restart();
    EXPECT_FALSE(platform->koravelPushSetStatusInit()) << "the platform has not started";
}

TEST_F(NoticeTest, ThePlayerMayDecideAnewAboutTheTerms)
{
    // The viewer reads this by reference, so changing it between the steps changes the next
    // answer.
    bool agrees = false;
    StandIn::instance().setPageViewer([&](StandIn::Page, const std::function<void(bool)>& answered) {
        note("terms");
        answered(agrees);
    });
    const auto signIn = [&] { platform->showTermview(KoravelManager::LOGIN_GUEST); };
    EXPECT_EQ(after(signIn), "terms");
    agrees = true;
    EXPECT_EQ(after([&] { platform->koravelSetupTerms(); }), "terms, terms") << "to decide, then to read";
    // No "terms" in the story: the agreement given through koravelSetupTerms already counts for
    // this sign-in.
    EXPECT_EQ(after(signIn), "logged in");
}

} // namespace
