// A panel about coins, which goes at a tap beside it. No screen leads here.
#pragma once

#include "Toolkit/readUI.h"
#include "engine/Layer.h"
#include "engine/Menu.h"

class CoinShop : public Layer
{
public:
    static Ref<CoinShop> createFromUIFile();

private:
    void onUILoaded() override;

    Named<ImageButton> m_bg{this, "bg"};
    Named<Node> m_root{this, "root"};
};
