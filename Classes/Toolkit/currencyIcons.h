// The picture files of all kinds of money. Features ask IconUtil, which knows items and rewards too.
#pragma once

#include <string>

namespace currencyIcons {

/// Small ones are for compact rows. Numbers without an icon give an empty text.
std::string ofCurrency(int currency, bool small);
std::string ofEventCurrency(int currency, bool small);
std::string ofEventShareData(int type, bool small);

} // namespace currencyIcons
