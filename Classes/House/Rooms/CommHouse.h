// How the requests of the house mode are sent: each at once, and to an address of their own.
#pragma once

#include "Comm/CommSend.h"

inline bool sendHouseAction(const std::string& name, std::optional<Json::Value> data = {},
                            std::optional<Json::Value> attachment = {})
{
    Json::Value body;
    body["name"] = name;
    if (data)
        body["data"] = std::move(*data);
    if (attachment)
        body["attachment"] = std::move(*attachment);
    Comm::instance()->request(zunoDefaults::ZUNOCURL_HOUSE_ACTION_URL(), body, true);
    return true;
}
