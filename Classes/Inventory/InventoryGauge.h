// Shows how full the silo or the barn is while items fly into it, and counts them in one by one. It waits
// hidden on the stage, which opens it for the first gain; a few seconds after the last it closes by itself.
#pragma once

#include "Data/Item.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModaless.h"
#include "engine/Label.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <cstdint>

class InventoryGauge : public UILayerModaless
{
public:
    static Ref<InventoryGauge> createFromUIFile();
    InventoryGauge() { m_keepTextures = true; } // it opens in the middle of a harvest

    /// Where items fly to on that stage, whether it has a gauge or not.
    static Point targetOn(const Node* stage);
    /// All that lies in the store to which the item belongs.
    static int countFor(const Item& item);

    /// Counts when the icon arrives, after the delay. What was found by the way does not take the gauge from
    /// the store that is being filled.
    void addGaugeAnimation(Item::INVENTORY_TYPE store, int from, int to, float delay, bool isFind);
    bool isCounting() const;
    /// What has not arrived yet is not counted any more.
    bool close() override;
    Point getIconWorldPos() const;

private:
    struct GaugeAniInfo
    {
        Item::INVENTORY_TYPE store;
        int from;
        int to;
        bool isFind;
    };

    void addAnimation(const GaugeAniInfo& gain);
    void updateFrame(float seconds);
    void showStore(Item::INVENTORY_TYPE store, int count);
    void showCount();
    void showGauge();

    Named<Node> m_top{this, "node_top"};
    Named<Label> m_count{this, "count"};
    Named<JellButton> m_icon{this, "icon"};
    Named<Panel> m_gauge{this, "gauge"};

    Item::INVENTORY_TYPE m_store = Item::NO_INVENTORY;
    int m_shown = 0;
    int m_target = 0;
    int m_capacity = 0;
    int m_onTheWay = 0;
    std::int64_t m_closeTime = 0; ///< seconds
    float m_hold = 0;
};
