/*
 * Lays items out in rows, one ListCell to a row, and is its own source and delegate. showItems()
 * stores the count and the fill function and reloads; the list view then asks for sizes and cells,
 * and cellAt() reuses old nodes and fills them. Touches come back as events of whole cells, so the
 * item is looked up from the last finger position. Lookup, refreshing and the tutorial's finger
 * all walk the shown items through forEachShown().
 */
#include "Toolkit/ItemList.h"

#include "Toolkit/NodeUtil.h"
#include "engine/Touch.h"

#include <algorithm>

namespace {

void centerOn(Node& node, Point middle)
{
    // Works from the bounding box, so the node's anchor and scale do not matter. A box whose
    // middle is at x 20 moves by 30 to reach x 50.
    const Rect box = node.boundingBox();
    node.setPosition(node.position() + middle - box.origin - Point{box.size.width / 2, box.size.height / 2});
}

bool isInside(const Node* node, const Node& area)
{
    while (node && node != &area)
        node = node->parent();
    return node;
}

} // namespace

/// Keeps an item for each slot and file that it has shown.
class ItemListBase::Cell : public ListCell
{
public:
    struct Item
    {
        Ref<Node> node;
        int index = kNoRow; ///< while it is shown
    };
    // The slot is part of the key because one row may show the same file several times.
    std::map<std::pair<int, std::string>, Item> items;
    Ref<Node> backdrop;
};

ItemListBase::ItemListBase(Node* holder, ListLayout layout, const NodeLoader* itemClass)
    : ListView(holder->size()), m_layout(std::move(layout)), m_itemClass(itemClass)
{
    setDirection(m_layout.direction);
    setSource(this);
    setDelegate(this);
    holder->addChild(this);
}

// --- Showing -----------------------------------------------------------------------------------------------

void ItemListBase::showItems(std::size_t count, ItemFunction fill)
{
    // The distance from the start survives the reload, although the offset itself changes with the
    // content. Vertical: a minimum of -700 and an offset of -500 give 200; if the minimum becomes
    // -1000, the new offset is -800.
    const float way = isVertical() ? offset().y - minOffset().y : -offset().x;
    m_count = static_cast<int>(count);
    m_fill = std::move(fill);
    reloadData();
    if (m_layout.centred)
        centre();
    if (way > 0)
        scrollBy(way);
}

void ItemListBase::centre()
{
    const float spare =
        isVertical() ? size().height - contentSize().height : size().width - contentSize().width;
    // Only content shorter than the view counts as fitting. With 100 points to spare the list
    // itself moves by 50; with none it goes back to zero.
    m_allFit = spare > 0;
    const float way = std::max(spare / 2, 0.f);
    setPosition(isVertical() ? Point{0, -way} : Point{way, 0});
}

void ItemListBase::refresh()
{
    forEachShown([this, fill = m_fill](Node& item, int index) {
        fill(item, index);
        placeFinger(item, index);
    });
}

void ItemListBase::scrollTo(int index)
{
    // The head is skipped only for later items, so scrollTo(0) shows it. With three to a row,
    // index 7 adds up rows 0 and 1 and puts row 2 at the start.
    float way = index > 0 ? m_layout.head : 0;
    for (int row = 0; row < std::min(index, m_count) / m_layout.perRow; ++row)
        way += lengthOfRow(row);
    stopScrolling();
    scrollBy(way);
}

void ItemListBase::scrollBy(float wayFromStart)
{
    // The vertical offset rises from its minimum towards its maximum, the horizontal one falls
    // from zero; both stop at the end of the content.
    setOffset(isVertical() ? Point{0, std::min(minOffset().y + wayFromStart, maxOffset().y)}
                           : Point{std::max(-wayFromStart, minOffset().x), 0});
}

int ItemListBase::numberOfCells(ListView*)
{
    // Rounds up: seven items at three to a row need three rows. perRow must be at least 1.
    return std::max((m_count + m_layout.perRow - 1) / m_layout.perRow, m_layout.leastRows);
}

Size ItemListBase::cellSizeAt(ListView*, int row)
{
    const float length = lengthOfRow(row) + (row == 0 ? m_layout.head : 0);
    return isVertical() ? Size{size().width, length} : Size{length, size().height};
}

float ItemListBase::lengthOfRow(int row)
{
    if (m_layout.rowLength)
        return m_layout.rowLength(row);
    if (!m_layout.backdrop.empty())
        return lengthOf(m_layout.backdrop);
    // The first item decides for its whole row. Empty rows take the length of the usual item, so
    // itemAt is not asked for an index past the end.
    const int first = row * m_layout.perRow;
    return lengthOf(first < m_count ? fileOf(first) : m_layout.item);
}

float ItemListBase::lengthOf(const std::string& file)
{
    // Each file is read once for measuring. One that cannot be read keeps the length 0 and is not
    // tried again.
    const auto [known, isNew] = m_lengths.try_emplace(file, 0.f);
    if (const Ref<Node> sample = isNew && !file.empty() ? read(file) : nullptr)
        known->second = isVertical() ? sample->boundingBox().size.height : sample->boundingBox().size.width;
    return known->second;
}

std::string ItemListBase::fileOf(int index) const
{
    return m_layout.itemAt ? m_layout.itemAt(index) : m_layout.item;
}

Ref<Node> ItemListBase::read(const std::string& file) const
{
    // The backdrop is recognised by its file name and gets no item class, so items need a file of
    // their own.
    return readUI(file, file == m_layout.backdrop ? nullptr : m_itemClass, m_layout.classes, size());
}

Ref<ListCell> ItemListBase::cellAt(ListView* list, int row)
{
    Ref<Cell> cell = static_cast<Cell*>(freeCell().get());
    if (!cell)
        cell = make<Cell>();
    cell->setSize(cellSizeAt(list, row));
    if (!cell->backdrop && !m_layout.backdrop.empty() && (cell->backdrop = read(m_layout.backdrop)))
        cell->addChild(cell->backdrop);
    if (cell->backdrop && m_layout.fillBackdrop)
        m_layout.fillBackdrop(*cell->backdrop, row);
    // A reused cell may hold more items than the new row needs, or other files. All are hidden
    // first, and the loop below brings back those in use.
    for (auto& [place, item] : cell->items) {
        item.index = kNoRow;
        item.node->setVisible(false);
    }

    const ItemFunction fill = m_fill; // it may call show()
    for (int slot = 0, index = row * m_layout.perRow; slot < m_layout.perRow && index < m_count;
         ++slot, ++index) {
        const std::pair place(slot, fileOf(index));
        if (!cell->items.contains(place)) {
            const Ref<Node> node = read(place.second);
            // The slot stays empty, and the later items keep their places.
            if (!node)
                continue;
            cell->items[place].node = node;
            cell->addChild(node);
        }
        Cell::Item& item = cell->items[place];
        item.index = index;
        item.node->setVisible(true);
        centerOn(*item.node, middleOf(slot, row));
        fill(*item.node, index);
        placeFinger(*item.node, index);
    }
    return cell;
}

Point ItemListBase::middleOf(int slot, int row)
{
    // With a width of 350, a margin of 10 and an indent of 30, three items share 300 points from
    // 40 on, and their middles are at 90, 190 and 290.
    const float start = m_layout.margin + m_layout.indent;
    const float shared = (isVertical() ? size().width : size().height) - start - m_layout.margin;
    const float across =
        start + shared * (static_cast<float>(slot) + 0.5f) / static_cast<float>(m_layout.perRow);
    // The first cell is longer by the head. Vertically the head lies above the item and does not
    // shift a middle counted from the bottom; horizontally it comes before the item and is added.
    // Horizontal slots count from the top.
    const float along = lengthOfRow(row) / 2;
    if (isVertical())
        return {across, along};
    return {along + (row == 0 ? m_layout.head : 0), size().height - across};
}

// --- Finding -----------------------------------------------------------------------------------------------

void ItemListBase::forEachShown(const ItemFunction& visit) const
{
    for (const Ref<ListCell>& cell : cells())
        for (const auto& [place, item] : static_cast<Cell&>(*cell).items)
            if (item.index != kNoRow && item.index < m_count)
                visit(*item.node, item.index);
}

Node* ItemListBase::shownItem(int index) const
{
    Node* found = nullptr;
    forEachShown([&](Node& item, int shown) {
        if (shown == index)
            found = &item;
    });
    return found;
}

int ItemListBase::indexAt(Point world) const
{
    int found = kNoRow;
    // Parts of items that reach out of the view do not count. Where items overlap, the first one
    // found wins.
    if (hit(world))
        forEachShown([&](Node& item, int index) {
            if (found == kNoRow && item.isVisible() && item.hit(world))
                found = index;
        });
    return found;
}

// --- Fingers -----------------------------------------------------------------------------------------------

bool ItemListBase::onTouchBegan(Touch* touch, TouchEvent* event)
{
    // Stored before the base class runs, since the cell callbacks look up their item from it.
    m_fingerAt = touch->location();
    return ListView::onTouchBegan(touch, event);
}

void ItemListBase::onTouchMoved(Touch* touch, TouchEvent* event)
{
    ListView::onTouchMoved(touch, event);
    if (m_allFit)
        scrollToStart();
}

void ItemListBase::onTouchEnded(Touch* touch, TouchEvent* event)
{
    m_fingerAt = touch->location();
    ListView::onTouchEnded(touch, event);
}

void ItemListBase::onCellHighlighted(ListView*, ListCell*)
{
    m_pressedItem = shownItem(indexAt(m_fingerAt));
    if (m_pressedItem && m_pressed)
        m_pressed(*m_pressedItem, true);
}

void ItemListBase::onCellReleased(ListView*, ListCell*)
{
    // The release goes to the item that was pressed, wherever the finger is now. The Ref holds it
    // during the call, and an item that is gone gets none.
    if (const Ref<Node> item = std::exchange(m_pressedItem, nullptr).get(); item && m_pressed)
        m_pressed(*item, false);
}

void ItemListBase::onCellTouched(ListView*, ListCell*)
{
    const int index = indexAt(m_fingerAt);
    // admits() comes last because it tells the tutorial's screen about the tap.
    if (index != kNoRow && m_tapped && admits(index))
        m_tapped(*shownItem(index), index);
}

void ItemListBase::onPulledPastEnd(float points, std::function<void()> pulled)
{
    // Takes the place of a function set with onScroll(). It calls again for each scroll event
    // while the pull lasts, so the receiver must cope with repeated calls.
    onScroll([this, points, pulled = std::move(pulled)] {
        if (isDragging() && offset().y - maxOffset().y >= points)
            pulled();
    });
}

void ItemListBase::onListScrolled(ListView*)
{
    if (m_scrolled)
        m_scrolled();
}

// --- The finger of a tutorial ------------------------------------------------------------------------------

void ItemListBase::pointAt(int index, const std::string& key, IndicatorCallback* screen)
{
    // Must precede the new values, as it resets m_pointedAt. Scrolling comes before refresh(),
    // which can place the finger only on an item in view. The screen is held as a bare pointer and
    // must outlive the pointing.
    stopPointing();
    m_pointedAt = index;
    m_fingerKey = key;
    m_pointingScreen = screen;
    scrollTo(index);
    refresh();
}

void ItemListBase::stopPointing()
{
    m_pointedAt = kNoRow;
    if (const Ref<NodeIndicator> finger = std::exchange(m_indicator, nullptr).get())
        finger->retire(); // it may be on an item that is out of view
}

void ItemListBase::placeFinger(Node& item, int index)
{
    if (index != m_pointedAt) {
        // A reused node may still carry the finger from the index it showed before.
        if (m_indicator && isInside(m_indicator, item))
            m_indicator->retire();
        return;
    }
    Node* place = NodeUtil::getNamedNode(&item, "indicator_parent");
    // A finger already in place is kept, so that a refresh does not start it anew.
    if (!place || (m_indicator && m_indicator->parent() == place))
        return;
    if (const Ref<NodeIndicator> finger = NodeIndicator::createFromUIFile({}, m_fingerKey)) {
        place->addChild(finger);
        m_indicator = finger.get();
    }
}

bool ItemListBase::admits(int index)
{
    if (m_pointedAt == kNoRow || !m_pointingScreen)
        return true;
    const bool isPointedAt = index == m_pointedAt;
    isPointedAt ? m_pointingScreen->indicatorDissappeared() : m_pointingScreen->disabledItemTouched();
    return isPointedAt;
}

bool ItemListBase::admits(const Node* item)
{
    // Expects the root node of an item. An inner node matches no index and is refused while a
    // screen's finger points. Outside a list everything is admitted.
    for (Node* node = item->parent(); node; node = node->parent())
        if (auto* list = dynamic_cast<ItemListBase*>(node)) {
            int index = kNoRow;
            list->forEachShown([&](const Node& shown, int shownIndex) {
                if (&shown == item)
                    index = shownIndex;
            });
            return list->admits(index);
        }
    return true;
}
