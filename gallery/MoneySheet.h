// A sheet of the toolkit's page.
#pragma once

#include "Data/Currency.h"
#include "Hud/HudIcon.h"
#include "Hud/PriceEffect.h"
#include "engine/Named.h"

#include <string>

// A declaration is enough for the Ref below, as long as the constructor and destructor are defined
// where the class is complete.
class MoneyHUD;

namespace gallery {

class MoneySheet : public engine::Node
{
public:
    MoneySheet();
    ~MoneySheet() override;

private:
    void onUILoaded() override;
    void earn(CURRENCY_TYPE currency, const std::string& icon, engine::Node* button);
    void onEarnCoins(engine::Node* button);
    void onEarnGems(engine::Node* button);
    void onLearn();
    void onPay();

    engine::Named<engine::Node> m_board{this, "moneyBoard"};
    engine::Ref<MoneyHUD> m_bar;
    engine::Named<HudIcon> m_level{this, "level"};
    engine::Named<PriceEffect> m_price{this, "price"};
    // Flips with each press of the pay button: the first runs PRICE_OUT, the second PRICE_IN.
    bool m_isPaid = false;
};

} // namespace gallery
