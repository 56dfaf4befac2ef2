// A visitor who walks onto the farm with an order.
#pragma once

#include "Map/Actor.h"

#include <functional>

// PENDING orders: NPC, and its UI files "visit_NAME"
class NPC : public Actor
{
public:
    void setCallback(std::function<void()> callback) { m_callback = std::move(callback); }

private:
    std::function<void()> m_callback;
};
