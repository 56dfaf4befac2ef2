// The plainest actor: a person who takes no touches and keeps her place in the drawing order.
#pragma once

#include "Map/Actor.h"

class Walker : public Actor
{
public:
    static constexpr char kFile[] = "mina";

    bool initWithTopNode(Node*) override
    {
        scheduleUpdate();
        return true;
    }
    void update(float) override { resetZOrder(); }
    bool facesLeft() const { return m_topNode->scaleX() < 0; }

    bool pbTouchBegan(Touch*) override { return false; }
    bool pbTouchMoved(Touch*) override { return false; }
    bool pbTouchEnded(Touch*) override { return false; }
    bool pbTouchCancelled(Touch*) override { return false; }
};
