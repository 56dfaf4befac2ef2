// A customer who walks onto the farm with an order, stands by the road and asks for it now and then. When he
// has his answer he walks off, glad or sorry. OrderMgr tells him when, and along which points.
#pragma once

#include "Orders/Visitor.h"

#include <functional>

class OrderAsk;
class OrderNpc;

class NPC : public Visitor
{
public:
    bool initWithTopNode(Node* top) override;
    void setCallback(std::function<void()> callback) { m_callback = std::move(callback); }

    /// Each of these ends what he was doing.
    void come();
    void idle();
    void ask();
    /// He was asked for patience.
    void wait();
    void reward() { leave("animateGood", "animateGoFull"); }
    void giveup() { leave("animateBad", "animateGoEmpty"); }
    void remove();

    bool isSelected(Point world) override;
    void openProperUI() override;
    int calcZOrder() override;

    OrderNpc* m_order = nullptr;

private:
    void stand(const char* look, const char* next, float seconds);
    void leave(const char* answer, const char* gait);
    /// Without the balloon.
    void animate(const char* sequence);
    void animateIdle();
    void animateAsk();
    void animateWait();

    OrderAsk* m_balloon = nullptr;
    std::function<void()> m_callback;
};
