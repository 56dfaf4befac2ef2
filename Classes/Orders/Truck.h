// Takes a shipped order to town, and comes back with its reward. A tap on it belongs to the OrderTruck.
#pragma once

#include "Map/Actor.h"

class Truck : public Actor
{
public:
    bool initWithTopNode(Node* top) override;
    void update(float) override { resetZOrder(); }
    /// In front of the objects of its row.
    int calcZOrder() override;
    bool isSelected(Point world) override;

    /// It starts after the wait, in place of any run that it is on.
    void deliver(int slot, float wait);
    /// Ends a run at once.
    void reset();
    bool isParked() const { return m_deliverySlot == kNoSlot; }

private:
    static constexpr int kNoSlot = -1;

    void reward();

    int m_deliverySlot = kNoSlot;
};
