/*
 * Checks how the stage handles its screens: which one is current, how much of the HUD rests under
 * it, when the former one closes, and who gets a touch. Small screens derived from the real modal
 * and modeless layers each change one answer the stage asks of them. The tests add them to a
 * running farm, let the stage open or close them, and observe the outcome through the HUD buttons
 * and through whether a drag moves the map. A replaced screen closes a step later, so many checks
 * follow a short wait.
 */
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "Toolkit/UILayerModaless.h"
#include "tests/FarmTest.h"

namespace {

struct Dialog : UILayerModal
{
};
// Leaves the gem button of the HUD working while the shop button rests.
struct Bazaar : UILayerModal
{
    bool keepsMoneyInUse() const override { return true; }
};
// Survives closeAllUI() and makes it return false for as long as it is open.
struct Notice : UILayerModal
{
    bool mustBeAnswered() const override { return true; }
};
struct Popup : UILayerModaless
{
};
struct Recipes : UILayerModaless
{
    bool keepsHudAtRest() const override { return true; }
};
// Survives closeAllUI() too, but doesn't keep it from returning true.
struct Gauge : UILayerModaless
{
    bool closesByItself() const override { return true; }
};

// Fails to open in two ways: at once, or after the base class has already opened it. The second
// leaves more for the stage to undo.
struct Refusing : UILayerModal
{
    bool open() override { return showsFirst && !UILayerModal::open(); }
    bool showsFirst = false;
};

/// Gets its touches from the stage.
struct Board : UILayerModal
{
    Board() { m_modalTouch = false; }
    bool isBoardTouched(Touch*) override { return true; }
    bool pbTouchBegan(Touch*) override { return true; }
    // The comma operator counts the touch and still returns true.
    bool pbTouchEnded(Touch*) override { return ++taps, true; }
    int taps = 0;
};

class RoutingTest : public FarmTest
{
protected:
    void SetUp() override
    {
        enterFarm();
        stage = Stage::g_stage;
        // While the camera is still on its opening zoom, the map could move without a finger, and
        // dragMovesMap() would be misled.
        until("the camera rests", [this] { return stage->mapLayer()->m_defaultZoomDone; });
    }

    // Only adds the screen as a child; opened() also makes it the stage's current one.
    template <class Screen>
    Ref<Screen> added()
    {
        const auto screen = make<Screen>();
        stage->addChild(screen);
        return screen;
    }
    template <class Screen>
    Ref<Screen> opened()
    {
        const auto screen = added<Screen>();
        stage->openUI(screen);
        return screen;
    }
    // A button reacts only if both it and the menu around it are enabled, so both are asked. The
    // name must belong to an image button that sits directly in a menu.
    static bool works(const std::string& name)
    {
        const auto* button = dynamic_cast<ImageButton*>(node(name));
        return button->isEnabled() && dynamic_cast<Menu*>(button->parent())->isEnabled();
    }
    // Compares the position before and after a real drag; the wait of 2 is part of the script, so
    // the map has come to rest when it is read.
    bool dragMovesMap()
    {
        const Point before = stage->mapLayer()->getMapPosition();
        play("drag 150 150 220 190 0.3\n wait 2");
        return stage->mapLayer()->getMapPosition() != before;
    }

    Stage* stage = nullptr;
};

// Both ways to fail are tried with both ways to present. Afterwards no parent, no current screen
// and no resting HUD may remain.
TEST_F(RoutingTest, AScreenThatCannotBeShownLeavesNothingAtRest)
{
    for (const bool showsFirst : {false, true}) {
        for (const bool asCurrent : {false, true}) {
            const auto screen = make<Refusing>();
            screen->showsFirst = showsFirst;
            asCurrent ? stage->present(screen) : stage->presentOnTop(screen);
            EXPECT_FALSE(screen->parent());
            EXPECT_FALSE(stage->getCurUI());
            EXPECT_TRUE(works("shop_btn"));
        }
    }
    EXPECT_TRUE(dragMovesMap());
}

// The popup was replaced and closed, and is shown again before its delayed closing is due. That
// closing must not hit it any more.
TEST_F(RoutingTest, TheFormerScreenStaysWhenItIsShownOnTopOfTheNewOne)
{
    const auto progress = opened<Popup>();
    const auto feed = opened<Recipes>();
    progress->close();
    stage->presentOnTop(progress);
    wait(0.1);
    EXPECT_TRUE(progress->isOpen());
    EXPECT_EQ(stage->getCurUI(), feed);
}

TEST_F(RoutingTest, TheFormerScreenClosesAStepLaterAndLeavesTheNewOneAlone)
{
    const auto first = opened<Dialog>();
    const auto second = opened<Bazaar>();
    // Still open here, since the closing is put off to the next step.
    EXPECT_TRUE(first->isOpen());
    EXPECT_EQ(stage->getCurUI(), second);

    wait(0.1);
    EXPECT_FALSE(stage->shown<Dialog>());
    EXPECT_EQ(stage->shown<Bazaar>(), second);
    EXPECT_EQ(stage->getCurUI(), second);
    EXPECT_FALSE(works("shop_btn"));

    stage->closeCurUI();
    wait(0.1);
    EXPECT_FALSE(stage->getCurUI());
    EXPECT_TRUE(works("shop_btn") && works("social_btn") && works("hud_gem_btn"));
}

// Opening the current screen again must not treat it as its own predecessor and close it. The same
// holds when it is closed and reopened within one step.
TEST_F(RoutingTest, APopupThatIsOpenedAgainStays)
{
    const auto popup = opened<Recipes>();
    stage->openUI(popup);
    wait(0.1);
    EXPECT_TRUE(popup->isOpen());

    stage->closeCurUI();
    stage->openUI(popup);
    wait(0.1);
    EXPECT_TRUE(popup->isOpen());
    EXPECT_EQ(stage->getCurUI(), popup);
}

TEST_F(RoutingTest, HowMuchOfTheHudRestsDependsOnTheScreen)
{
    // Returns the state of the shop and gem buttons, and closes the screen so that the next one
    // starts from an undisturbed HUD.
    const auto buttonsUnder = [](UILayer* screen) {
        const std::pair buttons{works("shop_btn"), works("hud_gem_btn")};
        screen->close();
        return buttons;
    };
    EXPECT_EQ(buttonsUnder(opened<Popup>()), std::pair(true, true));
    EXPECT_EQ(buttonsUnder(opened<Recipes>()), std::pair(false, false));
    EXPECT_EQ(buttonsUnder(opened<Dialog>()), std::pair(false, false));
    EXPECT_EQ(buttonsUnder(opened<Bazaar>()), std::pair(false, true));
}

TEST_F(RoutingTest, ClosingAllSparesGaugesAndNotices)
{
    const auto gauge = added<Gauge>();
    const auto popup = added<Popup>();
    gauge->open();
    popup->open();
    const auto dialog = opened<Dialog>();
    const auto notice = added<Notice>();
    notice->open();

    // False because the notice is still open; once it is closed, the same call returns true
    // although the gauge remains.
    EXPECT_FALSE(stage->closeAllUI());
    wait(0.1);
    EXPECT_TRUE(gauge->isOpen() && notice->isOpen());
    EXPECT_FALSE(popup->isOpen() || dialog->isOpen());
    notice->close();
    EXPECT_TRUE(stage->closeAllUI());
}

TEST_F(RoutingTest, AModalScreenGetsWholeTouchesAndTheMapNone)
{
    const auto board = opened<Board>();
    EXPECT_FALSE(dragMovesMap());
    play("tap 200 150");
    // Two touches ended on the board: that of the drag, which didn't reach the map, and that of
    // the tap.
    EXPECT_EQ(board->taps, 2);
    board->close();
    EXPECT_TRUE(dragMovesMap());
}

// Loading and camera hold separate locks, so releasing the camera's leaves the loading screen's in
// force.
TEST_F(RoutingTest, ACameraJumpDoesNotUnlockTheLoadingScreen)
{
    stage->showLoading(false);
    stage->mapLayer()->setMapPosToHouse();
    stage->unlockAllTouch(TouchLock::Camera);
    EXPECT_FALSE(stage->onTouchBegan(nullptr, nullptr));
    stage->hideLoading(false);
    EXPECT_TRUE(dragMovesMap());
    stage->lockAllTouch(TouchLock::Camera);
    EXPECT_FALSE(dragMovesMap());
}

TEST_F(RoutingTest, EachHolderLetsGoOfItsOwnLock)
{
    stage->lockAllTouch(TouchLock::Lesson);
    stage->lockAllTouch(TouchLock::Camera);
    stage->lockAllTouch(TouchLock::Camera); // a camera locks in every frame of its way
    // Locks are held per owner and not counted: one release undoes both camera locks, and only the
    // lesson's still stops the drag.
    stage->unlockAllTouch(TouchLock::Camera);
    EXPECT_FALSE(dragMovesMap());
    stage->unlockAllTouch(TouchLock::Lesson);
    EXPECT_TRUE(dragMovesMap());
}

// Tries a touch that began before the loading screen, one that begins under it, and a whole tap on
// the button. None may open a screen.
TEST_F(RoutingTest, NoFingerReachesThroughTheLoadingScreen)
{
    const Point button = node("shop_btn")->toWorld({10, 10});
    Input::fingerDown(1, button); // and is lifted behind it
    wait(0.1);
    stage->showLoading(false);
    wait(0.1);
    Input::fingerUp(1, button);
    Input::fingerDown(2, {200, 150});
    wait(0.1);
    Input::tap(button);
    wait(0.5);
    Input::fingerUp(2, {200, 150});
    wait(0.1);
    EXPECT_FALSE(stage->getCurUI());
}

// The second loading begins 1 after the first was told to finish. The end still pending from the
// first must not lift the second one's curtain.
TEST_F(RoutingTest, AJourneyLiftsOnlyItsOwnCurtain)
{
    stage->showLoading(false);
    stage->finishLoading();
    wait(1);
    stage->showLoading(false);
    wait(5);
    EXPECT_TRUE(stage->isLoading());
    stage->finishLoading();
    until(
        "the curtain rises", [this] { return !stage->isLoading(); }, 3);
}

TEST_F(RoutingTest, ClearingForgetsScreensAndWhatFeaturesKeptOfTheFarm)
{
    // A type of the test's own, which both kinds of state are looked up by.
    struct Count
    {
        int value = 0;
    };
    stage->farmState<Count>().value = stage->stageState<Count>().value = 3;
    const auto dialog = opened<Dialog>();
    // Cleared twice to show that a second call does no harm. State kept for the farm returns to 0,
    // and state kept for the stage stays 3.
    stage->clear();
    stage->clear();
    EXPECT_FALSE(dialog->parent() || stage->getCurUI());
    EXPECT_TRUE(works("shop_btn"));
    EXPECT_TRUE(stage->mapLayer()->getMapObjects().empty());
    EXPECT_EQ(stage->farmState<Count>().value, 0);
    EXPECT_EQ(stage->stageState<Count>().value, 3);
}

// The number of children must stay the same, or each further call would leave an old map or HUD
// underneath.
TEST_F(RoutingTest, ASecondHudReplacesTheFirst)
{
    const std::size_t before = stage->children().size();
    stage->initMap();
    stage->initUI();
    EXPECT_EQ(stage->children().size(), before);
}

} // namespace
