// What the people of a home have for a visitor: hearts on the farm, leaves in the house.
#include "Base/EnvMgr.h"
#include "House/Residents/HouseResidentMgr.h"
#include "Residents/ResidentMgr.h"
#include "engine/Durations.h"
#include "tests/House/HouseTest.h"

namespace {

constexpr std::int64_t kMina = 201;

// Runs one and the same check on the farm and in the house, since both managers serve as a
// Household and both kinds of people as a Dweller.
class VisitGiftsTest : public HouseTest
{
protected:
    using Check = std::function<void(Household& home, Dweller& one, Dweller& other)>;

    void SetUp() override { enterFarm(); }

    /// At Mina's, first on her farm and then in her house.
    void visit(const Check& check)
    {
        goToFarm(kMina);
        wait(5);
        // Looked up after the arrival, so that the first two people are those of the place
        // visited. There must be at least two of them.
        const ResidentMgr& residents = *ResidentMgr::instance();
        receive(*ResidentMgr::instance(), *residents.getResidentFromIndex(0),
                *residents.getResidentFromIndex(1), check);
        goInto(kMina);
        wait(5);
        const HouseResidentMgr& lodgers = *HouseResidentMgr::instance();
        receive(*HouseResidentMgr::instance(), *lodgers.getHouseResidentFromIndex(0),
                *lodgers.getHouseResidentFromIndex(1), check);
    }

private:
    static void receive(Household& home, Dweller& one, Dweller& other, const Check& check)
    {
        // Whoever has nothing to give yet is made to offer it now, so a check begins with two
        // balloons.
        for (Dweller* giver : {&one, &other})
            if (!giver->hasRewardBalloon())
                giver->showVisitReward();
        check(home, one, other);
    }
};

TEST_F(VisitGiftsTest, TheAnswerToOneForgetsNoLaterOne)
{
    visit([this](Household& home, Dweller& one, Dweller& other) {
        play("troubles 1 100 late");
        one.claimVisitReward();
        // Read without waiting: a claim counts at once, before the server has answered.
        const int each = home.visitRewardToday();
        EXPECT_GT(each, 0);
        wait(0.3);
        other.claimVisitReward();
        // For six seconds, while the answers come in, the sum must stay at two gifts. An answer to
        // the first claim that set it back to one would show here.
        for (int i = 0; i < 60; ++i) {
            wait(0.1);
            ASSERT_EQ(home.visitRewardToday(), 2 * each) << i;
        }
        play("troubles 1 0");
    });
    judge();
}

TEST_F(VisitGiftsTest, TheLastOneOfTheDayEndsTheGiving)
{
    changePlayer([](Json::Value& player) {
        // The tally carries the number of its day and holds for that day alone.
        const std::int64_t today = EnvMgr::instance()->serverNow() / engine::kDay;
        // Set so close to the day's limit that a single gift reaches it, on the farm and in the
        // house alike.
        player["visit_rewards"] = server::record({{"day", today}, {"points", 290}});
        player["house_visit_rewards"] = server::record({{"day", today}, {"leaves", 95}});
    });
    restart();
    visit([](Household& home, Dweller& one, Dweller& other) {
        one.claimVisitReward();
        EXPECT_TRUE(home.hasAllVisitRewards());
        // The other one has not been claimed, yet her balloon goes too.
        EXPECT_FALSE(other.hasRewardBalloon());
    });
    judge();
}

TEST_F(VisitGiftsTest, WhoLeavesTheGameOpenOverNightHasThoseOfTheNewDay)
{
    for (const bool isOnVisit : {false, true}) {
        changePlayer([](Json::Value& player) {
            // Worked out afresh in each round, as the first one ends a day later.
            const std::int64_t today = EnvMgr::instance()->serverNow() / engine::kDay;
            player["visit_rewards"] = server::record({{"day", today}, {"points", 300}});
        });
        restart();
        EXPECT_TRUE(ResidentMgr::instance()->hasAllVisitRewards());
        if (isOnVisit)
            goToFarm(kMina);
        // 86400 seconds are one whole day, so the number of the day rises by one at whatever hour
        // the test runs.
        play(isOnVisit ? "clock +86400" : "away 86400");
        settle();
        EXPECT_FALSE(ResidentMgr::instance()->hasAllVisitRewards()) << isOnVisit;
    }
}

TEST_F(VisitGiftsTest, OneThatIsRefusedIsStillToBeHad)
{
    // One refusal on the farm and one in the house, both announced before they happen.
    expectFault("processGetVisitReward failed");
    expectFault("processHouseGetVisitReward failed");
    visit([this](Household& home, Dweller& one, Dweller&) {
        play(std::string("refuse ") + (StageHouse::g_stageHouse ? "house_" : "") +
             "social_visit_resident_reward");
        one.claimVisitReward();
        // The balloon goes with the claim and comes back when the refusal arrives.
        EXPECT_FALSE(one.hasRewardBalloon());
        settle();
        EXPECT_EQ(home.visitRewardToday(), 0);
        EXPECT_TRUE(one.hasRewardBalloon());
        tap("ok");
        // The refusal held for one request; this second claim goes through.
        one.claimVisitReward();
        settle();
        EXPECT_GT(home.visitRewardToday(), 0);
    });
}

} // namespace
