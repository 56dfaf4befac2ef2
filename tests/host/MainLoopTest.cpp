/*
 * Checks the host's timing, the placing of its window and the way to the background and back. The
 * first two are tested as calculations on made-up times and sizes, without waiting or opening a
 * window; the last needs an engine with a scene, a running action and a finger on the screen.
 */
#include "host/MainLoop.h"

#include "engine/Layer.h"
#include "host/FramePace.h"
#include "host/Window.h"
#include "tests/EngineTest.h"

namespace {

using namespace std::chrono_literals;

TEST(FramePaceTest, TimeIsCountedOnceAndNeverInLargeSteps)
{
    const host::FramePace::Clock::time_point start{};
    host::FramePace pace(start);
    // Times are given as distances from the start, so no real clock is involved.
    const auto at = [&](std::chrono::milliseconds time) { return pace.begin(start + time); };

    EXPECT_NEAR(at(34ms), 1. / 30, 1e-6) << "woken a little late: still in step";
    EXPECT_NEAR(at(67ms), 1. / 30, 1e-6);
    // Two steps have counted 66.7 ms, so 83.3 ms are left of the 150.
    EXPECT_NEAR(at(150ms), 0.0833, 1e-3) << "a slow frame";
    EXPECT_NEAR(at(184ms), 1. / 30, 1e-3);
    // Over 8 seconds have passed, but one step counts 0.1 at most. The next one is normal again:
    // the rest is dropped, not caught up.
    EXPECT_DOUBLE_EQ(at(9000ms), 0.1) << "a blocking load";
    EXPECT_NEAR(at(9034ms), 1. / 30, 1e-3);
}

TEST(WindowTest, ItsTitleBarStaysOnTheDesk)
{
    const Rect desk{0, 30, 1920, 1050}; // below a bar
    const struct
    {
        Size wanted;
        Rect place;
    } cases[] = {
        {{1280, 720}, {320, 219, 1280, 720}},
        {{2160, 1080}, {0, 99, 1920, 960}},
        {{2048, 1536}, {292, 78, 1336, 1002}},
    };
    // 48 points stay free at the top for the title bar, and the window is centred in the remaining
    // 1002. For 1280 by 720 that gives 30 + 48 + 141 = 219; 2048 by 1536 shrinks in proportion to
    // a height of 1002.
    for (const auto& [wanted, place] : cases)
        EXPECT_EQ(host::placeOnDesk(wanted, desk), place) << wanted.width;
}

struct Witness : Application
{
    bool onLaunch() override { return true; }
    void onBackground() override { story += "away "; }
    void onForeground() override { story += "back "; }
    std::string story;
};

struct Held : Layer
{
    Held() { enableTouch(); }
    // Only a layer that claims the touch is told when it is cancelled.
    bool onTouchBegan(Touch*, TouchEvent*) override { return true; }
    void onTouchCancelled(Touch*, TouchEvent*) override { ++cancelled; }
    int cancelled = 0;
};

class BackgroundTest : public EngineTest
{
};

TEST_F(BackgroundTest, FingersAreLiftedAndTimeStandsStill)
{
    Witness application;
    const auto layer = inScene<Held>();
    layer->run(moveBy(1, {30, 0}));
    Input::fingerDown(1, {5, 5});
    // The one-second move is still under way, so it could go on if time did not stand still.
    frames(11);

    host::sendToBackground(application);
    EXPECT_EQ(layer->cancelled, 1);
    const Point place = layer->position();
    frames(100);
    EXPECT_EQ(layer->position(), place);

    host::bringToForeground(application);
    EXPECT_EQ(application.story, "away back ");
    frames(1);
    EXPECT_GT(layer->position().x, place.x);
    // Coming back must not cancel the finger a second time.
    EXPECT_EQ(layer->cancelled, 1);
}

} // namespace
