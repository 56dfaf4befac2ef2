/*
 * Checks the item list: where it places items, what it does with leftover ones, how it scrolls,
 * and which item a tap finds. makeList() builds a list in a holder of fixed size, show() fills its
 * cards with numbers, and shown(), middleOf() and indexAt() read back what stands where. The
 * expected points follow from the 300 by 200 holder. The last test reads UI files and collects the
 * faults that misspelt entries cause.
 */
#include "Toolkit/ItemList.h"

#include "engine/Faults.h"
#include "engine/Label.h"
#include "engine/Picture.h"
#include "tests/Toolkit/WidgetTest.h"

namespace {

struct Card : Node
{
    // -1 marks a card that has not been filled yet.
    int shows = -1;
};

class ItemListTest : public WidgetTest
{
protected:
    /// 300 wide and 200 high, in the lower left corner.
    void makeList(ListLayout layout)
    {
        const auto holder = make<Node>();
        holder->setSize({300, 200});
        stage->addChild(holder);
        list = make<ItemList<Card>>(holder, std::move(layout));
    }
    // Starting from another number tells a refilled card from one that kept its old content.
    void show(int count, int first = 0)
    {
        list->show(count, [first](Card& card, int index) { card.shows = first + index; });
    }
    std::vector<int> shown() const
    {
        std::vector<int> numbers;
        list->forEach([&](const Card& card, int) { numbers.push_back(card.shows); });
        return numbers;
    }
    // The item has to exist at the moment, as the card is used without a check.
    Point middleOf(int index) const
    {
        const Card* card = list->item(index);
        return card->toWorld({card->size().width / 2, card->size().height / 2});
    }
    // The whole gesture happens before the frame passes.
    static void drag(Point from, Point to)
    {
        Input::fingerDown(0, from);
        Input::fingerMove(0, to);
        Input::fingerUp(0, to);
        frames(1);
    }

    Ref<ItemList<Card>> list;
};

TEST_F(ItemListTest, ShelvesHoldSeveralItemsAndHideThoseThatAreLeftOver)
{
    makeList({.item = fileWith(R"({"size": 50})"),
              .perRow = 3,
              .margin = 15,
              .backdrop = fileWith(R"({"name": "shelf", "size": ["100%", 80]})"),
              .leastRows = 3});
    show(8);
    // The margins leave 300 - 2 * 15 = 270, so 90 for each of three items: the first middle is at
    // 15 + 45 = 60, the third at 240. Shelves of 80 count down from the top at 200, which puts
    // their middles at 160 and 80.
    EXPECT_EQ(middleOf(0), (Point{60, 160}));
    EXPECT_EQ(middleOf(5), (Point{240, 80}));
    EXPECT_EQ(find("shelf")->size(), (Size{300, 80}));

    show(4, 10);
    EXPECT_EQ(shown(), (std::vector{10, 11, 12, 13}));
    // The sixth place was filled by the eight items before; its card must no longer be found.
    EXPECT_EQ(list->indexAt({240, 80}), kNoRow);
    // Four items need two shelves, but leastRows asks for three: 3 * 80 = 240.
    EXPECT_EQ(list->contentSize().height, 240) << "an empty shelf fills the view";
}

TEST_F(ItemListTest, RowsAreAsHighAsTheirFiles)
{
    const std::string heading = fileWith(R"({"name": "heading", "size": ["100%", 20]})");
    const std::string row = fileWith(R"({"name": "row", "size": ["100%", 60], "anchor": 0.5})");
    makeList({.itemAt = [=](int index) { return index % 3 == 0 ? heading : row; }});
    show(30);
    // Every third row is a heading: 10 * 20 + 20 * 60 = 1400.
    EXPECT_EQ(list->contentSize().height, 1400);
    // Jumping down and back up makes cards appear anew, and each must have the right file as well
    // as the right number. The point looked at is 5 below the upper edge, inside even a heading of
    // 20.
    for (const int top : {7, 15, 2}) {
        list->scrollTo(top);
        frames(1);
        EXPECT_EQ(list->indexAt({10, 195}), top);
        list->forEach([](const Card& card, int index) {
            EXPECT_EQ(card.shows, index);
            EXPECT_EQ(card.name(), index % 3 == 0 ? "heading" : "row");
        });
    }
}

TEST_F(ItemListTest, KeepsItsPlaceWhenTheCountChanges)
{
    for (const auto direction : {ScrollView::Direction::Vertical, ScrollView::Direction::Horizontal}) {
        // 150 by 100 makes exactly two items fit either way, in the height of 200 or the width of
        // 300.
        makeList({.item = fileWith(R"({"size": [150, 100]})"), .direction = direction});
        show(20);
        list->scrollTo(10);
        show(30);
        EXPECT_EQ(shown(), (std::vector{10, 11}));
        show(5);
        // Place 10 no longer exists, so the list stops at its end with the last two items.
        EXPECT_EQ(shown(), (std::vector{3, 4}));
        show(1);
        EXPECT_EQ(shown(), std::vector{0});
    }
}

TEST_F(ItemListTest, ATapFindsTheItemAndMayRefillTheList)
{
    makeList({.item = fileWith(R"({"size": 80})"), .perRow = 2});
    std::vector<int> tapped;
    list->onTap([&](const Card& card, int) {
        // Read before the refill, which gives the cards new numbers while the tap is still being
        // handled.
        tapped.push_back(card.shows);
        show(6, 100);
    });
    show(6);
    // Columns are 150 wide with the 80 wide items in their middle. The first tap hits item 3, the
    // second falls into the gap between 115 and 185, and the third hits item 0, which shows 100 by
    // then.
    for (const Point at : {Point{225, 80}, {150, 80}, {75, 160}})
        tap(at);
    EXPECT_EQ(tapped, (std::vector{3, 100}));
    EXPECT_EQ(list->indexAt({75, -10}), kNoRow) << "cut off by the edge of the list";
}

TEST_F(ItemListTest, ItemsThatAllFitStandInTheMiddleAndADragIsNoTap)
{
    makeList({.item = fileWith(R"({"size": [90, 100]})"),
              .direction = ScrollView::Direction::Horizontal,
              .centred = true});
    int taps = 0;
    list->onTap([&](Card&, int) { ++taps; });
    show(2);
    // Two items take 180 of 300, so 60 stays free on the left and the first middle is at 60 + 45 =
    // 105.
    EXPECT_EQ(middleOf(0), (Point{105, 100}));
    drag({105, 100}, {150, 100});
    EXPECT_EQ(middleOf(0), (Point{105, 100}));
    EXPECT_EQ(taps, 0);
    tap({105, 100});
    EXPECT_EQ(taps, 1);

    show(4);
    // Four items take 360 and no longer fit, so they start at the left edge and can be dragged.
    EXPECT_EQ(middleOf(0), (Point{45, 100}));
    drag({200, 100}, {150, 100});
    EXPECT_LT(middleOf(1).x, 135);
}

using ReadUITest = WidgetTest;

TEST_F(ReadUITest, WhatIsMisspeltIsAFault)
{
    // Throws away faults from before, so that the counts below are exact.
    Faults::take();
    const std::pair<const char*, const char*> cases[] = {
        {R"({"style": "label", "text": "@NO_SUCH_KEY"})", "NO_SUCH_KEY"},
        {R"({"style": "button-green", "selector": "onNothing"})", "onNothing"},
        {R"({"kind": "picture", "file": "nothing.png"})", "nothing.png"},
    };
    for (const auto& [child, culprit] : cases) {
        // A fault does not stop the reading: the node is still made.
        EXPECT_TRUE(readUI<Card>(fileWith(std::string(R"({"children": [)") + child + "]}")));
        const auto faults = Faults::take();
        ASSERT_EQ(faults.size(), 1u) << culprit;
        EXPECT_NE(faults[0].find(culprit), std::string::npos);
    }
    make<Picture>()->swapPicture("nothing.png");
    EXPECT_EQ(Faults::take().size(), 1u);
    EXPECT_EQ(readUI<Label>(fileWith(R"({"style": "label", "text": "@YES"})"))->text(), "Yes");
    EXPECT_TRUE(Faults::take().empty());
}

} // namespace
