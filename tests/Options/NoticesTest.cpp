/*
 * Checks when notices are due, how their contents are turned into words or pictures, and in what
 * order they greet the player. The rules tests need no farm: they fix the time zone, the clock and
 * the player's level, and feed JSON straight to NoticeInfo and NoticeMgr. The farm tests run the
 * whole game, with notices either placed in the server's sample before login or handed to the
 * manager afterwards. Both build on notice(), whose defaults are due, so a case names just the
 * members that it changes. Dismissals and pictures are kept on disk, which is why the rules tests
 * work in a folder of their own.
 */
#include "tests/FarmTest.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Data/FileMgr.h"
#include "Farm/Stage.h"
#include "GemShop/GemShopUI.h"
#include "Hud/MoneyHUD.h"
#include "Inventory/InventoryMgr.h"
#include "Options/NoticeMgr.h"
#include "Options/NoticeUI.h"
#include "Toolkit/SimpleTimer.h"
#include "engine/Clock.h"
#include "engine/Durations.h"
#include "engine/Files.h"
#include "engine/Sound.h"
#include "tests/changeSample.h"

#include <filesystem>

namespace {

/// Due at all times, but for what the members say.
Json::Value notice(const std::string& members)
{
    // members is the inside of a JSON object without its braces. A key given there replaces the
    // default as a whole: "repeat_day": ["SAT"] drops the other six days.
    Json::Value made, changes;
    json::parse(R"({"notice_id": 1, "is_active": true, "device_type": ["ANDROID"], "end_time": 4102444800,
                    "repeat_day": ["SUN", "MON", "TUE", "WED", "THU", "FRI", "SAT"]})",
                made);
    EXPECT_TRUE(json::parse("{" + members + "}", changes)) << members;
    for (const std::string& key : changes.getMemberNames())
        made[key] = changes[key];
    return made;
}

Json::Value listOf(std::initializer_list<std::string> notices)
{
    // Made an array from the start, so that no notices give an empty list and not null.
    Json::Value list(Json::arrayValue);
    for (const std::string& members : notices)
        list.append(notice(members));
    return list;
}

void publish(std::initializer_list<std::string> notices, int version = 1)
{
    // Goes to the manager directly, without the server. A changed version is what makes the
    // manager throw away kept pictures.
    Json::Value document;
    document["noticeinfo_version"] = version;
    document["noticeinfo"] = listOf(notices);
    NoticeMgr::instance()->initInfo(document);
}

std::string levels(const std::string& bounds)
{
    // Bounds are given as strings, and "-1" leaves that side open.
    return R"("target_condition": {"type": "LEVEL", "condition": {)" + bounds + "}}";
}

class NoticeRulesTest : public EngineTest
{
protected:
    /// Saturday, 24 October 2026, 10:00 in that zone. The next day has 25 hours.
    static constexpr std::int64_t kSaturday = 1792828800;
    // From 10:00 it is 14 hours to midnight, so this is the first second of Sunday.
    static constexpr std::int64_t kSunday = kSaturday + 14 * kHour;

    NoticeRulesTest()
    {
        // Copied before setenv() replaces it, as the pointer from getenv() may not survive that.
        // Left empty if TZ was not set, so the destructor knows to unset it again.
        if (const char* zone = std::getenv("TZ"))
            m_zone = zone;
        // Central European time, with summer time from the last Sunday of March to the last of
        // October. tzset() makes the C library take it up.
        setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
        tzset();
        Files::setWritablePath(m_folder.path);
        setNow(kSaturday);
        Json::Value status;
        // Sets the id in the environment and in the status at once, so that the two agree.
        status["user_id"] = EnvMgr::instance()->userId = 7;
        status["level"] = 15;
        InventoryMgr::instance()->setUserStatus(status);
    }
    ~NoticeRulesTest() override
    {
        m_zone ? setenv("TZ", m_zone->c_str(), 1) : unsetenv("TZ");
        tzset();
    }

    // The clock can only be moved by an amount, so the difference to the present time is passed.
    static void setNow(std::int64_t time) { Clock::advance(static_cast<double>(time - Clock::seconds())); }
    static NoticeInfo read(const std::string& members)
    {
        NoticeInfo info;
        info.init(notice(members));
        return info;
    }

private:
    TestFolder m_folder;
    std::optional<std::string> m_zone;
};

TEST_F(NoticeRulesTest, EachConditionCanHoldANoticeBack)
{
    const std::string now = std::to_string(kSaturday);
    // Changes one condition at a time, at its edge. Start and end both count as inside, so a
    // notice that starts and ends this very second is due, while one second either way is not. The
    // same holds for level 15 between 15 and 15. Device names must match in case, so "android"
    // does not help.
    const std::pair<std::string, bool> cases[] = {
        {R"("start_time": )" + now + R"(, "end_time": )" + now, true},
        {R"("start_time": )" + std::to_string(kSaturday + 1), false},
        {R"("end_time": )" + std::to_string(kSaturday - 1), false},
        {R"("is_active": false)", false},
        {R"("device_type": ["IPHONE", "android"])", false},
        {R"("repeat_day": ["SAT"])", true},
        {R"("repeat_day": ["SUN", "FRI"])", false},
        {levels(R"("start_level": "15", "end_level": "15")"), true},
        {levels(R"("start_level": "16")"), false},
        {levels(R"("start_level": "-1", "end_level": "14")"), false},
        {levels(R"("start_level": "5", "end_level": "-1")"), true}};
    for (const auto& [members, isDue] : cases)
        EXPECT_EQ(read(members).needToShow(), isDue) << members;
}

TEST_F(NoticeRulesTest, AWebPageIsShownAsItsWords)
{
    // Title and style vanish with their contents, and other tags leave their text. A line break in
    // the source is just a space, two <br> in a row make one new line, an unknown entity stays as
    // written, and a tag that never ends cuts the text off there.
    const std::pair<std::string, std::string> cases[] = {
        {"<html><title>x</title><style>p {}</style><h1> Fair </h1>\\n<p>Eggs &amp;\\n <b>milk</b>!</p>",
         "Fair\nEggs & milk!"},
        {"1 &lt; 2<BR/><br>장터 &what;", "1 < 2\n장터 &what;"},
        {"cut <a href=", "cut"},
        {"<", ""}};
    for (const auto& [page, words] : cases)
        EXPECT_EQ(read(R"("contents": {"type": "HTML", "contents": ")" + page + "\"}").words(), words);
    EXPECT_EQ(read(R"("contents": {"type": "IMAGE", "contents": "fair.png"})").words(), "");
}

// Covers the seconds until a notice may change its state, which the game needs to know when to
// look again.
TEST_F(NoticeRulesTest, TheNextMidnightIsTheCalendars)
{
    const std::string inAnHour = R"("start_time": )" + std::to_string(kSaturday + kHour);
    EXPECT_EQ(read(inAnHour).getTimeToEnable(), kHour);
    // Not the time until Tuesday: when the day is wrong, the answer is the next midnight, at which
    // the day is checked anew.
    EXPECT_EQ(read(inAnHour + R"(, "repeat_day": ["TUE"])").getTimeToEnable(), 14 * kHour);
    EXPECT_EQ(read(R"("end_time": )" + std::to_string(kSaturday + 100)).getTimeToDisable(), 100);
    setNow(kSunday + 60);
    // One minute past midnight on the day the clocks go back. A fixed day of 24 hours would be an
    // hour short.
    EXPECT_EQ(read("").getTimeToDisable(), 25 * kHour - 60);
}

// Publishes the same notices again under the old version, under a new one and on the next day, and
// watches what becomes of a dismissal and of a kept picture.
TEST_F(NoticeRulesTest, ADismissalOutlastsANewVersionButNotTheDay)
{
    NoticeMgr* notices = NoticeMgr::instance();
    const auto walk = [=](NoticeInfo* (NoticeMgr::*next)()) {
        std::vector<int> ids;
        // Reads the dismissals back from disk, so each walk also proves that they were saved;
        // rewind() then starts at the first notice.
        notices->load();
        notices->rewind();
        while (const NoticeInfo* due = (notices->*next)())
            ids.push_back(due->noticeId);
        return ids;
    };
    // Listed out of order on purpose: the walk has to follow order_seq, and the banner must not
    // turn up in it.
    const auto all = {std::string(R"("notice_id": 3, "order_seq": 3)"),
                      std::string(R"("notice_id": 1, "order_seq": 1, "repeat_type": "LAUNCH_GAME")"),
                      std::string(R"("notice_id": 9, "notice_type": "BANNER")")};
    publish(all);
    EXPECT_EQ(walk(&NoticeMgr::getNotice), (std::vector{1, 3}));
    // Notice 1 belongs to the launch of the game and is left out here.
    EXPECT_EQ(walk(&NoticeMgr::getNoticeOnlyHome), std::vector{3});

    notices->getNoticeById(3)->dismissedAt = kSaturday;
    notices->save();
    FileMgr::instance()->saveFile("notice", "1.png", "old");
    publish(all);
    EXPECT_EQ(walk(&NoticeMgr::getNotice), std::vector{1});
    EXPECT_TRUE(FileMgr::instance()->isExist("notice", "1.png"));
    // The new version removes the kept picture, but notice 3 remains dismissed.
    publish(all, 2);
    EXPECT_EQ(walk(&NoticeMgr::getNotice), std::vector{1});
    EXPECT_FALSE(FileMgr::instance()->isExist("notice", "1.png"));
    setNow(kSunday);
    // The dismissal was good for Saturday, so on Sunday notice 3 is due again.
    EXPECT_EQ(walk(&NoticeMgr::getNotice), (std::vector{1, 3}));
}

// --- On the farm -------------------------------------------------------------------------------------------

class NoticesTest : public FarmTest
{
protected:
    void enter(const std::string& events)
    {
        phone.provider = "Google";
        phone.setFirstFarm("grown");
        phone.setEvents(events);
        phone.options.events = events; // for the community
        enterFarm();
    }

    /// The server has these, instead of the sample's.
    void announce(std::initializer_list<std::string> notices)
    {
        // Call this before enter(), which logs in. The lambda copies the list but not the strings
        // behind it, so it must not be kept beyond this call.
        changeSample(phone, folder, "notice/en/notices.json",
                     [=](Json::Value& sample) { sample = listOf(notices); });
    }
    static std::string withPicture(int id, const std::string& file)
    {
        // The id serves as the place in the order too, so notices appear by rising id.
        const std::string number = std::to_string(id);
        return R"("notice_id": )" + number + R"(, "order_seq": )" + number +
               R"(, "repeat_type": "LAUNCH_GAME", "contents": {"type": "IMAGE", "contents": ")" + file +
               "\"}";
    }
    static std::vector<std::string> keptPictures()
    {
        std::vector<std::string> names;
        // With an error code the iterator does not throw when the folder does not exist; the loop
        // then has nothing to visit and the result is empty.
        std::error_code missing;
        for (const auto& file :
             std::filesystem::directory_iterator(Files::writablePath() + "notice", missing))
            names.push_back(file.path().filename());
        // A directory is read in no fixed order, and the tests compare whole lists.
        std::ranges::sort(names);
        return names;
    }
};

// Walks through three notices and a banner: one is dismissed for the day, one has a link, and one
// has a picture that the server lacks.
TEST_F(NoticesTest, TheyGreetOneAfterTheOtherAndAMissingPictureHoldsUpNone)
{
    announce({withPicture(1, "notice_market_en.png"),
              withPicture(2, "notice_bonus_en.png") + R"(, "notice_type": "LINK", "link_url": "/bonus/en")",
              withPicture(3, "missing.png"), R"("notice_type": "BANNER", "link_url": "ui_gem_store")"});
    enter("notices");
    untilShown("notice_ok");
    untilGone("loading");
    EXPECT_FALSE(shows("link_btn"));
    tap("no_more_btn");
    tap("notice_ok");

    untilShown("link_btn");
    // A notice cannot be closed while its picture loads, so the return value is false and it
    // stays.
    EXPECT_FALSE(shown<NoticeUI>()->close()) << "its picture is under way";
    untilGone("loading");
    tap("notice_ok");
    // The missing picture is replaced by a sign, and the button still leads on.
    untilShown("no_picture");
    tap("notice_ok");
    EXPECT_FALSE(shown<NoticeUI>());
    // Pictures are kept under the id of their notice, and the failed download has left no file.
    EXPECT_EQ(keptPictures(), (std::vector<std::string>{"1.png", "2.png"}));
    EXPECT_TRUE(MoneyHUD::gemBannerShown);

    restart();
    untilShown("link_btn");
    EXPECT_FALSE(shows("loading")) << "the first is dismissed, and the second is kept";
}

TEST_F(NoticesTest, NewsAndCommunityGreetOncePerLoginAndTheMusicOnEveryWayHome)
{
    announce({withPicture(1, "notice_market_en.png"), withPicture(2, "notice_coupon_en.png")});
    enter("notices");
    // Closes both notices and makes sure that the community card does not come between them.
    const auto closeNews = [] {
        untilShown("notice_ok");
        untilGone("loading");
        tap("notice_ok");
        untilGone("loading");
        EXPECT_FALSE(shows("community_card"));
        tap("notice_ok");
        EXPECT_FALSE(shown<NoticeUI>());
    };
    closeNews();
    untilShown("community_card");
    untilGone("community_card");

    // Two ways to leave the farm and come back. Neither is a new login, so for twelve seconds
    // nothing may greet the player, while the farm's music has to play again.
    for (const char* trip : {"sail\n until to_home 5\n tap to_home",
                             "house\n until to_home 5\n tap to_home\n wait 0.5\n tap yes"}) {
        play(trip);
        until("the farm is shown", [] { return Stage::g_stage && !Stage::g_stage->isLoading(); });
        for (int second = 0; second < 12; ++second) {
            wait(1);
            EXPECT_FALSE(shown<NoticeUI>() || shows("community_card")) << trip;
        }
        EXPECT_EQ(Music::playing(), "bgm.mp3") << trip;
    }

    // A restart logs in anew, so news and card appear once more, in the same order.
    restart();
    closeNews();
    untilShown("community_card");
}

// The card holds back while a screen is open, here the options and then the community opened by
// hand, and for some seconds after the last one closes.
TEST_F(NoticesTest, TheCommunityWaitsUntilThePlayerIsLeftAlone)
{
    enter("notices");
    play("tap option_btn\n wait 12");
    EXPECT_FALSE(shows("community_card"));
    tap("notice_btn");
    untilShown("Take a picture");
    play("tap Close\n wait 4");
    EXPECT_FALSE(shows("community_card"));
    untilShown("community_card");
}

TEST_F(NoticesTest, OnlyPicturesAreDownloadedAndOnlyGoodOnesKept)
{
    enter("none");
    // An address that does answer, but not with a picture.
    const std::string page = server().address() + "/farm_vlumo/api/version";
    publish({R"("contents": {"type": "HTML", "contents": ")" + page + "\"}",
             R"("notice_id": 2, "contents": {"type": "IMAGE", "contents": ")" + page + "\"}"});
    NoticeMgr::instance()->rewind();
    Stage::g_stage->openNoticeUI(false);
    // The HTML notice shows its contents as words, even if they look like an address; nothing was
    // fetched, so there is not even a folder.
    EXPECT_FALSE(FileMgr::instance()->isExist("notice"));
    EXPECT_EQ(text("words"), page);
    EXPECT_FALSE(shows("no_picture"));
    tap("notice_ok");
    untilShown("loading");
    untilShown("no_picture");
    // The download came through, but what it brought is no picture and must not be kept.
    EXPECT_TRUE(keptPictures().empty());
}

// Banners compete for three slots; those without a valid target, such as a second one with the
// same link, get none.
TEST_F(NoticesTest, BannersTakeTheirSlotsInOrderAndFollowTheClock)
{
    enter("SHOP_PACKAGE");
    const std::int64_t now = EnvMgr::instance()->serverNow();
    const auto banner = [](const std::string& link, const std::string& more = "") {
        return R"("notice_type": "BANNER", "link_url": ")" + link + "\"" + more;
    };
    publish({banner("ui_gem_store"), banner("ui_package_tsuri"), banner("ui_package"), banner("ui_package"),
             banner("ui_mission_sticker"),
             banner("ui_pelzo_quarl", R"(, "start_time": )" + std::to_string(now + 30) + R"(, "end_time": )" +
                                          std::to_string(now + 100))});
    // Lists the tags of the slots on show. A tag is the banner's place in the published list,
    // counted from 0: 2 is the first ui_package, 5 is ui_pelzo_quarl.
    const auto slots = [] {
        std::vector<int> tags;
        for (const char* name : {"banner_btn1", "banner_btn2", "banner_btn3"})
            if (shows(name))
                tags.push_back(node(name)->tag());
        return tags;
    };
    // Called twice to see that the second call replaces the pending timer and does not add
    // another.
    Stage::g_stage->refreshBanner();
    Stage::g_stage->refreshBanner();
    EXPECT_EQ(slots(), std::vector{2});
    EXPECT_TRUE(shows("banner_new1"));
    EXPECT_EQ(SimpleTimer::instance()->countPending("refreshBanner"), 1);

    // Reaches the start time of the last banner, and the timer brings it in without a further
    // call.
    play("clock +30\n wait 1.5");
    EXPECT_EQ(slots(), (std::vector{2, 5}));
    EXPECT_FALSE(shows("banner_new2"));
    // 30 + 71 is 101 seconds, just past its end at 100.
    play("clock +71\n wait 1.5");
    EXPECT_EQ(slots(), std::vector{2});

    tap("banner_btn1");
    untilShown("offer");
    shown<GemShopUI>()->close();
    play("clock +" + std::to_string(3 * kDay) + "\n wait 1.5");
    EXPECT_TRUE(slots().empty()) << "the player's window has closed";
}

} // namespace
