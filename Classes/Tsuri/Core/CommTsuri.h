// How the requests of the fishing mode are sent: each at once, and to an address of their own.
#pragma once

#include "Comm/Comm.h"
#include "Net/zunoDefaults.h"

#include <optional>
#include <string>
#include <utility>

/// The attachment stays here, and comes back with the reply.
inline bool sendTsuriAction(const std::string& name, std::optional<Json::Value> data = {},
                            Json::Value attachment = {})
{
    Json::Value body;
    body["name"] = name;
    if (data)
        body["data"] = std::move(*data);
    if (!attachment.empty())
        body["attachment"] = std::move(attachment);
    Comm::instance()->request(zunoDefaults::ZUNOCURL_TSURI_ACTION_URL(), body, true);
    return true;
}

/// {"key": value}, the form of most data.
template <class Value>
Json::Value only(const std::string& key, Value value)
{
    Json::Value data;
    data[key] = std::move(value);
    return data;
}
