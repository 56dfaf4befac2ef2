// A scrolling list of items from UI files. It is told how many there are and how to fill one; only those in
// view exist, and they are used again, so filling sets or hides all that an item shows.
//
//     m_shelves = make<ItemList<InventoryIcon>>(m_tableLayer, ListLayout{
//         .item = "inventory_icon", .perRow = 3, .backdrop = "inventory_shelf", .leastRows = 3});
//     m_shelves->onTap([this](InventoryIcon& icon, int i) { choose(i); });
//     m_shelves->show(items.size(), [items](InventoryIcon& icon, int i) { icon.setInfo(items[i]); });
#pragma once

#include "Toolkit/IndicatorCallback.h"
#include "Toolkit/NodeIndicator.h"
#include "Toolkit/readUI.h"
#include "engine/ListView.h"

struct ListLayout
{
    /// The UI file of an item. Its root's size gives the row its length; "100%" is the list's size.
    std::string item = {};
    /// In its place, for items that differ in look and height.
    std::function<std::string(int index)> itemAt = {};
    /// Those of inner nodes of the files.
    ClassTable classes = {};
    /// Each item stands in the middle of an equal share of the row.
    int perRow = 1;
    /// Points left out of that sharing at both sides, and as many more before the first item.
    float margin = 0;
    float indent = 0;
    /// A UI file behind each row, such as a shelf. Its size gives the row its length.
    std::string backdrop = {};
    std::function<void(Node& backdrop, int row)> fillBackdrop = {};
    /// Empty rows make up the number.
    int leastRows = 0;
    /// For rows whose length is not that of their files.
    std::function<float(int row)> rowLength = {};
    /// Left free before the first row.
    float head = 0;
    ScrollView::Direction direction = ScrollView::Direction::Vertical;
    /// Items that all fit into the view stand in its middle, and do not scroll.
    bool centred = false;
};

/// All of an ItemList that does not depend on the class of its items.
class ItemListBase : public ListView, ListSource, ListDelegate
{
public:
    int count() const { return m_count; }
    /// Fills the items in view again.
    void refresh();
    /// Puts the item's row at the start of the view, or as near as the list goes.
    void scrollTo(int index);
    /// Of the item at a point of the world; kNoRow where none is seen.
    int indexAt(Point world) const;
    /// Where a finger last came down or was lifted, in the world.
    Point lastTouch() const { return m_fingerAt; }
    /// For every change of the offset.
    void onScroll(std::function<void()> scrolled) { m_scrolled = std::move(scrolled); }
    /// For a vertical list that comes page by page: while a finger pulls it so far past its last row.
    void onPulledPastEnd(float points, std::function<void()> pulled);

    // --- The finger of a tutorial --------------------------------------------------------------------------
    /// Scrolls to the item and points at it, in its node "indicator_parent". The finger has that key.
    /// With a screen, which is told, no other item can be tapped meanwhile; null leaves them open.
    void pointAt(int index, const std::string& key, IndicatorCallback* screen);
    void stopPointing();
    /// kNoRow for none.
    int pointedAt() const { return m_pointedAt; }
    /// For items that answer with buttons of their own: whether this one may act. False while the finger
    /// points at another, and the screen has been told. onTap() asks by itself.
    static bool admits(const Node* item);

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;

protected:
    using ItemFunction = std::function<void(Node& item, int index)>;

    ItemListBase(Node* holder, ListLayout layout, const NodeLoader* itemClass);
    void showItems(std::size_t count, ItemFunction fill);
    Node* shownItem(int index) const;
    void forEachShown(const ItemFunction& visit) const;

    ItemFunction m_tapped;
    std::function<void(Node& item, bool isDown)> m_pressed;

private:
    class Cell;

    int numberOfCells(ListView*) override;
    Size cellSize(ListView* list) override { return cellSizeAt(list, 0); }
    Size cellSizeAt(ListView*, int row) override;
    Ref<ListCell> cellAt(ListView*, int row) override;
    void onCellHighlighted(ListView*, ListCell*) override;
    void onCellReleased(ListView*, ListCell*) override;
    void onCellTouched(ListView*, ListCell*) override;
    void onListScrolled(ListView*) override;

    std::string fileOf(int index) const;
    Ref<Node> read(const std::string& file) const;
    float lengthOf(const std::string& file);
    float lengthOfRow(int row);
    Point middleOf(int slot, int row);
    void scrollBy(float wayFromStart);
    void centre();
    void placeFinger(Node& item, int index);
    bool admits(int index);

    ListLayout m_layout;
    const NodeLoader* m_itemClass;
    int m_count = 0;
    ItemFunction m_fill;
    std::function<void()> m_scrolled;
    std::map<std::string, float> m_lengths; // by file
    bool m_allFit = false;
    Point m_fingerAt;
    Weak<Node> m_pressedItem;

    int m_pointedAt = kNoRow;
    std::string m_fingerKey;
    IndicatorCallback* m_pointingScreen = nullptr;
    Weak<NodeIndicator> m_indicator;
};

template <class Item>
class ItemList : public ItemListBase
{
public:
    /// Becomes a child of the holder and fills it. Empty until show(). The loader may be that of a subclass.
    ItemList(Node* holder, ListLayout layout, const NodeLoader* itemClass = loaderFor<Item>())
        : ItemListBase(holder, std::move(layout), itemClass)
    {
    }

    /// fill(Item&, int index) is kept and called while the list scrolls: let it capture ids or copies. The
    /// list stays as far from its start as it was; scrollTo(0) goes back.
    template <class Fill>
    void show(std::size_t count, Fill fill)
    {
        showItems(count, forItems(std::move(fill)));
    }
    /// tapped(Item&, int index), for a tap that did not scroll.
    template <class Tapped>
    void onTap(Tapped tapped)
    {
        m_tapped = forItems(std::move(tapped));
    }
    /// pressed(Item&, bool isDown): a finger rests on the item, or no longer does. It comes before the tap.
    template <class Pressed>
    void onPress(Pressed pressed)
    {
        m_pressed = [pressed = std::move(pressed)](Node& item, bool isDown) {
            pressed(static_cast<Item&>(item), isDown);
        };
    }

    /// Null for one out of view.
    Item* item(int index) const { return static_cast<Item*>(shownItem(index)); }
    Item* itemAt(Point world) const { return item(indexAt(world)); }
    /// visit(Item&, int index) for those in view.
    template <class Visit>
    void forEach(Visit visit) const
    {
        forEachShown(forItems(std::move(visit)));
    }

private:
    template <class Function>
    static ItemFunction forItems(Function function)
    {
        return [function = std::move(function)](Node& item, int index) {
            function(static_cast<Item&>(item), index);
        };
    }
};
