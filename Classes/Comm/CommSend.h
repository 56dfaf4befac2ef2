// How most builders send: one named action for the farm.
#pragma once

#include "Comm/Comm.h"
#include "Net/zunoDefaults.h"

#include <string>
#include <utility>

/// Without data, the action carries none.
inline bool sendFarmAction(const std::string& name, Json::Value data = {}, bool flush = true)
{
    Json::Value body;
    body["name"] = name;
    if (!data.isNull())
        body["data"] = std::move(data);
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
