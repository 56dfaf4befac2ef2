/*
 * Checks a table whose visible items are refreshed without a reload, and a layer that turns pages
 * by swipes. Shelf supplies the table's cells and keeps their items, so that the refreshes can be
 * counted afterwards. PagesTest is itself the delegate of its pages: each report goes into the
 * story, next to what the map tells about touches that the pages leave to it.
 */
#include "Toolkit/PagedScrollLayer.h"
#include "Toolkit/PbTableView.h"
#include "engine/View.h"
#include "tests/Toolkit/TestStage.h"

#include <cmath>

namespace {

// --- Rows of items -----------------------------------------------------------------------------------------

struct Item : PbTableItem
{
    void refreshStatus() override { ++refreshed; }
    int refreshed = 0;
};

class ShopTableView : public PbTableView
{
};

struct Shelf : ListSource
{
    int numberOfCells(ListView*) override { return 20; }
    Size cellSize(ListView*) override { return {100, 40}; }
    Ref<ListCell> cellAt(ListView*, int index) override
    {
        auto cell = make<ListCell>();
        // A cell without any item; refreshing has to cope with it.
        if (index == 1)
            return cell;
        auto row = make<Node>();
        cell->addChild(row);
        // The item is neither a direct child of the cell nor the first child of its row, so a
        // refresh has to search the tree below the cell.
        row->addChild(make<Node>());
        row->addChild(items.emplace_back(make<Item>()));
        return cell;
    }
    std::vector<Ref<Item>> items;
};

using ListTest = StageTest;

TEST_F(ListTest, ItemsOnScreenAreRefreshedInPlace)
{
    Shelf shelf;
    const auto list = PbTableView::create<ShopTableView>(&shelf, {100, 200});
    list->reloadData();
    stage->addChild(list);
    // A shift of 60 is one and a half rows of 40, so the view of 200 cuts through a row at both
    // ends; those cut ones count as visible too.
    const Point place = list->offset() + Point{0, 60};
    list->setOffset(place);
    list->refreshCells();
    int refreshed = 0;
    for (const Ref<Item>& item : shelf.items)
        refreshed += item->refreshed;
    EXPECT_EQ(refreshed, 5); // rows 1 to 6 are in view, of which row 1 is empty
    EXPECT_EQ(list->offset(), place);
}

// --- Pages -------------------------------------------------------------------------------------------------

class PagesTest : public StageTest, public PagedScrollDelegate
{
protected:
    void SetUp() override
    {
        // The base comes first, as the stage is used right after it.
        StageTest::SetUp();
        stage->setSize(View::designSize());
        pages = make<PagedScrollLayer>();
        stage->addChild(pages);
        pages->initWithLayers({make<Node>(), make<Node>(), make<Node>()}, this);
        // Drops whatever the setup itself has told.
        told();
    }
    void TearDown() override
    {
        // Lets go of the pages before the base takes its part down.
        pages = nullptr;
        StageTest::TearDown();
    }
    void scrollLayerDidScroll(PagedScrollLayer* layer) override
    {
        story += "page" + std::to_string(layer->currentPage()) + " ";
    }
    /// Points to the right.
    static void swipe(float way)
    {
        Input::fingerDown(1, kStart);
        frames(1);
        Input::fingerMove(1, kStart + Point{way, 0});
        frames(1);
        Input::fingerUp(1, kStart + Point{way, 0});
        // Time for the page to glide into place.
        frames(10);
    }
    // Pages count from 1, children from 0.
    float placeOfPage(int page) const { return pages->children()[page - 1]->toWorld({}).x; }

    static constexpr Point kStart{200, 100};
    const float middle = View::designSize().width / 2;
    Ref<PagedScrollLayer> pages;
};

TEST_F(PagesTest, ASwipeTurnsOnePage)
{
    // The least way that matters is 1/128 of the width, rounded down: 10 for a width of 1280. A
    // swipe of just that springs back, one unit more turns the page.
    const float limit = std::floor(View::designSize().width / 128);
    EXPECT_EQ(placeOfPage(1), middle);
    swipe(-limit);
    EXPECT_EQ(told(), "page1 ");
    swipe(-limit - 1);
    swipe(-300);
    swipe(-300);
    // At the last page a further swipe stays there but is still reported; the same holds for the
    // first page below.
    EXPECT_EQ(told(), "page2 page3 page3 ");
    EXPECT_EQ(placeOfPage(3), middle);
    swipe(300);
    swipe(300);
    swipe(300);
    EXPECT_EQ(told(), "page2 page1 page1 ");
    EXPECT_EQ(placeOfPage(1), middle);
    pages->setCurrentPage(3);
    // No frames pass here, so setCurrentPage() has to place the page at once.
    EXPECT_EQ(placeOfPage(3), middle);
    EXPECT_EQ(told(), "page3 ");
}

TEST_F(PagesTest, PagesFollowTheFirstFingerOnly)
{
    Input::fingerDown(1, kStart);
    Input::fingerMove(1, kStart - Point{50, 0});
    Input::fingerDown(2, {20, 20});
    Input::fingerMove(2, {120, 20});
    frames(1);
    // The second finger's 100 to the right must not add to the 50 to the left of the first.
    EXPECT_EQ(placeOfPage(1), middle - 50);
    Input::fingerUp(2, {120, 20});
    frames(1);
    EXPECT_EQ(told(), "");
    // A touch that the system takes away leaves no page halfway.
    Input::cancelFingers();
    frames(10);
    EXPECT_EQ(placeOfPage(1), middle);

    const auto board = make<Node>();
    board->setSize({100, 100});
    stage->addChild(board);
    pages->setTouchArea(board);
    told();
    swipe(-300);
    // The swipe starts at {200, 100}, outside the 100 by 100 board, so the pages leave it alone
    // and the map gets its beginning, move and end.
    EXPECT_EQ(told(), "map+ map~ map- ");
}

} // namespace
