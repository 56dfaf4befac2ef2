/*
 * Turns a mouse wheel over two kinds of ground: above a scroll view it has to move the list,
 * elsewhere it has to act as a pinch of two fingers. A turn only starts the movement; steps taken
 * in turn with frames carry it out, so the tests let it finish before they look.
 */
#include "host/Wheel.h"

#include "engine/ScrollView.h"
#include "tests/EngineTest.h"

namespace {

class WheelTest : public EngineTest
{
protected:
    struct Ground : Layer
    {
        Ground() { enableTouch(); }
        // Keeps a reference to the touch, so its places can still be read after the gesture is
        // over.
        bool onTouchBegan(Touch* touch, TouchEvent*) override { return fingers.emplace_back(touch), true; }
        void onTouchEnded(Touch*, TouchEvent*) override { ++taps; }
        void onTouchCancelled(Touch*, TouchEvent*) override { ++cancelled; }

        std::vector<Ref<Touch>> fingers;
        int taps = 0;
        int cancelled = 0;
    };

    void turn(Point at, float notches)
    {
        wheel.turn(at, notches);
        // Thirty steps are enough for the movement to come to rest.
        for (int i = 0; i < 30; ++i) {
            wheel.step();
            Engine::frame();
        }
    }

    host::Wheel wheel;
};

TEST_F(WheelTest, ScrollsTheListUnderThePointer)
{
    for (const auto direction : {ScrollView::Direction::Vertical, ScrollView::Direction::Horizontal}) {
        const bool isVertical = direction == ScrollView::Direction::Vertical;
        const auto list = inScene<ScrollView>(Size{200, 200});
        list->setContentSize(isVertical ? Size{200, 1000} : Size{1000, 200});
        list->setDirection(direction);
        const Point start = list->offset();
        turn({100, 100}, -3);
        // Three notches move the list by 120, which is 40 each; one notch back leaves 80.
        EXPECT_NEAR(list->offset().distanceTo(start), 120, 5) << isVertical;
        turn({100, 100}, 1);
        EXPECT_NEAR(list->offset().distanceTo(start), 80, 5) << isVertical;
    }
}

TEST_F(WheelTest, PinchesAnywhereElseAndNeverTaps)
{
    const auto ground = inScene<Ground>();
    turn({300, 100}, 5);
    ASSERT_EQ(ground->fingers.size(), 2u);
    const Touch &left = *ground->fingers[0], &right = *ground->fingers[1];
    EXPECT_NEAR(left.location().distanceTo(right.location()) /
                    left.startLocation().distanceTo(right.startLocation()),
                2, 0.1);
    // The fingers spread evenly around the pointer at 300, so their places add up to 600.
    EXPECT_NEAR(left.location().x + right.location().x, 600, 0.01);
    EXPECT_EQ(ground->taps, 0);
    // Both fingers are cancelled and not lifted, which keeps the pinch from counting as a tap.
    EXPECT_EQ(ground->cancelled, 2);
}

} // namespace
