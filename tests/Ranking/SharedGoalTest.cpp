// The goal that all players share: the mayor who collects for it, and what becomes of a delivery.
#include "Base/EnvMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Ranking/ContributionEvent.h"
#include "Ranking/ContributionMgr.h"
#include "Ranking/ContributionNPC.h"
#include "Ranking/ContributionUI.h"
#include "server/Rankings.h"
#include "tests/FarmTest.h"

namespace {

// Follows a goal that players fill together, from the mayor's first talk through a delivery to the
// result and his leaving. The tests tap the mayor and his window as a player would, while the
// deliveries of others go straight into the server's world and have to reach the app from there.
// Event times are given as ranges around the start, and moving the clock carries a test from one
// phase to the next.
constexpr int kBread = 100030;

class SharedGoalTest : public FarmTest
{
protected:
    // By default the goal has begun 5 seconds ago and ends at 600. The wait gives the mayor time
    // to come before a test taps him.
    void enter(const std::string& choice = "ORDER_EVERY_COUNT@-5..600")
    {
        phone.setFirstFarm("grown");
        phone.setEvents(choice);
        enterFarm();
        wait(3);
    }
    /// At the first touch he tells what it is about, and then opens the window.
    void meetMayor()
    {
        tap("guest:mayor");
        tap("auto_btn");
        untilShown("btn_register");
        wait(0.5);
    }
    /// The talk goes on by itself since the first one.
    static void hearMayor()
    {
        // Unlike in meetMayor, auto_btn is awaited but not tapped: a tap would switch off the talk
        // that already runs by itself. Twelve seconds let it finish.
        tap("guest:mayor");
        untilShown("auto_btn");
        wait(12);
    }
    void othersDeliver(int count)
    {
        // Credits one neighbour on the server and leaves the app's total alone, so a test has to
        // wait until the app hears of it.
        server().use([&](server::World& world) {
            server::addPoints(world.player(world.sampleNeighbours().at(0)), "ORDER_EVERY_COUNT", count);
        });
    }
    static void choose(int count)
    {
        while (count-- > 0)
            tap("btn_item_add");
    }
    static int bread() { return InventoryMgr::instance()->getCount(kBread); }
    // For use only while a contribution event is valid in the app, since the result is
    // dereferenced at once.
    static ContributionEvent& goal() { return *EventMgr::instance()->getValidContributionEvent(); }
};

TEST_F(SharedGoalTest, ADeliveryRaisesTheTotalAndEarnsItsRewards)
{
    enter("ORDER_EVERY_COUNT");
    changePlayer([](Json::Value& player) { player["items"][std::to_string(kBread)] = 21; });
    // The bread was written into the saved player, and the restart makes the app load it.
    restart();
    wait(3);
    meetMayor();
    const std::int64_t before = goal().globalCount;
    EXPECT_GT(before, 0) << "the neighbours have begun";
    EXPECT_EQ(text("lbl_my_left_count"), "21");
    choose(2);
    EXPECT_EQ(text("lbl_my_count"), "x2");
    othersDeliver(10);
    until("the open window hears of it", [&] { return goal().globalCount == before + 10; });
    EXPECT_EQ(text("lbl_my_count"), "x2") << "the choice stays";
    picture("shared-goal");
    // Adds to the two already chosen, so twenty of the 21 are delivered and one bread is left.
    choose(18);
    // Counted before the delivery, so that the reward's mail shows as one more.
    const std::size_t mails = player()["mail"].size();
    tap("btn_register");
    untilGone("btn_register");
    untilShown("Your gift is in the mailbox.");
    picture("shared-goal-notice");
    EXPECT_EQ(bread(), 1);
    settle();
    EXPECT_EQ(player()["mail"].size(), mails + 1) << "for twenty of his own";

    tap("guest:mayor");
    untilShown("btn_register");
    // The 10 of the neighbour and his own 20.
    until("the total has come", [&] { return goal().globalCount == before + 30; });
    tap("btn_score_reward");
    wait(0.5);
    picture("shared-goal-rewards");
    tap("btn_ranking");
    wait(0.5);
    picture("shared-goal-ranking");
    tap("btn_RankingReward");
    wait(0.5);
    picture("shared-goal-places");
    tap("close_ranking");
    judge();
}

TEST_F(SharedGoalTest, ADeliveryThatComesTooLateGivesTheGoodsBack)
{
    enter();
    meetMayor();
    const int before = bread();
    choose(3);
    // The event ends at 600, so the server is past it while the window with three chosen loaves is
    // still open.
    server().advanceClock(700);
    tap("btn_register");
    untilShown("This event has ended.");
    EXPECT_EQ(bread(), before);
    EXPECT_EQ(goal().score, 0);
}

TEST_F(SharedGoalTest, TheMayorTellsOfTheGoalTheResultAndTheEnd)
{
    // A past goal, the running one, its result and a later goal. The past one is there so that a
    // result taken from the wrong event would be noticed.
    enter("ORDER_EVERY_COUNT@-900..-300,ORDER_EVERY_COUNT@-5..600,ORDER_EVERY_COUNT_VIEW@600..1200,"
          "ORDER_EVERY_COUNT@3000..9000");
    meetMayor();
    // Kept now, because goal() needs a valid contribution event and the result phase is another
    // event.
    const int goalId = goal().eventId;
    tap("close_ranking");
    untilGone("btn_register");
    // He has just told what there is to tell, so no mark calls the player to him.
    EXPECT_FALSE(shown<ContributionNPC>()->hasNotice());

    othersDeliver(1000);
    // With the thousand delivered, the app starts anew and the mayor has fresh news, which he
    // tells before the window opens again.
    restart();
    wait(3);
    EXPECT_TRUE(shown<ContributionNPC>()->hasNotice());
    picture("shared-goal-reached");
    hearMayor();
    tap("guest:mayor");
    untilShown("btn_register");
    wait(0.6);
    picture("shared-goal-complete");
    tap("close_ranking");

    play("clock +610"); // its ranking follows
    wait(3);
    EXPECT_TRUE(shown<ContributionNPC>()->hasNotice());
    tap("guest:mayor");
    untilShown("lbl_result");
    wait(0.5);
    picture("shared-goal-result");
    EXPECT_EQ(ContributionMgr::instance()->goalId(), goalId) << "not that of the event before";
    tap("close_ranking");
    wait(1);
    EXPECT_FALSE(shown<ContributionNPC>()->hasNotice());

    // 610 and 600 lead beyond 1200, where the result ends. He now talks without being tapped, and
    // leaves once he has been heard.
    play("clock +600");
    wait(3);
    EXPECT_TRUE(shown<ContributionNPC>()->isTalking());
    picture("shared-goal-over");
    hearMayor();
    EXPECT_FALSE(shown<ContributionNPC>());

    // The clock stands at 3110 after this, inside the goal that starts at 3000.
    play("clock +1900"); // to the next goal, of which he need not tell the same again
    wait(3);
    tap("guest:mayor");
    untilShown("btn_register");
    judge();
}

} // namespace
