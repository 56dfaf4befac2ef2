/*
 * Swaps in the icon of a currency and plays one of two animations; setCurrencyEffect chooses both
 * before run starts.
 */
#include "Hud/PriceEffect.h"

#include "Hud/IconUtil.h"
#include "engine/Player.h"

void PriceEffect::setCurrencyEffect(CURRENCY_TYPE currency, EFFECT_TYPE type)
{
    m_currency->swapPicture(IconUtil::get(currency, false));
    m_type = type;
}

void PriceEffect::run()
{
    setVisible(true);
    if (Player* player = Player::of(this))
        player->run(m_type == PRICE_IN ? "price_in" : "price_out");
}
