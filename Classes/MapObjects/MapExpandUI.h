// What a plot of land costs and how much of that the player has. He buys it with one button, or with the
// other pays in gems what he lacks.
#pragma once

#include "Data/ObjectPrice.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <cstdint>

class MapExpand;

class MapExpandUI : public UILayerModal
{
public:
    static Ref<MapExpandUI> createFromUIFile();

    /// The first four are shown.
    void setExpandPrices(MapExpand* plot, const PriceList& prices);
    void mapExpanded(bool withGems);
    void itemPurchased() override { mapExpanded(true); }

    /// An item under the finger tells its name.
    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override { return pbTouchEnded(touch); }
    void onTouchLost() override { pbTouchEnded(nullptr); }

private:
    static constexpr int kSlots = 4;

    void onUILoaded() override;
    void showPrice(int slot, const Price& price);
    void setNecessaryGem();
    void onExpand();
    void onExpandCost();
    void giveUp(const std::string& message);

    Named<Label> m_message{this, "message"};
    Numbered<Picture, kSlots> m_icons{this, "icon_item_{n}"};
    Numbered<Label, kSlots> m_counts{this, "count_item_{n}"};
    Numbered<Node, kSlots> m_checks{this, "sprite_check_{n}"};
    Named<Node> m_expandButton{this, "btn_expand"};
    Named<Node> m_gemButton{this, "btn_expand_cost"};
    Named<Label> m_gemCount{this, "count_gem"};

    Weak<MapExpand> m_plot;
    PriceList m_prices;
    PriceList m_missing;
    std::int64_t m_gemPrice = 0; ///< of what is missing; 0 when gems cannot buy it
};
