/*
 * Drives a list with simulated fingers and counted frames, and checks which rows have cells, where
 * the offset rests and what the list reports. The fixture is both source and delegate: the list
 * asks it for sizes and cells, and its reports come back as text and counts. Rows are stacked from
 * the top, but places are measured from the bottom of the content, so vertical offsets run from
 * view height minus content height at the top to 0 at the lower end. The tests run a frame after
 * input before they look at its effect.
 */
#include "engine/ListView.h"
#include "engine/Menu.h"
#include "tests/EngineTest.h"

namespace {

/// A menu in a row, as games write it: it gives its touch up to the list when the finger wanders off.
struct YieldingMenu : Menu
{
    // The flag is cleared as it is read, so the menu declines just the one Began it sends itself
    // and takes the next touch as usual.
    bool onTouchBegan(Touch* touch, TouchEvent* event) override
    {
        start = touch->location();
        return !std::exchange(yielded, false) && Menu::onTouchBegan(touch, event);
    }
    void onTouchMoved(Touch* touch, TouchEvent* event) override
    {
        if (!m_selectedButton || touch->location().distanceTo(start) < 10)
            return Menu::onTouchMoved(touch, event);
        // Set before dispatching, because the Began below comes back to onTouchBegan during the
        // call. Cancelled goes first so that the button is let go; the Began is then declined here
        // and can reach the list behind.
        yielded = true;
        for (TouchPhase phase : {TouchPhase::Cancelled, TouchPhase::Began}) {
            TouchEvent copy = *event;
            copy.phase = phase;
            TouchDispatcher::dispatch(copy);
        }
    }
    Point start;
    bool yielded = false;
};

class ListViewTest : public EngineTest, public ListSource, public ListDelegate
{
protected:
    /// A list of 200 × 300 in the lower left corner of the screen.
    Ref<ListView> makeList(std::vector<float> heights, Node* parent = nullptr)
    {
        this->heights = std::move(heights);
        auto list = make<ListView>(Size{200, 300}, this);
        list->setDelegate(this);
        list->reloadData();
        (parent ? parent : scene.get())->addChild(list);
        // Whatever the setup reported does not count; tests compare scrolled from here on.
        scrolled = 0;
        return list;
    }
    int numberOfCells(ListView*) override { return static_cast<int>(heights.size()); }
    Size cellSize(ListView*) override { return {200, 136}; }
    // The width stays 200 even where a height is 0, so the horizontal test can use rows without
    // height and still get 200 of content for each.
    Size cellSizeAt(ListView*, int index) override { return {200, heights[static_cast<std::size_t>(index)]}; }
    Ref<ListCell> cellAt(ListView* list, int index) override
    {
        // Emptied before the call, because the hook reloads the list and so can come through here
        // again for row 1; a hook still in place would recurse without end.
        if (index == 1 && atSecondRow)
            std::exchange(atSecondRow, nullptr)();
        Ref<ListCell> cell = list->freeCell();
        if (!cell) {
            cell = make<ListCell>();
            ++cellsMade;
        }
        return cell;
    }
    void onCellHighlighted(ListView*, ListCell* cell) override { tell("+", cell); }
    void onCellReleased(ListView*, ListCell* cell) override { tell("-", cell); }
    void onCellTouched(ListView*, ListCell* cell) override { tell("!", cell); }
    void onListScrolled(ListView*) override { ++scrolled; }
    // Row 2 highlighted, released and then picked reads "2+ 2- 2! ".
    void tell(const char* what, ListCell* cell) { story += std::to_string(cell->index()) + what + " "; }

    static std::vector<int> rows(ListView* list)
    {
        std::vector<int> rows;
        for (const auto& cell : list->cells())
            rows.push_back(cell->index());
        return rows;
    }
    // A frame runs before the first move and after each one, so 50 units in 5 moves are 10 a
    // frame. The finger is still down on return: a caller that wants a fling or a spring back has
    // to lift it.
    static void drag(Point from, Point to, int frameCount = 5)
    {
        Input::fingerDown(1, from);
        for (int i = 1; i <= frameCount; ++i) {
            frames(1);
            Input::fingerMove(1,
                              from + (to - from) * (static_cast<float>(i) / static_cast<float>(frameCount)));
        }
        frames(1);
    }

    std::vector<float> heights;
    std::function<void()> atSecondRow;
    int cellsMade = 0;
    int scrolled = 0;
    std::string story;
};

// 176 + 19 × 136 = 2760 in all, so a view of 300 has its top offset at 300 - 2760 = -2460.
std::vector<float> twentyRows()
{
    std::vector<float> heights(20, 136);
    heights[0] = 176;
    return heights;
}

using Rows = std::vector<int>;

TEST_F(ListViewTest, ShowsTheRowsAtAnOffsetAtOnce)
{
    auto list = makeList(twentyRows());
    // At -136 the view spans 136 to 436 of the content: row 19 ends at 136 and is left out, while
    // row 16, from 408 to 544, still shows. 130 lies past the lower end and is kept as set.
    const struct
    {
        float offset;
        Rows rows;
    } cases[] = {{300 - 2760, {0, 1}},
                 {0, {17, 18, 19}},
                 {130, {18, 19}},
                 {300 - 2760 + 176, {1, 2, 3}},
                 {-136, {16, 17, 18}}};
    for (const auto& [offset, expected] : cases) {
        list->setOffset({0, offset});
        EXPECT_EQ(list->offset().y, offset);
        EXPECT_EQ(rows(list), expected) << offset;
    }
    frames(30);
    EXPECT_EQ(list->offset().y, -136);
    EXPECT_LE(cellsMade, 4);
    EXPECT_EQ(list->cellWithIndex(18)->position().y, 136);

    const int before = scrolled;
    list->setOffset({0, -136});
    EXPECT_EQ(scrolled, before);

    list->updateCell(3);
    EXPECT_EQ(rows(list), (Rows{3, 16, 17, 18})) << "asked for, though out of view";
    // The view's top stays at 436 in the content, so with a height of 436 it now starts at 0: row
    // 19 joins, and row 3, which was there on request, goes.
    list->setSize({200, 436});
    EXPECT_EQ(rows(list), (Rows{16, 17, 18, 19})) << "the upper edge stays";
}

TEST_F(ListViewTest, HorizontalRowsStartAtTheLeft)
{
    auto list = makeList(std::vector<float>(20, 0));
    list->setDirection(ScrollView::Direction::Horizontal);
    list->reloadData();
    EXPECT_EQ(rows(list), (Rows{0}));
    EXPECT_EQ(list->minOffset().x, 200 - 20 * 200);
    list->setOffset({130, 0});
    EXPECT_EQ(list->offset().x, 130);
    list->setOffset(list->minOffset());
    EXPECT_EQ(rows(list), (Rows{19}));
    list->setSize({500, 300});
    EXPECT_EQ(rows(list), (Rows{19}));

    // Two rows take 400 of a view 500 wide, which leaves nothing to scroll.
    heights.resize(2);
    list->reloadData();
    EXPECT_EQ(list->minOffset().x, 0) << "what fits stays at the left";
}

TEST_F(ListViewTest, FewRowsRestAtTheTop)
{
    // Three rows of 46 make 138, and 300 - 138 = 162 puts them against the upper edge. That is the
    // one resting offset: 0 is turned into it, and a pull returns to it.
    auto list = makeList({46, 46, 46});
    EXPECT_EQ(list->offset().y, 162);
    list->setOffset({0, 0});
    EXPECT_EQ(list->offset().y, 162);

    drag({50, 200}, {50, 260});
    EXPECT_GT(list->offset().y, 172);
    Input::fingerUp(1, {50, 260});
    frames(30);
    EXPECT_EQ(list->offset().y, 162);
}

TEST_F(ListViewTest, ReloadingGivesEachRowItsOldCellWithAllThatRunsInIt)
{
    auto list = makeList(twentyRows());
    list->setOffset({0, -500});
    // At -500 the view spans 500 to 800, which takes rows 14 to 16. Their cells poll every third
    // frame, so 6 frames before and 6 after the reload make 4 ticks; a cell that was stopped or
    // replaced would have fewer.
    std::map<int, ListCell*> before;
    std::map<int, int> ticks;
    for (const auto& cell : list->cells()) {
        before[cell->index()] = cell;
        cell->schedule("poll", every(0.1f), [&ticks, row = cell->index()](float) { ++ticks[row]; });
    }
    frames(6);
    const Point place = list->offset();
    list->reloadData();
    EXPECT_EQ(rows(list), (Rows{0, 1}));
    list->setOffset(place);
    list->updateCell(before.begin()->first);
    frames(6);
    for (const auto& [row, cell] : before) {
        EXPECT_EQ(list->cellWithIndex(row), cell);
        EXPECT_EQ(ticks[row], 4);
    }
    list->clearCells();
    EXPECT_EQ(list->freeCell(), nullptr);
}

TEST_F(ListViewTest, ASourceMayReloadTheListWhileItFillsARow)
{
    auto list = makeList(twentyRows());
    for (const std::size_t rowsLeft : {20, 1}) {
        // This reload runs inside the one that asks for row 1, and the second time it takes that
        // very row away. The content has to end up as the inner reload left it: two cells of 20
        // rows, or the one that remains.
        atSecondRow = [&] {
            heights.resize(rowsLeft);
            list->reloadData();
        };
        list->reloadData();
        EXPECT_EQ(list->content()->children().size(), std::min<std::size_t>(rowsLeft, 2));
    }
}

TEST_F(ListViewTest, ATapPicksARowAndADragScrolls)
{
    // A content of 500 starts at offset -200, so a touch at 150 meets 350 in the content, which is
    // row 2, from 300 to 400. Row 1 has no height and lies at 400.
    auto list = makeList({100, 0, 100, 100, 100, 100});
    Input::fingerDown(1, {50, 150});
    frames(1);
    EXPECT_EQ(list->touchedRow(), 2);
    Input::fingerMove(1, {50, 155});
    Input::fingerUp(1, {50, 155});
    frames(1);
    EXPECT_EQ(story, "2+ 2- 2! ");
    EXPECT_EQ(list->touchedRow(), kNoRow);
    EXPECT_EQ(scrolled, 0);

    // A move this long takes the highlight back without a pick, and the list follows the finger by
    // 100, from -200 to -100.
    drag({50, 150}, {50, 250});
    EXPECT_EQ(story, "2+ 2- 2! 2+ 2- ");
    EXPECT_EQ(list->touchedRow(), kNoRow);
    EXPECT_EQ(list->offset().y, -100);

    // The first finger is still down, so a second one picks no row. The tap at 250 lies beside the
    // list, which is 200 wide.
    Input::fingerDown(2, {50, 150});
    frames(1);
    EXPECT_EQ(list->touchedRow(), kNoRow);
    Input::tap({250, 150});
    Input::cancelFingers();
    frames(1);
    EXPECT_EQ(story, "2+ 2- 2! 2+ 2- ");
}

TEST_F(ListViewTest, AFlingRunsOutByATenthAFrame)
{
    auto list = makeList(std::vector<float>(1000, 100));
    // The finger leaves at 10 a frame, and each frame keeps nine tenths of the last step: 9, 8.1,
    // 7.29. After 100 more the movement has died out and nothing is reported.
    drag({50, 50}, {50, 100});
    Input::fingerUp(1, {50, 100});
    float last = list->offset().y;
    for (float step : {9.0f, 8.1f, 7.29f}) {
        frames(1);
        EXPECT_NEAR(list->offset().y - last, step, 0.02f);
        last = list->offset().y;
    }
    frames(100);
    last = list->offset().y;
    const int before = scrolled;
    frames(1);
    EXPECT_EQ(scrolled, before);

    drag({50, 50}, {50, 100});
    frames(3);
    last = list->offset().y;
    Input::fingerUp(1, {50, 100});
    frames(1);
    EXPECT_EQ(list->offset().y, last) << "a finger that rests before it leaves does not fling";
}

TEST_F(ListViewTest, PulledTooFarItSpringsBackUnlessItIsSetElsewhereMeanwhile)
{
    auto list = makeList(twentyRows());
    // 0 is the lower end, to which a pull springs back by itself. -850 is set while the spring is
    // under way, which must then not draw the list back to the end.
    for (const float elsewhere : {0.0f, -850.0f}) {
        list->setOffset({0, 0});
        drag({50, 50}, {50, 150});
        EXPECT_GT(list->offset().y, 10);
        Input::fingerUp(1, {50, 150});
        frames(1);
        if (elsewhere != 0)
            list->setOffset({0, elsewhere});
        frames(60);
        EXPECT_EQ(list->offset().y, elsewhere);
    }
    drag({50, 50}, {50, 150});
    // 30 lies past the end and the finger is still down, so the removal itself has to settle the
    // offset, without a frame passing.
    list->setOffset({0, 30});
    list->removeFromParent();
    EXPECT_EQ(list->offset().y, 0) << "a kept list is at rest when it is shown again";
}

TEST_F(ListViewTest, TheScreenAroundItKnowsTheRowAndTheListScrollsAllTheSame)
{
    struct Screen : Layer
    {
        bool onTouchBegan(Touch*, TouchEvent*) override
        {
            // The list has to take the touch before the screen does, or the row would not be known
            // here yet.
            rowAtBegan = list->touchedRow();
            return true;
        }
        void onTouchEnded(Touch*, TouchEvent*) override { rowAtEnd = list->touchedRow(); }
        Ref<ListView> list;
        int rowAtBegan = kNoRow, rowAtEnd = kNoRow;
    };
    bool fired = false;
    auto screen = inScene<Screen>();
    screen->enableTouch();
    auto menu = make<Menu>();
    // The button fills the screen behind the list, which is added later and so stands in front of
    // it.
    auto cover = make<ImageButton>();
    cover->setSize({1000, 1000});
    cover->setHandler([&](Node*) { fired = true; });
    menu->addChild(cover);
    screen->addChild(menu);
    screen->list = makeList(twentyRows(), screen);

    Input::tap({50, 50});
    frames(1);
    EXPECT_EQ(screen->rowAtBegan, 1);
    EXPECT_EQ(screen->rowAtEnd, 1);
    drag({50, 50}, {50, 150});
    EXPECT_EQ(screen->list->offset().y, 300 - 2760 + 100);
    EXPECT_FALSE(fired);
    screen->list = nullptr;
}

TEST_F(ListViewTest, OfTwoStackedListsOnlyTheVisibleOneScrolls)
{
    auto below = makeList(twentyRows());
    auto above = makeList(twentyRows());
    const Point start = above->offset();
    above->setVisible(false);
    drag({50, 50}, {50, 150});
    EXPECT_EQ(above->offset(), start);
    EXPECT_NE(below->offset(), start);
}

TEST_F(ListViewTest, AMenuInARowGivesItsTouchUpToTheList)
{
    int fired = 0;
    auto list = makeList(twentyRows());
    auto menu = make<YieldingMenu>();
    auto button = make<ImageButton>();
    button->setSize({100, 100});
    button->setPosition({50, 50});
    button->setHandler([&](Node*) { ++fired; });
    menu->addChild(button);
    list->cellWithIndex(0)->addChild(menu);

    const Point start = list->offset();
    const auto dragButton = [&] {
        // Six moves of 10 each: the menu lets go early on, and the moves that remain scroll the
        // list.
        drag({50, 200}, {50, 260}, 6);
        Input::fingerUp(1, {50, 260});
        frames(1);
    };
    dragButton();
    EXPECT_EQ(fired, 0);
    EXPECT_GT(list->offset().y, start.y + 20);
    EXPECT_FALSE(button->isPressed());

    // The release can leave a fling running, which would carry the button away from the tap below.
    list->stopScrolling();
    list->setOffset(start);
    Input::tap({50, 200});
    frames(1);
    EXPECT_EQ(fired, 1);
    list->setOffset({0, -1000});
    Input::tap({50, 200});
    frames(1);
    EXPECT_EQ(fired, 1);
}

} // namespace
