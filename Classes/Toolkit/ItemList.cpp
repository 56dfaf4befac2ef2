#include "Toolkit/ItemList.h"

#include "engine/Touch.h"

#include <algorithm>

namespace {

void centerOn(Node& node, Point middle)
{
    const Rect box = node.boundingBox();
    node.setPosition(node.position() + middle - box.origin - Point{box.size.width / 2, box.size.height / 2});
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
    const float way = isVertical() ? offset().y - minOffset().y : -offset().x;
    m_count = static_cast<int>(count);
    m_fill = std::move(fill);
    reloadData();
    if (way > 0)
        scrollBy(way);
}

void ItemListBase::refresh()
{
    forEachShown(ItemFunction(m_fill));
}

void ItemListBase::scrollTo(int index)
{
    float way = 0;
    for (int row = 0; row < std::min(index, m_count) / m_layout.perRow; ++row)
        way += lengthOfRow(row);
    stopScrolling();
    scrollBy(way);
}

void ItemListBase::scrollBy(float wayFromStart)
{
    setOffset(isVertical() ? Point{0, std::min(minOffset().y + wayFromStart, maxOffset().y)}
                           : Point{std::max(-wayFromStart, minOffset().x), 0});
}

int ItemListBase::numberOfCells(ListView*)
{
    return std::max((m_count + m_layout.perRow - 1) / m_layout.perRow, m_layout.leastRows);
}

Size ItemListBase::cellSizeAt(ListView*, int row)
{
    const float length = lengthOfRow(row);
    return isVertical() ? Size{size().width, length} : Size{length, size().height};
}

float ItemListBase::lengthOfRow(int row)
{
    if (m_layout.rowLength)
        return m_layout.rowLength(row);
    if (!m_layout.backdrop.empty())
        return lengthOf(m_layout.backdrop);
    const int first = row * m_layout.perRow;
    return lengthOf(first < m_count ? fileOf(first) : m_layout.item);
}

float ItemListBase::lengthOf(const std::string& file)
{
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
            if (!node)
                continue;
            cell->items[place].node = node;
            cell->addChild(node);
        }
        Cell::Item& item = cell->items[place];
        item.index = index;
        item.node->setVisible(true);
        centerOn(*item.node, middleOf(slot, cell->size()));
        fill(*item.node, index);
    }
    return cell;
}

Point ItemListBase::middleOf(int slot, Size row) const
{
    const float shared = (isVertical() ? row.width : row.height) - 2 * m_layout.margin;
    const float across =
        m_layout.margin + shared * (static_cast<float>(slot) + 0.5f) / static_cast<float>(m_layout.perRow);
    return isVertical() ? Point{across, row.height / 2} : Point{row.width / 2, row.height - across};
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
    if (hit(world))
        forEachShown([&](Node& item, int index) {
            if (found == kNoRow && item.isVisible() && item.hit(world))
                found = index;
        });
    return found;
}

void ItemListBase::onTouchEnded(Touch* touch, TouchEvent* event)
{
    m_liftedAt = touch->location();
    ListView::onTouchEnded(touch, event);
}

void ItemListBase::onCellTouched(ListView*, ListCell*)
{
    const int index = indexAt(m_liftedAt);
    if (index != kNoRow && m_tapped)
        m_tapped(*shownItem(index), index);
}

void ItemListBase::onPulledPastEnd(float points, std::function<void()> pulled)
{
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
