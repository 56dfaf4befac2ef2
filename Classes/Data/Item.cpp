/*
 * Translates between the words of the master data and the enums of Item, and finds its texts.
 */
#include "Data/Item.h"

#include "Base/STR.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace {

// In the order of ITEM_TYPE, since the index is the value: "ORE" stands at 4, as ORE does.
constexpr std::array<std::string_view, 9> kTypes = {"",      "CROP",  "FRUIT", "FOOD",  "ORE",
                                                    "METAL", "JEWEL", "TOOL",  "EXPAND"};

}

Item::INVENTORY_TYPE Item::toInventoryType(const std::string& text)
{
    if (text == "SILO")
        return SILO;
    return text == "BARN" ? BARN : NO_INVENTORY;
}

Item::ITEM_TYPE Item::toType(const std::string& text)
{
    const auto found = std::find(kTypes.begin(), kTypes.end(), text);
    return found == kTypes.end() ? NO_TYPE : static_cast<ITEM_TYPE>(found - kTypes.begin());
}

std::string Item::toString(ITEM_TYPE type)
{
    // A negative type becomes a huge index here, so one test covers both ends.
    const auto place = static_cast<std::size_t>(type);
    return place < kTypes.size() ? std::string(kTypes[place]) : std::string();
}

const std::string& Item::getName() const
{
    const std::string& text = STR::get(id);
    return text.empty() ? name : text;
}

const std::string& Item::getDescription() const
{
    return STR::getDescription(id);
}
