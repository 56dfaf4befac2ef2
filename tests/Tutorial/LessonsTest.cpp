// The tutorial as a new player meets it. tests/play/tutorial.txt plays it straight through.
#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/MapObject.h"
#include "Options/NoticeUI.h"
#include "Progress/AchieveNotice.h"
#include "Retention/LoginBonusUI.h"
#include "Toolkit/NodeIndicator.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Json.h"
#include "host/Pupil.h"
#include "tests/FarmTest.h"

namespace {

// The limit for a single stretch of following the finger; tests that cross several lessons pass a
// multiple of it.
constexpr double kLessonSeconds = 120;

class LessonsTest : public FarmTest
{
protected:
    void SetUp() override { phone.setFirstFarm("new"); }

    static bool isSet(const char* flag) { return TutorialMgr::g_tutorialFlags.contains(flag); }
    /// Who has thrown his order away ends at level 3, and meets his first resident later.
    static bool isThrough()
    {
        // The level is read at each call, so the goal can move while the pupil is under way:
        // INTRO_END is enough up to level 3, but from level 4 on HERO_SHOWN is needed.
        return isSet(InventoryMgr::instance()->getLevel() < 4 ? "INTRO_END" : "HERO_SHOWN");
    }
    // The category has to be loaded on the current stage, since the script is dereferenced at
    // once.
    static bool isOver(const char* category) { return Stage::g_stage->tutorial(category)->finished; }
    static int savePoint() { return Stage::g_stage->tutorial("STAGE")->savedIndex; }

    static int invitation()
    {
        // Relies on the STAGE script having a step with startLevel 5; the first such step marks
        // where the invitation begins.
        return (*std::ranges::find(Stage::g_stage->tutorial("STAGE")->steps, 5, &TutSeq::startLevel))->index;
    }

    // Puts the player at level 5 right at the invitation. The farm is entered first because
    // invitation() reads the script from the running stage, and the restart afterwards makes the
    // game take up the changed player.
    void beInvited()
    {
        phone.setFirstFarm("settled");
        enterFarm();
        changePlayer([step = invitation()](Json::Value& player) {
            player["status"]["level"] = 5;
            // Emptied before STAGE is written, so that no progress of other categories is left and
            // the saved step is the whole tutorial state. Steps are kept as strings, hence the
            // conversion.
            player["tutorials"] = {};
            player["tutorials"]["STAGE"]["step"] = std::to_string(step);
        });
        restart();
    }

    void follow(const std::function<bool()>& isSo, double seconds)
    {
        // followUntil only tells whether the goal was reached. Passing the same condition to until
        // with no time left turns a miss into a failure that names the save point where the pupil
        // got stuck.
        if (!host::pupil::followUntil(isSo, seconds))
            until("the finger leads on from step " + std::to_string(savePoint()), isSo, 0);
    }
};

TEST_F(LessonsTest, TheyEndAlsoWithARestartAtEverySavePoint)
{
    phone.setEvents("calendar,notices");
    enterFarm();
    int restarts = 0;
    // Kept outside the loop so that it outlasts the restarts; only the first news of the whole run
    // is judged.
    bool wasGreetedByNews = false;
    // Each round runs from one save point to the next and then restarts, so the saved progress has
    // to carry the pupil on each time. The loop ends once the step before the invitation is saved.
    for (; savePoint() < invitation() - 1; ++restarts) {
        const int from = savePoint();
        follow(
            [&] {
                const Stage* farm = Stage::g_stage;
                const bool hasNews = farm->firstChild<NoticeUI>() || farm->firstChild<LoginBonusUI>() ||
                                     farm->firstChild<AchieveNotice>();
                // hasNews is tested first, so the exchange sets the flag just when news is really
                // there. From then on it yields true and the check is not repeated.
                if (hasNews && !std::exchange(wasGreetedByNews, true)) {
                    EXPECT_TRUE(isSet("INTRO_END")) << "news get in the way at step " << from;
                }
                return savePoint() > from;
            },
            kLessonSeconds);
        restart();
    }
    EXPECT_TRUE(wasGreetedByNews);
    EXPECT_TRUE(isThrough());
    // Guards against a loop that ends early, for instance because the save points jump ahead, and
    // so tests next to nothing.
    EXPECT_GT(restarts, 20);
    EXPECT_EQ(InventoryMgr::instance()->getLevel(), 4);
    // The condition is never met, so the pupil goes on for the full ten seconds. The follow helper
    // would count that as a failure, so it is not used here.
    host::pupil::followUntil([] { return false; }, 10); // the notices
    EXPECT_FALSE(host::pupil::move()) << "no finger is left";
    EXPECT_EQ(json::number(player()["residents"]["resident_list"][0], "slot"), 1);
    judge();
}

TEST_F(LessonsTest, WhatWasDoneAheadOfItsLessonTakesNoOtherAlongWhenTheGameEnds)
{
    enterFarm();
    // Harvests six fields in one sweep, goes on to the sowing lesson, and there buys and feeds a
    // chicken, which belongs to a later lesson.
    play(R"(follow harvest_icon 40
        press harvest_icon
        move object:field#1 0.3
        move object:field#2 0.3
        move object:field#3 0.3
        move object:field#4 0.3
        move object:field#5 0.3
        move object:field#6 0.3
        release
        follow "Tap the empty field, then drag the wheat onto it." 60
        wait 1
        tap object:chicken_coop
        until yes 2
        tap yes
        until "Chicken" 3
        tap "Chicken"
        until "Buy" 2
        tap "Buy"
        wait 1
        tap object:chicken_coop
        until feed_icon 2
        press feed_icon
        move figure 0.3
        release
        wait 1)");
    restart();
    // The sowing lesson has to come back after the restart, although the feeding that follows it
    // is already done.
    play(R"(follow "Tap the empty field, then drag the wheat onto it." 60)");
    follow([] { return InventoryMgr::instance()->getObjectCountMapped(500001) == 8; }, kLessonSeconds);
    play(R"(follow "Tap the hen, then the button with the gem." 30)"); // she has been fed
    follow([] { return InventoryMgr::instance()->getLevel() == 3; }, kLessonSeconds);
    judge();
}

TEST_F(LessonsTest, TheyCanBeFinishedAfterTheMonkey)
{
    enterFarm();
    // What the pupil achieves between the monkey's runs is not judged; it only allows the loop to
    // stop early. The verdict is the follow below, with 5 times 120, so 600 seconds.
    for (int seed = 31; seed <= 36 && !isThrough(); ++seed) {
        play("monkey " + std::to_string(seed) + " 40");
        host::pupil::followUntil(isThrough, 20);
    }
    follow(isThrough, 5 * kLessonSeconds);
    judge();
}

TEST_F(LessonsTest, MovingIsTaughtWhenItCanBeDone)
{
    phone.setFirstFarm("returning");
    enterFarm();
    changePlayer([](Json::Value& player) {
        // One level short and without experience, so that the exact amount given further down
        // brings the level at which moving is allowed.
        player["status"]["level"] = MapObject::kLevelForMoving - 1;
        player["status"]["exp"] = 0;
    });
    restart();
    // A press of 1.3 seconds is a long hold, which brings up the flip button only once the level
    // allows moving.
    const auto holdBakery = [this] {
        play("look object:bakery\n press object:bakery\n wait 1.3\n release\n wait 0.5");
    };
    holdBakery();
    EXPECT_FALSE(shows("flip_btn"));
    play("tap 400 20\n wait 1");

    // Here the effect does credit its experience: starting from 0, what the current level needs
    // lifts the player by exactly one level.
    Stage::g_stage->showExpEffect(Point{}, DataMgr::instance()->getNeedExp(MapObject::kLevelForMoving - 1),
                                  0);
    follow([] { return shows("Moving things"); }, 60);
    // The lesson has to be gone before the bakery is held again, so that the button seen then does
    // not come from the lesson.
    follow([] { return !host::pupil::isLed() && !shows("Moving things"); }, 10);
    holdBakery();
    EXPECT_TRUE(shows("flip_btn"));
}

TEST_F(LessonsTest, WhoStraysIsLedBack)
{
    enterFarm();
    play(R"(follow "Tap the wheat, then drag the sickle over it." 60)");
    wait(1);
    EXPECT_FALSE(shows("signpost"));
    // The drag moves the taught field out of view, which brings the signpost; a tap on it leads
    // back to the finger on the map.
    play("drag 400 200 100 120 0.3\n wait 2\n picture signpost.png\n tap signpost\n wait 1");
    EXPECT_FALSE(shows("signpost"));
    EXPECT_TRUE(shows("map_finger"));

    follow([] { return shows("menu_ship"); }, 3 * kLessonSeconds);
    // Leaves the order board in the middle of its lesson and opens it again.
    play("wait 1\n tap close\n until-not menu_ship 5\n wait 1\n tap object:order_truck\n wait 1");
    EXPECT_TRUE(NodeIndicator::findGlobalKey("LESSON")) << "the board is a new one, and has the finger too";
    follow([] { return !shows("menu_ship") && !NodeIndicator::findGlobalKey("LESSON"); }, 10);
    // With the lesson over, a further opening of the board must bring no finger.
    play("wait 1\n tap object:order_truck\n until close 2\n wait 1");
    EXPECT_FALSE(NodeIndicator::findGlobalKey("LESSON"));

    // He takes his pay before he is told to, and ends the game: the lesson goes on from the new level.
    play(R"(follow "Sow wheat again. One swipe sows many fields!" 30)");
    play("wait 8\n tap object:field#7\n wait 8\n expect icon1\n expect-not more"); // he reads slowly
    play("tap 400 20\n wait 16\n tap object:order_truck\n wait 3");
    // NPC orders stay locked at this point; they open once the level screen below has been
    // confirmed.
    EXPECT_FALSE(InventoryMgr::instance()->isNpcOrderUnlocked());
    judge();
    untilShown("level_label");
    play("wait 1\n tap ok_btn\n wait 1");
    EXPECT_TRUE(InventoryMgr::instance()->isNpcOrderUnlocked());
}

TEST_F(LessonsTest, AtLevelFiveTheFingerLeadsToTheUncleAndHomeAgainOnce)
{
    beInvited();
    follow([] { return shows("uncle_icon"); }, kLessonSeconds);
    wait(1);
    picture("invitation");
    // The HOME finger appears at the uncle's and leads back; the journey counts as done when both
    // scripts have finished.
    follow([] { return NodeIndicator::findGlobalKey("HOME"); }, kLessonSeconds);
    EXPECT_TRUE(EnvMgr::instance()->isUnclesHome());
    wait(1);
    picture("at_the_uncles");
    follow([] { return isOver("STAGE") && isOver("STAGE_UNCLE"); }, kLessonSeconds);
    EXPECT_TRUE(EnvMgr::instance()->isOwnHome());
    restart();
    wait(3);
    // With both scripts saved as finished, nothing may lead the player after a restart.
    EXPECT_FALSE(host::pupil::move());
}

TEST_F(LessonsTest, WhoEndsTheGameAtTheUnclesIsLedThereAgain)
{
    beInvited();
    // Waiting for the more button as well ensures that the uncle's script is in the middle of its
    // talk when the game ends.
    follow([] { return EnvMgr::instance()->isUnclesHome() && shows("more"); }, kLessonSeconds);
    restart();
    follow([] { return isOver("STAGE") && isOver("STAGE_UNCLE"); }, kLessonSeconds);
    EXPECT_TRUE(EnvMgr::instance()->isOwnHome());
    judge();
}

TEST_F(LessonsTest, TheLotterysLessonWaitsUntilItIsAskedForAndThenEnds)
{
    beInvited();
    changePlayer([](Json::Value& player) { player["status"]["level"] = 8; });
    restart();
    wait(3);
    // The lottery's lesson must not start by itself, even after three seconds at a level of 8.
    EXPECT_FALSE(host::pupil::move());
    Stage::g_stage->activateTutorial("GACHA");
    untilShown("more");
    follow([] { return isOver("GACHA"); }, 10);
    restart();
    Stage::g_stage->activateTutorial("GACHA");
    // Nobody follows the finger this time, so being over after half a second means that the saved
    // end was taken up and the talk not repeated.
    wait(0.5);
    EXPECT_TRUE(isOver("GACHA")) << "it is given once";
}

} // namespace
