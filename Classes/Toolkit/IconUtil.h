// Which picture file shows a currency, a reward or a price.
#pragma once

#include "Data/Currency.h"

#include <cstdint>
#include <functional>
#include <string>

class IconUtil
{
public:
    /// Small ones are for compact rows. Numbers without an icon give an empty text.
    static std::string get(int currency, bool small);
    static std::string getEventCurrency(int currency, bool small);
    static std::string getEventShareData(int type, std::string* name, bool small);
    /// The icon of a reward or price by the kind that the server names: "ITEM", "CURRENCY" … The name is
    /// optional.
    static std::string getFromType(const std::string& type, std::int64_t id, std::string* name, bool small);
    /// The greyed-out variant of an icon file.
    static std::string getDisabledPath(std::string path);

    /// The house mode tells the base names of its icons. An unknown id gives an empty text.
    using HouseIcon = std::function<std::string(int id)>;
    static void setHouseIcons(HouseIcon object, HouseIcon resident);
};
