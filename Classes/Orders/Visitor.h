// Who comes onto the farm from outside to bring an order: a customer on foot, or the train. The order manager
// tells it where to walk and where to stand; while it stands, a tap opens its screen.
#pragma once

#include "Map/Actor.h"

#include <vector>

class Visitor : public Actor
{
public:
    enum State : int
    {
        ARRIVING = 0,
        STANDING = 1,
        LEAVING = 2 ///< also before it has been told to come
    };

    bool initWithTopNode(Node* top) override;
    void update(float seconds) override;

    /// In the map's space. They are walked in this order.
    void addMovePoint(const Point& point);
    /// Only the first counts.
    void addIdlePoint(const Point& point);
    State state() const { return m_state; }

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    virtual void openProperUI() = 0;

protected:
    /// Some have not been walked to yet.
    bool hasMovePoints() const { return m_movePointIndex < m_movePoints.size(); }
    /// Uses it up. When none is left the last again, and without any the place where it is.
    Point nextMovePoint();
    Point idlePoint() const { return m_idlePoints.empty() ? position() : m_idlePoints.front(); }

    State m_state = LEAVING;

private:
    std::vector<Point> m_movePoints;
    std::size_t m_movePointIndex = 0;
    std::vector<Point> m_idlePoints;
};
