// An area with more in it than it can show. It follows a finger, runs out after a fling, and springs back
// when it was pulled too far.
#pragma once

#include "engine/Layer.h"

#include <cstdint>

namespace engine {

class ScrollView : public Layer
{
public:
    enum class Direction
    {
        Horizontal,
        Vertical
    };

    explicit ScrollView(Size view = {});

    /// Shows the start.
    void setDirection(Direction direction);
    Direction direction() const { return m_direction; }
    /// The size of the view. What stands at its upper edge stays there.
    void setSize(Size size) override;

    /// What scrolls is a child of this node.
    Node* content() const { return m_content; }
    Size contentSize() const { return m_content->size(); }
    /// What stands at the upper edge of the view stays there.
    void setContentSize(Size size);

    /// The place of the content's lower left corner. Setting it neither animates nor limits, except that
    /// vertical content that fits into the view stays at its upper edge.
    Point offset() const { return m_content->position(); }
    void setOffset(Point offset);
    /// Between these two the content comes to rest. Vertical content starts at the smallest, horizontal at
    /// (0, 0).
    Point minOffset() const;
    Point maxOffset() const;
    void scrollToStart();

    /// Ends a fling, or the way back from too far at once.
    void stopScrolling();
    /// Whether a finger has gone far enough to scroll and is still down.
    bool isDragging() const { return m_dragging && touches().count() > 0; }
    /// Takes a drag for a tap again, until the finger moves on.
    void dropDrag() { m_dragging = false; }

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;
    bool sharesTouches() const override { return true; }
    void onExit() override;

protected:
    /// After every real change of the offset, whoever caused it.
    virtual void onScrolled() {}
    bool isVertical() const { return m_direction == Direction::Vertical; }

private:
    void moveTo(Point offset);
    void drag(Point way);
    Point nearestRest(Point offset) const;
    void scrollOn();

    Ref<Node> m_content;
    Direction m_direction = Direction::Vertical;
    bool m_dragging = false;
    Point m_fingerStart;
    Point m_speed; // points a frame
    std::int64_t m_lastMove = 0;
};

} // namespace engine
