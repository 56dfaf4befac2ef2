// What a player is given, and what a player pays, as master data and replies spell them.
#pragma once

#include <json/value.h>

#include <cstdint>
#include <string>

struct Reward
{
    /// From {"type", "id", "value"}; whatever is missing stays empty.
    static Reward read(const Json::Value& value);

    int context = 0;  ///< the player level in level rewards
    std::string type; ///< "ITEM", "CURRENCY", "RESIDENT" …
    std::int64_t id = 0;
    int value = 0;
    bool isBonus = false;
};

struct Price
{
    enum Kind : int
    {
        Other = 0,
        Currency = 1,
        Item = 2,
        Object = 4 ///< only as a reward, as are the higher numbers: residents and things for the house
    };

    /// "CURRENCY" and "ITEM" as their kinds.
    static Kind kindOf(const std::string& type);
    /// From {"type", "id", "value"}. The id of an unknown kind stays 0.
    static Price read(const Json::Value& value);

    Kind kind = Other;
    int id = 0; ///< a CURRENCY_TYPE or an item id
    int value = 0;
};
