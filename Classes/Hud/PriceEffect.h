// Lets the icon of a currency flash in when money comes, and out when it goes. A part of the boxes that show
// orders.
#pragma once

#include "Data/Currency.h"
#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <string>

class PriceEffect : public Layer
{
public:
    enum EFFECT_TYPE
    {
        PRICE_IN = 1,
        PRICE_OUT = 2
    };

    void setCurrencyEffect(CURRENCY_TYPE currency, EFFECT_TYPE type);
    void run();

private:
    Named<Picture> m_currency{this, "currency"};
    EFFECT_TYPE m_type = PRICE_IN;
};
