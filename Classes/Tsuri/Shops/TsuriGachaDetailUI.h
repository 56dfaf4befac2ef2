// What can come out of a gacha for rods, and the way to the page with the odds.
#pragma once

#include "Gacha/GachaDetailUI.h"

struct RodInfo;

/// Of a rod it also tells how strong it is, and for which water.
class TsuriGachaDetailItem : public GachaPrizeItem
{
public:
    /// Null for all else.
    void showRod(const RodInfo* rod);

private:
    Named<Node> m_rod{this, "rod"};
    Named<Picture> m_backdrop{this, "rod_rarity_bg"};
    Named<Picture> m_grade{this, "sprite_item_grade"};
    Named<Picture> m_color{this, "sprite_color"};
    Named<Label> m_water{this, "rod_type"};
    Named<Label> m_power{this, "rod_power"};
    Named<Label> m_critical{this, "rod_critical"};
};

class TsuriGachaDetailUI : public GachaDetailUI
{
public:
    static Ref<TsuriGachaDetailUI> createFromUIFile(const GachaInfo& gacha);

private:
    std::string explanation(const GachaInfo& gacha) const override;
    Section contentsOf(const GachaInfo& gacha) const override;
    ClassTable rowClasses() const override;
    void complete(GachaPrizeItem& item, const Section& section) const override;
};
