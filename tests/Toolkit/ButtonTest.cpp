/*
 * Plays touches on the toolkit's buttons, its pointing finger and its waiting layer, and checks
 * what comes of them. A test puts a widget on the stage, sends finger events or calls the widget
 * directly, lets frames pass so that actions can run, and then looks at the result. Callbacks
 * append to a shared story; told() hands it over and starts it anew, so an expectation covers just
 * what happened since the previous one. Time is counted in frames, about 30 to the second.
 */
#include "Toolkit/BypassMenu.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/JellButtonParticle.h"
#include "Toolkit/NodeIndicator.h"
#include "Toolkit/PacketLoadingLayer.h"
#include "Toolkit/UIButton.h"
#include "engine/ScrollView.h"
#include "tests/Toolkit/WidgetTest.h"

namespace {

const Point kOnButton{100, 100};
const Point kBeside{300, 100};

class ButtonTest : public WidgetTest
{
protected:
    // The callback appends to the story of this very test. The position is in the menu's own
    // coordinates and matches kOnButton on the screen only while the menu lies at the origin, so
    // the tests with another parent set it again.
    template <class Button = JellButton>
    Ref<Button> onStage(Node* menu)
    {
        auto button = make<Button>("button_plus.png", [this](Node*) { story += "fired "; });
        button->setPosition(kOnButton);
        menu->addChild(button);
        return button;
    }
    template <class Button = JellButton>
    Ref<Button> onStage()
    {
        auto menu = make<Menu>();
        stage->addChild(menu);
        return onStage<Button>(menu);
    }
    // The frame after the event lets the widget react before the next one; a test that counts
    // frames has to include it.
    static void press(Point at)
    {
        Input::fingerDown(1, at);
        frames(1);
    }
    static void drag(Point to)
    {
        Input::fingerMove(1, to);
        frames(1);
    }
    static void lift(Point at)
    {
        Input::fingerUp(1, at);
        frames(1);
    }
};

TEST_F(ButtonTest, GivesWaySwingsAndFiresWhileItSwings)
{
    const auto button = onStage();
    press(kOnButton);
    // With the frame inside press() the button has had three frames to shrink to 0.9. Nothing is
    // told yet, as this kind fires on the lift.
    frames(2);
    EXPECT_FLOAT_EQ(button->scale(), 0.9f);
    EXPECT_EQ(told(), "");
    lift(kOnButton);
    EXPECT_EQ(told(), "fired ");
    float largest = 0;
    // The swing overshoots and is back at exactly 1 by the end, so its peak has to be gathered
    // frame by frame.
    for (int i = 0; i < 30; ++i) {
        frames(1);
        largest = std::max(largest, button->scale());
    }
    EXPECT_GT(largest, 1.05f);
    EXPECT_FLOAT_EQ(button->scale(), 1);

    // A finger that slides off changes its mind.
    press(kOnButton);
    drag(kBeside);
    // The way back to full size already runs as an action while the finger is still down.
    EXPECT_TRUE(button->hasActions());
    lift(kBeside);
    frames(30);
    EXPECT_EQ(told(), "");
    EXPECT_FLOAT_EQ(button->scale(), 1);
}

TEST_F(ButtonTest, AtTheCornerOfAWindowAsWideAsTheScreenItIsNotCutOff)
{
    const float width = View::designSize().width;
    auto window = make<Node>();
    window->setSize({width, 100});
    stage->addChild(window);
    const auto button = onStage(window);
    button->setPosition({width, 100});
    // The correction works on the position, so it has to follow setPosition(). Placed right on the
    // window's edge, the button is expected to end with its right side exactly there.
    button->onUILoaded();
    EXPECT_FLOAT_EQ(button->boundingBox().maxX(), width);
}

TEST_F(ButtonTest, RepeatsWhileHeldAndTellsForHowLong)
{
    const auto button = onStage();
    LoaderOf<JellButton, JellButtonLoader>().setInteger(button, "auto_btn", 1);
    press(kOnButton);
    // 15 frames and the one in press() make about half a second, enough for five repeats. The lift
    // adds one more, and the 30 frames after it show that the repeating has ended.
    frames(15);
    EXPECT_EQ(told(), "fired fired fired fired fired ");
    EXPECT_NEAR(button->heldTime(), 0.5f, 0.05f);
    lift(kOnButton);
    EXPECT_EQ(told(), "fired ");
    frames(30);
    EXPECT_EQ(told(), "");
}

TEST_F(ButtonTest, OneSwitchedOffWhileHeldIsItselfAgainLater)
{
    const auto button = onStage();
    const auto down = make<Picture>("button_options.png");
    button->setSelectedImage(down);
    press(kOnButton);
    frames(2);
    EXPECT_TRUE(down->isVisible());
    // Switching off has to end the press by itself: the lift that follows reaches a disabled
    // button, fires nothing and starts no swing.
    button->setEnabled(false);
    lift(kOnButton);
    EXPECT_FALSE(button->hasActions());
    EXPECT_EQ(told(), "");
    button->setEnabled(true);
    EXPECT_FALSE(down->isVisible());
    EXPECT_FLOAT_EQ(button->scale(), 1);
}

TEST_F(ButtonTest, ACheckedButtonKeepsItsSelectedLook)
{
    const auto button = onStage<CheckButton>();
    const auto chosen = make<Picture>("button_options.png");
    button->setSelectedImage(chosen);
    // Unchecked, the selected picture goes away again after a tap; checked, it outlasts the tap.
    // Unchecking hides it at once, without a touch.
    tap(kOnButton);
    EXPECT_FALSE(chosen->isVisible());
    button->setChecked(true);
    tap(kOnButton);
    EXPECT_TRUE(chosen->isVisible());
    button->setChecked(false);
    EXPECT_FALSE(chosen->isVisible());
}

TEST_F(ButtonTest, AListScrollsUnderItsButtons)
{
    const auto scroll = make<ScrollView>(Size{200, 200});
    scroll->setContentSize({200, 1000});
    scroll->scrollToStart();
    stage->addChild(scroll);
    const auto menu = make<BypassMenu>();
    scroll->content()->addChild(menu);
    const auto button = onStage(menu);
    // The content is shifted by the scrolling, so the screen point is converted to make the button
    // lie under the finger.
    button->setPosition(scroll->content()->toLocal(kOnButton));

    const Point start = scroll->offset();
    press(kOnButton);
    for (float way = 10; way <= 80; way += 10)
        drag(kOnButton + Point{0, way});
    // The finger went 80 up, but the list may use up part of that way before it follows, hence the
    // loose bound of 20.
    EXPECT_GT(scroll->offset().y, start.y + 20);
    lift(kOnButton + Point{0, 80});
    frames(60);
    EXPECT_EQ(told(), "");

    // A quick flick ends on the button of the next row.
    const auto nextRow = make<BypassMenu>();
    scroll->content()->addChild(nextRow);
    // Converted with the offset as it is now, so this button lies exactly where the flick ends.
    // The finger began elsewhere, which is why it must not fire.
    onStage(nextRow)->setPosition(scroll->content()->toLocal(kOnButton + Point{0, 80}));
    press(kOnButton);
    drag(kOnButton + Point{0, 80});
    lift(kOnButton + Point{0, 80});
    frames(60);
    EXPECT_EQ(told(), "");

    // Back at the first offset, the first button is under kOnButton again. Its single "fired "
    // proves that the drags did not leave it dead.
    scroll->setOffset(start);
    tap(kOnButton);
    EXPECT_EQ(told(), "fired ");
}

TEST_F(ButtonTest, AButtonOfThreePicturesTakesRoutedTouches)
{
    const auto button = readUI<UIButton>(fileWith(R"({"size": 50, "children": [
        {"kind": "picture", "name": "image_normal"}, {"kind": "picture", "name": "image_down"},
        {"kind": "picture", "name": "image_disable"}]})"));
    // The pictures are looked up by their order in the file above: normal, down, disabled.
    const Node* normal = button->children()[0];
    const Node* down = button->children()[1];
    const Node* disabled = button->children()[2];
    button->setTapAction(call([this] { story += "tapped"; }));
    stage->addChild(button);

    const auto finger = make<Touch>(1, kBeside);
    // The touch methods are called directly, without Input. {300, 100} lies outside the 50 by 50
    // button and is refused, {25, 25} is its middle.
    EXPECT_FALSE(button->pbTouchBegan(finger));
    finger->moveTo({25, 25});
    EXPECT_TRUE(button->pbTouchBegan(finger));
    EXPECT_TRUE(down->isVisible() && !normal->isVisible() && !disabled->isVisible());
    finger->moveTo(kBeside);
    // A touch once accepted stays with the button even when it leaves: moves and the end still
    // return true, but ending outside gives no tap.
    EXPECT_TRUE(button->pbTouchMoved(finger));
    EXPECT_TRUE(normal->isVisible());
    EXPECT_TRUE(button->pbTouchEnded(finger));
    frames(1);
    EXPECT_EQ(told(), "");

    finger->moveTo({25, 25});
    button->pbTouchBegan(finger);
    button->pbTouchEnded(finger);
    frames(1);
    EXPECT_EQ(told(), "tapped");
}

TEST_F(ButtonTest, SpentGemsRiseAndGo)
{
    const auto button = onStage();
    const auto effect = JellButtonParticle::createFromUIFile();
    ASSERT_TRUE(effect);
    effect->play(button, 45);
    EXPECT_EQ(effect->position(), kOnButton);
    EXPECT_EQ(dynamic_cast<Label*>(find("count"))->text(), "-45");
    // Three seconds are enough for the effect to take itself off the stage.
    frames(30 * 3);
    EXPECT_FALSE(effect->parent());
}

// --- The pointing finger -----------------------------------------------------------------------------------

TEST_F(ButtonTest, AKeyHasOneFinger)
{
    const auto button = onStage();
    const auto row = make<IndicatorNode>();
    stage->addChild(row);

    // Asking twice for the same key must not stack a second finger on the row.
    row->indicate(true, {}, "SHOP");
    row->indicate(true, {}, "SHOP");
    EXPECT_EQ(row->children().size(), 1u);
    EXPECT_EQ(row->getIndicatorKey(), "SHOP");

    // Another step of the tutorial points elsewhere.
    button->createIndicator({10, 20}, "SHOP");
    // A key belongs to one node at a time, so giving it to the button has taken the finger away
    // from the row.
    EXPECT_EQ(row->getIndicatorKey(), "");
    EXPECT_EQ(row->children().size(), 0u);
    EXPECT_TRUE(button->isIndicating());

    EXPECT_TRUE(NodeIndicator::hideWithGlobalKey("SHOP"));
    EXPECT_FALSE(NodeIndicator::hideWithGlobalKey("SHOP"));
    EXPECT_FALSE(button->isIndicating());

    // The finger goes with what it points at.
    row->indicate(true, {}, "SHOP");
    row->removeAllChildren();
    // The finger was removed behind the indicator's back; after a frame the key must be forgotten
    // both globally and by the row.
    frames(1);
    EXPECT_FALSE(NodeIndicator::findGlobalKey("SHOP"));
    EXPECT_EQ(row->getIndicatorKey(), "");

    // Without a key the finger is shown but not entered in the global map.
    row->indicate(true);
    EXPECT_TRUE(NodeIndicator::getIndicatorMap().empty());
    row->indicate(false);
    EXPECT_EQ(row->children().size(), 0u);
}

// --- Waiting for the server --------------------------------------------------------------------------------

TEST_F(ButtonTest, NothingCanBeTouchedWhileTheGameWaits)
{
    onStage();
    const auto waiting = PacketLoadingLayer::createFromUIFile();
    ASSERT_TRUE(waiting);
    // The high order puts the layer above the button. The tap beside the button counts too:
    // unblocked, it could reach the map and be told as "map+ map- ".
    stage->addChild(waiting, 99);
    tap(kOnButton);
    tap(kBeside);
    EXPECT_EQ(told(), "");
    waiting->removeFromParent();
    tap(kOnButton);
    EXPECT_EQ(told(), "fired ");
}

} // namespace
