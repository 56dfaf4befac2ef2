/*
 * Plays queued path stretches and named actions on a walker and on a sprite, then checks where the
 * figure stands, which way it faces and which actions were played. The fixture puts the walker in
 * the scene and gives it three actions that write their names to one shared list. The tests queue
 * stretches, start them and let a set number of frames pass. The numbers work out at thirty frames
 * a second, with one extra frame for the start.
 */
#include "Map/ActionSprite.h"
#include "Map/Actor.h"
#include "engine/Faults.h"
#include "engine/Player.h"
#include "tests/EngineTest.h"
#include "tests/Map/Walker.h"
#include "tests/PackagedContent.h"

namespace {

using Names = std::vector<std::string>;

class ActionLayerTest : public EngineTest
{
protected:
    ActionLayerTest()
    {
        Faults::take();
        scene->addChild(walker);
        for (const char* name : {"a", "b", "c"})
            walker->insertAction(name, call([this, name] { played.emplace_back(name); }));
    }

    PackagedContent content;
    Ref<Walker> walker = Actor::load<Walker>(Walker::kFile);
    Names played;
};

TEST_F(ActionLayerTest, AWalkWaitsTurnsAndGoesOnWithoutAHitch)
{
    walker->setPosition(100, 0);
    walker->insertPath({.m_actionName = "a", .m_targetPos = {50, 0}, .m_speed = 100, .m_delay = 0.5f});
    for (const float x : {60.f, 70.f, 80.f, 90.f, 100.f, 200.f})
        walker->insertPath({.m_actionName = "b", .m_targetPos = {x, 0}, .m_speed = 100});
    walker->startPath();
    frames(1 + 14);
    EXPECT_TRUE(played.empty() && !walker->facesLeft());
    frames(7);
    EXPECT_NEAR(walker->position().x, 80, 0.01);
    EXPECT_TRUE(played == Names{"a"} && walker->facesLeft());
    // Nine frames cover the 30 units left to 50 and thirty the 100 units back to 150. A frame lost
    // at each of the six starts on the way would leave the walker 20 units short.
    frames(39);
    EXPECT_NEAR(walker->position().x, 150, 0.01) << "no frame is lost between the stretches";
    EXPECT_FALSE(walker->facesLeft());
    frames(20);
    EXPECT_NEAR(walker->position().x, 200, 0.01);
    EXPECT_FALSE(walker->hasPath());
}

TEST_F(ActionLayerTest, StretchesWithoutAWayStillPlayEachAction)
{
    walker->insertPath({.m_actionName = "a", .m_speed = 10});
    walker->insertPath({.m_actionName = "b", .m_targetPos = {500, 0}});
    walker->insertPath({.m_actionName = "unknown"});
    walker->insertPath({.m_actionName = "c"});
    walker->startPath();
    frames(2);
    EXPECT_EQ(played, Names({"a", "b", "c"}));
    EXPECT_EQ(walker->position(), Point()) << "without a speed it stays";
}

TEST_F(ActionLayerTest, AStretchThatDoesNotWaitStartsTheNextOneWithIt)
{
    walker->insertPath({.m_targetPos = {100, 0}, .m_speed = 100, .m_noWait = true});
    walker->insertPath({.m_actionName = "b", .m_delay = 0.25f});
    walker->startPath();
    // After 0.5 s the walk is half done and b has played at 0.25 s. Had b waited for the walk, it
    // would play at 1.25 s.
    frames(1 + 15);
    EXPECT_EQ(played, Names{"b"});
    EXPECT_NEAR(walker->position().x, 50, 0.01);
}

TEST_F(ActionLayerTest, RepeatingStretchesLoopUntilTheyAreRemoved)
{
    walker->insertPath({.m_actionName = "c"});
    for (const char* name : {"a", "b"})
        walker->insertPath({.m_actionName = name, .m_delay = 1, .m_repeat = true});
    walker->startPath();
    // The delays put a at 1, 3 and 5 s and b at 2 and 4 s. The stretch with c does not repeat, so
    // the loop leaves it out.
    Engine::run(5.5);
    walker->removeAllPath();
    Engine::run(2);
    EXPECT_EQ(played, Names({"c", "a", "b", "a", "b", "a"}));
}

TEST_F(ActionLayerTest, ALoopThatTakesNoTimeLetsFramesPass)
{
    for (const bool noWait : {false, true}) {
        played.clear();
        walker->insertPath({.m_actionName = "a", .m_noWait = noWait, .m_repeat = true});
        // The fault is only a report: the stretch is queued all the same, and its loop has to give
        // way after about one round a frame.
        EXPECT_EQ(Faults::take(), Names{"Assert failed: repeat delay cannot be 0."});
        walker->startPath();
        frames(10);
        EXPECT_NEAR(static_cast<double>(played.size()), 10, 1) << noWait;
        walker->removeAllPath();
    }
}

TEST_F(ActionLayerTest, AnActionReplacesTheLastOneOrHoldsItForAWhile)
{
    walker->insertAction("right", moveBy(10, {300, 0}));
    // A name that is taken keeps its first action, which is why the walker ends up at +10 and not
    // at -10.
    walker->insertAction("right", moveBy(10, {-300, 0}));
    walker->insertAction("rest", delay(0.5f));
    walker->doAction("right");
    frames(11);
    // The rest lasts 0.5 s and fills the 15 frames below, then the move goes on from 10 at one
    // unit a frame.
    walker->doAction("rest", true);
    frames(15);
    EXPECT_NEAR(walker->position().x, 10, 0.01);
    EXPECT_EQ(walker->getCurActionName(), "right");
    frames(11);
    walker->doAction("a");
    frames(30);
    EXPECT_NEAR(walker->position().x, 20, 1.01);
}

TEST_F(ActionLayerTest, AFileThatCannotBeReadGivesNoActor)
{
    EXPECT_TRUE(walker->animationManager()->has("walk"));
    EXPECT_FALSE(Actor::load<Walker>("nobody"));
    EXPECT_EQ(Faults::take().back(), "Assert failed: Actor init failure.");
}

TEST_F(ActionLayerTest, ASpriteTurnsItselfAndRepeatsItsWholeQueue)
{
    const auto sprite = inScene<ActionSprite>();
    ASSERT_TRUE(sprite->initWithSpriteFrameName("resident_shadow.png"));
    sprite->insertAction("a", call([this] { played.emplace_back("a"); }));
    sprite->insertPath({.m_actionName = "a", .m_targetPos = {-100, 0}, .m_speed = 100});
    sprite->insertPath({.m_speed = 100});
    sprite->setRepeat(true);
    sprite->startPath();
    // Each way takes 1 s, so at 1.5 s the sprite is coming back to the right, and at 2.5 s it is
    // on its second way left.
    Engine::run(1.5);
    EXPECT_EQ(sprite->scaleX(), 1);
    Engine::run(1);
    EXPECT_EQ(sprite->scaleX(), -1);
    sprite->removeAllPath();
    Engine::run(3);
    EXPECT_EQ(played, Names({"a", "a"}));
    EXPECT_TRUE(sprite->isSelected({-100, 0}));
    EXPECT_FALSE(sprite->isSelected({}));
}

} // namespace
