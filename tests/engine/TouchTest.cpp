/*
 * Feeds fingers, taps and keys into Input and compares what the layers were told, word for word.
 * The listeners of a test append their name and a sign to the fixture's one string: + for began, ~
 * for moved, - for ended, x for cancelled. told() runs a frame, in which the input arrives, then
 * hands the string over and empties it, so an expectation covers just what came since the last.
 */
#include "engine/Layer.h"
#include "engine/ScrollView.h"
#include "tests/EngineTest.h"

namespace {

/// Writes down what it is told, and claims or refuses.
struct Listener : Layer
{
    Listener(std::string& story, std::string name, bool claims = false) : story(story), claims(claims)
    {
        setName(std::move(name));
    }
    bool onTouchBegan(Touch* touch, TouchEvent*) override
    {
        story += name() + "+ ";
        // Taken before this touch is added: 0 for a first finger, 1 while another is held.
        countAtBegan = touches().count();
        if (claims)
            touches().add(touch);
        // The hook may take this layer out of the scene, and claims is read after it, so the test
        // must hold a Ref to the layer.
        if (atBegan)
            atBegan();
        return claims;
    }
    void onTouchMoved(Touch*, TouchEvent*) override { story += name() + "~ "; }
    void onTouchEnded(Touch* touch, TouchEvent*) override
    {
        touches().remove(touch);
        story += name() + "- ";
    }
    void onTouchCancelled(Touch* touch, TouchEvent* event) override
    {
        Layer::onTouchCancelled(touch, event);
        story += name() + "x ";
    }
    void onKeyReleased(Key) override { story += name() + "key "; }

    std::string& story;
    bool claims;
    int countAtBegan = -1;
    std::function<void()> atBegan;
};

class TouchTest : public EngineTest
{
protected:
    Ref<Listener> listener(const std::string& name, Node* parent, int z = 0, bool claims = false)
    {
        auto layer = make<Listener>(story, name, claims);
        layer->enableTouch();
        parent->addChild(layer, z);
        return layer;
    }
    std::string told()
    {
        frames(1);
        return std::exchange(story, "");
    }

    std::string story;
};

TEST_F(TouchTest, OffersATouchFromTheTopDownUntilSomebodyClaimsIt)
{
    auto parent = listener("parent", scene);
    listener("low", parent, kLowestZ);
    listener("a", parent, 1);
    listener("b", parent, 1);
    listener("high", parent, kHighestZ);
    auto early = listener("early", parent);
    auto late = listener("late", parent);
    // The lowest priority is asked before the layers in scene order, and priority 1 after them. In
    // between, higher z comes first, of two equals the later one, and low comes after its parent.
    early->enableTouchWithPriority(kLowestZ);
    late->enableTouchWithPriority(1);
    late->enableTouch(); // changes nothing: it listens already

    Input::tap({10, 10});
    EXPECT_EQ(told(), "early+ high+ b+ a+ parent+ low+ late+ ");

    parent->claims = true;
    Input::tap({10, 10});
    EXPECT_EQ(told(), "early+ high+ b+ a+ parent+ parent- ");

    // Now the claim stops nobody below, and the end is told after all have been asked.
    parent->setSwallowsTouches(false);
    Input::tap({10, 10});
    EXPECT_EQ(told(), "early+ high+ b+ a+ parent+ low+ late+ parent- ");
}

TEST_F(TouchTest, WhoRefusesMayLeaveOrCloseOthersMeanwhile)
{
    listener("bottom", scene);
    auto closing = listener("closing", scene);
    auto notice = listener("notice", scene);
    notice->enableTouchWithPriority(kLowestZ);
    // Hiding works at once: closing is skipped for the very touch being handed out, while bottom
    // still gets it.
    notice->atBegan = [&] {
        notice->disableTouch();
        notice->removeFromParent();
        closing->setVisible(false);
    };
    Input::tap({10, 10});
    EXPECT_EQ(told(), "notice+ bottom+ ");
}

TEST_F(TouchTest, AClaimedTouchHasExactlyOneEnd)
{
    auto layer = listener("a", scene, 0, true);
    Input::fingerDown(1, {10, 10});
    EXPECT_EQ(told(), "a+ ");
    layer->setVisible(false);
    layer->disableTouch();
    // A hidden and disabled layer keeps the touch it has claimed. The finger lifts 40 away from
    // where it came down, so a move is told before the end.
    Input::fingerUp(1, {50, 10});
    EXPECT_EQ(told(), "a~ a- ");

    layer->setVisible(true);
    layer->enableTouch();
    Input::fingerDown(1, {10, 10});
    Input::fingerDown(2, {20, 10});
    EXPECT_EQ(told(), "a+ a+ ");
    EXPECT_EQ(layer->countAtBegan, 1);
    // Pausing and resuming cancels both fingers, so the lift afterwards has nobody to tell.
    Engine::pause();
    Engine::resume();
    Input::fingerUp(1, {10, 10});
    EXPECT_EQ(told(), "ax ax ");
    EXPECT_EQ(layer->touches().count(), 0);

    Input::fingerDown(1, {10, 10});
    frames(1);
    // Taking the layer out drops its touch without a word, and adding it back does not return it.
    auto held = layer->takeOut();
    scene->addChild(held);
    EXPECT_EQ(layer->touches().count(), 0);
    Input::fingerUp(1, {10, 10});
    EXPECT_EQ(told(), "a+ ");
}

TEST_F(TouchTest, AQuickSecondTapIsNotForWhatCameUpSince)
{
    const auto window = listener("window", scene, 0, true);
    const auto tapAfter = [this](double seconds, Point at) {
        Engine::run(seconds);
        Input::tap(at);
        return told();
    };
    EXPECT_EQ(tapAfter(1, {100, 100}), "window+ window- ");
    const auto question = listener("question", window, 0, true);
    // Just 10 away and 0.2 seconds after the last tap, so question gets the touch but it is
    // cancelled. The next tap is 90 further on and counts.
    EXPECT_EQ(tapAfter(0.2, {110, 100}), "question+ questionx ");
    EXPECT_EQ(tapAfter(0.2, {200, 100}), "question+ question- ") << "he has gone to it";

    listener("late", question, 0, true);
    std::string taps;
    // Taps at one place are cancelled at about 0.3 to 1.2 seconds after late came up and pass from
    // about 1.5 on, so quick tapping is not held off forever.
    for (int i = 0; i < 6; ++i)
        taps += tapAfter(0.3, {200, 100});
    EXPECT_EQ(taps, "late+ latex late+ latex late+ latex late+ latex late+ late- late+ late- ");

    listener("last", question, 0, true);
    EXPECT_EQ(tapAfter(0.5, {200, 100}), "last+ last- ") << "he has had time to see it";
}

TEST_F(TouchTest, MovesOfOneFrameAreOne)
{
    listener("a", scene, 0, true);
    Input::fingerDown(1, {10, 10});
    Input::fingerDown(2, {90, 10});
    frames(1);
    story.clear();
    for (float x = 11; x <= 15; ++x) {
        Input::fingerMove(1, {x, 10});
        Input::fingerMove(2, {x + 80, 10});
    }
    EXPECT_EQ(told(), "a~ a~ ");
}

TEST_F(TouchTest, KeysReachEveryLayerThatWantsThem)
{
    listener("deaf", scene);
    for (const char* name : {"a", "b"})
        listener(name, scene)->setKeysEnabled(true);
    // A key is not claimed: both layers that asked for keys get it, the later one first.
    Input::keyReleased(Key::Back);
    EXPECT_EQ(told(), "bkey akey ");
}

TEST_F(TouchTest, AListSharesItsTouchOnlyWithTheLayersAroundIt)
{
    listener("behind", scene, 0, true);
    auto screen = listener("screen", scene, 0, true);
    auto page = listener("page", screen);
    auto outer = make<ScrollView>(Size{300, 300});
    outer->setContentSize({300, 300});
    auto inner = make<ScrollView>(Size{100, 100});
    page->addChild(outer);
    listener("beneath", outer->content(), 0, true);
    outer->content()->addChild(inner);
    listener("row", inner->content());

    Input::fingerDown(1, {50, 50});
    EXPECT_EQ(told(), "row+ page+ screen+ ");
    // Both lists hold the touch although screen claimed it. The listener beneath lies under the
    // inner list, not around it, and is told nothing.
    EXPECT_EQ(inner->touches().count(), 1);
    EXPECT_EQ(outer->touches().count(), 1);
    Input::cancelFingers();
    EXPECT_EQ(told(), "screenx ");

    // Where the inner one clips its rows away, only the outer one is there.
    Input::tap({50, 150});
    EXPECT_EQ(told(), "beneath+ beneath- ");
    screen->setVisible(false);
    Input::tap({50, 50});
    EXPECT_EQ(told(), "behind+ behind- ");
}

} // namespace
