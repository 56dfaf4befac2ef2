// Long lists of which only the rows in view exist, and areas that scroll.
#pragma once

#include "engine/Layer.h"

#include <map>
#include <vector>

namespace engine {

inline constexpr int kNoRow = -1;

/// One row. A row that leaves the view is used again for another index, with its children as they are.
class ListCell : public Node
{
public:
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
    /// May take list->freeCell() and fill it anew. Null leaves a gap.
    virtual Ref<ListCell> cellAt(ListView* list, int index) = 0;
};

class ListDelegate
{
public:
    virtual ~ListDelegate() = default;
    virtual void onCellTouched(ListView* list, ListCell* cell);
    virtual void onCellHighlighted(ListView* list, ListCell* cell);
    virtual void onCellReleased(ListView* list, ListCell* cell);
    /// For every real change of the offset, whoever caused it.
    virtual void onListScrolled(ListView* list);
};

/// Follows a finger, runs out after a fling and springs back; clips its content.
class ScrollView : public Layer
{
public:
    enum class Direction
    {
        Horizontal,
        Vertical,
        Both
    };

    explicit ScrollView(Size view = {});

    Node* content() const { return m_content; }
    virtual void setContentSize(Size size);
    Size contentSize() const { return m_content->size(); }
    void setDirection(Direction direction) { m_direction = direction; }
    Direction direction() const { return m_direction; }

    /// The place of the content's lower left corner. Set as it is: neither animated nor limited.
    Point offset() const { return m_content->position(); }
    virtual void setOffset(Point offset);
    Point minOffset() const;
    Point maxOffset() const;
    void scrollToTop();
    /// Ends a fling and the way back into the limits.
    void stopScrolling();
    bool isDragging() const { return m_dragging; }
    /// Whether the finger has gone far enough to scroll. Clearing it drops the drag.
    bool hasMoved() const { return m_moved; }
    void clearMoved() { m_moved = false; }

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;
    bool sharesTouches() const override { return true; }
    bool showsChildrenAt(Point world) const override;
    void visit(Renderer& renderer, const DrawState& parent) override;

protected:
    virtual void onScrolled() {}
    virtual Point restOffset(Point wanted) const;

private:
    void scrollStep(float seconds);

    Ref<Node> m_content;
    Direction m_direction = Direction::Both;
    bool m_dragging = false;
    bool m_moved = false;
    Point m_velocity; // points a frame
    std::int64_t m_lastMove = 0;
};

class ListView : public ScrollView
{
public:
    explicit ListView(Size view = {}, ListSource* source = nullptr);
    ~ListView() override;

    void setSource(ListSource* source) { m_source = source; }
    void setDelegate(ListDelegate* delegate) { m_delegate = delegate; }

    /// Asks for everything anew and shows the first rows. Each index gets its old cell back.
    void reloadData();
    /// Works the sizes out anew without asking for cells.
    void layOutCells();
    void updateCell(int index);
    /// A cell out of use to fill again, or null.
    Ref<ListCell> freeCell();
    /// Those in use, by index.
    std::vector<Ref<ListCell>> cells() const;
    ListCell* cellWithIndex(int index) const;
    /// Drops all rows, the waiting ones too.
    void clearCells();
    /// The row under the finger, noted before the screen around the list sees the touch.
    int touchedRow() const { return m_touchedRow; }

    void setOffset(Point offset) override;
    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;

protected:
    void onScrolled() override;
    Point restOffset(Point wanted) const override;

private:
    struct Rows;
    std::unique_ptr<Rows> m_rows;
    ListSource* m_source = nullptr;
    ListDelegate* m_delegate = nullptr;
    int m_touchedRow = kNoRow;
};

} // namespace engine
