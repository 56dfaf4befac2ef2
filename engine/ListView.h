// Long lists of which only the rows in view exist.
//
//     m_list = make<ListView>(size(), this); // the screen is the source
//     m_list->reloadData();
//     addChild(m_list);
#pragma once

#include "engine/ScrollView.h"

#include <map>
#include <vector>

namespace engine {

inline constexpr int kNoRow = -1;

/// What a row shows. A cell that leaves the view is used again for another row, with its children as they
/// are.
class ListCell : public Node
{
public:
    /// The row that it shows, or showed last.
    int index() const { return m_index; }

private:
    friend class ListView;
    int m_index = kNoRow;
};

class ListSource
{
public:
    virtual ~ListSource() = default;
    virtual int numberOfCells(ListView* list) = 0;
    virtual Size cellSize(ListView* list) = 0;
    /// For rows that differ. 0 × 0 hides one.
    virtual Size cellSizeAt(ListView* list, int index);
    /// Fills list->freeCell(), or a new cell when there is none. Null leaves a gap.
    virtual Ref<ListCell> cellAt(ListView* list, int index) = 0;
};

class ListDelegate
{
public:
    virtual ~ListDelegate() = default;
    /// A finger came down on the cell.
    virtual void onCellHighlighted(ListView*, ListCell*) {}
    /// It was lifted, began to drag the list, or a second one joined it.
    virtual void onCellReleased(ListView*, ListCell*) {}
    /// A tap; follows the release.
    virtual void onCellTouched(ListView*, ListCell*) {}
    /// For every real change of the offset, whoever caused it.
    virtual void onListScrolled(ListView*) {}
};

/// Vertical lists are filled from the top, horizontal ones from the left.
class ListView : public ScrollView
{
public:
    explicit ListView(Size view = {}, ListSource* source = nullptr);

    void setSource(ListSource* source) { m_source = source; }
    void setDelegate(ListDelegate* delegate) { m_delegate = delegate; }

    /// Asks for everything anew and shows the first rows. Whoever wants to keep the place sets the offset
    /// back. Each row gets its old cell back.
    void reloadData();
    /// Asks for one row anew, in view or not.
    void updateCell(int index);
    /// Drops all cells, the free ones too.
    void clearCells();

    /// A cell that no row shows, to fill again; null when there is none.
    Ref<ListCell> freeCell();
    /// Those that rows show, in their order.
    std::vector<Ref<ListCell>> cells() const;
    /// Null for a row out of view.
    ListCell* cellWithIndex(int index) const;

    /// The row under the finger. It is noted before the layers around the list see the touch, and forgotten
    /// when they have seen its end or when the finger drags.
    int touchedRow() const { return m_touchedRow; }

    void setSize(Size size) override;
    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;
    void onExit() override;

protected:
    void onScrolled() override;

private:
    struct FreeCell
    {
        Ref<ListCell> cell;
        std::uint64_t fromFrame; // before it, only its old row may have it
    };

    void layOutRows();
    void fillView();
    void showCell(int index);
    void takeCell(int index, std::uint64_t freeFromFrame = 0);
    int rowCount() const { return static_cast<int>(m_edges.size()) - 1; }
    float edge(int row) const { return m_edges[static_cast<std::size_t>(row)]; }
    bool isHidden(int row) const { return edge(row) == edge(row + 1); }
    /// How far a point of the content lies from the start of the list.
    float wayTo(Point inContent) const;
    int rowAt(float way) const;
    void releaseCell();

    ListSource* m_source;
    ListDelegate* m_delegate = nullptr;
    std::vector<float> m_edges{0}; // how far each row lies from the start, and the end of the last
    std::map<int, Ref<ListCell>> m_cells;
    std::vector<FreeCell> m_freeCells;
    int m_askedRow = kNoRow;
    int m_touchedRow = kNoRow;
    Ref<ListCell> m_highlightedCell;
};

} // namespace engine
