/*
 * Reads rewards, which keep their type as text, and prices, whose type becomes a Kind through the
 * table kKinds, which also serves the way back to words.
 */
#include "Data/Reward.h"

#include "Data/priceKinds.h"
#include "engine/Json.h"

#include <algorithm>
#include <iterator>

namespace json = engine::json;

namespace {

struct KindName
{
    Price::Kind kind;
    const char* name;
};

constexpr KindName kKinds[] = {{Price::Currency, "CURRENCY"},
                               {Price::Item, "ITEM"},
                               {priceKinds::kFishingBoost, "TSURI_BOOST"},
                               {priceKinds::kEventCurrency, "EVENT_CURRENCY"},
                               {priceKinds::kEventShareData, "EVENT_SHARE_DATA"},
                               {priceKinds::kHouseShareData, "HOUSE_SHARE_DATA"}};

} // namespace

Reward Reward::read(const Json::Value& value)
{
    Reward reward;
    reward.type = json::text(value, "type");
    reward.id = json::integer(value, "id");
    reward.value = json::number(value, "value");
    return reward;
}

Price::Kind Price::kindOf(const std::string& type)
{
    // The words are compared by content, since type is a std::string and not a pointer.
    const auto kind = std::ranges::find(kKinds, type, &KindName::name);
    return kind == std::end(kKinds) ? Other : kind->kind;
}

std::string priceKinds::nameOf(Price::Kind kind)
{
    // Not in kKinds, so kindOf("OBJECT") gives Other although this kind has a word.
    if (kind == Price::Object)
        return "OBJECT";
    const auto known = std::ranges::find(kKinds, kind, &KindName::kind);
    return known == std::end(kKinds) ? "" : known->name;
}

Price Price::read(const Json::Value& value)
{
    Price price;
    price.kind = kindOf(json::text(value, "type"));
    // The kind is set first, as it decides whether the id is read; the value is read in either
    // case.
    if (price.kind != Other)
        price.id = json::number(value, "id");
    price.value = json::number(value, "value");
    return price;
}
