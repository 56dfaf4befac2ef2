// A visitor who walks onto the farm with an order.
#pragma once

#include "Map/Actor.h"
#include "engine/Log.h"

#include <functional>

class OrderNpc;

// PENDING orders: NPC, and its UI files "visit_NAME"
class NPC : public Actor
{
public:
    void setCallback(std::function<void()> callback) { m_callback = std::move(callback); }
    void addMovePoint(const Point&) { PENDING("orders: Visitor::addMovePoint"); }
    void addIdlePoint(const Point&) { PENDING("orders: Visitor::addIdlePoint"); }
    void come() { PENDING("orders: NPC::come"); }
    void idle() { PENDING("orders: NPC::idle"); }
    void wait() { PENDING("orders: NPC::wait"); }
    void reward() { PENDING("orders: NPC::reward"); }
    void giveup() { PENDING("orders: NPC::giveup"); }

    OrderNpc* m_order = nullptr;

private:
    std::function<void()> m_callback;
};
