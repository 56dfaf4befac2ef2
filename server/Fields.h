// Records as plain structs. One function names the keys under which the members are stored and sent:
//
//     struct Mail
//     {
//         Id id = 0;
//         std::string text;
//
//         void fields(auto&& field)
//         {
//             field("mail_id", id);
//             field("text", text);
//         }
//     };
//
// A member is a number, a flag, a text, such a record, or a vector of these.
#pragma once

#include "engine/Durations.h"
#include "engine/Json.h"

#include <cstdint>
#include <string>
#include <type_traits>
#include <vector>

namespace server {

namespace json = engine::json;

/// Of a player, or of something that he has.
using Id = std::int64_t;
/// Seconds since 1970.
using Time = std::int64_t;
using engine::kDay, engine::kHour, engine::kMinute;

template <class T>
Json::Value toJson(const T& value)
{
    if constexpr (std::is_constructible_v<Json::Value, T>) {
        return value;
    } else if constexpr (requires { value.begin(); }) {
        Json::Value list(Json::arrayValue);
        for (const auto& element : value)
            list.append(toJson(element));
        return list;
    } else {
        Json::Value record(Json::objectValue);
        const_cast<T&>(value).fields(
            [&](const char* key, const auto& field) { record[key] = toJson(field); });
        return record;
    }
}

/// Takes only the keys that the record knows. A missing one leaves its member as the struct declares it.
template <class T>
T fromJson(const Json::Value& source)
{
    if constexpr (std::is_same_v<T, Json::Value>) {
        return source;
    } else if constexpr (std::is_same_v<T, bool>) {
        return json::flag(source);
    } else if constexpr (std::is_integral_v<T>) {
        return static_cast<T>(json::integer(source));
    } else if constexpr (std::is_same_v<T, std::string>) {
        return json::text(source);
    } else if constexpr (requires { typename T::value_type; }) {
        T list;
        for (const Json::Value& element : source)
            list.push_back(fromJson<typename T::value_type>(element));
        return list;
    } else {
        T record;
        record.fields([&]<class Field>(const char* key, Field& field) {
            if (const Json::Value& given = json::member(source, key); !given.isNull())
                field = fromJson<Field>(given);
        });
        return record;
    }
}

/// record({{"item_id", 7}, {"item_count", 2}})
inline Json::Value record(std::initializer_list<std::pair<const char*, Json::Value>> members)
{
    Json::Value made(Json::objectValue);
    for (const auto& [key, value] : members)
        made[key] = value;
    return made;
}

} // namespace server
