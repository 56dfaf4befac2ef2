/*
 * Follows screens through opening, dimming, touches and closing, together with the tutorial
 * triggers that wait for them. Letter is a modal screen that writes its touches into the same
 * story as the stage, so one string shows the order of both. Most tests get theirs from
 * openLetter(), which adds it to a parent and then opens it, and they keep a reference because
 * closing takes the screen out of the tree.
 */
#include "Toolkit/UILayerEventMgr.h"
#include "Toolkit/UILayerModal.h"
#include "Toolkit/UILayerModaless.h"
#include "tests/Toolkit/TestStage.h"

namespace {

class Letter : public UILayerModal
{
public:
    explicit Letter(std::string& story) : story(story)
    {
        // The board belongs to the base class, which measures against it whether a touch began on
        // the screen or beside it.
        m_board.reset(make<Panel>());
        m_board->setSize({200, 100});
        m_board->setPosition(284, 160);
        addChild(m_board);
        // The name under which the trigger test below waits for this screen.
        setTriggerName("letter");
    }
    void refresh() override { story += "refresh "; }
    bool pbTouchBegan(Touch*) override { return note("+"); }
    bool pbTouchMoved(Touch*) override { return note("~"); }
    bool pbTouchEnded(Touch*) override { return note("-"); }
    bool pbTouchCancelled(Touch*) override { return note("x"); }
    Picture* dim() const { return m_dimBackground; }

    std::string& story;

private:
    // Answers true so that each handler can note its sign and take the touch in one statement.
    bool note(const char* what)
    {
        story += what;
        return true;
    }
};

// A parent that leaves the dimming to the screens opened on it.
class Shelf : public Letter
{
public:
    using Letter::Letter;
    bool dimsForChildren() const override { return false; }
};

const Point kOnBoard{284, 160};
const Point kBesideBoard{20, 20};

class ScreenTest : public StageTest
{
protected:
    Ref<Letter> openLetter(Node* on)
    {
        auto letter = make<Letter>(story);
        EXPECT_FALSE(letter->isOpen());
        on->addChild(letter);
        EXPECT_TRUE(letter->open());
        return letter;
    }
};

TEST_F(ScreenTest, OpenMeansVisibleAndHappensOnce)
{
    auto letter = openLetter(stage);
    EXPECT_TRUE(letter->isOpen());
    // A second opening is refused, so the stage counts the screen once.
    EXPECT_FALSE(letter->open());
    // The list goes by the class name, not by the trigger name "letter".
    EXPECT_TRUE(AliveScreens::contains("Letter"));
    EXPECT_EQ(stage->shownScreens, 1);
    told();

    // A hidden screen counts as closed, so close() refuses and tells the stage nothing until it is
    // visible again.
    letter->setVisible(false);
    EXPECT_FALSE(letter->isOpen());
    EXPECT_FALSE(letter->close());
    EXPECT_EQ(told(), "");
    letter->setVisible(true);
    EXPECT_TRUE(letter->close());
    // The two spaces enclose the letter's name, which is empty.
    EXPECT_EQ(told(), "closed  ");
    EXPECT_EQ(letter->parent(), nullptr);
    EXPECT_FALSE(AliveScreens::contains("Letter"));
    EXPECT_EQ(stage->shownScreens, 0);
}

TEST_F(ScreenTest, AStackedScreenDimsOnlyOnShops)
{
    // The outer letter does not ask its child to dim, so the inner background stays hidden; on a
    // shelf it is visible.
    EXPECT_FALSE(openLetter(openLetter(stage))->dim()->isVisible());
    auto shelf = make<Shelf>(story);
    stage->addChild(shelf);
    shelf->open();
    EXPECT_TRUE(openLetter(shelf)->dim()->isVisible());
}

TEST_F(ScreenTest, ClosesOnATouchThatBeganOffTheBoard)
{
    auto letter = openLetter(stage);
    told();
    tap(kOnBoard);
    EXPECT_EQ(told(), "+-");

    // Where the touch began decides: from the board to the side leaves the letter open, and from
    // the side to the board, at the end of this test, closes it.
    Input::fingerDown(1, kOnBoard);
    Input::fingerUp(1, kBesideBoard);
    frames(1);
    EXPECT_TRUE(letter->isOpen());

    // Only the first finger counts, and only the last one lifted ends the touch.
    told();
    Input::fingerDown(1, kOnBoard);
    Input::fingerDown(2, kBesideBoard);
    Input::fingerUp(1, kOnBoard);
    frames(1);
    EXPECT_EQ(told(), "+");
    Input::fingerUp(2, kBesideBoard);
    frames(1);
    EXPECT_EQ(told(), "-");
    EXPECT_TRUE(letter->isOpen());

    // One that closes under the finger forgets that touch.
    Input::fingerDown(1, kOnBoard);
    frames(1);
    // The finger is lifted while the letter is off the stage. Reopened, it must treat the next
    // touch as a first finger again, or the touch beside the board would not close it.
    letter->close();
    Input::fingerUp(1, kOnBoard);
    frames(1);
    stage->addChild(letter);
    letter->open();

    Input::fingerDown(1, kBesideBoard);
    Input::fingerUp(1, kOnBoard);
    frames(1);
    EXPECT_FALSE(letter->isOpen());
}

TEST_F(ScreenTest, TutorialsWaitForScreens)
{
    struct Condition : ScreenCondition
    {
        void complete() override { ++completed; }
        void cancelTimeToEnd() override { ++untimed; }
        int completed = 0;
        int untimed = 0;
    };
    Condition opening, alsoOpening, closing;
    auto* triggers = UILayerEventMgr::instance();
    // True waits for the opening and false for the closing. The triggers get plain pointers to
    // these local conditions, so the conditions have to outlive their use.
    triggers->addEventTrigger("letter", true, &opening);
    triggers->addEventTrigger("letter", false, &closing);
    triggers->addEventTrigger("letter", true, &alsoOpening);

    auto letter = openLetter(stage);
    // Both conditions waiting for the same event are completed.
    EXPECT_EQ(opening.completed + alsoOpening.completed, 2);
    EXPECT_EQ(closing.completed, 0);
    // Once the screen is open, the condition waiting for its closing loses its time limit.
    EXPECT_GT(closing.untimed, 0);
    letter->close();
    EXPECT_EQ(closing.completed, 1);
    openLetter(stage)->close();
    // Opening and closing once more adds nothing: a trigger is used up when it completes.
    EXPECT_EQ(opening.completed + closing.completed, 2);
}

TEST_F(ScreenTest, DragToolsHearTouchesFirstAndHandThemToTheStage)
{
    struct Tools : UILayerModaless
    {
        Tools() { m_ownListener = true; }
        // The place alone decides who gets the touch, since the tools answer true to each
        // beginning.
        bool isSwallowTouch(Touch* touch) override { return touch->location().x < 100; }
        bool pbTouchBegan(Touch*) override { return true; }
        bool pbTouchEnded(Touch*) override { return ++ended > 0; }
        int ended = 0;
    };
    auto letter = openLetter(stage);
    auto tools = make<Tools>();
    stage->addChild(tools);
    tools->open();
    told();
    // This point lies beside the letter's board and would close the letter if it got through; the
    // tap at x 284 passes the tools and gives the letter its "+-".
    tap({50, 160});
    EXPECT_EQ(tools->ended, 1);
    tap({284, 160});
    EXPECT_EQ(tools->ended, 1);
    EXPECT_EQ(told(), "+-");
}

} // namespace
