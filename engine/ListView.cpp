/*
 * Shows a window on a long row of cells. layOutRows() turns the sizes from the source into running
 * edges, and fillView() compares these with the scroll offset, frees the cells that left the view
 * and asks the source for those that came in. Freed cells wait in m_freeCells until cellAt()
 * fetches them through freeCell(). Finger callbacks run on top of those of ScrollView and keep the
 * touched row and the highlighted cell. Sizes are read only in reloadData(), which has to run
 * before any row appears.
 */
#include "engine/ListView.h"

#include "engine/Engine.h"

#include <algorithm>
#include <utility>

namespace engine {
namespace {

const std::string kForgetRow = "forget the touched row";

} // namespace

Size ListSource::cellSizeAt(ListView* list, int)
{
    return cellSize(list);
}

ListView::ListView(Size view, ListSource* source) : ScrollView(view), m_source(source) {}

void ListView::setSize(Size size)
{
    ScrollView::setSize(size);
    fillView();
}

// --- Cells -------------------------------------------------------------------------------------------------

void ListView::reloadData()
{
    // The caller may go back to these rows in this frame: they then get their old cells.
    while (!m_cells.empty())
        takeCell(m_cells.begin()->first, Engine::frameCount() + 1);
    // The edges come first: they give the content its length, from which the start and the rows in
    // view follow.
    layOutRows();
    scrollToStart();
    fillView();
}

void ListView::updateCell(int index)
{
    if (index < 0 || index >= rowCount() || isHidden(index))
        return;
    // The freed cell still carries this index, so freeCell() offers the same one when showCell()
    // asks the source.
    takeCell(index);
    showCell(index);
}

void ListView::clearCells()
{
    for (const Ref<ListCell>& cell : cells())
        cell->removeFromParent();
    m_cells.clear();
    m_freeCells.clear();
}

// Looks first for the cell that last showed the asked row, whatever its frame, then for one whose
// waiting time is over. After a reload in frame 7 the old cells are marked 8: until then row 3 can
// get back its own cell but no other row can take it.
Ref<ListCell> ListView::freeCell()
{
    auto found = std::find_if(m_freeCells.begin(), m_freeCells.end(),
                              [&](const FreeCell& free) { return free.cell->index() == m_askedRow; });
    if (found == m_freeCells.end())
        found = std::find_if(m_freeCells.begin(), m_freeCells.end(),
                             [](const FreeCell& free) { return free.fromFrame <= Engine::frameCount(); });
    if (found == m_freeCells.end())
        return nullptr;
    const Ref<ListCell> cell = found->cell;
    m_freeCells.erase(found);
    return cell;
}

std::vector<Ref<ListCell>> ListView::cells() const
{
    std::vector<Ref<ListCell>> cells;
    for (const auto& [index, cell] : m_cells)
        if (cell)
            cells.push_back(cell);
    return cells;
}

ListCell* ListView::cellWithIndex(int index) const
{
    const auto found = m_cells.find(index);
    return found == m_cells.end() ? nullptr : found->second.get();
}

// Heights 40, 0 and 60 give the edges 0, 40, 40, 100: one more than there are rows. Two equal
// neighbours mean a hidden row, here row 1.
void ListView::layOutRows()
{
    const int count = m_source ? m_source->numberOfCells(this) : 0;
    m_edges.assign(1, 0);
    for (int row = 0; row < count; ++row) {
        const Size size = m_source->cellSizeAt(this, row);
        m_edges.push_back(m_edges.back() + (isVertical() ? size.height : size.width));
    }
    const float length = m_edges.back();
    content()->setSize(isVertical() ? Size{size().width, length} : Size{length, size().height});
}

float ListView::wayTo(Point inContent) const
{
    // In vertical lists y grows upwards but rows count from the top: with a length of 100, y = 70
    // lies 30 from the start.
    return isVertical() ? m_edges.back() - inContent.y : inContent.x;
}

// With edges 0, 40, 40, 100 a way of 40 gives row 2, past the hidden one. Before the start it
// gives -1, from the end on rowCount(), so callers check both ends.
int ListView::rowAt(float way) const
{
    return static_cast<int>(std::upper_bound(m_edges.begin(), m_edges.end(), way) - m_edges.begin()) - 1;
}

void ListView::fillView()
{
    // The upper left corner of the view, in the space of the content.
    const float start = wayTo(Point{0, size().height} - offset());
    const float end = start + (isVertical() ? size().height : size().width);
    const int first = std::max(rowAt(start), 0);
    const auto isInView = [&](int row) { return row >= first && row < rowCount() && edge(row) < end; };

    // Goes through a copy, as takeCell() changes the map. Cells are freed before new rows are
    // shown, so that they can be used again in the same step. Gaps are not in the copy and keep
    // their entries out of view.
    for (const Ref<ListCell>& cell : cells())
        if (!isInView(cell->index()))
            takeCell(cell->index());
    for (int row = first; isInView(row); ++row)
        if (!m_cells.contains(row) && !isHidden(row))
            showCell(row);
}

void ListView::showCell(int index)
{
    // The source may reload the list inside cellAt(), which comes back here for other rows; the
    // outer row is restored afterwards.
    const int askedBefore = std::exchange(m_askedRow, index);
    const Ref<ListCell> cell = m_source->cellAt(this, index);
    m_askedRow = askedBefore;
    if (index >= rowCount() || m_cells.contains(index)) // the source has reloaded the list meanwhile
        return;
    m_cells[index] = cell; // also a gap, or it would be asked for again at every step
    if (!cell)
        return;
    cell->m_index = index;
    // The lower edge of the row: with a length of 100 and a first row of 40, that one gets y = 60.
    cell->setPosition(isVertical() ? Point{0, m_edges.back() - edge(index + 1)} : Point{edge(index), 0});
    content()->addChild(cell);
}

void ListView::takeCell(int index, std::uint64_t freeFromFrame)
{
    // Extracting also drops the entry of a gap, so that the row can be asked for again.
    const auto taken = m_cells.extract(index);
    if (!taken || !taken.mapped())
        return;
    taken.mapped()->takeOut(); // not removed: what runs in it goes on when it is shown again
    m_freeCells.push_back({taken.mapped(), freeFromFrame});
}

void ListView::onScrolled()
{
    fillView();
    if (m_delegate)
        m_delegate->onListScrolled(this);
}

// --- Fingers -----------------------------------------------------------------------------------------------

bool ListView::onTouchBegan(Touch* touch, TouchEvent* event)
{
    if (!ScrollView::onTouchBegan(touch, event))
        return false;
    releaseCell();
    // The end of the last touch may have left this waiting; it would wipe out the row noted below.
    unschedule(kForgetRow);
    m_touchedRow = kNoRow;
    if (touches().count() > 1)
        return true;
    const int row = rowAt(wayTo(content()->toLocal(touch->location())));
    if (row < 0 || row >= rowCount())
        return true;
    m_touchedRow = row;
    m_highlightedCell = cellWithIndex(row);
    if (m_highlightedCell && m_delegate)
        m_delegate->onCellHighlighted(this, m_highlightedCell);
    return true;
}

void ListView::onTouchMoved(Touch* touch, TouchEvent* event)
{
    ScrollView::onTouchMoved(touch, event);
    if (!isDragging())
        return;
    // A drag is no tap: without a highlighted cell, onTouchEnded() reports none.
    releaseCell();
    m_touchedRow = kNoRow;
}

void ListView::onTouchEnded(Touch* touch, TouchEvent* event)
{
    ScrollView::onTouchEnded(touch, event);
    // Held here because releaseCell() empties the member, and the delegate may drop the cell
    // before the tap is reported.
    const Ref<ListCell> cell = m_highlightedCell;
    releaseCell();
    if (cell && m_delegate && hit(touch->location()))
        m_delegate->onCellTouched(this, cell);
    schedule(kForgetRow, after(0), [this](float) { m_touchedRow = kNoRow; });
}

void ListView::onTouchCancelled(Touch* touch, TouchEvent* event)
{
    ScrollView::onTouchCancelled(touch, event);
    releaseCell();
    m_touchedRow = kNoRow;
}

void ListView::onExit()
{
    releaseCell();
    m_touchedRow = kNoRow;
    ScrollView::onExit();
}

void ListView::releaseCell()
{
    // Emptied before the delegate is called, so a release from within that call does not report
    // the cell twice.
    const Ref<ListCell> cell = std::exchange(m_highlightedCell, nullptr);
    if (cell && m_delegate)
        m_delegate->onCellReleased(this, cell);
}

} // namespace engine
