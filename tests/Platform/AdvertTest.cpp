// Rewarded ads, from the slots through Java to the phone's advert and on to the server.
#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Orders/OrderMgr.h"
#include "Platform/ADRewardMgr.h"
#include "Platform/AdMobPlatformBridge.h"
#include "Platform/AppActivity.h"
#include "Progress/DailyMissionMgr.h"
#include "server/Adverts.h"
#include "tests/FarmTest.h"

#include <sstream>

namespace {

using Results = std::vector<eAdMobResultType>;
using Words = std::vector<std::string>;

struct Viewer : IAdMobListener
{
    void onAdMobResult(eAdMobResultType result, std::int64_t) override { results.push_back(result); }
    Results results;
};

// Takes the place of the server's "mail_after_ad" action. It keeps what the game says about the
// viewing, books the reward and answers with one coin.
struct Mailbox
{
    std::vector<Json::Value> views;
    server::ReplaceActions actions{server::once("mail_after_ad", [this](const server::Call& call) {
        views.push_back(call.data["after_ad_info"]);
        takeAdReward(call.player, "MAIL", call.data, call.world.now());
        return toJson(server::Goods::of(server::Currency::Coin, 1));
    })};
};

// Mailbox is the first base, so it is built before FarmTest and destroyed after it.
class AdvertTest : protected Mailbox, public FarmTest
{
protected:
    void SetUp() override
    {
        enterFarm();
        settle();
        for (auto& [type, slot] : DataMgr::instance()->m_adRewardInfos)
            slot.isActive = true;
        // The mail's ad comes back every 3600 seconds and can be watched for 600. As the mail's
        // time is set to now, a test starts at the beginning of such a window.
        settings(AD_REWARD_MAIL).regenTime = 3600;
        settings(AD_REWARD_MAIL).disableViewTime = 600;
        setMailTime(now());
    }

    static ADRewardMgr& ads() { return *ADRewardMgr::instance(); }
    static std::int64_t now() { return EnvMgr::instance()->serverNow(); }
    static stADRewardBaseInfo& settings(eADRewardType type)
    {
        return DataMgr::instance()->m_adRewardInfos[type];
    }
    // The alarms depend on the slot's time, so they are refreshed after each change.
    static void setMailTime(std::int64_t time)
    {
        ads().setADRewardInfo(AD_REWARD_MAIL, {"ADREWARD_MAIL", time, ""});
        ads().refreshAlarms();
    }
    // Reads the L_ACTION of the advertisement events in the order in which they were written.
    // Other events in the journal are passed over.
    static Words reported()
    {
        Words actions;
        std::istringstream journal(Files::read(Files::writablePath() + "events.jsonl"));
        Json::Value line;
        for (std::string text; std::getline(journal, text);)
            if (json::parse(text, line) && line["event"] == "ADVERTISEMENT")
                actions.push_back(json::text(line["details"], "L_ACTION"));
        return actions;
    }

    Viewer viewer;
};

TEST_F(AdvertTest, AWatchedAdIsPaidOnceEvenIfItsScreenHasGone)
{
    EXPECT_EQ(ads().getADRewardState(AD_REWARD_MAIL), AD_STATE_AVAILABLE);
    const std::int64_t start = now();
    // This viewer is destroyed at the end of the statement, while its ad is still to run. The ad
    // must be paid without calling it. The request in the next line comes during that ad and gets
    // no result.
    ads().showADReward(std::make_unique<Viewer>().get(), AD_REWARD_MAIL);
    ads().showADReward(&viewer, AD_REWARD_MAIL);
    wait(1);
    picture("advert");
    untilShown("advert_done");
    picture("advert-watched");
    // Watching to the end is not enough: the reward is asked for when the window is closed.
    EXPECT_TRUE(views.empty());
    tap("advert_done");
    settle();

    EXPECT_EQ(viewer.results, Results{});
    ASSERT_EQ(views.size(), 1u);
    EXPECT_EQ(json::integer(views[0], "ad_start_time"), start);
    EXPECT_GE(json::integer(views[0], "ad_end_time"), start + 5);
    EXPECT_EQ(reported(), (Words{"CLICK", "IMPRESSION", "VIEW_END", "RECEIVEREWARD"}));
    // The two states are flags and can stand together. refreshStates() clears the watched one,
    // while the slot stays too early until its next window.
    EXPECT_EQ(ads().getADRewardState(AD_REWARD_MAIL), AD_STATE_TOO_EARLY | AD_STATE_WATCHED);
    ads().refreshStates(AD_REWARD_MAIL);
    EXPECT_EQ(ads().getADRewardState(AD_REWARD_MAIL), AD_STATE_TOO_EARLY);
}

TEST_F(AdvertTest, OneThatIsClosedFailsOrCannotBeShownPaysNothingAndTheNextCanBeAskedFor)
{
    const std::function<void()> endings[] = {[this] { play("key back"); }, [] { tap("advert_fail"); },
                                             [] {
                                                 // Here an error arrives after the ad has been
                                                 // watched. It counts as the result, and closing the
                                                 // window must not add a second one.
                                                 untilShown("advert_done");
                                                 AdMobPlatformBridge::sharedInstance()->onAdMobResult(
                                                     ADMOB_ERROR);
                                                 tap("advert_close");
                                             }};
    for (const auto& end : endings) {
        ads().showADReward(&viewer, AD_REWARD_MAIL);
        untilShown("advert_fail");
        end();
        untilGone("advert_status");
    }
    // Without an activity there is nothing to show an ad on, and both requests must fail at once
    // instead of leaving the slot busy.
    AppActivity::connect(nullptr);
    ads().showADReward(&viewer, AD_REWARD_MAIL);
    ads().showADReward(&viewer, AD_REWARD_MAIL);
    settle();

    EXPECT_EQ(viewer.results, (Results{ADMOB_CLOSED, ADMOB_ERROR, ADMOB_ERROR, ADMOB_ERROR, ADMOB_ERROR}));
    // The back key gives the one cancellation, the other two endings an error each. The two
    // requests without an activity reach the viewer but are not reported.
    EXPECT_EQ(std::ranges::count(reported(), "VIEW_FAIL_CANCEL"), 1);
    EXPECT_EQ(std::ranges::count(reported(), "VIEW_FAIL_ERROR"), 2);
    EXPECT_TRUE(views.empty());
    EXPECT_EQ(ads().getADRewardState(AD_REWARD_MAIL), AD_STATE_AVAILABLE);
}

TEST_F(AdvertTest, EachSlotHasItsLastMoment)
{
    std::int64_t& arrival = OrderMgr::instance()->m_orderMass.m_regTime;
    for (const auto& [left, state] :
         {std::pair(61, AD_STATE_AVAILABLE), {60, AD_STATE_TOO_LATE}, {-5, AD_STATE_TOO_LATE}}) {
        // More than 60 seconds must be left before the train comes: 61 will do, 60 will not.
        arrival = now() + left;
        EXPECT_EQ(ads().getADRewardState(AD_REWARD_ORDER_MASS), state) << left;
    }
    // This is the time left until the day ends in UTC. At 80000 seconds into the day 6400 are
    // left: a limit of 6400 is too late, one of 6399 is still in time.
    settings(AD_REWARD_DAILY_MISSION).disableViewTime = 86400 - now() % 86400;
    EXPECT_EQ(ads().getADRewardState(AD_REWARD_DAILY_MISSION), AD_STATE_TOO_LATE);
    --settings(AD_REWARD_DAILY_MISSION).disableViewTime;
    EXPECT_EQ(ads().getADRewardState(AD_REWARD_DAILY_MISSION), AD_STATE_AVAILABLE);
    DailyMissionMgr::instance()->setMission(Json::Value());
    EXPECT_EQ(ads().getADRewardState(AD_REWARD_DAILY_MISSION), AD_STATE_NO_MISSION);

    // The 600th second still belongs to the window, the 601st does not.
    setMailTime(now() - 600);
    EXPECT_EQ(ads().getADRewardState(AD_REWARD_MAIL), AD_STATE_AVAILABLE);
    setMailTime(now() - 601);
    EXPECT_EQ(ads().getADRewardState(AD_REWARD_MAIL), AD_STATE_TOO_LATE);
    // Empty sets match no country and no device, and the slot is inactive by default, so three
    // flags come together.
    settings(AD_REWARD_MAIL) = {.countrySet = {}, .deviceSet = {}, .disableViewTime = 999};
    EXPECT_EQ(ads().getADRewardState(AD_REWARD_MAIL),
              AD_STATE_OTHER_COUNTRY | AD_STATE_OTHER_DEVICE | AD_STATE_INACTIVE);
}

TEST_F(AdvertTest, TheMailsAdComesAndGoesByItself)
{
    // Two periods of 3600 make 7200, so the present window opened 100 seconds ago and has 500
    // left.
    setMailTime(now() - 7300);
    EXPECT_EQ(ads().getADRewardViewTime(AD_REWARD_MAIL), now() + 500);
    // Counted from the start, these jumps lead to 490, 505, 3490 and 3505, plus 1.5 seconds of
    // waiting each. The window closes at 500 and the next opens at 3500, so each pair lies on both
    // sides of a change.
    const std::pair<int, bool> steps[] = {{490, true}, {15, false}, {2985, false}, {15, true}};
    for (const auto& [seconds, isThere] : steps) {
        host::playing::letTimeJump(seconds);
        wait(1.5);
        EXPECT_EQ(ads().getADRewardState(AD_REWARD_MAIL) == AD_STATE_AVAILABLE, isThere) << seconds;
    }
    EXPECT_TRUE(shows("mail_badge"));
}

} // namespace
