// Which picture file shows a currency, a reward or a price.
#pragma once

#include "Data/Currency.h"
#include "Engine.h"
#include "Toolkit/currencyIcons.h"

#include <cstdint>
#include <string>

struct Price;

class IconUtil
{
public:
    /// Small ones are for compact rows. Numbers without an icon give an empty text.
    static std::string get(int currency, bool small) { return currencyIcons::ofCurrency(currency, small); }
    static std::string getEventCurrency(int currency, bool small)
    {
        return currencyIcons::ofEventCurrency(currency, small);
    }
    static std::string getEventShareData(int type, std::string* name, bool small);
    /// The icon of a reward or price by the kind that the server names: "ITEM", "CURRENCY" … The name is
    /// optional.
    static std::string getFromType(const std::string& type, std::int64_t id, std::string* name, bool small);
    /// In the picture's place. Hides it for what has no icon.
    static void showPrice(Picture* picture, const Price& price, bool small);
    /// The greyed-out variant of an icon file.
    static std::string getDisabledPath(std::string path);
};
