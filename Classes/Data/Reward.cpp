#include "Data/Reward.h"

#include "engine/Json.h"

namespace json = engine::json;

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
    if (type == "CURRENCY")
        return Currency;
    return type == "ITEM" ? Item : Other;
}

Price Price::read(const Json::Value& value)
{
    Price price;
    price.kind = kindOf(json::text(value, "type"));
    if (price.kind != Other)
        price.id = json::number(value, "id");
    price.value = json::number(value, "value");
    return price;
}
