/*
 * Checks how nodes enter, leave and are freed, how they are ordered, and how their schedules and
 * actions behave on the way. Most tests put nodes in the scene, run a counted number of frames at
 * 30 a second and compare ticks, places or the text that a Witness writes on entering, leaving and
 * being freed. A node's timers and actions move on only while it is in a running scene, so a test
 * can take it out, let time pass and see that it goes on where it stopped.
 */
#include "engine/Layer.h"
#include "tests/EngineTest.h"

#include <optional>

namespace {

class NodeTest : public EngineTest
{
protected:
    std::string story; // outlives the scene, which still writes to it
};

struct Witness : Node
{
    explicit Witness(std::string& story, std::string name = "") : story(story) { setName(std::move(name)); }
    ~Witness() override { story += name() + "freed "; }
    void onEnter() override
    {
        Node::onEnter();
        story += name() + "in ";
    }
    void onExit() override
    {
        story += name() + "out ";
        Node::onExit();
    }
    std::string& story;
};

TEST_F(NodeTest, WhatRemovesItselfLivesToTheEndOfTheFrame)
{
    // A plain pointer, so that the test does not keep the node alive itself; once removed, it
    // lasts because the frame is still running.
    Node* screen = make<Witness>(story);
    scene->addChild(screen);
    screen->run(call([&] {
        screen->removeFromParent();
        EXPECT_EQ(story, "in out ");
        EXPECT_EQ(screen->parent(), nullptr);
    }));
    frames(1);
    EXPECT_EQ(story, "in out freed ");
}

TEST_F(NodeTest, ChildrenStandByZThenArrival)
{
    const auto names = [&] {
        std::string all;
        for (const auto& child : scene->children())
            all += child->name();
        return all;
    };
    std::map<char, Ref<Node>> nodes;
    for (const auto& [name, z] :
         {std::pair{'a', 0}, {'b', kHighestZ}, {'c', kLowestZ}, {'d', 0}, {'e', -1}}) {
        nodes[name] = make<Node>();
        nodes[name]->setName(std::string(1, name));
        scene->addChild(nodes[name], z);
    }
    EXPECT_EQ(names(), "ceadb");
    // Setting the z a node already has leaves its place alone. Going to 5 and back counts as a new
    // arrival, so a then stands behind d, just as b lines up after e at -1.
    nodes['a']->setZ(0);
    EXPECT_EQ(names(), "ceadb");
    nodes['a']->setZ(5);
    nodes['a']->setZ(0);
    nodes['b']->setZ(-1);
    EXPECT_EQ(names(), "cebda");
    EXPECT_EQ(scene->childByTag(0), nullptr);
}

TEST_F(NodeTest, TakenOutNodesGoOnUnderTheNextParent)
{
    auto node = inScene<Witness>(story);
    int ticks = 0;
    node->schedule("tick", every(0.1f), [&](float) { ++ticks; });
    node->run(moveBy(1, {30, 0}));
    // 16 frames are 5 ticks and one frame over. That frame is kept while the node is out, and with
    // 15 more the total is 31: 10 ticks, and the move of 30 frames is done.
    frames(16);
    const Ref<Node> held = node->takeOut();
    frames(30);
    EXPECT_EQ(ticks, 5);
    auto other = inScene<Node>();
    other->addChild(held);
    frames(15);
    EXPECT_EQ(ticks, 10);
    EXPECT_FLOAT_EQ(node->position().x, 30);
    EXPECT_EQ(story, "in out in ");
}

TEST_F(NodeTest, AChildThatClosesItsScreenLeavesNobodyRunning)
{
    struct Closing : Node
    {
        void onEnter() override
        {
            Node::onEnter();
            // The parent leaves while it is still letting its children enter, so those after this
            // one must not enter any more. The flag allows the second addChild to go through.
            if (std::exchange(closes, false))
                parent()->removeFromParent();
        }
        bool closes = true;
    };
    auto screen = make<Node>();
    screen->addChild(make<Closing>());
    auto last = make<Witness>(story);
    screen->addChild(last);
    scene->addChild(screen);
    EXPECT_FALSE(last->isRunning());
    scene->addChild(screen);
    // A single "in " and no "out ": the first time, the last child neither entered nor left.
    EXPECT_EQ(story, "in ");
}

TEST_F(NodeTest, ServicesOutliveTheirScene)
{
    auto service = inScene<Node>();
    service->setService(true);
    int ticks = 0;
    service->schedule("pump", every(1), [&](float) { ++ticks; });
    frames(30);
    // The service loses its parent, but its schedule is kept. The 60 frames without one pass no
    // time for it, and the next tick comes 30 frames after it joins the new scene.
    scene->removeAllChildren();
    auto next = make<Scene>();
    Scene::show(next);
    // Showing a scene does not switch at once; the old one is still running until frames pass.
    EXPECT_EQ(Scene::running(), scene);
    frames(60);
    EXPECT_EQ(ticks, 1);
    next->addChild(service);
    frames(30);
    EXPECT_EQ(ticks, 2);
}

TEST_F(NodeTest, SpacesConvertThroughScaleRotationAndMirror)
{
    auto parent = inScene<Node>();
    parent->setPosition(100, 50);
    parent->setScale(2);
    auto child = make<Node>();
    child->setSize({20, 10});
    child->setAnchor({0.5f, 0.5f});
    child->setRotation(90);
    child->setScale(-1, 1);
    parent->addChild(child);

    // Turned clockwise and mirrored, the left end points up no more, but down.
    const Point leftEnd = child->toWorld({20, 5});
    EXPECT_NEAR(leftEnd.x, 100, 1e-4);
    EXPECT_NEAR(leftEnd.y, 70, 1e-4);
    const Point back = child->toLocal(leftEnd);
    EXPECT_NEAR(back.x, 20, 1e-4);
    EXPECT_NEAR(back.y, 5, 1e-4);
    EXPECT_TRUE(child->hit({100, 69}));
    // Turned, the child is 20 wide in the world, from 90 to 110. Unturned it would reach to 120
    // and be hit.
    EXPECT_FALSE(child->hit({119, 50}));
    EXPECT_NEAR(child->boundingBox().size.height, 20, 1e-4);
    child->setScale(0);
    EXPECT_FALSE(child->hit({100, 50}));
}

TEST_F(NodeTest, SchedulesNeverDouble)
{
    auto node = inScene<Node>();
    int calls = 0;
    const auto count = [&](float) { ++calls; };
    node->schedule("count", every(1), count);
    // The same name replaces the schedule: 90 frames give 3 calls, not 6.
    node->schedule("count", every(1), count);
    frames(90);
    EXPECT_EQ(calls, 3);
    node->schedule("count", everyFrame(), count);
    frames(10);
    EXPECT_EQ(calls, 13);

    // Replaces itself under its own name while it is being called. The new schedule starts with
    // the next frame, so this frame adds one call, not two.
    node->schedule("count", everyFrame(), [&](float) {
        ++calls;
        node->unschedule("count");
        node->schedule("count", everyFrame(), count);
    });
    frames(1);
    EXPECT_EQ(calls, 14);
    frames(1);
    EXPECT_EQ(calls, 15);
}

TEST_F(NodeTest, ASuccessorInTheSamePlaceHasSchedulesOfItsOwn)
{
    struct Owner : RefCounted
    {
    };
    // The optional builds each owner in the same storage, so the second has the address of the
    // first. A schedule that outlived its owner would be called for the new one too and make 3
    // calls.
    std::optional<Owner> owner(std::in_place);
    int calls = 0;
    for (int i = 0; i < 2; ++i) {
        owner.emplace();
        Scheduler::schedule(&*owner, "count", everyFrame(), [&](float) { ++calls; });
        frames(1);
    }
    EXPECT_EQ(calls, 2);
}

TEST_F(NodeTest, ASlowFrameCallsOnceAndPausesPassNoTime)
{
    auto node = inScene<Node>();
    std::vector<float> waits;
    node->schedule("beat", every(0.1f).startingAfter(0.5f), [&](float seconds) { waits.push_back(seconds); });
    // One second spans several beats, yet there is one call, which is told the whole second.
    Engine::frame(1);
    ASSERT_EQ(waits.size(), 1u);
    EXPECT_FLOAT_EQ(waits[0], 1);
    Engine::pause();
    node->run(moveBy(1, {1, 0}));
    Engine::run(3600);
    EXPECT_EQ(waits.size(), 1u);
    EXPECT_EQ(node->position(), Point());
    Engine::resume();
    frames(3);
    EXPECT_EQ(waits.size(), 2u);
}

} // namespace
