/*
 * Hands out a visitor's stored points one by one and turns a tap into openProperUI(). A touch is
 * accepted only while the visitor stands, and is tested against its picture again on moving and on
 * release.
 */
#include "Orders/Visitor.h"

#include "Base/ScreenLog.h"
#include "Toolkit/GeometryUtil.h"
#include "engine/Touch.h"

bool Visitor::initWithTopNode(Node* top)
{
    if (!Actor::initWithTopNode(top))
        return false;
    scheduleUpdate();
    return true;
}

void Visitor::update(float)
{
    resetZOrder();
}

void Visitor::addMovePoint(const Point& point)
{
    ScreenLog::instance()->trace("move point %f, %f", point.x, point.y);
    m_movePoints.push_back(point);
}

void Visitor::addIdlePoint(const Point& point)
{
    ScreenLog::instance()->trace("idle point %f, %f", point.x, point.y);
    m_idlePoints.push_back(point);
}

Point Visitor::nextMovePoint()
{
    // The index is never set back, so a point added after the others were used up is the next one
    // returned.
    if (hasMovePoints())
        return m_movePoints[m_movePointIndex++];
    return m_movePoints.empty() ? position() : m_movePoints.back();
}

bool Visitor::pbTouchBegan(Touch* touch)
{
    return m_state == STANDING && isSelected(touch->location());
}

bool Visitor::pbTouchMoved(Touch* touch)
{
    return !MeasureUtil::isDrag(touch->startLocation(), touch->location()) && isSelected(touch->location());
}

bool Visitor::pbTouchEnded(Touch* touch)
{
    if (!isSelected(touch->location()))
        return false;
    openProperUI();
    return true;
}
