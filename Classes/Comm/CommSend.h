// How most builders send: one named action for the farm.
#pragma once

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Net/zunoDefaults.h"

#include <optional>
#include <string>
#include <utility>

/// Without data, the action carries none; a null value travels as "data": null.
inline bool sendFarmAction(const std::string& name, std::optional<Json::Value> data = {}, bool flush = true)
{
    Json::Value body;
    body["name"] = name;
    if (data)
        body["data"] = std::move(*data);
    Comm::instance()->request(zunoDefaults::ZUNOCURL_ACTION_URL(), body, flush);
    return true;
}

/// The attachment stays here, and comes back with the reply.
inline bool sendAttached(const std::string& name, Json::Value data, Json::Value attachment, bool flush = true)
{
    Json::Value body;
    body["name"] = name;
    body["data"] = std::move(data);
    body["attachment"] = std::move(attachment);
    Comm::instance()->request(zunoDefaults::ZUNOCURL_ACTION_URL(), body, flush);
    return true;
}

/// The form of most data: {"key": [value]}.
inline Json::Value listOf(const std::string& key, Json::Value value)
{
    Json::Value data;
    data[key].append(std::move(value));
    return data;
}

/// {"user_list": [the player]}
inline Json::Value aboutPlayer()
{
    return listOf("user_list", EnvMgr::instance()->userId);
}

/// {"key": [each value]}; null when there is none.
template <class Values>
Json::Value listOfAll(const std::string& key, const Values& values)
{
    Json::Value data;
    for (const auto& value : values)
        data[key].append(value);
    return data;
}
