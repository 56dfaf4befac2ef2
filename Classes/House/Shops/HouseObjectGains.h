// Beside a thing of the house's shop: what it yields now and then, and what the running event adds to its
// score. UI files nest "house_object_gains".
#pragma once

#include "House/Shops/HouseGachaBonusUI.h"

class HouseObject;

class HouseObjectGains : public Layer
{
public:
    void show(const HouseObject& kind);

private:
    Named<Node> m_yield{this, "bonus_node"};
    Named<Picture> m_item{this, "bonus_item"};
    Named<Picture> m_deco{this, "bonus_deco"};
    Named<HouseGachaBonusUI> m_score{this, "bonus"};
};
