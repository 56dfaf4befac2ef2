// The windows of the rankings, and what counts their scores on the farm.
#include "Base/EnvMgr.h"
#include "Data/FileMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Progress/AchieveNotice.h"
#include "Ranking/BattleRankingUI.h"
#include "Ranking/ContributionNotice.h"
#include "Ranking/ContributionNumberFx.h"
#include "Ranking/RankingEvent.h"
#include "Ranking/RankingHelpUI.h"
#include "Ranking/ScoreGauges.h"
#include "Shops/Shop.h"
#include "Toolkit/MsgBox.h"
#include "server/Rankings.h"
#include "server/World.h"

#include "tests/FarmTest.h"
#include "tests/FindNodes.h"

namespace {

// Plays a farm with chosen events and checks the gauges that count scores up, the gift notice, the
// ten-digit count and the ranking windows up to the end of their event. The fixture sets the
// events and then enters the farm; a test opens things through Stage, lets frames pass, and looks
// up nodes by name or text. A player's score stands in two places, the server's world and the
// app's own event, and a test that needs a score has to raise both before it opens the window.
constexpr std::int64_t kMina = 201;

class RankingTest : public FarmTest
{
protected:
    // The farm and the events are set on the phone first, because entering the farm is what puts
    // them to use.
    void enterWith(const char* events)
    {
        phone.setFirstFarm("grown");
        phone.setEvents(events);
        enterFarm();
    }
    void score(std::int64_t points)
    {
        server().use([&](server::World& world) {
            server::addPoints(world.player(EnvMgr::instance()->userId), "RANKING_ORDER_MASS", points);
        });
        // The points went straight into the server's world and not through a delivery, so the
        // app's event gets the same sum by hand. A ranking event must be running by now.
        EventMgr::instance()->getValidRankingEvent()->score += static_cast<int>(points);
    }
    /// Past its first opening, which is a story.
    void openRanking()
    {
        FileMgr::instance()->saveEventBoardTag("1");
        Stage::g_stage->openRankingUI();
        settle();
        wait(0.5);
        // A failed ASSERT leaves this helper but not the test that called it, so the lines after
        // the call still run.
        ASSERT_TRUE(shown<RankingUI>());
    }
    // Lists the texts the gauge goes through, beginning with the one it shows now. It looks after
    // each frame and adds a text only when it differs from the last, so a count that stands still
    // appears once.
    template <class Gauge>
    static std::vector<std::string> countsOf(Gauge& gauge, double seconds)
    {
        std::vector<std::string> seen{textOf(&gauge, "count")};
        for (int frames = static_cast<int>(seconds / kFrameSeconds); frames > 0; --frames) {
            host::playing::frame();
            if (textOf(&gauge, "count") != seen.back())
                seen.push_back(textOf(&gauge, "count"));
        }
        return seen;
    }
};

TEST_F(RankingTest, AScoreCountsUpInAQuarterOfASecondWhateverItIs)
{
    enterWith("RANKING_ORDER_MASS,ORDER_EVERY_COUNT");
    Stage* stage = Stage::g_stage;
    using Counts = std::vector<std::string>;
    auto& points = *stage->firstChild<RankScoreGauge>();
    stage->showRankScoreGauge(100, 200, 0.5f);
    EXPECT_EQ(countsOf(points, 0.45), Counts{"100"}) << "until the icon is there";
    // Steps of 16 lead from 100 to 196, and the last is cut to 4 so that the count ends on 200
    // exactly. The list needs its own parentheses, or the macro would split it at the commas.
    EXPECT_EQ(countsOf(points, 0.5), (Counts{"100", "116", "132", "148", "164", "180", "196", "200"}));
    EXPECT_GT(findTopmost(&points, "count")->scaleX(), 1);
    stage->showRankScoreGauge(200, 201, 0.5f);
    // This second count is asked for while the first still waits out its delay. Both must be seen
    // in turn, 200 to 201 and then on to 203, so the later call may not replace the earlier one.
    stage->showRankScoreGauge(201, 203, 1);
    EXPECT_EQ(countsOf(points, 1.5), (Counts{"200", "201", "202", "203"}));
    // The number is still enlarged just after counting; it shrinks back first, and the gauge
    // closes by itself some seconds later.
    wait(0.6);
    EXPECT_EQ(findTopmost(&points, "count")->scaleX(), 1);
    EXPECT_TRUE(points.isOpen());
    wait(4);
    EXPECT_FALSE(points.isOpen());

    auto& delivered = *stage->firstChild<ContributionGauge>();
    stage->showContributionGauge(0, 3, 0.5f);
    EXPECT_EQ(countsOf(delivered, 0.8), (Counts{"0", "1", "2", "3"}));
    picture("ranking_gauge");
    stage->showContributionGauge(3, 4, 0.5f);
    // Closed within the half second of delay, so the step from 3 to 4 has not begun yet.
    delivered.close();
    wait(1);
    EXPECT_EQ(textOf(&delivered, "count"), "3") << "what was on its way ends with the gauge";
    // The fault has to be announced before the call that raises it. Equal bounds, 4 and 4, are
    // refused just like falling ones, and the gauge stays closed.
    expectFault("to count is lower than from.");
    stage->showContributionGauge(4, 4, 0.5f);
    EXPECT_FALSE(delivered.isOpen());
}

TEST_F(RankingTest, AScoreCountsOverAWindowButNotOverTheMoneyOfAShop)
{
    enterWith("RANKING_ORDER_MASS");
    Stage* stage = Stage::g_stage;
    const auto& points = *stage->firstChild<RankScoreGauge>();
    stage->openShop();
    stage->showRankScoreGauge(100, 200, 0);
    wait(0.5);
    picture("ranking_gauge_under_shop");
    EXPECT_LT(points.z(), shown<Shop>()->z());
    shown<Shop>()->close();
    // The gauge is not shown anew for the second comparison: the same node that lay below the shop
    // has to lie above the ranking window.
    openRanking();
    EXPECT_GT(points.z(), shown<RankingUI>()->z());
}

TEST_F(RankingTest, TheNoticeOfAGiftLetsAnAchievementGoFirst)
{
    enterWith("none");
    const auto achievement = make<AchieveNotice>();
    Stage::g_stage->addChild(achievement);
    Stage::g_stage->showContributionNotice();
    wait(1);
    // A full second passes with the achievement on the stage, so the notice is held back by it and
    // not merely slow. Once the achievement is removed, half a second is enough.
    EXPECT_FALSE(shown<ContributionNotice>());
    achievement->removeFromParent();
    wait(0.5);
    EXPECT_TRUE(shown<ContributionNotice>());
    picture("contribution_notice");
    wait(5);
    EXPECT_FALSE(shown<ContributionNotice>());
}

TEST_F(RankingTest, TheCountOfAllShowsItsDigits)
{
    enterWith("none");
    const auto count = readUI<ContributionNumberFx>("event_global_count");
    const auto digits = [&] {
        std::string all;
        // Label 10 holds the highest place and label 1 the units, so counting down reads the
        // number from left to right.
        for (int digit = 10; digit > 0; --digit)
            all += textOf(count.get(), "lbl_cur_count_" + std::to_string(digit));
        return all;
    };
    count->setCount(0);
    EXPECT_EQ(digits(), "0000000000");
    EXPECT_EQ(Player::of(count.get())->running(), "");
    count->setCount(1200);
    EXPECT_EQ(digits(), "0000001200");
    // The animation goes by how many digits the number fills: 1200 fills four, while 0 runs none
    // at all.
    EXPECT_EQ(Player::of(count.get())->running(), "04");
    // Too large for 32 bits, and it fills all ten places.
    count->setCount(8'000'000'123);
    EXPECT_EQ(digits(), "8000000123");
}

TEST_F(RankingTest, TheWindowShowsTheLeadersAndThePlayersNeighbourhood)
{
    enterWith("RANKING_ORDER_MASS@0..40000");
    server().use([](server::World& world) {
        // Forty scores from 5000 down to 1100. The player's later 2050 has thirty of them above
        // it, 5000 to 2100, which makes him 31st.
        for (int i = 0; i < 40; ++i)
            server::addPoints(world.addPlayer("new"), "RANKING_ORDER_MASS", 5000 - i * 100);
    });
    // The event board tag is not saved here, so this opening leads into the story instead of the
    // window.
    Stage::g_stage->openRankingUI();
    EXPECT_FALSE(shown<RankingUI>());
    play("until auto_btn 5\n tap auto_btn\n until btn_ranking 30\n settle\n wait 0.5"); // its story opens it
    EXPECT_EQ(text("label_rank"), "--");
    EXPECT_FALSE(shows("btn_rank_type")) << "he has no neighbourhood yet";
    tap("close_ranking");

    score(2050);
    openRanking();
    EXPECT_EQ(textOf(findTopmost(shown<RankingPage>(), "own"), "label_rank"), "31");
    EXPECT_FALSE(shows("own_mark"));
    // Switches from the leaders, where 31st place has no marked row, to the places around his own.
    tap("btn_rank_type");
    wait(0.3);
    EXPECT_TRUE(shows("own_mark"));
    picture("ranking_near");
    tap("btn_rank_reward");
    EXPECT_TRUE(shown<RankRewardPageItem>());
    tap("btn_score_reward");
    EXPECT_TRUE(shows("Next reward"));
    tap("tip_btn");
    wait(1);
    EXPECT_TRUE(shown<RankingHelpUI>());
    tap("close_help");
    Input::tap({3, 3});
    wait(0.5);
    EXPECT_TRUE(shown<RankingUI>()) << "only its button closes it";
}

TEST_F(RankingTest, ATappedRowLeadsToItsFarm)
{
    enterWith("RANKING_ORDER_MASS@0..40000");
    score(9000);
    openRanking();
    tap("Sunny Acres");
    EXPECT_FALSE(shows("visit_btn")) << "he is at home";
    tap("Mina's Meadow");
    wait(0.3);
    tap("visit_btn");
    // The visit is over the wire, so the test waits until the home shown is Mina's, user 201.
    until("her farm is shown", [] { return EnvMgr::instance()->homeUserId == kMina; });
    EXPECT_FALSE(shown<RankingUI>());
}

TEST_F(RankingTest, ARefusedRankingIsToldAndLeavesTheOtherPages)
{
    enterWith("RANKING_ORDER_MASS@0..40000");
    // Both the refusal and the expected fault must be in place before the window opens, since
    // opening it sends the request.
    server().refuseNext("ranking_get");
    expectFault("processRankingGet");
    openRanking();
    ASSERT_TRUE(shown<MsgBox>());
    EXPECT_FALSE(Stage::g_stage->isPacketLoadingVisible());
    tap("ok");
    tap("btn_rank_reward");
    EXPECT_TRUE(shown<RankRewardPageItem>());
}

TEST_F(RankingTest, AnOpenWindowFollowsItsEventToTheResultAndToTheEnd)
{
    // Each pair joins the events with the Stage method that opens their window. The list compiles
    // only while both methods have the same signature, as its pairs must be of one type.
    for (const auto& [events, open] :
         {std::pair{"RANKING_ORDER_MASS@0..600,RANKING_ORDER_MASS_VIEW@600..1200", &Stage::openRankingUI},
          std::pair{"BATTLE_RANKING@0..600,BATTLE_RANKING_VIEW@600..1200", &Stage::openBattleRankingUI}}) {
        SCOPED_TRACE(events);
        enterWith(events);
        FileMgr::instance()->saveEventBoardTag("1");
        (Stage::g_stage->*open)();
        settle();
        wait(0.5);
        EXPECT_TRUE(shows("time_left"));
        // From 0..600 into the view event of 600..1200, with the window left open.
        play("clock +700\n wait 2");
        settle();
        EXPECT_TRUE(shows("Final ranking"));
        EXPECT_TRUE(shows("Kofi Hill"));
        play("tap btn_score_reward\n wait 0.3\n picture ranking-final-steps.png");
        // 700 and 600 make 1300, past the end of the view event at 1200.
        play("clock +600\n wait 2");
        ASSERT_TRUE(shown<MsgBox>());
        tap("ok");
        EXPECT_FALSE(shown<RankingScreen>());
        (Stage::g_stage->*open)();
        EXPECT_TRUE(shown<MsgBox>()) << "nothing opens without an event, and he is told";
        EXPECT_FALSE(shown<RankingScreen>());
    }
}

} // namespace
