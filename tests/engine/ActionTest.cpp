/*
 * Plays actions on nodes frame by frame and checks what has happened after a counted number of
 * frames. Actions are built from calls, waits and moves, nested by sequence, together, forever and
 * ease, and handed to a node's run, which by default starts nothing before the next frame. The
 * expected counts rest on 30 frames a second, the first of which passes no time, so a move of one
 * second ends in the 31st.
 */
#include "tests/EngineTest.h"

#include <limits>

namespace {

using ActionTest = EngineTest;

TEST_F(ActionTest, NeverRunsInsideTheCallThatStartsIt)
{
    auto node = inScene<Node>();
    std::string order;
    node->run(call([&] {
        order += "a";
        node->run(call([&] { order += "c"; }));
        order += "b";
    }));
    EXPECT_EQ(order, "");
    frames(1);
    EXPECT_EQ(order, "ab");
    frames(1);
    EXPECT_EQ(order, "abc");
}

TEST_F(ActionTest, WhatIsDueTogetherRunsEvenAfterRemoveSelfButNotAfterStop)
{
    std::string order;
    // The inner sequence and the zero wait take no time, so a and b fall due in the very step of
    // the first action. The 0.01 s before late push it into a later frame.
    const auto steps = [&](Action first) {
        return sequence({sequence({first, call([&] { order += "a"; })}), delay(0),
                         call([&] { order += "b"; }), delay(0.01f), call([&] { order += "late"; })});
    };
    auto removed = inScene<Node>();
    removed->run(steps(removeSelf()));
    frames(1);
    EXPECT_EQ(order, "ab");

    auto stopped = inScene<Node>();
    // Both nodes stop in the middle of their first step, so not even the a that is due at the same
    // moment may follow, and order keeps what the first node wrote.
    stopped->run(steps(call([&] { stopped->stopActions(); })));
    auto closed = inScene<Node>();
    closed->run(steps(call([&] { closed->removeFromParent(); })));
    frames(3);
    EXPECT_EQ(order, "ab");
    EXPECT_FALSE(stopped->hasActions());
}

TEST_F(ActionTest, MovesAddUpAndEndExactly)
{
    auto node = inScene<Node>();
    node->run(moveBy(1, {10, 0}));
    node->run(moveBy(1, {0, 10}));
    frames(15);
    // A shift from outside halfway through has to survive: the moves add their share to the
    // present position, so x ends at 10 + 5.
    node->setPosition(node->position() + Point{5, 0});
    frames(16);
    EXPECT_FLOAT_EQ(node->position().x, 15);
    EXPECT_FLOAT_EQ(node->position().y, 10);

    // 0.7 s are 21 frames after the first, so the 23rd is one to spare. The comparison is exact,
    // because a move has to end on its target and not on a sum of rounded steps.
    node->run(moveTo(0.7f, {0.1f, 333.3f}));
    frames(23);
    EXPECT_EQ(node->position(), (Point{0.1f, 333.3f}));

    node->run(moveTo(std::numeric_limits<float>::infinity(), {7, 7})); // a way at speed 0
    frames(1);
    EXPECT_EQ(node->position(), (Point{7, 7}));
}

TEST_F(ActionTest, TheRemainderOfAStepGoesToTheNext)
{
    auto node = inScene<Node>();
    // Each half lasts 1.5 frames. With the remainder carried over a turn takes 3 frames, and 300
    // frames make 100 turns; if each half took up whole frames, it would be 4 frames and 75 turns.
    node->run(forever(sequence({delay(0.05f), moveBy(0.05f, {1, 0})})));
    frames(301); // the first one passes no time
    EXPECT_NEAR(node->position().x, 100, 0.01);
}

TEST_F(ActionTest, AWalkerMovesInEveryFrame)
{
    auto walker = inScene<Node>();
    int tiles = 0;
    std::function<void()> nextTile = [&] {
        // A tile takes 7.5 frames. ThisStep hands the unused half frame to the next tile, so five
        // tiles last 37.5 frames without a standstill, and the 38th frame after the start reaches
        // 50.
        if (++tiles <= 5)
            walker->run(sequence({moveBy(0.25f, {10, 0}), call(nextTile)}), RunFrom::ThisStep);
    };
    walker->run(call(nextTile));
    frames(1);
    for (int i = 0; i < 37; ++i) {
        const float before = walker->position().x;
        frames(1);
        EXPECT_GT(walker->position().x, before) << "frame " << i;
    }
    frames(1);
    EXPECT_FLOAT_EQ(walker->position().x, 50);
}

TEST_F(ActionTest, WaitsAreDrawnAnewInEachTurn)
{
    auto node = inScene<Node>();
    std::vector<std::uint64_t> turns;
    // 0.1 s are exactly three frames, so a wait drawn once and then kept would give equal
    // distances and a set of one.
    node->run(forever(sequence({delay([] { return 0.1f * static_cast<float>(1 + Random::below(9)); }),
                                call([&] { turns.push_back(Engine::frameCount()); })})));
    frames(400);
    ASSERT_GT(turns.size(), 10u);
    std::set<std::uint64_t> lengths;
    for (std::size_t i = 1; i < turns.size(); ++i)
        lengths.insert(turns[i] - turns[i - 1]);
    EXPECT_GT(lengths.size(), 1u);
}

TEST_F(ActionTest, AWaitMayStopItsOwnActionWhileItStarts)
{
    auto node = inScene<Node>();
    const auto stopAll = [&] {
        node->stopActions();
        return 1.0f;
    };
    // The wait stops all actions while together is still starting its parts, so the move beside it
    // must not go on either.
    node->run(together({delay(stopAll), moveBy(1, {9, 0})}));
    frames(3);
    EXPECT_FALSE(node->hasActions());
    EXPECT_EQ(node->position(), Point());
}

TEST_F(ActionTest, RunsOnlyWhileTheNodeRunsAndNotWhilePaused)
{
    auto node = make<Node>();
    int calls = 0;
    node->run(call([&] { ++calls; }));
    frames(2);
    EXPECT_EQ(calls, 0);
    scene->addChild(node);
    node->setVisible(false);
    frames(1);
    EXPECT_EQ(calls, 1);

    node->run(moveBy(0.1f, {9, 0}));
    // The pause holds what is running at that moment. The move added after it runs on, which is
    // why y gets to 9 first and x follows after resuming.
    node->pauseActions();
    node->run(moveBy(0.1f, {0, 9}));
    frames(5);
    EXPECT_EQ(node->position(), (Point{0, 9}));
    node->resumeActions();
    frames(5);
    EXPECT_EQ(node->position(), (Point{9, 9}));

    auto alone = make<Node>();
    alone->run(sequence({delay(0.5f), call([&] { ++calls; })}));
    alone->startAlone();
    frames(17);
    EXPECT_EQ(calls, 2);
}

TEST_F(ActionTest, EasesStartAndEndExactly)
{
    // Counts through the curves by number, so one added behind ElasticInOut would go untested
    // until this bound is moved.
    for (int curve = 0; curve <= static_cast<int>(Ease::ElasticInOut); ++curve) {
        EXPECT_EQ(eased(static_cast<Ease>(curve), 0, 2.5f), 0) << curve;
        EXPECT_EQ(eased(static_cast<Ease>(curve), 1, 2.5f), 1) << curve;
        EXPECT_NEAR(eased(static_cast<Ease>(curve), 0.9999f, 1.5f), 1, 0.002) << curve;
    }
    float highest = 0;
    for (float t = 0; t < 1; t += 0.01f)
        highest = std::max(highest, eased(Ease::BackOut, t));
    EXPECT_GT(highest, 1.09f);

    auto node = inScene<Node>();
    // BackOut shoots past its end by more than 9 percent, so the node passes 109 on its way and
    // still comes to rest at exactly 100.
    node->run(ease(Ease::BackOut, together({moveBy(1, {100, 0}), scaleTo(0.5f, 3)})));
    float farthest = 0;
    for (int i = 0; i < 31; ++i) {
        frames(1);
        farthest = std::max(farthest, node->position().x);
    }
    EXPECT_GT(farthest, 109);
    EXPECT_FLOAT_EQ(node->position().x, 100);
    EXPECT_EQ(node->scale(), 3);
}

} // namespace
