// Shows how full the silo or the barn is while items fly into it.
#pragma once

#include "Data/Item.h"
#include "Modes/Flight.h"
#include "Toolkit/GainGauge.h"
#include "engine/Picture.h"

class InventoryGauge : public GainGauge
{
public:
    static Ref<InventoryGauge> createFromUIFile();

    /// All that lies in the store to which the item belongs.
    static int countFor(const Item& item);
    /// Where items fly to on that stage. They are in their store already, and the gauge counts them.
    static Flight wayOf(const Node* stage, const Reward& items, bool isFind = false);
    static void countOn(const Node* stage, const Item& item, int from, int to, float wait, bool isFind);

    /// Counts when the icon arrives, after the delay. What was found by the way does not take the gauge from
    /// the store that is being filled.
    void addGaugeAnimation(Item::INVENTORY_TYPE store, int from, int to, float delay, bool isFind);
    /// An expansion has changed what the stores can hold, and has used up some of what they held.
    void onExpanded();

private:
    void showStore(Item::INVENTORY_TYPE store, int count);
    void showCount(int count) override;

    Named<Panel> m_gauge{this, "gauge"};
    Item::INVENTORY_TYPE m_store = Item::NO_INVENTORY;
    int m_capacity = 0;
};
