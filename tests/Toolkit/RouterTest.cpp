/*
 * Checks who gets a touch when map objects, buttons and screens overlap, and what happens to it
 * when fingers move, multiply or are cancelled. Each test sets up named targets, feeds fingers to
 * the input and compares the story they write: + for began, ~ for moved, - for ended, x for
 * cancelled, and "lost" for a target whose earlier touch is over. Reading the story empties it, so
 * each expectation covers only what happened since the previous reading.
 */
#include "engine/Menu.h"
#include "tests/Toolkit/TestStage.h"

namespace {

using RouterTest = StageTest;

// Selection priorities: the larger number wins, whatever lies on top.
constexpr int kPicture = 1;
constexpr int kTile = 2;
constexpr int kPerson = 3;
const Rect kHere(100, 100, 50, 50);
const Point kAt{120, 120};
// Outside kHere, so only the map is under it.
const Point kGround{400, 40};

TEST_F(RouterTest, ChoosesByPriorityThenByWhatIsOnTop)
{
    // All three cover the same area. The two tiles tie on priority and the later one wins; the
    // roof is added last but has the lower priority.
    onMap("lower", kHere, kTile);
    auto upper = onMap("upper", kHere, kTile);
    onMap("roof", kHere, kPicture);
    tap(kAt);
    EXPECT_EQ(told(), "upper+ upper- ");

    // A plot of land gives way to a picture.
    upper->yields = true;
    tap(kAt);
    EXPECT_EQ(told(), "upperlost roof+ roof- ");

    auto person = onMap("person", kHere, kPerson);
    // Even drawn beneath the others, the person wins by its priority of 3.
    person->setZ(-1);
    tap(kAt);
    EXPECT_EQ(told(), "rooflost person+ person- ");
}

TEST_F(RouterTest, TheMapHearsOfEachTouchOnTheGround)
{
    tap(kGround);
    tap(kGround);
    // The map is told of its loss even when it is the next target itself.
    EXPECT_EQ(told(), "map+ map- maplost map+ map- ");

    // A button that rests lets the touch through, but not to what it hides.
    onMap("barn", kHere, kTile);
    const auto button = make<ImageButton>();
    button->setSize(kHere.size);
    button->setPosition(kHere.center());
    const auto menu = make<Menu>();
    menu->addChild(button);
    // With its menu at rest, the button blocks the barn only once it has a handler, and the touch
    // then falls to the map. Hiding the menu opens the way to the barn again.
    menu->setEnabled(false);
    stage->addChild(menu);
    tap(kAt);
    EXPECT_EQ(told(), "maplost barn+ barn- ") << "a mere picture";
    button->setHandler([](Node*) {});
    tap(kAt);
    EXPECT_EQ(told(), "barnlost map+ map- ");
    menu->setVisible(false);
    tap(kAt);
    EXPECT_EQ(told(), "maplost barn+ barn- ");
}

TEST_F(RouterTest, ScreensComeBeforeTheMapAndTheirPartsBeforeThem)
{
    struct Screen : UILayer
    {
        Screen(std::string& story, std::string name, bool takes) : story(story), takes(takes)
        {
            setName(std::move(name));
        }
        // The name is noted before the answer, so a screen that refuses a touch still shows its
        // turn in the order.
        bool pbTouchBegan(Touch*) override
        {
            story += name() + " ";
            return takes;
        }
        std::string& story;
        bool takes;
    };
    auto screen = make<Screen>(story, "screen", true);
    auto part = make<Screen>(story, "part", false);
    screen->addChild(part);
    stage->addChild(screen);
    screen->open();
    part->open();
    tap(kAt);
    EXPECT_EQ(told(), "part screen ");
    screen->close();
    // Drops the note about the closing. The part was opened by itself and is still asked first
    // afterwards, but it refuses, so the map gets the touch.
    told();
    tap(kAt);
    EXPECT_EQ(told(), "part map+ map- ");
}

TEST_F(RouterTest, AMovingObjectStaysTheTargetWhileTheMapPans)
{
    auto object = onMap("chair", kHere, kTile);
    tap(kAt);
    object->moving = true;
    // The chair answers false to a move, which lets the map have the same move.
    object->keepsMoves = false;
    told();
    Input::fingerDown(1, kGround);
    frames(1);
    Input::fingerMove(1, kAt);
    frames(1);
    EXPECT_EQ(told(), "map+ chairdeselected chair~ map~ ");
    // The second finger turns the touch into a zoom, so lifting both notes the zoom's end and no
    // "map-".
    Input::fingerDown(2, kGround);
    Input::fingerUp(1, kAt);
    Input::fingerUp(2, kGround);
    frames(1);
    EXPECT_EQ(told(), "zoomend ");
    tap(kAt);
    EXPECT_EQ(told(), "chair+ chair- ");
}

TEST_F(RouterTest, AZoomLastsUntilAllFingersAreLifted)
{
    Input::fingerDown(1, kAt);
    frames(1);
    EXPECT_EQ(told(), "map+ ");
    Input::fingerDown(2, kGround);
    Input::fingerMove(2, kAt);
    frames(1);
    // The map loses its touch as soon as two fingers are down.
    EXPECT_EQ(told(), "maplost zoom ");
    Input::fingerUp(1, kAt);
    Input::fingerMove(2, kGround);
    frames(1);
    // The first lift ends the zoom, and the finger that remains moves without a note until it is
    // lifted too.
    EXPECT_EQ(told(), "zoomend ");
    Input::fingerUp(2, kGround);
    tap(kGround);
    EXPECT_EQ(told(), "map+ map- ");
}

TEST_F(RouterTest, ACancelledTouchFreesItsTargetQuietly)
{
    onMap("tree", kHere, kTile);
    Input::fingerDown(1, kAt);
    frames(1);
    Input::cancelFingers();
    frames(1);
    EXPECT_EQ(told(), "tree+ treex ");
    // No "treelost" comes before the map's turn, as the cancelling has already freed the tree.
    tap(kGround);
    EXPECT_EQ(told(), "map+ map- ");
}

} // namespace
