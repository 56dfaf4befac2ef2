// What is paid and what is won: so many of a currency, an item, a kind of object, or of experience.
#pragma once

#include "server/Fields.h"

namespace server {

/// The game knows them by these numbers.
enum class Currency
{
    Gem = 1,
    Coin,
    BlueMarble,
    YellowMarble,
    RedMarble,
    RainbowMarble,
    FriendshipPoint,
    GachaResidentTicket,
    DailyMissionPoint,
    FishCoin,
    RodRepairTool,
    FishBall,
    RiverTicket,
    SeaTicket,
    AccessoryRepairTool,
    Leaf = 17,
    SecretCoupon,
    RoomCoin,
    TrainCoupon,
    EventOne = 1001,
};

struct Goods
{
    /// "CURRENCY", "ITEM", "OBJECT", "EXP" or "RESIDENT". A feature with a type of its own adds it to
    /// Player::credit().
    std::string type;
    int id = 0;
    std::int64_t amount = 0;

    static Goods of(Currency currency, std::int64_t amount)
    {
        return {"CURRENCY", static_cast<int>(currency), amount};
    }
    static Goods item(int id, std::int64_t amount) { return {"ITEM", id, amount}; }
    static Goods object(int id, std::int64_t amount) { return {"OBJECT", id, amount}; }
    static Goods exp(std::int64_t amount) { return {"EXP", 0, amount}; }

    /// From a row of master data, where prices say "type_id" and rewards "id".
    static Goods read(const Json::Value& row)
    {
        auto goods = fromJson<Goods>(row);
        if (goods.id == 0)
            goods.id = json::number(row, "type_id");
        return goods;
    }

    void fields(auto&& field)
    {
        field("type", type);
        field("id", id);
        field("value", amount);
    }
    bool operator==(const Goods&) const = default;
};

using Prices = std::vector<Goods>;
using Rewards = std::vector<Goods>;

} // namespace server
